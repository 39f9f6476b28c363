#include "quest/story/UIQuestStoryCell.h"

#include "ui/base/Show.h"
#include "ui/widgets/UIIcon.h"

namespace OutGame {

DESCRIBE(UIQuestSwitchDispObj) { FIELD(ref_UIObjList).Entries<DISP_TYPE>(); }

DESCRIBE(UIQuestStoryReport) {
    FIELD(m_Difficulty);
    FIELD(m_AchieveRate);
}

DESCRIBE(UIQuestStoryCell) {
    FIELD(ref_BtnList).Entries<CELL_BTN_KIND>().Each<UIQuestSwitchDispObj>();
    FIELD(ref_ObjList)
        .Entries<QuestStoryObject>()
        .Inside("BUTTON")
        .With<UICommon::UITextCtrl>({"QUEST_NO", "SUB_TITLE"})
        .With<UICommon::UIKaijuIcon>({"CHARA_SCREEN"})
        .With<engine::Label>({"CLEAR_MARK", "OPEN_TOP_CURSOR", "LOCK_OBJECT"});
    FIELD(ref_Report).Inside("BUTTON");
    FIELD(m_Badge).Each<engine::Label>().Text("NEW").Hidden().Inside("BUTTON");
}

DESCRIBE(UIQuestStoryScrollListView) { FIELD(temp_CellPrefabList).Each<UIQuestStoryCell>(); }

void UIQuestSwitchDispObj::DispObject(DISP_TYPE type) {
    for (int i = 0; i < Idx(DISP_TYPE::NUM); ++i) Base::DispObject(i, i == Idx(type));
}

void UIQuestStoryReport::SetUpData(const QuestStoryData::Report& report) {
    if (m_Difficulty) m_Difficulty->Init(report.m_Difficulty_Count, report.m_Difficulty_Max);
    Write(m_AchieveRate, Str(report.m_AchieveRate, '%'));
}

void UIQuestStoryCell::SetUpCell(const Shared<QuestStoryData>& data) {
    Base::SetUpCell(data);
    if (!m_CellData) return;
    using enum QuestStoryObject;
    auto& battle = *m_CellData;
    bool isClear = battle.m_Status == QuestStoryStatus::CLEAR, isOpen = isClear || battle.m_Status == QuestStoryStatus::OPEN_1ST;
    SetText(QUEST_NO, battle.m_ChapterNo < 0 ? "" : Str(battle.m_ChapterNo, '-', battle.m_SectionNo));
    SetText(SUB_TITLE, battle.m_SubTitle);
    Show(LOCK_OBJECT, !isOpen);
    Show(CHARA_SCREEN, isOpen);
    Show(CLEAR_MARK, isClear);
    ::Show(m_Badge, isOpen && !isClear);
    SetEnable(isOpen);
    if (auto picture = Part<UICommon::UIKaijuIcon>(CHARA_SCREEN); picture && isOpen)
        picture->Init(battle.m_EnemyId, UICommon::UIKaijuIcon::ICON_SIDE::LEFT);
    ::Show(ref_Report, isClear);
    if (ref_Report) ref_Report->SetUpData(battle.m_Report);
    if (auto ground = GetObjectComprnent<UIQuestSwitchDispObj>(GetBtnObj(Idx(CELL_BTN_KIND::BUTTON))))
        ground->DispObject(battle.m_Report.IsComplete() ? UIQuestSwitchDispObj::DISP_TYPE::TYPE_B
                                                        : UIQuestSwitchDispObj::DISP_TYPE::TYPE_A);
    Show(OPEN_TOP_CURSOR, battle.m_IsCursor);
    if (battle.m_IsCursor) InWindow();
}

void UIQuestStoryCell::SetPos(float x, float y) const {
    if (auto object = ObjectOf(QuestStoryObject::POSITION)) object->Place().Parts().AnchoredPosition = {x, y};
}

void UIQuestStoryScrollListView::SetupCell(int index, const ObjRef& recyclableItem) {
    if (auto cell = recyclableItem->Get<UIQuestStoryCell>()) cell->SetPos(0, index % 2 == 0 ? -45.0f : 45.0f);
}

}  // namespace OutGame
