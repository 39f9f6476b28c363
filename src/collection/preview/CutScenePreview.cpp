#include "collection/preview/CutScenePreview.h"

#include "assets/PrefabLoader.h"
#include "core/Global.h"
#include "engine/AltText.h"
#include "engine/Template.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "ui/base/Show.h"
#include "units/KaijuModel.h"

using engine::Ref;
using engine::Routine;

namespace UICommon {

DESCRIBE(CutScenePreview) {}

Row<DB::DBCharaParam> CutScenePreview::DefaultEnemy() { return GameDataMgr::I()->GetDBCharaParam("KAIJ_AA_00_AA_000109"); }

Routine CutScenePreview::InitScene(std::string name, BattleCutScene::PreviewType type) {
    constexpr int Width = 1280, Height = 720;  // of the picture
    if (m_IsInit) co_return;
    if (m_Parent) m_Parent->DestroyNow();  // of a set-up that was stopped
    m_Parent = engine::SceneObject::Make(name);
    std::shared_ptr<engine::RenderTexture> texture;
    if (m_Image) m_Image->Texture = texture = std::make_shared<engine::RenderTexture>(Width, Height);
    m_UpdateMode = type == BattleCutScene::PreviewType::CharaGet ? BattleCutScene::UpdateMode::Viewer : BattleCutScene::UpdateMode::Normal;
    co_await m_CutScene.InitPreviewMode(texture, m_Parent, type);
    m_Parent->SetActive(false);
    m_IsInit = true;
}

Routine CutScenePreview::LoadActor(PlayerSide side, Row<DB::DBCharaParam> charaParam) {
    Actor& actor = m_Actors.at(static_cast<size_t>(Idx(side)));
    std::string path = charaParam ? charaParam->m_ModelPath : "";
    if (actor.m_Path == path && bool(actor.m_Model) == actor.m_HasModel) co_return;
    m_CutScene.DestroyMainScene();
    Remove(actor);
    PrefabLoader loader;
    if (!path.empty()) co_await loader.LoadAsyncWait(path);
    if (auto prefab = loader.GetPrefabObject()) {
        actor.m_Model = engine::Instantiate(prefab->Root, nullptr)->Add<KaijuModel>();
        actor.m_Model->prop_PlayerSide(side);
        co_await actor.m_Model->SetupAsync(std::make_shared<const DB::DBCharaParam>(*charaParam), false, false);
        actor.m_Model->SetVisible(false);
    }
    actor.m_HasModel = bool(actor.m_Model);
    actor.m_Path = path;
}

engine::Wait<bool> CutScenePreview::LoadScenes(std::vector<std::string> paths) {
    m_CutScene.DestroyMainScene();
    m_CutScene.SetActor(m_Actors[0].m_Model, m_Actors[1].m_Model);
    m_CutScene.LoadPreview(paths);
    m_IsOver = false;
    while (!IsOver() && !m_CutScene.IsLoaded()) co_await engine::NextFrame();
    co_return !m_IsOver;
}

void CutScenePreview::Begin() {
    Show(m_Parent, true);
    if (!m_IsOver) m_CutScene.PlayLoadedScene("Main");
}
bool CutScenePreview::IsOver(bool isLibrary) {
    m_IsOver = m_IsOver || m_CutScene.UpdateScene(m_UpdateMode, isLibrary);
    return m_IsOver;
}
void CutScenePreview::Tell(const std::string& inWords) {
    if (m_Image) engine::AltText::Set(m_Image->Owner(), inWords);
}

void CutScenePreview::Stop() {
    m_Play.Stop();
    m_CutScene.Stop();
    m_IsOver = true;
    Show(m_Parent, false);
}
void CutScenePreview::Remove(Actor& actor) {
    if (actor.m_Model) actor.m_Model->Owner().DestroyNow();
    actor = {};
}
void CutScenePreview::DestroyCutScene() {
    Stop();
    for (auto& actor : m_Actors) Remove(actor);
    m_CutScene.DestroyMainScene();
}
void CutScenePreview::DestroyALL() {
    DestroyCutScene();
    if (m_Parent) m_Parent->DestroyNow();
    m_Parent = nullptr;
    m_IsInit = false;
}

}  // namespace UICommon
