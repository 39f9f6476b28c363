#include "ui/widgets/UIIcon.h"

#include "core/GameUtil.h"
#include "core/ParallelCoroutine.h"
#include "engine/AltText.h"
#include "engine/Resources.h"
#include "engine/TextUtil.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBEgg.h"
#include "masterdata/DBItem.h"
#include "masterdata/GameDataMgr.h"
#include "ui/widgets/SpriteMgr.h"

using engine::Routine;

namespace UICommon {

// ---- Loading

static bool IsPath(const std::string& path) { return !path.empty() && path != "0"; }

void IconLoaderBase::GiveBack() {
    if (!m_Path.empty() && SpriteMgr::Exists()) SpriteMgr::I()->Unload(m_Path);
    m_Path.clear();
}

Routine IconLoaderBase::Load(std::string path, std::string whenMissing) {
    if (!IsPath(path)) co_return;
    GiveBack();
    m_Path = path;
    co_await SpriteMgr::I()->LoadAsync(path);
    Result(SpriteMgr::I()->GetSprite(path));
    if (!Result()) Log::Error(whenMissing, path);
}

// ---- The image

DESCRIBE(UIIconBase) { d.Needs<engine::Image>(); }
DESCRIBE(UIIcon) {}
DESCRIBE(UIKaijuIcon) {}

bool UIIconBase::HasImage() {
    if (!m_Icon && (m_Icon = Get<engine::Image>())) m_DefaultSprite = m_Icon->Sprite;
    return bool(m_Icon);
}

void UIIconBase::CancelLoad() { GameUtil::I()->DestroyObject(m_ref_LoadObj); }

// What shows in both icons stays in the cache: the new load begins before the old sprite is given back.
void UIIconBase::Start(const std::shared_ptr<IconLoaderBase>& loader, Routine load) {
    CancelLoad();
    m_ref_LoadObj = ParallelCoroutine::CallStartCoroutine(IconLoad(loader, std::move(load)));
    m_Loader = loader;
}
void UIIconBase::Load(const std::string& path, const std::string& whenMissing) {
    auto loader = std::make_shared<IconLoaderBase>();
    Start(loader, loader->Load(path, whenMissing));
}

Routine UIIconBase::IconLoad(std::shared_ptr<IconLoaderBase> loader, Routine load) {
    if (HasImage() && m_DefaultSprite) m_Icon->Sprite = m_DefaultSprite;
    co_await std::move(load);
    if (m_Icon && loader->Result()) m_Icon->Sprite = loader->Result();
}

void UIIconBase::Show(const SpriteRef& sprite) {
    CancelLoad();
    engine::AltText::Set(Owner(), "");
    if (HasImage()) m_Icon->Sprite = sprite;
    m_Loader = nullptr;
}
void UIIconBase::SetDefaultSprite() {
    HasImage();
    Show(m_DefaultSprite);
}
void UIIconBase::OnDestroy() {
    CancelLoad();
    m_Loader = nullptr;
}

// ---- Items, eggs and seeds

UIIcon::IconData::IconData(Row<DB::DBItem> item, bool isSmall) {
    if (!item) return;
    m_IconPath = isSmall && IsPath(item->m_SmallTexturePath) ? item->m_SmallTexturePath : item->m_TexturePath;
    m_Name = engine::ReplaceAll(item->m_Name, "[LF]", "");
}
UIIcon::IconData::IconData(Row<DB::DBBlankEgg> blankEgg, bool) {
    if (!blankEgg) return;
    m_IconPath = blankEgg->m_ImagePath;
    m_Name = engine::ReplaceAll(blankEgg->m_Name, "[LF]", "");
}
UIIcon::IconData::IconData(Row<DB::DBSkillSeed> seed, bool) {
    if (!seed) return;
    m_IconPath = seed->m_ImagePath;
    m_Name = engine::ReplaceAll(seed->m_Name, "[LF]", "");
}

void UIIcon::Init(const IconData& icon) {
    engine::AltText::Set(Owner(), icon.m_Name);
    auto loader = std::make_shared<IconComLoader>();
    Start(loader, loader->Load(icon));
}
Routine IconComLoader::Load(const UIIcon::IconData& icon) { return IconLoaderBase::Load(icon.m_IconPath, "アイテムアイコンがありません:"); }

// ---- Kaiju

Routine UIKaijuIcon::IconLoader::Load(u64 charaParamId, ICON_SIDE iconSide) {
    return Load(GameDataMgr::I()->GetDBCharaParam(charaParamId), iconSide);
}
Routine UIKaijuIcon::IconLoader::Load(Row<DB::DBCharaParam> chara, ICON_SIDE iconSide) {
    std::string path = !chara                          ? "UI/Common/Icon/IconKaijuA/Materials/img_ui_IconKaijuA"
                       : iconSide == ICON_SIDE::RIGHT  ? chara->m_ImagePath_2
                       : iconSide == ICON_SIDE::UNKOWN ? chara->m_ImagePath_3
                                                       : chara->m_ImagePath_1;
    return IconLoaderBase::Load(path, "怪獣バストアップがありません:");
}

void UIKaijuIcon::Init(u64 chara_param_id, ICON_SIDE icon_side) {
    auto chara = GameDataMgr::I()->GetDBCharaParam(chara_param_id);
    engine::AltText::Set(Owner(), chara ? chara->m_Name : "");
    auto loader = std::make_shared<IconLoader>();
    Start(loader, loader->Load(chara_param_id, icon_side));
}
void UIKaijuIcon::Init(const std::string& path) {
    if (auto sprite = engine::Resources::Load<engine::Sprite>(path)) Show(sprite);
    else Log::Error("アイコン用スプライトがありません:", path);
}

}  // namespace UICommon
