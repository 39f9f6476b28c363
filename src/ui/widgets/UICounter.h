// Plus and minus: how many times the player wants to do something. The window that owns the record calls DispUpdate once a
// frame and reads the count from it.
#pragma once
#include "ui/base/UIOutGameBase.h"
#include "ui/widgets/UITextCtrl.h"

enum class ConstCategory : int;

namespace UICommon {

class UICounter : public engine::Component {
    COMPONENT(UICounter, engine::Component)

    struct Data {
        int m_PlayCount = 1;
        int m_PossibleValue = 0;  // what the player has
        int m_LimitCount = 0, m_MinCount = 1;
        int m_NeedValue = 0;  // for one time
        int m_UseValue = 0;   // for all
        Text m_Text;
        bool m_IsEntered = false;         // set or changed in this frame
        bool m_IsValid = false;           // may be operated
        ConstCategory m_ConstCategory{};  // the constant that caps the count
        bool m_IsRoundPlayCount = false;  // that alone, whatever the player can afford
        bool m_IsUpdateLimitCount = true;

        bool IsEntered() const { return m_IsEntered; }
        void SetEntered(bool on) { m_IsEntered = on; }
        bool IsCanPlay() const { return m_PossibleValue >= m_UseValue; }
        bool IsMinCount() const { return m_MinCount >= m_PlayCount; }
        bool IsExceedCount() const { return m_PlayCount >= m_LimitCount; }
        bool IsExceedValue() const { return m_PossibleValue < m_PlayCount * m_NeedValue; }
        int GetLimitCount() const;
        void UpdateCostCount();
    };

    void SetData(const Shared<Data>& data);
    void ForceDispUpdate();
    void DispUpdate();
    void SetButtonEnablePlus(bool flag);
    void SetButtonEnableMinus(bool flag);
    void OnClickPlus() { Step(1, false); }
    void OnClickMinus() { Step(-1, false); }
    void OnRepeatPlus() { Step(1, true); }
    void OnRepeatMinus() { Step(-1, true); }
    void OnEnable() override;
    void OnLateFrame() override;

    engine::Ref<UIOutGameBtn> ref_PlusBtn, ref_MinusBtn;
    engine::Ref<UITextCtrl> ref_Count, ref_BoostText;
    engine::Ref<engine::SceneObject> ref_BoostLock;

private:
    void Step(int by, bool isRepeat);
    Shared<Data> m_Data;
    bool m_IsUpdateCounter = false, m_IsRepeat = false;
};

}  // namespace UICommon
