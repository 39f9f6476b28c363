#include "collection/library/UIKaijuLibraryLogoCell.h"

#include "collection/library/WorkTitle.h"
#include "ui/widgets/UIBadge.h"
#include "ui/widgets/UIIcon.h"

using UICommon::UIBadge;
using UICommon::UIIconBase;

namespace OutGame {

DESCRIBE(UIKaijuLibraryLogoCell) {
    FIELD(ref_BtnList).Entries<CELL_BTN_KIND>();
    FIELD(ref_ObjList)
        .Entries<OBJECT_KIND>()
        .Inside("SELECT")
        .With<UIIconBase>({"ICON"})
        .With<engine::Image>({"NEW_MARK"})
        .With<UIBadge>({"NEW_MARK"});
}
DESCRIBE(UIKaijuLibraryLogoScrollView) { FIELD(temp_CellPrefabList).Each<UIKaijuLibraryLogoCell>(); }

void UIKaijuLibraryLogoCell::SetUpCell(const Shared<LogoCellData>& data) {
    Cell::SetUpCell(data);
    if (!m_CellData) return;
    if (auto icon = Part<UIIconBase>(OBJECT_KIND::ICON)) {
        icon->Load(WorkLogoPath(m_CellData->m_WorkKind), "Not Found:");
        engine::AltText::Set(icon->Owner(), WorkTitle(m_CellData->m_WorkKind));
    }
    m_CellData->DispUpdate(true);
    Update_Disp();
}
void UIKaijuLibraryLogoCell::Update_Disp() {
    constexpr int CountMax = 99;
    if (!m_CellData || !m_CellData->DispUpdate()) return;
    int count = m_CellData->m_NewCount;
    Show(OBJECT_KIND::NEW_MARK, count > 0);
    SetSprite(OBJECT_KIND::NEW_MARK, nullptr, "NEW");
    if (auto badge = Part<UIBadge>(OBJECT_KIND::NEW_MARK)) badge->SetCount(count, CountMax);
    m_CellData->DispUpdate(false);
}

}  // namespace OutGame
