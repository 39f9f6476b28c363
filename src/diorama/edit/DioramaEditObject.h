// What stands in a diorama, by the kind of part: it loads the part's template, and is moved, turned, hidden and touched the same
// way. What a scene, a shop's page and the editor do with it is theirs.
#pragma once
#include "engine/Scene3D.h"
#include "masterdata/DBDiorama.h"
#include "player/UserDiorama.h"

namespace CommandScript {
class CommandScriptCtrl;
}

class DioramaEditObjectBase : public engine::Object {
public:
    static std::shared_ptr<DioramaEditObjectBase> Make(const Row<DB::DBDioramaItem>& item);  // a stage without one

    virtual engine::Routine LoadAsync(std::string path, engine::Ref<engine::SceneObject> parent);
    virtual engine::Vector3 GetInitialPosOffset() const { return {}; }  // of a new one from where it is put
    virtual void SetAnim(Row<DB::DBDioramaItem> poseItem) { m_PoseId = poseItem ? poseItem->m_Id : 0; }
    virtual bool IsPostEffect() const { return false; }
    virtual void Destroy();

    void SetTransform(const engine::Vector3& pos, const engine::Quaternion& rotation, float scale);
    void SetPos(const engine::Vector3& pos);
    void SetVisible(bool isVisible);
    void SetActiveCollider(bool isActive);  // whether touches find it
    void SetShadowSetting(int flags);       // SystemSetting::ShadowFlag
    const engine::Vector3& GetCenterOffset() const { return m_CenterOffset; }
    u64 ItemId() const { return m_Item ? m_Item->m_Id : 0; }

    Row<DB::DBDioramaItem> m_Item;
    u64 m_PoseId = 0;                                        // also one that the tables lack
    engine::Ref<engine::SceneObject> m_Obj;                  // none: it didn't load
    Shared<User::UserDioramaData::ArrangementData> m_Saved;  // what it was loaded from, if anything

protected:
    virtual void CreateCollider() {}
    void KeepBounds();
    engine::Ref<engine::BoxCollider> m_Collider;

private:
    engine::Vector3 m_CenterOffset;  // of its box, from where it stands
};

class DioramaEditStage : public DioramaEditObjectBase {};

class DioramaEditStructure : public DioramaEditObjectBase {
protected:
    void CreateCollider() override;
};

class DioramaEditEffect : public DioramaEditObjectBase {
public:
    engine::Vector3 GetInitialPosOffset() const override;

protected:
    void CreateCollider() override;
};

class DioramaEditPointLight : public DioramaEditEffect {};

class DioramaEditPostEffect : public DioramaEditObjectBase {
public:
    bool IsPostEffect() const override { return true; }
};

// A kaiju in one of its poses. A pose is a state in a motion template, which several share.
class DioramaEditFigure : public DioramaEditStructure {
public:
    engine::Routine LoadAsync(std::string path, engine::Ref<engine::SceneObject> parent) override;
    engine::Routine LoadPose(Row<DB::DBDioramaItem> poseItem);  // before SetAnim, for one that is not in the list
    void SetAnim(Row<DB::DBDioramaItem> poseItem) override;     // none: it stays as it stands
    void SetAnim(const std::string& animName);                  // of the motion template that moves it now
    engine::Wait<bool> ChangeMotion(std::string path);          // to any other; false: it didn't load
    void Destroy() override;

    std::vector<Row<DB::DBDioramaItem>> m_PoseList;  // loaded with it; the first one shows
    Row<DB::DBDioramaItem> m_CurrentPoseItem;

private:
    struct PoseData {
        std::string m_Path;
        engine::Ref<engine::SceneObject> m_MotObj;
    };
    engine::Wait<engine::Ref<engine::SceneObject>> LoadMotion(std::string path);
    engine::Ref<CommandScript::CommandScriptCtrl> Script() const;

    std::vector<PoseData> m_PoseData;
    engine::Ref<engine::SceneObject> m_Mot;  // what moves it now
};

// On a part's root object: whose it is.
class DioramaEditObjectTrigger : public engine::Component {
    COMPONENT(DioramaEditObjectTrigger, engine::Component)
    const DioramaEditObjectBase* Target = nullptr;
};

// On an effect's template: where a new one appears.
class DioramaEffectParam : public engine::Component {
    COMPONENT(DioramaEffectParam, engine::Component)
    engine::Vector3 InitalPosOffset;
};

// One of the three handles by which a part is moved.
class GizmoCollider : public engine::Component {
    COMPONENT(GizmoCollider, engine::Component)
    MEMBER_ENUM(AXIS, X, Y, Z)
    engine::Vector3 Direction() const;
    void SetActiveColor(bool isActive);
    void OnCreate() override;
    AXIS m_Axis = AXIS::X;
    engine::Color m_ActiveColor;

private:
    engine::Color m_StartColor, m_EndColor;
};

// The fog's template: how a new fog looks.
class FogControl : public engine::Component {
    COMPONENT(FogControl, engine::Component)
    static void SetEnable(bool isEnable) { engine::RenderSettings::I().Fog = isEnable; }
    void SetDefault() const;
    engine::Color m_DefaultColor;
    float m_DefaultStart = 1, m_DefaultEnd = 16;
};
