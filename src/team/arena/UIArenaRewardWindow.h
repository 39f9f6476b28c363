// What the arena's ranks are worth: each day, and for the best one of the season.
#pragma once
#include "outgame/Details.h"
#include "ui/base/UIWindowBase.h"
#include "ui/lists/UIScrollListCellBase.h"

namespace DB {
struct DBRewardDetail;
}
namespace UICommon {
class UIIconPresetReward;
class UIObjResizeContent;
class UITextCtrl;
}  // namespace UICommon

namespace OutGame {

struct ArenaRewardCellData : UICommon::CellDataBase {
    std::string BandText() const;
    List<Row<DB::DBRewardDetail>> m_RewardList;
    u64 m_RankingTop = 0, m_RankingBottom = 0;  // 0: it doesn't depend on the rank
};

class UIArenaRewardCell : public UICommon::UIScrollListCellBase<ArenaRewardCellData> {
    COMPONENT(UIArenaRewardCell, UICommon::UIScrollListCellBase<ArenaRewardCellData>)
    using UIScrollListCellBase::SetUpCell;
    void SetUpCell(const Shared<ArenaRewardCellData>& data) override;
    Row<DB::DBRewardDetail> ClickedReward() const;  // in this frame, or none

    engine::Ref<UICommon::UITextCtrl> m_RankRange;
    engine::Ref<UICommon::UIIconPresetReward> tmpl_IconPreset;
    List<engine::Ref<engine::SceneObject>> ref_TransformList;  // the icons' places

private:
    std::vector<engine::Ref<engine::SceneObject>> m_Icons;
};

class UIArenaRewardWindow : public UICommon::UIWindowBase {
    COMPONENT(UIArenaRewardWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, CLOSE, DISP_SWITCH, NUM)
    engine::Wait<bool> LookThrough(Unit unit);  // opens it, until the player closes it; false: the season is over

    engine::Ref<UICommon::UITextCtrl> ref_Text, tmpl_Text;
    engine::Ref<UIArenaRewardCell> tmpl_RewardSet;
    engine::Ref<UICommon::UIObjResizeContent> ref_ResizeContent;

private:
    enum class REWARD_TYPE { DAILY, HIGHEST_RANK };
    void MakeViewContents();
    void AddHeading(std::string text);
    template <class Rewards>
    void AddRow(const Rewards& rewards, u64 rankingTop, u64 rankingBottom);
    void Add(engine::SceneObject& row);
    REWARD_TYPE m_RewardType = REWARD_TYPE::DAILY;
    std::vector<engine::Ref<engine::SceneObject>> m_Rows;
};

}  // namespace OutGame
