// The diorama's editor. In one mode the player places parts, in the other he takes pictures with three cameras.
//
// What is saved comes from the scene, and what the scene couldn't show is saved as it was: a part that didn't load, or one that
// these tables lack.
#pragma once
#include "assets/SimpleComponent.h"
#include "diorama/edit/DioramaEditCamera.h"
#include "diorama/edit/DioramaEditObject.h"
#include "diorama/edit/DioramaEditText.h"
#include "diorama/edit/UIDioramaEdit.h"
#include "diorama/parts/DioramaDetailItem.h"
#include "diorama/parts/DioramaListUnit.h"
#include "diorama/rules/Picking.h"
#include "ui/base/CanvasCtrl.h"

class DioramaEditMain : public engine::Component {
    COMPONENT(DioramaEditMain, engine::Component)
    DioramaEditMain();
    ~DioramaEditMain() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    friend class DioramaEditText;
    enum class CATEGORY { NONE, PRESET, STAGE, FIGURE, STRUCTURE, EFFECT, POINTLIGHT, POSTEFFECT, NUM };
    enum class CONTROL_MODE { ALLOCATION, CAMERA };
    MEMBER_ENUM(SAVE_MODE, ALL, ONLY_ALLOCATION, ONLY_CURRENT_CAMERA)
    using Panel = UIDioramaEdit::Panel;
    using Part = std::shared_ptr<DioramaEditObjectBase>;
    using PartList = std::vector<Part>;
    using SaveData = Shared<User::UserDioramaData>;
    using Arrangement = Shared<User::UserDioramaData::ArrangementData>;

    // Set while it lives.
    struct Flag {
        explicit Flag(bool& flag) : m_Flag(flag) { m_Flag = true; }
        ~Flag() { m_Flag = false; }
        Flag(const Flag&) = delete;
        Flag& operator=(const Flag&) = delete;
        bool& m_Flag;
    };
    // No controls, and a camera that stands still.
    struct Still {
        explicit Still(DioramaEditMain& editor) : m_Hidden(editor.m_IsHidden), m_Camera(editor.m_FreeCamera) {
            m_Camera->controlable(false);
        }
        ~Still() {
            if (m_Camera) m_Camera->controlable(true);
        }
        Flag m_Hidden;
        engine::Ref<DioramaEditCamera> m_Camera;
    };

    // ---- Flow (DioramaEditMain_Flow.cpp)
    engine::Routine Run();
    engine::Routine Seq_Init();
    engine::Routine Seq_LoadAllExec(SaveData saveData);
    void ShowControls();
    bool IsShown(DioramaEditButton button) const;
    void Press(DioramaEditButton button);
    void Open(engine::Routine window) { StartRoutine(Modal(std::move(window))); }
    engine::Routine Modal(engine::Routine window);  // nothing else is touched meanwhile
    engine::Routine Seq_ConfirmEnd();
    engine::Routine Seq_OptionWindow();
    engine::Routine Seq_HelpWindow();
    void UpdateQualitySetting();

    // ---- Choosing and moving parts (_Pick, _Transform)
    static constexpr float UnitsOfPixel = 0.005f;  // that a part moves with the finger
    PartList& ListOf(CATEGORY category) { return m_EditObjLists[static_cast<size_t>(Idx(category))]; }
    const PartList& ListOf(CATEGORY category) const { return m_EditObjLists[static_cast<size_t>(Idx(category))]; }
    PartList Parts(bool withStage) const;
    Part PartOf(const engine::Ref<engine::SceneObject>& obj) const;  // that the object belongs to, or none
    Part Selected() const { return m_CurSelection.lock(); }
    Part Locked() const { return m_CurLockFocus.lock(); }  // stays selected whatever is touched
    void Select(const Part& part);
    void LockFocus(bool isLock);
    void SwitchCollider(const Part& selected, bool isGizmo);  // touches find all but the selected one, which has the handles
    void AdjustGizmoScale();
    void Touch();
    void TouchPart(const Part& part);
    engine::Ref<engine::SceneObject> GetTouchedObj();
    void BeginDrag(const engine::Ref<GizmoCollider>& handle);
    void DragGizmo();
    engine::Routine PlacedList();
    bool Transform(DioramaEditButton button);  // whether it is a button for that
    void PlayRepeatPressSE();                  // once for as long as a finger stays

    // ---- Placing parts (_Place)
    static CATEGORY CategoryOf(DioramaItemType type);
    bool HasPlaceFor(const Row<DB::DBDioramaItem>& item) const;
    engine::Vector3 GetInitialAllocationPos() const;
    engine::Routine SelectPart();
    engine::Wait<Row<DB::DBDioramaItem>> ChoosePart();
    // As it was saved, or as a new one.
    engine::Routine Seq_LoadObj(Row<DB::DBDioramaItem> item, std::string path, engine::Vector3 pos, Arrangement saved);
    static void PutBack(DioramaEditObjectBase& part, const User::UserDioramaData::ArrangementData& saved);
    void CountLights();  // the scene has room for all
    void DeleteSelected();
    engine::Routine PoseList();

    // ---- Cameras and screen effects (_Camera, _Effects)
    Shared<Diorama::CameraData>& CurrentSlot() { return m_CameraSaveDataList[m_CurCameraSlot]; }
    void StoreCamera();
    void EnterCamera(size_t slot);
    void ChangeMode(CONTROL_MODE mode);
    void SelectCamera(int way);
    void SetFOV(float degrees);
    void RotateScreen();
    static Panel PanelOf(const Row<DB::DBDioramaItem>& item);
    static Panel PanelOf(const Part& part) { return part ? PanelOf(part->m_Item) : Panel::NONE; }
    Part EffectOf(Panel panel) const;
    engine::Ref<engine::SceneObject> ObjectOf(Panel panel) const;  // with the light or effect that its sliders move
    std::vector<float> ValuesOf(Panel panel) const;                // of the sliders; empty: there is nothing to be set
    void Apply(Panel panel, const std::vector<float>& values);
    void OpenPanel(Panel panel);
    void PressEffect(Panel panel);
    void AddPostEffects(Diorama::CameraData& camera, const Diorama::CameraData& before) const;
    void ShowPostEffects(const Diorama::CameraData& camera, bool withColors);

    // ---- Saving (_Save)
    SaveData CreateAllocationData() const;
    SaveData CreateSaveData(bool isAllocation, int camera);  // which of the three cameras; or one of these
    static constexpr int ALL_CAMERAS = -1, NO_CAMERA = -2;
    engine::Routine SaveWindow();
    engine::Routine Seq_SaveExec(SAVE_MODE mode);
    engine::Routine Seq_Screenshot();
    engine::Wait<bool> IsStorageAllowed();

    engine::Ref<DioramaEditCamera> m_FreeCamera;
    engine::Ref<UICommon::CanvasCtrl> m_CanvasCtrl;
    std::shared_ptr<SimpleComponent<UIDioramaEdit>> m_UIEdit = SimpleComponent<UIDioramaEdit>::Make();

    std::array<PartList, static_cast<size_t>(CATEGORY::NUM)> m_EditObjLists;
    List<Arrangement> m_UnknownList;  // saved parts that have no place here
    bool m_IsStageChosen = false;     // by the player: it then comes before unknown ones

    bool m_IsReady = false;
    bool m_IsOpenUIWindow = false, m_IsSaving = false, m_IsHidden = false, m_IsAllocationListPopupActive = false;

    std::weak_ptr<DioramaEditObjectBase> m_CurSelection, m_CurLockFocus;
    engine::Ref<engine::SceneObject> m_Gizmo;
    engine::Ref<GizmoCollider> m_CurGizmo;  // the handle that is dragged
    engine::Vector2 m_DragPos;
    Diorama::TapMemory m_TapMemory;
    bool m_IsRepeatPush = false;

    std::shared_ptr<SimpleComponent<OutGame::DioramaListUnit>> m_ListUnit = SimpleComponent<OutGame::DioramaListUnit>::Make();
    OutGame::DioramaDetailItem m_AllocationListPopup, m_PoseListPopup;

    CONTROL_MODE m_ControlMode = CONTROL_MODE::ALLOCATION;
    std::array<Shared<Diorama::CameraData>, 4> m_CameraSaveDataList;  // the first one places parts
    size_t m_CurCameraSlot = 0;
    int m_CurCameraModeCameraIndex = 0;
    SaveData m_LastSaveData;
    Panel m_Panel = Panel::NONE;  // the open one
    int m_DefaultPixelLightCount = 1;
    std::unique_ptr<DioramaEditText> m_Text;
};
