// Scenes in the battle: they take the field away while they play, and give it back.
#include "battle/flow/BattleGameMain.h"
#include "engine/Clock.h"
#include "engine/Random.h"
#include "engine/Resources.h"
#include "masterdata/DBCharaParam.h"
#include "units/ModelBaseSetup.h"

using engine::NextFrame;

// Checks the text, not whether the scene exists. A path that passes but can't be loaded is dealt
// with in LoadScene.
bool BattleGameMain::HasScene(const std::string& path) { return !path.empty() && path != "0"; }

// ---- Playing one -----------------------------------------------------------------------------------

void BattleGameMain::CutSceneSetActor(const KaijuRef& player, const KaijuRef& enemy) {
    // Player here means the one who strikes and enemy the one who is struck, whichever side they
    // are on; a counter exchanges them. The controller gets the same pair, so the two stay in
    // step.
    m_Stage.m_CutScenePlayer = player;
    m_Stage.m_CutSceneEnemy = enemy;
    m_Stage.m_CutSceneCtrl.SetActor(player, enemy);
}
// True when it has ended, and when there is none.
bool BattleGameMain::CutSceneUpdate() { return m_Stage.m_CutSceneCtrl.UpdateScene() || m_Stage.m_CutSceneCtrl.IsIdle(); }

// Until it can begin. One that can't be loaded has ended by then.
engine::Routine BattleGameMain::LoadScene(std::vector<std::string> paths, BattleCutScene::SceneType type, bool isAutoEnd) {
    // Control of the camera is taken away here and given back in ShowField.
    if (m_Stage.m_CameraControll) m_Stage.m_CameraControll->controlable(false);
    m_Hud.SetVisibleTurnCount(false);
    if (m_Stage.m_CutScenePlayer && type != BattleCutScene::SceneType::GeldaSpAttack) m_Hud.SelectMember(*m_Stage.m_CutScenePlayer);
    if (m_Stage.m_CutSceneEnemy) m_Hud.SelectMember(*m_Stage.m_CutSceneEnemy);
    // One of the areas is drawn at random. With none in the list the current one stays as it is.
    if (auto& areas = m_Stage.m_AttackAreaList; !areas.empty())
        m_Stage.m_AttackAreaCur = areas[static_cast<size_t>(engine::Random::Range(0, static_cast<int>(areas.size())))];
    m_Stage.m_CutSceneCtrl.SetStage(m_Stage.m_AttackAreaCur);
    // Other scenes show no blow; the one that is fought waits for its checks meanwhile.
    bool isAttack = type <= BattleCutScene::SceneType::GeldaSpAttack;
    // The type is compared by order, so a new type placed up to GeldaSpAttack would receive the
    // fought result, and one placed behind it an empty result.
    m_Stage.m_CutSceneCtrl.StartList(paths, isAttack ? m_Fight.m_AttackResult : AttackResult(), type, false, isAutoEnd);
    while (!m_Stage.m_CutSceneCtrl.IsLoaded() && !CutSceneUpdate()) co_await NextFrame();
}
// For a scene that LoadScene has prepared; unlike LoadSceneWithWipe it returns after the scene has
// ended.
engine::Routine BattleGameMain::PlayLoadedScene() {
    m_Stage.m_CutSceneCtrl.PlayLoadedScene("Main");
    while (!CutSceneUpdate()) co_await NextFrame();
}
// Behind a wipe; it plays when this ends.
engine::Routine BattleGameMain::LoadSceneWithWipe(std::vector<std::string> paths, BattleCutScene::SceneType type, bool isLeftToRight) {
    // The wipe has to cover the screen before loading begins, so that the change is not seen.
    co_await m_Hud.WipeIn(isLeftToRight);
    m_Hud.CloseEstimate();
    co_await LoadScene(std::move(paths), type);
    m_Stage.m_CutSceneCtrl.PlayLoadedScene("Main");
    // Not awaited: the scene starts while the wipe opens, and the caller polls CutSceneUpdate for
    // its end.
    m_Hud.WipeOut(isLeftToRight);
}

// ---- What the scene asks for -------------------------------------------------------------------------

void BattleGameMain::CutSceneOnPlay() {
    auto& areas = m_Stage.m_AttackAreaList;
    for (auto& area : areas) area->SetActive(area == m_Stage.m_AttackAreaCur);
    // Without attack areas the field stays visible and serves as the background.
    if (!areas.empty() && m_Stage.m_StageField) m_Stage.m_StageField->SetActive(false);
    for (auto& kj : m_Field.m_KaijuList) {
        kj->SetVisible(false);
        // Scenes use the model's initial scale, not the one for the field. ShowField sets the
        // field scale again.
        if (auto& setup = kj->ModelBaseSetup()) kj->Place().SetLocalScale(setup->InitialScale());
    }
    m_Hud.PrepareForScene();
    for (auto& obj : m_Field.m_StageObjectList) obj->SetPopupUIVisible(false);
    if (m_Stage.m_GridNode) m_Stage.m_GridNode->SetActive(false);
    if (m_Stage.m_StageCamera) m_Stage.m_StageCamera->SetEnabled(false);
    if (m_Stage.m_CameraControll) m_Stage.m_CameraControll->ChangeShadowParam(BattleCamera::eControlMode::Closeup);
}
void BattleGameMain::CutSceneOnDamageDisp(int damage) {
    // Changes the display alone; the real HP is reduced by DealBlow after the scene. Each call
    // starts from that unreduced HP, so with 80 HP a damage of 30 shows 50, and one of 100 shows
    // 0.
    if (auto& enemy = m_Stage.m_CutSceneEnemy) m_Hud.ShowHpOnPanel(*enemy, std::max(enemy->CurHP() - damage, 0));
}

// The field as it was. Units that are still to appear stay hidden.
void BattleGameMain::ShowField() {
    // Undoes what CutSceneOnPlay hid. It may run twice for one scene, through CutSceneVisibleField
    // and again at the end, so it sets states and does not toggle them.
    for (auto& area : m_Stage.m_AttackAreaList) area->SetActive(false);
    if (m_Stage.m_StageField) m_Stage.m_StageField->SetActive(true);
    if (m_Stage.m_StageCamera) m_Stage.m_StageCamera->SetEnabled(true);
    bool isHidden = false;
    for (auto& kj : m_Field.m_KaijuList) {
        // Once the unit is found, the flag stays set for the rest of the list. With A, B, C, D and
        // C still hidden, A and B can be shown while C and D are not. This relies on the order of
        // the list.
        isHidden = isHidden || (m_Stage.m_StillHidden && kj == m_Stage.m_StillHidden);
        // Also left out are the dead and the form that a unit has just given up, which would
        // otherwise stand there next to the new one.
        kj->SetVisible(!isHidden && !kj->IsDead() && kj != m_Stage.m_FormerSelf);
        if (auto& setup = kj->ModelBaseSetup()) {
            float scale = setup->FieldScale();
            kj->Place().SetLocalScale({scale, scale, scale});
        }
    }
    SetMarkerVisible(SystemSetting::m_IsMarkerVisible);
    for (auto& obj : m_Field.m_StageObjectList)
        if (!obj->IsDead()) obj->SetPopupUIVisible(true);
    if (m_Stage.m_GridNode) m_Stage.m_GridNode->SetActive(true);
    m_Hud.ChangeDispMode(BattleHud::DISP_MODE::ATTACK_AFTER);
    m_Hud.SetVisibleTurnCount(GetState() != State::APPEAR2);
    if (auto& camera = m_Stage.m_CameraControll) {
        // The shadows go back to the settings of the mode the camera is in, since the scene had
        // switched them to those for close-ups.
        camera->ChangeShadowParam(camera->ControlMode());
        camera->controlable(true);
    }
}
// Lets the field reappear while the scene is still running, so the scene's lights have to be
// released first.
void BattleGameMain::CutSceneVisibleField(bool) {
    m_Stage.m_CutSceneCtrl.ReleaseLights();
    ShowField();
}
void BattleGameMain::CutSceneOnEnd() {
    for (auto& area : m_Stage.m_AttackAreaList) {
        // The areas are used again, so any shift, turn or scaling left by this scene is removed
        // before the next.
        area->Place().SetLocalPosition({});
        area->Place().SetLocalRotation({});
        area->Place().SetLocalScale({1, 1, 1});
    }
    ShowField();
    for (auto& kj : m_Assets.m_ExtraCharList)
        if (kj) kj->SetVisible(false);
    auto& camera = m_Stage.m_CameraControll;
    // A close-up camera follows a unit, so it is attached to the one who struck; other modes keep
    // their view.
    if (camera && IsTpsCamera() && m_Stage.m_CutScenePlayer)
        camera->ChangeControlMode(camera->ControlMode(), m_Stage.m_CutScenePlayer->GetModel());
    auto& result = m_Fight.m_AttackResult;
    // Restricted to attack scenes, because after others m_AttackResult may still hold an earlier
    // blow. The number appears when the field is back.
    if (m_Stage.m_CutSceneCtrl.IsAttackScene() && m_Stage.m_CutSceneEnemy)
        m_Hud.ShowDamage(*m_Stage.m_CutSceneEnemy, result.m_Damage, result.m_Type, result.m_IsCritical);
}

void BattleGameMain::CutSceneAddLightLayer(const std::string& layerName) { m_Stage.m_CutSceneCtrl.AddLightLayer(layerName); }
void BattleGameMain::CutSceneFocusCameraPos(const engine::Vector3& targetPos) {
    if (m_Stage.m_CameraControll) m_Stage.m_CameraControll->ChangeFocusPos(targetPos, false);
}
void BattleGameMain::CutSceneFocusCameraObj(const SceneRef& targetObj) {
    if (m_Stage.m_CameraControll && targetObj) m_Stage.m_CameraControll->ChangeFocusChr(targetObj, false);
}
// A close-up follows the object, the top view looks at the origin, and other modes look at the
// given position. Without an object nothing happens, even in the modes that would use just the
// position.
void BattleGameMain::CutSceneFocusCameraByEachMode(const SceneRef& targetObj, const engine::Vector3& targetPos) {
    if (!m_Stage.m_CameraControll || !targetObj) return;
    if (IsTpsCamera()) CutSceneFocusCameraObj(targetObj);
    else
        CutSceneFocusCameraPos(m_Stage.m_CameraControll->ControlMode() == BattleCamera::eControlMode::TopView ? engine::Vector3()
                                                                                                              : targetPos);
}
// False without a camera, so callers may ask before one exists.
bool BattleGameMain::IsTpsCamera() const { return m_Stage.m_CameraControll && m_Stage.m_CameraControll->IsCloseup(); }
