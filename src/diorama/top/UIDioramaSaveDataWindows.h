// What can be done with one saved diorama, and the bar above the list while several are chosen to be deleted.
#pragma once
#include "diorama/top/UIDioramaSaveDataCell.h"
#include "ui/dialogs/Dialogs.h"

namespace OutGame {

class UIDioramaSaveDataAboutOneWindow : public UICommon::UIOutGameBase {
    COMPONENT(UIDioramaSaveDataAboutOneWindow, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, DETAIL, CHANGE_NAME, DELETE_LOCK, COPY, RELEASE, DELETE, CLOSE, NUM)
    void Setup(const Shared<DioramaSaveDataCellData>& data);
    bool IsClick() override;
    void OnCreate() override;
    engine::Ref<UIDioramaSaveDataCell> m_SaveDataCell;
};

class UIDioramaSelectDeleteWindow : public UICommon::UISimpleDialog {
    COMPONENT(UIDioramaSelectDeleteWindow, UICommon::UISimpleDialog)
    void SetSelectCount(u64 count);
    engine::Ref<engine::Label> ref_SelectCount;
};

}  // namespace OutGame
