// Groups of buttons of which one is chosen. A press that changes the choice shows for one frame; a choice made in code
// does not.
#pragma once
#include "engine/AltText.h"
#include "engine/Log.h"
#include "engine/Widgets.h"

namespace UICommon {

// What both kinds share. An entry is a button or a pair of them.
template <class Entry>
class RadioGroup : public engine::Component {
public:
    virtual bool IsChanged(bool isRaw = false) { return isRaw ? m_IsChangedRaw : m_IsChangedTrig; }
    virtual bool IsAnyPush([[maybe_unused]] bool isRaw = false) { return m_IsAnyPush; }  // also of the chosen entry
    const engine::Ref<Entry>& GetCurrentButton() const { return m_Current; }
    int GetCurrentIndex() const {
        for (size_t i = 0; i < m_Buttons.size(); ++i)
            if (m_Current && m_Buttons[i] == m_Current) return static_cast<int>(i);
        return -1;
    }
    bool SetIndex(int index) {
        bool isThere = index >= 0 && static_cast<size_t>(index) < m_Buttons.size() && m_Buttons[static_cast<size_t>(index)];
        if (isThere) SetActiveButton(m_Buttons[static_cast<size_t>(index)]);
        else Log::Error("Invalid radio button index :", index);
        return isThere;
    }
    bool SetActiveButton(const engine::Ref<Entry>& active) {  // whether that is a change
        for (auto& entry : m_Buttons)
            if (entry) Show(*entry, entry == active);
        bool isChange = !(m_Current == active);
        m_Current = active;
        return isChange;
    }
    void OnButtonDown(const engine::Ref<Entry>& btn) {  // each press of an entry
        if (SetActiveButton(btn)) m_IsChangedRaw = true;
        m_IsAnyPush = true;
    }

    void OnCreate() override {
        SetActiveButton(m_DefaultON);
        for (auto& entry : m_Buttons)
            if (entry) Listen(*entry, [this, entry] { OnButtonDown(entry); });
    }
    void OnFrame() override { OnUpdate(); }
    virtual void OnUpdate() {
        m_IsChangedTrig = m_IsChangedRaw && !m_IsChangedPrev;
        m_IsChangedPrev = m_IsChangedRaw;
        m_IsChangedRaw = m_IsAnyPush = false;
    }

    List<engine::Ref<Entry>> m_Buttons;  // entries may be missing
    engine::Ref<Entry> m_DefaultON;      // chosen at first

protected:
    virtual void Show(Entry& entry, bool isChosen) = 0;
    virtual void Listen(Entry& entry, std::function<void()> onPress) = 0;
    engine::Ref<Entry> m_Current;
    bool m_IsChangedRaw = false, m_IsChangedTrig = false, m_IsChangedPrev = false, m_IsAnyPush = false;
};

// The chosen button cannot be pressed.
class UIRadioButton : public RadioGroup<engine::Button> {
    COMPONENT(UIRadioButton, engine::Component)
    bool IsAnyPush(bool isRaw = false) override { return m_IsAnyPush || IsChanged(isRaw); }

protected:
    void Show(engine::Button& entry, bool isChosen) override {
        entry.Interactable = !isChosen;
        engine::AltText::SetState(entry.Owner(), isChosen ? "on" : "");
    }
    void Listen(engine::Button& entry, std::function<void()> onPress) override { entry.OnClick.Add(std::move(onPress)); }
};

}  // namespace UICommon
