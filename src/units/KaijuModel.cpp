#include "units/KaijuModel.h"

#include "assets/PrefabPath.h"
#include "assets/SimpleComponent.h"
#include "battle/ui/UIBattleObjectPopup.h"
#include "core/Global.h"
#include "core/Singleton.h"
#include "engine/Animator.h"
#include "engine/Clock.h"
#include "engine/Scene3D.h"
#include "engine/Template.h"
#include "masterdata/DBCharaParam.h"
#include "units/BattleObjectCollider.h"
#include "units/CharacterSound.h"
#include "units/KaijuMotionParam.h"
#include "units/ModelBaseSetup.h"

using engine::Instantiate;
using engine::Routine;
using UIBattle::UIBattleObjectPopup;
using Res = KaijuModel::CommonResource;

DESCRIBE(KaijuModel) {}

// ---- What all units share ----------------------------------------------------------------------

namespace {

struct Loaders : Singleton<Loaders> {
    std::map<Res::KIND, std::shared_ptr<PrefabLoader>> list;
};

std::string PathOf(Res::KIND kind) {
    using Path = PrefabPath::Index;
    constexpr std::array Paths = {Path::Prefab_PlayerMarker, Path::Prefab_EnemyMarker, Path::Effect__Prefabs_CMN_pfb_eff_STG_gra_act_move,
                                  Path::UI_Battle_pfb_ui_Battle_ObjectPopup};
    return PrefabPath::GetPath(Paths.at(static_cast<size_t>(kind)));
}
KaijuModel::SceneRef RootOf(const std::shared_ptr<PrefabLoader>& loader) {
    auto prefab = loader ? loader->GetPrefabObject() : nullptr;
    return prefab ? prefab->Root : nullptr;
}

}  // namespace

Routine Res::LoadAsync() {
    auto& list = Loaders::I()->list;
    if (list.empty())
        for (int kind = 0; kind < Idx(KIND::Num); ++kind) {
            auto loader = std::make_shared<PrefabLoader>();
            loader->LoadAsync(PathOf(static_cast<KIND>(kind)));
            list[static_cast<KIND>(kind)] = loader;
        }
    auto isDone = [](auto& entry) { return entry.second->IsDone(); };
    while (!std::all_of(list.begin(), list.end(), isDone)) co_await engine::NextFrame();
}
KaijuModel::SceneRef Res::Get(KIND kind) {
    auto it = Loaders::I()->list.find(kind);
    return it == Loaders::I()->list.end() ? nullptr : RootOf(it->second);
}
void Res::Unload() { Loaders::I()->list.clear(); }

// ---- Set-up ----------------------------------------------------------------------------------

void KaijuModel::OnCreate() {
    m_Sound = SimpleComponent<CharacterSound>::Make();
    AddStates();
    m_MoveState.Set(MoveState::Idle);
}

Routine KaijuModel::SetupCharaDataAsync(Shared<::CharaData> chrData, bool loadBattleParts, bool isCopy) {
    m_Status.Init(chrData);
    co_await SetupAsync(chrData ? KaijuStatus::CharaParam(chrData->CurrentParam()) : KaijuStatus::CharaParam(), loadBattleParts, isCopy);
}
Routine KaijuModel::SetupAsync(KaijuStatus::CharaParam param, bool loadBattleParts, bool isCopy) {
    DestroyAll();
    m_Model = &Owner();
    m_ModelBaseSetup = m_Model->Get<ModelSetup::ModelBaseSetup>();
    if (!m_ModelBaseSetup) m_ModelBaseSetup = m_Model->Add<ModelSetup::ModelBaseSetup>();
    m_ModelBaseSetup->SetMode(ModelSetup::ModelBaseSetup::Mode::Default);
    SetVisible(false);
    m_Status.Init(param);
    m_Anim = m_Model->Get<engine::Animator>();
    if (m_Anim) m_OrgAnim = m_Anim->Controller;
    m_MotionParam = m_Model->Get<KaijuMotionParam>();
    if (loadBattleParts) co_await LoadBattleParts(isCopy);
    co_await LoadSound();
    m_Model->Add<BattleObjectCollider>()->Init(engine::Ref(this), BattleObjectCollider::TYPE::Kaiju, 1, 1);
}
void KaijuModel::DummyInit(const Shared<::CharaData>& chrData) { m_Status.Init(chrData); }

void KaijuModel::InitStatus() {
    IsActionEndBeforeDeath(false);
    IsDropItemDropped(false);
    m_Status.EndAllWaits();
    m_Status.SpPoint = 0;
    m_Status.UpdateSpec();
    m_Status.HP = m_Status.MaxHP = m_Status.Spec() ? m_Status.Spec()->HP : 0;
    m_Status.RecoveredHPCount = m_Status.AddedSpPointCount = 0;
}

Routine KaijuModel::LoadBattleParts(bool isCopy) {
    SceneRef parts[2];  // marker, foot effect
    Res::KIND kinds[2] = {GetPlayerSideForUI() == ::PlayerSide::Player ? Res::KIND::PlayerMarker : Res::KIND::EnemyMarker,
                          Res::KIND::FootEffect};
    for (int i = 0; i < 2; ++i) {
        parts[i] = Res::Get(kinds[i]);
        if (parts[i]) continue;
        auto loader = m_Loaders.emplace_back(std::make_shared<PrefabLoader>());
        loader->LoadAsync(PathOf(kinds[i]));
        co_await loader->WaitAsync();
        parts[i] = RootOf(loader);
    }
    if (parts[0]) {
        m_Marker = Instantiate(parts[0], m_Model);
        m_Marker->Place().SetPosition({});
        m_Marker->Place().SetEulerAngles({90, 0, 0});
        m_Marker->SetActive(false);
    }
    m_FootEffectRes = parts[1];
    CreateFootEffectPool(4);
    if (!isCopy && GameMain() && GameMain()->Canvas()) co_await LoadPopup();
}
Routine KaijuModel::LoadPopup() {
    if (auto popup = Res::Get(Res::KIND::PopupUI)) {
        m_PopupUI->LoadFromData(popup, GameMain()->Canvas());
    } else {
        m_PopupUI->LoadAsync(PathOf(Res::KIND::PopupUI), GameMain()->Canvas());
        while (!m_PopupUI->IsDone()) co_await engine::NextFrame();
    }
    if (!m_PopupUI->IsLoaded()) co_return;
    m_PopupUI->SetActive(false);
    UIBattle::UIKaijuStatusDispData data;
    if (m_Status.Param)
        data = {m_Status.Param->m_Code,
                Name(),
                Level(),
                m_Status.Spec() ? m_Status.Spec()->HP : 0,
                m_Status.Param->m_SpPoint,
                CharaData() ? CharaData()->Rarity() : Rarity::None};
    auto& popup = m_PopupUI->Ctrl();
    popup->Init(GetPlayerSideForUI(), &Owner(), data, {0, 2, 0});
    popup->SetDisp(UIBattleObjectPopup::OBJ_KIND::STATUS, true);
    popup->SetDisp(UIBattleObjectPopup::OBJ_KIND::POINTER_SELECT, false);
    popup->SetDisp(UIBattleObjectPopup::OBJ_KIND::DAMAGE, false);
    popup->SetSp(0, true);
}

Routine KaijuModel::LoadSound() {
    constexpr size_t IdStart = 8, IdLength = 13;  // the kaiju's id in the name of its model
    std::string path;
    if (m_Status.Param) path = m_Status.Param->m_VoicePath;
    else if (Owner().Name.size() >= IdStart + IdLength) {
        std::string id = Owner().Name.substr(IdStart, IdLength);
        path = "Sound/Character/" + id + "/pfb_snd_" + id;
    }
    if (path.empty() || path == "0") co_return;
    auto loader = m_Loaders.emplace_back(std::make_shared<PrefabLoader>());
    loader->LoadAsync(path);
    co_await loader->WaitAsync();
    auto sounds = RootOf(loader);
    if (!sounds) co_return;
    m_Sound->LoadFromData(sounds);
    m_SoundID = Sound::SoundMgr::I()->RegistOuterData(loader, m_Sound->Ctrl());
    m_Sound->SetActive(true);
}

void KaijuModel::DestroyAll() {
    m_PopupUI->Dispose();
    for (auto* effects : {&m_FootEffectList, &m_FootEffectPool}) {
        for (auto& e : *effects)
            if (e.Effect) e.Effect->DestroyNow();
        effects->clear();
    }
    if (m_Marker) m_Marker->DestroyNow();
    for (auto& copy : m_CopyModelList)
        if (copy) copy->DestroyNow();
    m_CopyModelList.clear();
    if (m_SoundID >= 0 && Sound::SoundMgr::Exists()) Sound::SoundMgr::I()->UnregistOuterData(m_SoundID);
    m_SoundID = -1;
    if (m_Sound) m_Sound->Dispose();
    m_Loaders.clear();
}
void KaijuModel::OnDestroy() { DestroyAll(); }

// ---- The unit --------------------------------------------------------------------------------

PlayerSide KaijuModel::GetPlayerSideForUI() const { return Global::BisectPlayerSide(PlayerSide()); }
GridMap::Point2 KaijuModel::GetGridPoint() const { return m_GridMap ? m_GridMap->GetPointFromPos(Place().Position()) : FixedGridPoint; }
std::string KaijuModel::Name() const {
    if (!m_Status.Param) return "???";
    if (PlayerSide() == ::PlayerSide::Player && CharaData() && !CharaData()->NickName().empty()) return CharaData()->NickName();
    return m_Status.Param->m_Name;
}
int KaijuModel::Level() const { return CharaData() ? CharaData()->Level() : 1; }
int KaijuModel::MaxSP() const { return m_Status.Param ? m_Status.Param->m_SpPoint : 0; }
int KaijuModel::CurSP() const { return ToInt(m_Status.SpPoint); }
bool KaijuModel::IsCountableServerSide() const { return CharaData() && CharaData()->QuestPopID() != 0; }
void KaijuModel::IsActionEnd(bool isEnd) {
    m_IsActionEnd = isEnd;
    if (isEnd) SetMarkerVisible(false);
}

engine::Ref<KaijuModel> KaijuModel::GetRootKaijuModelBeforeMetamorphosis() const {
    auto at = GetKaijuModel();
    while (auto before = at->m_Status.BeforeMetamorphosisKaijuModel) at = before;
    return at;
}
engine::Ref<KaijuModel> KaijuModel::GetLatestKaijuModelAfterMetamorphosis() const {
    auto at = GetKaijuModel();
    while (auto after = at->m_Status.AfterMetamorphosisKaijuModel) at = after;
    return at;
}

void KaijuModel::OnTurnChange() {
    if (!IsDead()) {
        ChangeMove(MoveState::Idle);
        m_IsActionEnd = false;
        SetMarkerVisible(true);
    }
    IsActionEndBeforeDeath(false);
    m_Status.EndWaitOnDead();
    m_Status.ActionEndCount = 0;
}

// ---- In sight --------------------------------------------------------------------------------

void KaijuModel::SetVisible(bool v) {
    if (m_Model) {
        m_Model->SetActive(v);
        SetMarkerVisible(v);
        SetPopupUIVisible(v);
    }
    for (auto& copy : m_CopyModelList)
        if (auto unit = copy ? copy->Get<KaijuModel>() : nullptr) unit->SetVisible(v);
}
bool KaijuModel::IsVisible() const { return m_Model && m_Model->Active(); }
void KaijuModel::SetMarkerVisible(bool v) {
    if (m_Marker) m_Marker->SetActive(v && SystemSetting::m_IsMarkerVisible && !m_IsActionEnd);
}
void KaijuModel::SetPopupUIVisible(bool v) {
    m_PopupUI->SetActive(v && !m_MoveState.Is(MoveState::CutScene) && SystemSetting::m_IsPopupUIVisible);
}
void KaijuModel::SetShadowSetting(SystemSetting::ShadowFlag flag) {
    if (!m_Model) return;
    for (auto& renderer : m_Model->GetAllBelow<engine::Renderer>(true)) {
        renderer->CastShadows = Idx(flag) & Idx(SystemSetting::ShadowFlag::CastNormal);
        renderer->ReceiveShadows = Idx(flag) & Idx(SystemSetting::ShadowFlag::Receive);
    }
}
void KaijuModel::ChangeAnimController(const std::shared_ptr<engine::AnimatorController>& controller) {
    auto& next = controller ? controller : m_OrgAnim;
    if (!m_Anim || m_Anim->Controller == next) return;
    m_Anim->Controller = next;
    m_Anim->Speed = 1;
}
void KaijuModel::SetDefaultSetup() {
    if (!m_ModelBaseSetup) return;
    bool isActive = Owner().ActiveSelf();
    Owner().SetActive(true);
    m_ModelBaseSetup->ResetAll();
    Owner().SetActive(isActive);
}

void KaijuModel::EnterCutScene() {
    auto& place = Place();
    m_Backup = {place.Position(), place.LocalScale(), place.Rotation(), Owner().Parent(), m_Anim ? m_Anim->Speed : 1, GetMoveState()};
    m_IsNormalAttack = false;
    ChangeMove(MoveState::CutScene);
    SetPopupUIVisible(true);
}
void KaijuModel::ExitCutScene() {
    SetDefaultSetup();
    ChangeAnimController(nullptr);
    if (m_Anim) m_Anim->Speed = m_Backup.MotionSpeed;
    Owner().SetParent(m_Backup.Parent);
    Place().SetPosition(m_Backup.Pos);
    Place().SetRotation(m_Backup.Rot);
    Place().SetLocalScale(m_Backup.Scale);
    ChangeMove(m_Backup.State);
    m_IsExitCutScene = true;
    m_PopupUI->SetActive(false);
}

void KaijuModel::PlaySE(UniqueSE se) {
    if (auto& sound = m_Sound->Ctrl()) sound->PlaySE(se);
}
bool KaijuModel::IsPlayingSE(UniqueSE se) const { return m_Sound->Ctrl() && m_Sound->Ctrl()->IsPlayingSE(se); }
void KaijuModel::StopSE(UniqueSE se, float fadeTime) {
    if (auto& sound = m_Sound->Ctrl()) sound->StopSE(se, fadeTime);
}

// ---- Frames ----------------------------------------------------------------------------------

void KaijuModel::OnFrame() {
    if (!m_Model) return;
    if (SystemSetting::m_GameMode == SystemSetting::GameMode::AIControl && SystemSetting::m_IsMoveAttackEnable) CheckNormalAttack();
    m_MoveState.Update(engine::Time::DeltaTime());
}
void KaijuModel::OnLateFrame() {
    constexpr float MarkerHeight = 0.02f;
    if (m_Marker && m_Marker->ActiveSelf()) {
        auto pos = Place().Position();
        m_Marker->Place().SetPosition({pos.x, MarkerHeight, pos.z});
    }
    UpdateFootEffect(engine::Time::DeltaTime());
}
