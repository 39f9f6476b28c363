#include "ui/widgets/UIBalloonCtrl.h"

#include "core/ByName.h"
#include "engine/Clock.h"
#include "ui/base/Show.h"
#include "ui/widgets/UIBalloonText.h"

using engine::Ref;

namespace UICommon {

using STATE = UIBalloonCtrl::STATE;
// How long each lasts.
static constexpr ByName<STATE, float> S_FADE_SEC = {{STATE::NONE, 0}, {STATE::IN, 0.5f}, {STATE::LOOP, 2}, {STATE::OUT, 0.5f}};

UIBalloonCtrl::UIBalloonCtrl() {
    auto start = [this](float value) { return [this, value] { m_FadeValue = value; }; };
    m_State.Add(STATE::IN, start(0), [this] { Fade(1 / S_FADE_SEC[STATE::IN]); });
    m_State.Add(STATE::LOOP, start(1), [this] { Fade(0); });
    m_State.Add(STATE::OUT, start(1), [this] { Fade(-1 / S_FADE_SEC[STATE::OUT]); });
}

void UIBalloonCtrl::Add(const Ref<engine::SceneObject>& balloon) {
    auto group = balloon ? balloon->Get<engine::CanvasGroup>() : Ref<engine::CanvasGroup>();
    if (!group) return;
    m_IsSwitching = !m_CanvasGroupList.empty();
    if (!m_IsSwitching) m_CrntCanvasGroup = group;
    group->Alpha = m_IsSwitching ? 0 : 1;
    m_CanvasGroupList.push_back(group);
}
void UIBalloonCtrl::SetActive(bool is_active) {
    for (auto& group : m_CanvasGroupList) Show(group, is_active);
}
void UIBalloonCtrl::OnDestroy() {
    m_CrntCanvasGroup = nullptr;
    for (auto& group : m_CanvasGroupList)
        if (group) group->Owner().DestroyNow();
    m_CanvasGroupList.clear();
}

void UIBalloonCtrl::DispUpdate() {
    if (!m_IsSwitching) return;
    float seconds = engine::Time::DeltaTime();
    if (m_FadeSec <= 0) {
        bool isOut = m_State.Is(STATE::OUT);
        STATE next = isOut ? STATE::IN : static_cast<STATE>(Idx(m_State.GetState()) + 1);
        m_State.Set(next);
        m_FadeSec = S_FADE_SEC[next];
        if (isOut) CheckIfNeededSetup();
    } else {
        m_FadeSec -= seconds;
    }
    if (m_IsSwitching) m_State.Update(seconds);
}

void UIBalloonCtrl::Fade(float perSecond) {
    m_FadeValue += perSecond * engine::Time::DeltaTime();
    if (m_CrntCanvasGroup) m_CrntCanvasGroup->Alpha = m_FadeValue;
}

// The next balloon's turn. Those whose event has ended go first.
void UIBalloonCtrl::CheckIfNeededSetup() {
    auto& all = m_CanvasGroupList;
    bool anyEnded = std::erase_if(all, [](auto& group) {
        auto text = group ? group->template Get<UIBalloonText>() : Ref<UIBalloonText>();
        return !group || (text && !text->IsInEventPiriod());
    });
    if (all.empty()) {
        m_IsSwitching = false;
        m_State.Set(STATE::NONE);
        m_CrntCanvasGroup = nullptr;
    } else {
        auto current = std::find(all.begin(), all.end(), m_CrntCanvasGroup);
        m_CrntCanvasGroup = anyEnded || current == all.end() || current + 1 == all.end() ? all.front() : *(current + 1);
    }
}

}  // namespace UICommon
