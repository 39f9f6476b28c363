// A log-in bonus as a stamp card: a cell for each day, ten to a page, today's stamped as it shows.
#pragma once
#include "assets/SpriteCtrl.h"
#include "masterdata/DBReward.h"
#include "masterdata/enums/LoginBonus.h"
#include "ui/base/UIWindowBase.h"
#include "ui/lists/LineupContent.h"
#include "ui/lists/UIScrollListCellBase.h"
#include "ui/widgets/UITextCtrl.h"

namespace UICommon {
class UIIconPresetReward;
}

namespace OutGame {

ENUM(LoginCellStatus, NONE = -1, CLOSE, GET, GET_LOOP, OPEN, NUM)  // a later day; today, yet to be stamped and stamped; an earlier one

struct UILoginBonusCellData : UICommon::CellDataBase {
    Row<DB::DBRewardDetail> m_RewardDetail;
    LoginBonusType m_LoginBonusType = LoginBonusType::None;
    LoginCellStatus m_Status = LoginCellStatus::NONE;
    bool m_IsArrowDisp = false;  // from the day before
};

class UILoginBonusCell : public UICommon::UIScrollListCellBase<UILoginBonusCellData> {
    COMPONENT(UILoginBonusCell, UICommon::UIScrollListCellBase<OutGame::UILoginBonusCellData>)
    using UILoginBonusCellData = OutGame::UILoginBonusCellData;
    using CELL_STATUS = LoginCellStatus;
    MEMBER_ENUM(OBJECT_KIND, LOGIN_COUNT, FRAME, ARROW, GET, NUM)
    MEMBER_ENUM(FRAME, NONE = -1, NORMAL, GOLD, NUM)
    MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, DETAIL, NUM)

    void SetUpCell(const Shared<UILoginBonusCellData>& data) override;
    void Update_Disp() override;
    void PlayGetMark();  // stamps today's, once
    void OnCreate() override;

    engine::Ref<UICommon::UIIconPresetReward> tmpl_IconPreset;
    engine::Ref<engine::SceneObject> ref_AttachPos;
    List<engine::Ref<engine::SceneObject>> ref_ObjList;  // by OBJECT_KIND

private:
    engine::Ref<engine::SceneObject> ObjectOf(OBJECT_KIND kind) const;
    void SetupStatus(CELL_STATUS status);
    engine::Routine PlayStamp();
    engine::Ref<engine::SceneObject> m_Icon;
    bool m_IsCanUpdate = false;
    UICommon::SpriteCtrl<FRAME> m_FrameSpr;
};

class UILoginDialog : public UICommon::UIWindowBase {
    COMPONENT(UILoginDialog, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, NO, YES, LEFT, RIGHT, NUM)
    static constexpr int S_CONTENTS_NUM_MAX = 10;  // cells on a page
    struct DispData {
        LoginBonusType m_LoginBonusType = LoginBonusType::None;
        std::string m_Title;
        std::string m_TitleCount;  // beside it: the day, or when the bonus ends
        std::string m_Message;
        int m_WarpCount = 0;  // cells in a row
        LoginBonusWindowType m_LoginBonusWindowType = LoginBonusWindowType::None;
        std::vector<Shared<UILoginBonusCellData>> m_DataTable;
    };

    void SetDispData(const Shared<DispData>& data);
    int GetClickBtn() { return GetClickBtnIndex(); }
    int GetClickCellIndex();  // the record whose cell was touched in this frame, or -1
    void ChangePage(int increase);
    void OnCreate() override;
    void OnFrame() override;

    engine::Ref<engine::Label> ref_Title, ref_TitleCount, m_Message;
    engine::Ref<UICommon::LineupContent> ref_Content;
    engine::Ref<UILoginBonusCell> tmpl_Cell;

private:
    void ContentsSetup();
    void UpdateArrowStatus();
    size_t FirstOfPage() const { return static_cast<size_t>((m_CrntPage - 1) * S_CONTENTS_NUM_MAX); }
    Shared<DispData> m_DispData;
    std::vector<engine::Ref<UILoginBonusCell>> m_ObjList;  // of the page
    bool m_IsDispUpdate = false, m_IsOpened = false;
    int m_GetCellIndex = -1;  // today's
    int m_MaxPage = 1, m_CrntPage = 1;
};

// Which bonus shows first, and the window of each kind.
bool IsShownBefore(const Shared<UILoginDialog::DispData>& x, const Shared<UILoginDialog::DispData>& y);
const char* LoginWindowPath(LoginBonusType type);

}  // namespace OutGame
