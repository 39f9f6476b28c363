// Presents a kaiju that the player has got: its scene, then its name. RewardFlows.h plays it to its end.
#pragma once
#include "collection/preview/CutScenePreview.h"
#include "engine/Animator.h"
#include "ui/base/UIAnimatorCtrl.h"
#include "units/CharaData.h"

namespace UICommon {

class UICharaGet : public CutScenePreview {
    COMPONENT(UICharaGet, CutScenePreview)
    engine::Routine LoadCharaGet(Shared<CharaData> charaData);
    engine::Routine LoadCharaGet(std::string scenePath, std::string inWords);  // a scene without a kaiju's name
    void Play();
    void Stop() override;
    bool IsClosed() const { return m_IsClosed; }
    bool IsJingleStart() const { return m_Jingle >= 0; }
    bool IsPlayingJingle() const;

    void OnClickSkip();
    void OnClickClose() { m_IsClosed = true; }
    void OnFrame() override;

    engine::Ref<engine::Label> m_AnotherName, m_CharaName;
    engine::Ref<engine::SceneObject> m_SkipObj, m_CloseObj, m_NextText;
    engine::Ref<engine::Animator> m_Animator;

private:
    enum class State { None, CharaAnim, UIAnim, Wait };
    engine::Routine Present();
    engine::Routine PresentName();
    void ShowButtons(bool isSkip, bool isClose);
    void ShowWords(const std::string& words);
    Shared<CharaData> m_CharaData;
    std::string m_InWords;  // what the scene shows
    std::unique_ptr<UIAnimatorCtrl> m_NameAnim;
    State m_State = State::None;
    int m_Jingle = -1;  // its handle
    bool m_IsClosed = false;
};

}  // namespace UICommon
