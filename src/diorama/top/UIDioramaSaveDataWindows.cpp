#include "diorama/top/UIDioramaSaveDataWindows.h"

#include "engine/AltText.h"
#include "system/SystemScreen.h"
#include "ui/base/Show.h"
#include "ui/widgets/UISwitchObjButton.h"

using UICommon::UISwitchObjButton;

namespace OutGame {

DESCRIBE(UIDioramaSaveDataAboutOneWindow) {
    d.Blocker();
    FIELD(m_SaveDataCell);
    FIELD(ref_BtnList)
        .Entries<BTN_KIND>()
        .Bare()
        .With<UISwitchObjButton>({"DELETE_LOCK", "DELETE"})
        .With<UICommon::UIOutGameBtn>({"DETAIL", "CHANGE_NAME", "COPY", "RELEASE", "CLOSE"});
}

void UIDioramaSaveDataAboutOneWindow::OnCreate() {
    Base::OnCreate();
    SetupButton();
}

void UIDioramaSaveDataAboutOneWindow::Setup(const Shared<DioramaSaveDataCellData>& data) {
    if (!data || !data->m_IsExist) return;
    bool isLock = data->m_IsDeleteLock;
    auto button = [this](BTN_KIND kind) {
        auto obj = GetBtnObj(Idx(kind));
        return obj ? obj->Get<UISwitchObjButton>() : engine::Ref<UISwitchObjButton>();
    };
    if (auto remove = button(BTN_KIND::DELETE)) {
        remove->UIOutGameBtnBase::SetEnable(!isLock);
        remove->SetOn(!isLock);  // its look alone: it is no switch
        engine::AltText::SetState(remove->Owner(), "");
    }
    if (auto lock = button(BTN_KIND::DELETE_LOCK)) lock->SetOn(isLock);
    data->m_Status = isLock ? DioramaSaveDataCellData::STATUS::DELETE_LOCK : DioramaSaveDataCellData::STATUS::NONE;
    data->DispUpdate(true);
    // A copy: the record itself is drawn anew by the list's cell.
    if (m_SaveDataCell) m_SaveDataCell->SetUpCell(Shared<DioramaSaveDataCellData>::Make(*data));
}

bool UIDioramaSaveDataAboutOneWindow::IsClick() {
    if (Owner().Active() && SystemScreen::I()->IsBackKeyWithoutTutorial()) m_ClickBtn = Idx(BTN_KIND::CLOSE);
    return Base::IsClick();
}

DESCRIBE(UIDioramaSelectDeleteWindow) { FIELD(ref_SelectCount); }

void UIDioramaSelectDeleteWindow::SetSelectCount(u64 count) {
    Write(ref_SelectCount, count);
    SetInteractable(BTN_KIND::YES, count > 0);
}

}  // namespace OutGame
