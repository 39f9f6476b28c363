// Models that a script moves: loaded ones, kaiju, and units that the battle lends it.
#pragma once
#include "script/ICommandScriptObjBase.h"

class KaijuModel;
namespace ModelSetup {
class ModelBaseSetup;
}

namespace CommandScript {

class CommandScriptModelObj : public ICommandScriptObjBase {
public:
    void Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) override;
    void OnStart() override;  // as it was made, and hidden
    void OnUpdate() override;
    void SetPos(const Param::SetPos& param) override;
    void SetupModel(const Param::SetupModel& param) override;
    void SetMaterialColor(const Param::SetMaterialColor& param) override;
    void ChangeMaterial(const Param::ChangeMaterial& param) override;
    void ResetMaterial(const Param::ResetMaterial& param) override;
    void SetYuremonoEnable(const Param::SetYuremonoEnable& param) override;
    void SetUVAnimIndex(const Param::SetUVAnimIndex& param) override;
    void SetShaderParam(const Param::SetShaderParam& param) override;
    void ChangeOtherMaterial(const Param::ChangeOtherMaterial& param) override;

private:
    engine::Ref<ModelSetup::ModelBaseSetup> GetModelBaseSetup() const;
    OrderedMap<std::string, std::shared_ptr<CommonUpdater::ChangeValues>> m_ShaderParams;  // by material; kept, and written each frame
};

class CommandScriptCharaModelObj : public CommandScriptModelObj {
public:
    void Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) override;
    void SetVisible(const Param::SetVisible& param) override;
    void PlayDefaultAnim(const Param::PlayDefaultAnim& param) override;
    void PlayNamedAnim(const Param::PlayNamedAnim& param) override;
    void PlayUniqueSE(const Param::PlayUniqueSE& param) override;
    void StopUniqueSE(const Param::StopUniqueSE& param) override;

protected:
    void PlayState(TextAt name);
    engine::Ref<KaijuModel> m_Kaiju;
};

class CommandScriptActorModelObj : public CommandScriptCharaModelObj {  // a unit of the battle, or its stage
public:
    void Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) override;
};
class CommandScriptCopyModelObj : public CommandScriptActorModelObj {  // a copy of one, which goes with the script
public:
    void OnDestroy() override;
};

class CommandScriptOwnerModelObj : public CommandScriptModelObj {  // whoever the script belongs to; seen by cameras of its own
public:
    void Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) override;
    void OnStart() override {}
};

}  // namespace CommandScript
