#include "system/SystemSetting.h"

#include "engine/Clock.h"
#include "engine/Convert.h"
#include "engine/Resources.h"
#include "engine/Scene3D.h"
#include "engine/Widgets.h"
#include "engine/World.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "units/CharaData.h"
#include "units/QuestChara.h"

using engine::Ref;
using engine::SceneObject;

namespace {
const std::array<std::string, SystemSetting::RosterSize> s_TestKaiju = {"KAIJ_AA_00_AA_000001",
                                                                        "KAIJ_AA_00_AA_000002",
                                                                        "KAIJ_AA_00_AA_000003",
                                                                        "KAIJ_AA_00_AA_000004",
                                                                        "KAIJ_AA_00_AA_000005",
                                                                        "KAIJ_AA_00_AA_000006",
                                                                        "KAIJ_AA_00_AA_000007",
                                                                        "KAIJ_AA_00_AA_000008",
                                                                        "KAIJ_AA_00_AA_000009",
                                                                        "KAIJ_AA_00_AA_000010",
                                                                        "NONE"};
}
std::array<std::string, SystemSetting::RosterSize> SystemSetting::SelectedKaiju = s_TestKaiju;
std::array<Shared<CharaData>, SystemSetting::RosterSize> SystemSetting::s_CharaData;

namespace {
const engine::ResetHook s_Reset([] {
    SystemSetting::SelectedKaiju = s_TestKaiju;
    SystemSetting::s_CharaData = {};
    SystemSetting::GraphicQuality = SystemSetting::Quality::Middle;
    SystemSetting::m_IsCutSceneSkip = SystemSetting::m_IsAutoMsg = SystemSetting::m_IsAutoPlay = false;
    SystemSetting::m_IsDebugMode = true;
    SystemSetting::m_GameMode = SystemSetting::GameMode::TurnBase;
});
constexpr const char* RosterControls[] = {"ModelP1_0", "ModelP1_1", "ModelP1_2", "ModelP1_3", "ModelP1_4",
                                          "ModelP2_0", "ModelP2_1", "ModelP2_2", "ModelP2_3", "ModelP2_4"};
}  // namespace

DESCRIBE(SystemSetting) {
    METHOD(OnChange);
    METHOD(OnCloseButton).Button();
}

// ---- The roster ------------------------------------------------------------------------------

Shared<CharaData> SystemSetting::GetCharaData(int idx) {
    auto i = static_cast<size_t>(idx);
    if (SelectedKaiju.at(i) == "NONE") return {};
    if (!s_CharaData[i])
        if (auto param = GameDataMgr::I()->GetDBCharaParam(SelectedKaiju[i]))
            s_CharaData[i] = Shared<CharaData>::Make(param->m_Id, Rarity::Star_6, 1, 1, 1);
    return s_CharaData[i];
}
void SystemSetting::SetCharaData(int idx, const Shared<CharaData>& unit) {
    auto i = static_cast<size_t>(idx);
    SelectedKaiju.at(i) = unit && unit->CurrentParam() ? unit->CurrentParam()->m_Code : "NONE";
    if (unit) s_CharaData[i] = unit;
}
void SystemSetting::SetQuestCharaData(int idx, const Shared<QuestChara>& questChara, u64 popId) {
    SetCharaData(idx, questChara ? Shared<CharaData>::Make(*questChara, popId) : Shared<CharaData>());
}

// ---- The panel -------------------------------------------------------------------------------

Ref<SceneObject> SystemSetting::Control(const std::string& name) const {
    auto found = m_SettingContent ? m_SettingContent->FindBelow(name) : Ref<SceneObject>();
    return found ? found : SceneObject::Find(name);
}
bool SystemSetting::IsOn(const std::string& toggle) const {
    auto o = Control(toggle);
    auto t = o ? o->Get<engine::Toggle>() : Ref<engine::Toggle>();
    return t && t->IsOn();
}
int SystemSetting::Selected(const std::string& dropdown) const {
    auto o = Control(dropdown);
    auto d = o ? o->Get<engine::Dropdown>() : Ref<engine::Dropdown>();
    return d ? d->Value() : -1;
}
std::string SystemSetting::Shown(const std::string& dropdown) const {
    auto o = Control(dropdown);
    auto d = o ? o->Get<engine::Dropdown>() : Ref<engine::Dropdown>();
    return d && d->Value() >= 0 && static_cast<size_t>(d->Value()) < d->Options.size() ? d->Options[static_cast<size_t>(d->Value())] : "";
}
std::string SystemSetting::Typed(const std::string& field) const {
    auto o = Control(field);
    auto f = o ? o->Get<engine::InputField>() : Ref<engine::InputField>();
    return f ? f->Text : "";
}

void SystemSetting::SetTarget(ISystemSettingTarget* target) {
    m_Target = target;
    Init();
}
void SystemSetting::Init() {
    if (m_SettingContent) return;
    m_SettingContent = SceneObject::Find("SettingContent");
    for (int i = 0; i < static_cast<int>(std::size(RosterControls)); ++i) SetupCharacterDropDown(RosterControls[i], i);
    auto stages = Control("StageSelect");
    auto list = stages ? stages->Get<engine::Dropdown>() : Ref<engine::Dropdown>();
    if (!list) return;
    list->Options.clear();
    for (auto& scene : engine::Resources::All().Scenes())
        if (auto at = scene.find(StageDataDir); at != scene.npos)
            list->Options.push_back(scene.substr(at + std::string_view(StageDataDir).size()));
}

void SystemSetting::SetupCharacterDropDown(const std::string& tag, int idx) {
    auto o = Control(tag);
    auto list = o ? o->Get<engine::Dropdown>() : Ref<engine::Dropdown>();
    if (!list) return;
    list->Options.clear();
    for (auto param : GameDataMgr::I()->GetDBCharaParamList()) list->Options.push_back(param->m_Code);
    list->Value(GetCharacterIdx(idx));
}
int SystemSetting::GetCharacterIdx(int idx) const {
    auto& code = SelectedKaiju.at(static_cast<size_t>(idx));
    if (code == "NONE") return -1;
    int at = GameDataMgr::I()->GetDBCharaParamIndex(code);
    if (at < 0) Log::Error("cannot found DBCharaParam for [", code, "]");
    return at;
}

SystemSetting::ShadowFlag SystemSetting::GetShadowSetting() const {
    int type = Selected("ShadowType");
    int flag = type == 1 ? Idx(ShadowFlag::CastCircle) : type == 2 ? Idx(ShadowFlag::CastNormal) : 0;
    return static_cast<ShadowFlag>(flag | (m_IsSelfShadow ? Idx(ShadowFlag::Receive) : 0));
}
void SystemSetting::UpdateShadow() {
    constexpr int Hard = 1;
    engine::RenderSettings::I().Shadows = Idx(m_ShadowSetting) & Idx(ShadowFlag::CastNormal) ? Hard : 0;
}
void SystemSetting::OnFPSSelectDropdown(int value) {
    static constexpr struct {
        int fps, vSync;
    } Rates[] = {{-1, 0}, {30, 2}, {40, 0}, {60, 1}};
    if (value >= 0 && value < static_cast<int>(std::size(Rates))) {
        m_FPS = Rates[value].fps;
        engine::Time::VSyncCount(Rates[value].vSync);
    }
    engine::Time::TargetFrameRate(m_FPS);
}

void SystemSetting::OnChange(const std::string& control) {
    // Toggles that set a value and may tell the battle.
    struct Switch {
        const char* name;
        bool* value;
        void (*tell)(ISystemSettingTarget&, bool);
        bool needsTarget;
    };
    using T = ISystemSettingTarget;
    static const Switch Switches[] = {{"AutoPlay", &m_IsAutoPlay, [](T& t, bool on) { t.SetAutoPlay(on); }, true},
                                      {"TestUI", nullptr, [](T& t, bool on) { t.SetTestUI(on); }, true},
                                      {"PopupUI", &m_IsPopupUIVisible, [](T& t, bool on) { t.SetPopupUI(on); }, true},
                                      {"TouchEffect", &m_IsTouchEffectEnable, nullptr, true},
                                      {"BGM", &m_IsBGM, [](T& t, bool on) { t.OnBGMChange(on); }, true},
                                      {"AdditionalLight", &m_IsAdditionalLight, [](T& t, bool on) { t.SetAdditionalLight(on); }, false},
                                      {"MarkerVisible", &m_IsMarkerVisible, [](T& t, bool on) { t.SetMarkerVisible(on); }, false},
                                      {"FootEffect", &m_IsFootEffect, nullptr, false},
                                      {"AttackEffect", &m_IsAttackEffect, nullptr, false},
                                      {"CutSceneSkip", &m_IsCutSceneSkip, nullptr, false},
                                      {"MoveSearch", &m_IsMoveSearchEnable, nullptr, false},
                                      {"MoveWalk", &m_IsMoveWalkEnable, nullptr, false},
                                      {"MoveRun", &m_IsMoveRunEnable, nullptr, false},
                                      {"MoveAttack", &m_IsMoveAttackEnable, nullptr, false}};
    for (auto& s : Switches) {
        if (control != s.name) continue;
        if (s.needsTarget && !m_Target) return;
        bool on = IsOn(control);
        if (s.value) *s.value = on;
        if (m_Target && s.tell) s.tell(*m_Target, on);
        return;
    }
    for (size_t i = 0; i < std::size(RosterControls); ++i)
        if (control == RosterControls[i]) SelectedKaiju[i] = Shown(control);
    if (control == "SelfShadow" || control == "ShadowType") {
        m_IsSelfShadow = IsOn("SelfShadow");
        m_ShadowSetting = GetShadowSetting();
        if (m_Target) m_Target->SetShadowSetting(m_ShadowSetting);
        UpdateShadow();
    } else if (control == "ModelCount") {
        m_ModelCount = std::clamp(ParseNumber<int>(Typed(control)).value_or(m_ModelCount), 1, 5);
    } else if (control == "MotionSpeed") {
        m_MotionSpeedType = static_cast<MotionSpeedType>(Selected(control));
    } else if (control == "MotionSpeedValue") {
        m_MotionSpeedValue = ParseNumber<float>(Typed(control)).value_or(m_MotionSpeedValue);
    }
    if (!m_Target) return;
    int value = Selected(control);
    if (control == "GameMode") {
        m_GameMode = static_cast<GameMode>(value);
        m_Target->SetGameMode(m_GameMode);
    } else if (control == "Grid" && m_GameMode != GameMode::TurnBase) {
        m_IsGridDisp = IsOn(control);
        m_Target->SetGrid(m_IsGridDisp, true);
    } else if (control == "ShadowResolution") {
        engine::RenderSettings::I().ShadowResolution = value;
    } else if (control == "SEDecide") {
        m_Target->OnDecideSEChange(value);
    } else if (control == "SESelect") {
        m_Target->OnSelectSEChange(value);
    } else if (control == "AttackEffectType") {
        m_AttackEffectType = value;
    } else if (control == "FootEffectType") {
        m_FootEffectType = value;
    } else if (control == "StageSelect") {
        m_Target->ChangeStage(StageDataDir + Shown(control));
    } else if (control == "FPS") {
        OnFPSSelectDropdown(value);
    } else if (control == "3DResolution") {
        m_Resolution3D = static_cast<Resolution3D>(value);
        m_Target->SetResolution3D(m_Resolution3D);
    }
}

void SystemSetting::OnCloseButton() {
    m_IsEnd = true;
    for (const char* name : {"SystemSetting(Clone)", "SystemSetting", "SystemSettingLight(Clone)", "SystemSettingLight"}) {
        if (auto panel = SceneObject::Find(name)) {
            panel->SetActive(false);
            break;
        }
    }
    if (m_Target) m_Target->OnCloseSystemSetting();
}
