// Shows a model, a stage, an effect or any other template: its motions and poses, its set-up modes, what it weighs. A view of a
// model is kept under a name, to be looked at again.
#include <set>

#include "core/RenderHelpers.h"
#include "debug/MemoryDrawer.h"
#include "debug/Screen.h"
#include "diorama/edit/DioramaEditCamera.h"
#include "diorama/edit/DioramaEditObject.h"
#include "engine/Animator.h"
#include "engine/Device.h"
#include "engine/Sort.h"
#include "engine/TextUtil.h"
#include "masterdata/GameDataMgr.h"
#include "units/KaijuModel.h"
#include "units/KaijuMotionParam.h"
#include "units/ModelBaseSetup.h"

using engine::Device;
using engine::Ref;
using ModelSetup::ModelBaseSetup;

namespace Test {

// One kept view.
struct CaptureSettingElem {
    engine::Vector3 m_ModelPos, m_ModelRot;
    std::string m_AnimName;
    float m_AnimTime = 0;  // in passes of the motion
    engine::Vector3 m_CameraAimPos, m_CameraAimRot;
    float m_CameraDistance = 0, m_FOV = 0;
    engine::Color m_LightColor{1, 1, 1, 1};
    engine::Vector3 m_LightRot;
    FIELDS(m_ModelPos, m_ModelRot, m_AnimName, m_AnimTime, m_CameraAimPos, m_CameraAimRot, m_CameraDistance, m_FOV, m_LightColor,
           m_LightRot)
};

class TestScenePrefabViewer : public Screen {
    COMPONENT(TestScenePrefabViewer, Screen)
    MEMBER_ENUM(DataType, MODEL, STAGE, EFFECT, OTHER, ALL, Num)
    void OnStart() override {
        Screen::OnStart();
        m_Camera = engine::SceneObject::FindAny<DioramaEditCamera>();
        m_First = m_Camera->CurrentView();
        m_ViewerEnv = engine::SceneObject::Find("Environment");
        m_Light = m_ViewerEnv->GetBelow<engine::Light>(true);
        StartRoutine(Prepare());
    }
    void OnDestroy() override {
        if (m_Part) m_Part->Destroy();
    }

private:
    static constexpr int SETTING_SAVE_SLOT_PER_CATEGORY = 8;
    static constexpr const char* SETTING_SAVE_SLOT_BLANK_PREFIX = "(未作成)";

    engine::Routine Prepare() {
        co_await GameDataMgr::I()->InitAsync_Diorama();  // the poses
        m_Paths = TemplatePaths({"pfb_"});
        Show();
    }
    static DataType TypeOf(const std::string& path) {
        static constexpr const char* DirNamePrefix[] = {"_chr_", "Stage/", "Effect/"};
        for (int i = 0; i < Idx(DataType::OTHER); ++i)
            if (IsIn(path, DirNamePrefix[i])) return static_cast<DataType>(i);
        return DataType::OTHER;
    }
    // Screens, scripts and records are seen elsewhere: made here, some would begin to work.
    bool IsContentEnable(const std::string& path) const {
        DataType type = TypeOf(path);
        std::string key = engine::ToLower(path);
        bool isElsewhere = IsIn(path, "pfb_scn_") || IsIn(path, "pfb_ui_") || key.starts_with("ui/");
        return !isElsewhere && (type != DataType::OTHER || key.starts_with("prefab/")) && (m_Kind == DataType::ALL || type == m_Kind);
    }

    // ---- The template
    Ref<engine::SceneObject> PrefabObj() const { return m_Part ? m_Part->m_Obj : nullptr; }
    Ref<engine::Animator> Animator() const { return PrefabObj() ? PrefabObj()->GetBelow<engine::Animator>() : nullptr; }
    engine::Routine LoadPrefab(std::string path) {
        if (std::exchange(m_IsLoading, true)) co_return;
        if (m_Part) m_Part->Destroy();
        m_Part = nullptr;
        m_Unit = nullptr;
        m_Path = path;
        m_Poses.clear();
        m_Figure = nullptr;
        m_OtherMotion.clear();
        m_Mode = ModelBaseSetup::Mode::Initial;
        std::shared_ptr<DioramaEditStructure> part;
        if (TypeOf(path) == DataType::MODEL) {
            auto figure = std::make_shared<DioramaEditFigure>();
            std::string code = GetChrCode(path);
            for (auto item : GameDataMgr::I()->GetDBDioramaItemList())
                if (!code.empty() && item->m_Type == DioramaItemType::Pose && IsIn(item->m_PrefabPath, code)) m_Poses.push_back(item);
            figure->m_PoseList = m_Poses;
            part = m_Figure = figure;
        } else {
            part = std::make_shared<DioramaEditStructure>();
        }
        co_await part->LoadAsync(path, nullptr);
        m_Part = part;
        if (PrefabObj() && TypeOf(path) == DataType::MODEL) {
            m_Unit = PrefabObj()->Add<KaijuModel>();
            co_await m_Unit->SetupAsync({}, false, false);
            PrefabObj()->SetActive(true);
        }
        m_IsLoading = false;
        if (!PrefabObj()) Fail("not loaded: " + path);
        else ShowInEnvironment();
        Show();
    }
    // An effect, or what brings its own camera, stands in the dark.
    void ShowInEnvironment() {
        auto own = PrefabObj()->FindChild("Camera");
        if (auto camera = own ? own->Get<engine::Camera>() : nullptr) camera->SetEnabled(false);
        m_ViewerEnv->SetActive(!own && TypeOf(m_Path) != DataType::EFFECT);
        if (m_IsCapture) UpdateObjectSetting();
    }

    // ---- To take its picture: nothing but the object, before one colour
    void OnCaptureEnvToggle() {
        m_IsCapture = !m_IsCapture;
        int layer = 1 << engine::LayerIndex("EffectOnlyCamera");
        m_Camera->GetCamera()->CullingMask = m_IsCapture ? layer : ~layer;
        m_Camera->GetCamera()->Clear = m_IsCapture ? engine::CameraClear::SolidColor : engine::CameraClear::SkyBox;
        UpdateObjectSetting();
    }
    void UpdateObjectSetting() {
        RenderTarget::SetLayer(PrefabObj(), m_IsCapture ? "EffectOnlyCamera" : "Default");
        for (auto& renderer : PrefabObj()->GetAllBelow<engine::Renderer>()) renderer->ReceiveShadows = !m_IsCapture || m_IsCaptureShadow;
        m_Mode = ModelBaseSetup::Mode::Default;
        if (auto setup = PrefabObj()->Get<ModelBaseSetup>()) setup->SetMode(m_Mode);
    }
    // The 13 characters behind the mark; a shorter rest is no code.
    static std::string GetChrCode(const std::string& path) {
        constexpr std::string_view mark = "pfb_chr_";
        constexpr size_t length = 13;
        size_t at = engine::ToLower(path).find(mark);
        std::string code = at == path.npos ? "" : path.substr(at + mark.size(), length);
        return code.size() == length ? code : "";
    }

    // ---- Motions
    Lines Motions() const {
        auto controller = Animator() ? Animator()->Controller : nullptr;
        auto names = controller ? controller->Parameters() : Lines();
        return names.empty() ? Lines{"IDL00", "APL00", "WLK00", "RunF", "AT001", "DAM00", "DW003", "DIE00"} : names;
    }
    void OnMotionSelect(const std::string& name) {
        auto animator = Animator();
        if (!animator) return;
        animator->Speed = 1;
        if (m_OtherMotion.empty()) animator->SetTrigger(name);
        else m_Figure->SetAnim(name);
        m_CurrentAnimName = name;
        auto param = PrefabObj()->Get<KaijuMotionParam>();
        if (!m_Unit || !param) return;
        m_Unit->StopRoutine("grounding");
        auto at = PrefabObj()->Place().Position();
        PrefabObj()->Place().SetPosition({at.x, 0, at.z});  // whatever the last motion has left
        auto grounding = std::ranges::find(param->m_GroundingParam, name, &GroundingParam::AnimName);
        if (m_IsGrounded && grounding != param->m_GroundingParam.end())
            m_Unit->StartRoutine(m_Unit->GroundingInterpolate(*grounding), "grounding");
    }
    // Those of this model come first.
    Lines OtherMotions() const {
        auto paths = TemplatePaths({"pfb_mot_"});
        auto isOther = [code = GetChrCode(m_Path)](auto& path) { return !IsIn(path, code); };
        engine::StableSort(paths, [&](auto& a, auto& b) { return isOther(a) < isOther(b); });
        return paths;
    }
    engine::Routine OnOtherAnimDropdownChange(std::string path) {
        if (std::exchange(m_IsLoading, true)) co_return;
        if (co_await m_Figure->ChangeMotion(path)) {
            m_OtherMotion = path;
            OnMotionSelect("IDL00");
        } else {
            Fail("not loaded: " + path);
        }
        m_IsLoading = false;
        Show();
    }
    void OnFrameAdvanceButton() {
        Animator()->Speed = 1;
        Animator()->Advance(1 / 30.0f);
        Animator()->Speed = 0;
    }

    // ---- Kept views
    static Lines Slots(const std::string& code, bool isStored) {
        Lines names;
        if (code.empty()) return names;
        for (const char* category : {"Front", "Left", "Right", "Other"})
            for (int i = 0; i < SETTING_SAVE_SLOT_PER_CATEGORY; ++i) {
                std::string name = Str(code, "_", category, "_", PadLeft(static_cast<u64>(i), 2));
                bool isThere = !Device::GetPreference("PrefabViewer_" + name).empty();
                if (isThere || !isStored) names.push_back(name + (isThere ? "" : SETTING_SAVE_SLOT_BLANK_PREFIX));
            }
        return names;
    }
    // Of every model: one can be seen as another was.
    Lines StoredSlots() const {
        std::set<std::string> codes;
        for (auto& path : m_Paths) codes.insert(GetChrCode(path));
        Lines names;
        for (auto& code : codes) std::ranges::copy(Slots(code, true), std::back_inserter(names));
        return names;
    }
    void SaveExec(const std::string& slot) const {
        auto& view = m_Camera->CurrentView();
        CaptureSettingElem elem{PrefabObj()->Place().Position(),
                                PrefabObj()->Place().EulerAngles(),
                                m_CurrentAnimName,
                                Animator() ? Animator()->CurrentState().normalizedTime : 0,
                                view.m_Aim,
                                view.m_Rotate,
                                view.m_Distance,
                                view.m_FieldOfView,
                                m_Light->LightColor,
                                m_Light->Place().EulerAngles()};
        std::string text;
        engine::TypeOf<CaptureSettingElem>().Format(&elem, text);
        Device::SetPreference("PrefabViewer_" + engine::ReplaceAll(slot, SETTING_SAVE_SLOT_BLANK_PREFIX, ""), text);
    }
    void OnLoadSetting(const std::string& slot) {
        CaptureSettingElem elem;
        if (!engine::TypeOf<CaptureSettingElem>().Parse(&elem, Device::GetPreference("PrefabViewer_" + slot)))
            return Fail("damaged: " + slot);
        m_Camera->ApplyView({elem.m_CameraAimPos, elem.m_CameraAimRot, elem.m_CameraDistance, elem.m_FOV});
        m_Light->LightColor = elem.m_LightColor;
        m_Light->Place().SetEulerAngles(elem.m_LightRot);
        PrefabObj()->Place().SetPosition(elem.m_ModelPos);
        PrefabObj()->Place().SetEulerAngles(elem.m_ModelRot);
        m_CurrentAnimName = elem.m_AnimName;
        if (auto animator = Animator(); animator && !elem.m_AnimName.empty()) {
            animator->Speed = 1;
            animator->Play(elem.m_AnimName, engine::Animator::AnyLayer, elem.m_AnimTime);
            animator->Advance(0);
            animator->Speed = 0;
        }
    }

    // ---- What is shown
    std::string Stats() const {
        s64 polygons = 0, renderers = 0;
        std::set<std::string> materials;
        for (auto& mesh : PrefabObj()->GetAllBelow<engine::MeshFilter>(true)) polygons += mesh->Triangles;
        for (auto& renderer : PrefabObj()->GetAllBelow<engine::Renderer>(true)) {
            ++renderers;
            for (auto& material : renderer->Materials)
                if (material) materials.insert(material->Name);
        }
        auto count = [](auto n) { return n == 0 ? std::string("-") : std::to_string(n); };
        return Str("POLY:", count(polygons), "  MAT:", count(materials.size()), "  RENDERER:", count(renderers));
    }
    Lines Preview() override {
        Lines lines = {m_Memory.Text()};
        if (!PrefabObj()) return lines;
        auto& view = m_Camera->CurrentView();
        lines.push_back(Str(m_Path, "  ", TypeOf(m_Path), "  ", Stats()));
        lines.push_back(Str("位置 ", OneDecimal(PrefabObj()->Place().Position()), "  向き ", OneDecimal(PrefabObj()->Place().EulerAngles()),
                            "  カメラ ", OneDecimal(view.m_Aim), " / ", OneDecimal(view.m_Rotate), "  距離 ", OneDecimal(view.m_Distance),
                            "  画角 ", OneDecimal(view.m_FieldOfView), "  ライト ", OneDecimal(m_Light->Place().EulerAngles())));
        if (auto animator = Animator()) {
            auto state = animator->CurrentState();
            lines.push_back(
                Str("モーション ", state.name, "  ", OneDecimal(state.normalizedTime * 100), "%", animator->Speed == 0 ? "  停止中" : ""));
        }
        return lines;
    }
    Rows MainRows() override {
        Rows rows = {Choice(
                         "テンプレート", m_Path,
                         [this] {
                             Lines shown;
                             for (auto& path : m_Paths)
                                 if (IsContentEnable(path)) shown.push_back(path);
                             return shown;
                         },
                         [this](auto& path) { StartRoutine(LoadPrefab(path)); }),
                     Member("種類", m_Kind)};
        if (!PrefabObj() || m_IsLoading) return rows;
        auto add = [&](const char* title, std::function<void()> act) { rows.push_back({title, std::move(act)}); };
        if (Animator()) {
            rows.push_back(
                Choice("モーション", m_CurrentAnimName, [this] { return Motions(); }, [this](auto& name) { OnMotionSelect(name); }));
            if (m_Figure)
                rows.push_back(Choice(
                    "ほかのモーション", m_OtherMotion, [this] { return OtherMotions(); },
                    [this](auto& path) { StartRoutine(OnOtherAnimDropdownChange(path)); }));
            if (PrefabObj()->Get<KaijuMotionParam>())
                add(m_IsGrounded ? "接地  ON" : "接地  OFF", [this] { m_IsGrounded = !m_IsGrounded; });
            add("もう一度", [this] { OnMotionSelect(m_CurrentAnimName); });
            add("停止・再生", [this] { Animator()->Speed = Animator()->Speed > 0 ? 0 : 1; });
            add("コマ送り", [this] { OnFrameAdvanceButton(); });
        }
        if (!m_Poses.empty())
            rows.push_back(Choice(
                "ポーズ", "",
                [this] {
                    Lines names;
                    for (auto pose : m_Poses) names.push_back(Str(pose->m_Id, " ", pose->Name()));
                    return names;
                },
                [this](auto& name) {
                    for (auto pose : m_Poses)
                        if (name.starts_with(std::to_string(pose->m_Id) + " ")) m_Part->SetAnim(pose);
                }));
        if (auto setup = PrefabObj()->Get<ModelBaseSetup>())
            rows.push_back(Member("セットアップ", m_Mode, [this, setup] { setup->SetMode(m_Mode); }));
        add("モデルを横に回す", [this] { TurnBy(PrefabObj()->Place(), {0, 15, 0}); });
        add("モデルを縦に回す", [this] { TurnBy(PrefabObj()->Place(), {15, 0, 0}); });
        add("モデルの向きを戻す", [this] { PrefabObj()->Place().SetRotation({}); });
        add(m_IsCapture ? "撮影環境  ON" : "撮影環境  OFF", [this] { OnCaptureEnvToggle(); });
        if (m_IsCapture)
            add(m_IsCaptureShadow ? "影を受ける  ON" : "影を受ける  OFF", [this] {
                m_IsCaptureShadow = !m_IsCaptureShadow;
                UpdateObjectSetting();
            });
        add("ライトを回す", [this] { TurnBy(m_Light->Place(), {0, 15, 0}); });
        add("カメラを横へ", [this] { Look(15, 0, 1); });
        add("カメラを上へ", [this] { Look(0, 15, 1); });
        add("カメラを近く", [this] { Look(0, 0, 0.8f); });
        add("カメラを遠く", [this] { Look(0, 0, 1.25f); });
        add("カメラを戻す", [this] { m_Camera->ApplyView(m_First); });
        if (std::string code = GetChrCode(m_Path); !code.empty())
            rows.push_back(Choice("見え方を保存", "", [code] { return Slots(code, false); }, [this](auto& slot) { SaveExec(slot); }));
        if (!StoredSlots().empty())
            rows.push_back(Choice("見え方を読み込む", "", [this] { return StoredSlots(); }, [this](auto& slot) { OnLoadSetting(slot); }));
        return rows;
    }
    static void TurnBy(engine::Transform& place, const engine::Vector3& by) {
        place.SetRotation(engine::Quaternion::Euler(by.x, by.y, by.z) * place.Rotation());
    }
    void Look(float yaw, float pitch, float distance) {
        auto view = m_Camera->CurrentView();
        view.m_Rotate += {pitch, yaw, 0};
        view.m_Distance = std::max(view.m_Distance * distance, 0.5f);
        m_Camera->ApplyView(view);
    }

    Lines m_Paths;
    DataType m_Kind = DataType::ALL;
    ModelBaseSetup::Mode m_Mode = ModelBaseSetup::Mode::Initial;
    std::string m_Path, m_CurrentAnimName = "IDL00";
    std::shared_ptr<DioramaEditStructure> m_Part;
    std::vector<::Row<DB::DBDioramaItem>> m_Poses;
    Ref<KaijuModel> m_Unit;
    std::shared_ptr<DioramaEditFigure> m_Figure;  // the part, when it is a model
    std::string m_OtherMotion;                    // what moves it in place of its own animator
    bool m_IsCapture = false, m_IsCaptureShadow = true, m_IsGrounded = true;
    Ref<engine::SceneObject> m_ViewerEnv;
    Ref<engine::Light> m_Light;
    Ref<DioramaEditCamera> m_Camera;
    Diorama::View m_First;
    bool m_IsLoading = false;
    MemoryDrawer m_Memory;
};
DESCRIBE(TestScenePrefabViewer) {}

}  // namespace Test
