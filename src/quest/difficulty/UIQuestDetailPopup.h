// What a quest demands and drops. The drops come in pages.
#pragma once
#include "quest/QuestRecords.h"
#include "ui/base/UIWindowBase.h"
#include "ui/widgets/RewardSlot.h"

namespace UICommon {
struct IPresetBaseData;
class UIIconPresetRewardSmall;
}  // namespace UICommon

namespace OutGame {

struct SmallIconData;
class UIQuestChallenge;

class UIQuestDetailPopup : public UICommon::UIWindowBase {
    COMPONENT(UIQuestDetailPopup, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, CLOSE, DROP_DISP_CHANGE, NUM)
    static constexpr size_t DROP_MAX = 20;  // on a page
    BTN_KIND GetClickBtn() { return ClickBtn<BTN_KIND>(); }
    void Setup(const QuestDifficultyCellData& quest, const List<Shared<SmallIconData>>& drops);
    void ChangeDropItemIcon();                               // to the next page, and from the last one to the first
    const UICommon::IPresetBaseData* ClickedReward() const;  // in this frame, or none

    engine::Ref<UICommon::UIIconPresetRewardSmall> tmpl_IconPreset;
    std::array<engine::Ref<UIQuestChallenge>, 3> ref_Challenges;
    engine::Ref<engine::Label> ref_Title;
    List<engine::Ref<engine::SceneObject>> ref_AttachPos;
    engine::Ref<UICommon::UITextFraction> m_DropItemPage;

private:
    void ShowPage(size_t page);
    List<Shared<SmallIconData>> m_IconDatas;
    std::array<UICommon::RewardSlot, DROP_MAX> m_Icons;
    size_t m_Page = 0;
};

}  // namespace OutGame
