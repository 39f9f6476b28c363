// The window that speaks: messages of the script, or pages of its text list, until the player has read them.
#pragma once
#include "script/ICommandScriptObjBase.h"

namespace OutGame {
class UIWindowStory;
}

namespace CommandScript {

class CommandScriptStoryWindowObj : public ICommandScriptObjBase {
public:
    static constexpr float AUTO_WAIT_TIME = 0.5f;  // a page that turns itself stands so long when it is typed out

    void Setup(CommandScriptCtrl& ctrl, const SceneRef& obj) override;
    void OnStart() override;
    void OnUpdate() override;
    bool WaitMsg(const Param::WaitMsg& param) override;
    bool WaitMsgIdx(const Param::WaitMsgIdx& param) override;
    bool WaitMsgPage(const Param::WaitMsgPage& param) override;
    void StartMsgPage(const Param::StartMsgPage& param) override { m_PageIndex = param.PageIdx; }
    void SetSpeakerName(const Param::SetSpeakerName& param) override;
    void SetSpeakerNameFrame(const Param::SetSpeakerNameFrame& param) override;
    void SetSpeakerSprite(const Param::SetSpeakerSprite& param) override;
    void SetCharaWindowSprite(const Param::SetCharaWindowSprite& param) override;
    void SetCharaWindowVisible(const Param::SetCharaWindowVisible& param) override;

private:
    bool Show(const Text& text, const Text& voice);
    bool IsRead();
    bool IsTapped();
    engine::Ref<OutGame::UIWindowStory> m_WindowStory;
    int m_PageIndex = 1;
    float m_AutoTime = 0;
    bool m_IsShown = false;  // a message waits to be read
};

}  // namespace CommandScript
