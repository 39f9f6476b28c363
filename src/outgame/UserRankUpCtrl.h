// Shows that the player's rank has gone up, over the screen that asks for it, until a tap.
#pragma once
#include "assets/SimpleComponent.h"
#include "engine/Widgets.h"
#include "ui/dialogs/UIUserRankUp.h"

namespace OutGame {

class UserRankUpCtrl : public engine::Object {
public:
    engine::Routine LoadObject(engine::Ref<engine::SceneObject> AttachTf);
    Prop<int> prop_PrevRank, prop_NextRank;
    void PlayIfNeeded() { m_IsPlay |= m_IsLoading; }
    void Update();
    bool IsPlaying() const { return m_IsPlay; }
    bool IsEnd() const { return m_IsEnd; }
    void OnClick() { m_IsClick = true; }
    void Destroy();

private:
    void SetDisp(bool isShown);
    std::shared_ptr<SimpleComponent<UICommon::UIUserRankUp>> m_UIRankup = SimpleComponent<UICommon::UIUserRankUp>::Make();
    std::shared_ptr<SimpleComponent<engine::Button>> m_UITouchArea = SimpleComponent<engine::Button>::Make();
    bool m_IsLoaded = false, m_Is1stUpdate = true, m_IsEnd = false, m_IsPlay = false, m_IsLoading = false, m_IsClick = false;
};

}  // namespace OutGame
