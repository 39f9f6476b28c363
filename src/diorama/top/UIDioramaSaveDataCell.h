// A place for a diorama in the list of the top screen, with what is saved there.
#pragma once
#include "engine/DateTime.h"
#include "engine/Graphics.h"
#include "ui/lists/UIScrollListView.h"

namespace UICommon {
class UIIcon;
}
namespace webif::diorama {
struct diorama_info_t;
}

namespace OutGame {

struct DioramaSaveDataCellData : UICommon::CellDataBase {
    // The mark that the place shows.
    enum class STATUS {
        NONE = -1,
        DELETE_CHECK_BOX,
        DELETE_CHECK,
        COPY_CHECK_BOX,
        COPY_CHECK,
        DELETE_LOCK,  // from here on it can't be chosen
        DELETE_DISABLE,
        COPY_DISABLE,
    };
    enum class MODE { NEUTRAL, ABOUT_ONE, DELETE_SELECT, COPY_SELECT };

    explicit DioramaSaveDataCellData(u64 number) : m_Number(number) {}  // an empty place
    explicit DioramaSaveDataCellData(const webif::diorama::diorama_info_t& info);

    u64 m_Number;  // from 1
    std::vector<std::string> m_Thumbnails;
    std::string m_Title;
    DateTime m_SavedDate;
    bool m_IsDeleteLock = false, m_IsExist = false;
    u64 m_NiceCount = 0;
    STATUS m_Status = STATUS::NONE;
    MODE m_Mode = MODE::NEUTRAL;
};

class UIDioramaSaveDataCell : public UICommon::UIDrawnListCell<DioramaSaveDataCellData> {
    COMPONENT(UIDioramaSaveDataCell, UICommon::UIDrawnListCell<DioramaSaveDataCellData>)
    MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, MAIN, CHECK_BOX, DETAIL, ABOUT_ONE, NICE, NUM)
    void Update_Disp() override;

    std::array<engine::Ref<engine::SceneObject>, 2> ref_MainObjs;   // the looks: empty, saved
    std::array<engine::Ref<engine::SceneObject>, 7> ref_MarksObjs;  // by STATUS
    engine::Ref<UICommon::UIIcon> ref_IconImage;
    engine::Ref<engine::Label> ref_Number, ref_Title, ref_Date;
};

class UIDioramaSaveDataScrollListView : public UICommon::UIScrollListView<DioramaSaveDataCellData> {
    COMPONENT(UIDioramaSaveDataScrollListView, UICommon::UIScrollListView<DioramaSaveDataCellData>)
};

}  // namespace OutGame
