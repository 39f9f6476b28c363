// The mark of a quick-bid bonus; a tap on it opens the list of what comes on top.
#pragma once
#include "engine/Describe.h"
#include "ui/base/ButtonLatch.h"

namespace UIKaijuMarket {

class UIQuickBidBonusIcon : public engine::Component {
    COMPONENT(UIQuickBidBonusIcon, engine::Component)
    MEMBER_ENUM(BtnType, Detail = 0, Num)
    bool IsTrigBtn(BtnType type) const { return m_Btns.IsTrig(type); }
    void OnClickDetailButton() { m_Btns.Press(BtnType::Detail); }

private:
    ButtonLatch<BtnType> m_Btns;
};

}  // namespace UIKaijuMarket
