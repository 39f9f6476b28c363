// What a script acts on: one for each of its resources, behind which stands a scene object or nothing. Every command is an
// operation of the same name; a kind overrides what it can do, and passes over the rest. Only an operation that answers true
// holds the script: it is asked again in the next frame.
#pragma once
#include <memory>
#include <vector>

#include "engine/SceneObject.h"
#include "script/CommonUpdater.h"
#include "script/ScriptFile.h"

namespace engine {
class Animator;
class Label;
class Sprite;
}  // namespace engine

namespace CommandScript {

class CommandScriptCtrl;

class ScriptCommands {
public:
    virtual ~ScriptCommands() = default;
#define COMMAND(number, name, ...) \
    virtual void name(const Param::name&) { Refuse(#name); }
#define WAITING(number, name, ...)          \
    virtual bool name(const Param::name&) { \
        Refuse(#name);                      \
        return false;                       \
    }
#include "script/Commands.inc"

    bool Execute(const ScriptFile& script, const ScriptFile::Command& command);

private:
    static void Refuse(std::string_view command);
};

class ICommandScriptObjBase : public ScriptCommands {
public:
    using SceneRef = engine::Ref<engine::SceneObject>;

    void Prepare(CommandScriptCtrl& ctrl) { m_Ctrl = &ctrl; }
    // When its scene object is there; it stays hidden until a command shows it.
    virtual void Setup(CommandScriptCtrl& ctrl, const SceneRef& obj);
    virtual void OnStart() {}  // each time the script starts
    virtual void OnUpdate();   // each frame while it plays
    virtual void OnDestroy() {}
    virtual bool HoldsEnd() const { return false; }  // the script must not end yet
    const SceneRef& Target() const { return m_Target; }
    virtual SceneRef FindAttachNode(const std::string& nodeName) const;

    // ---- What all kinds can do
    void SetVisible(const Param::SetVisible& param) override;
    void SetPos(const Param::SetPos& param) override;
    void SetRot(const Param::SetRot& param) override;
    void SetScale(const Param::SetScale& param) override;
    void SetOffsetPos(const Param::SetOffsetPos& param) override;
    void SetOffsetRot(const Param::SetOffsetRot& param) override;
    void Attach(const Param::Attach& param) override;
    void AttachEx(const Param::AttachEx& param) override;
    void Detach(const Param::Detach& param) override;
    void PlayDefaultAnim(const Param::PlayDefaultAnim& param) override;
    void PlayDefaultAnimTrigger(const Param::PlayDefaultAnimTrigger& param) override;
    void PlayNamedAnim(const Param::PlayNamedAnim& param) override;
    void PlayOtherAnim(const Param::PlayOtherAnim& param) override;
    void PlayOtherAnimTrigger(const Param::PlayOtherAnimTrigger& param) override;
    void MovePos(const Param::MovePos& param) override;
    void Rotate(const Param::Rotate& param) override;

    // ---- _Nodes: named parts
    void SetNodeVisible(const Param::SetNodeVisible& param) override;
    void SetRenderTargetLayer(const Param::SetRenderTargetLayer& param) override;
    void SetRenderTarget(const Param::SetRenderTarget& param) override;
    void SetSprite(const Param::SetSprite& param) override;
    void SetNodeText(const Param::SetNodeText& param) override;
    void SetNodeTextFromMsgPage(const Param::SetNodeTextFromMsgPage& param) override;
    void ChangeNodeRawImage(const Param::ChangeNodeRawImage& param) override;
    void SetNodeColor(const Param::SetNodeColor& param) override;

    // ---- The battle around the script, sound, the script itself: these need no scene object
    void SetVisibleField(const Param::SetVisibleField& param) override;
    void FocusCameraPos(const Param::FocusCameraPos& param) override;
    void FocusCameraObj(const Param::FocusCameraObj& param) override;
    void FocusCameraByEachMode(const Param::FocusCameraByEachMode& param) override;
    void PlayBGM(const Param::PlayBGM& param) override;
    void PlayJingle(const Param::PlayJingle& param) override;
    void PlayVoice(const Param::PlayVoice& param) override;
    void StopBGM(const Param::StopBGM& param) override;
    void StopJingle(const Param::StopJingle& param) override;
    void StopVoice(const Param::StopVoice& param) override;
    void SetVolumeBGM(const Param::SetVolumeBGM& param) override;
    void ForceEndScript(const Param::ForceEndScript& param) override;
    void WaitTutorialEnd(const Param::WaitTutorialEnd& param) override;

protected:
    void AttachTo(ICommandScriptObjBase* attachTarget, const std::string& nodeName, AttachKind mode, bool isStay);
    std::shared_ptr<engine::Sprite> FindSprite(ObjectId id) const;
    std::string GetString(TextAt at) const;                           // empty when there is none
    engine::Ref<engine::Animator> FindAnimator(TextAt wanted) const;  // set to move out of sight too; logged when there is none
    void AddUpdater(std::shared_ptr<CommonUpdater::FuncBase> updater) { m_UpdateFuncList.push_back(std::move(updater)); }

    engine::Ref<CommandScriptCtrl> m_Ctrl;
    SceneRef m_Target;

private:
    void Borrow(ObjectId from, const std::string& animName, engine::Animator& animator);
    engine::Ref<engine::SceneObject> FindNode(TextAt name, const char* what) const;
    engine::Ref<engine::Label> FindText(TextAt name) const;
    std::vector<std::shared_ptr<CommonUpdater::FuncBase>> m_UpdateFuncList;
};

}  // namespace CommandScript
