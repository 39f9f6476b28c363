// The battles of a chapter, in a zigzag line.
#pragma once
#include "collection/ObjectCell.h"
#include "quest/QuestRecords.h"
#include "ui/widgets/UIDispObjCtrlBase.h"

namespace OutGame {

ENUM(QuestStoryObject, NONE = -1, QUEST_NO, SUB_TITLE, CLEAR_MARK, QUEST_TYPE, POSITION, CHARA_SCREEN, OPEN_TOP_CURSOR, LOCK_OBJECT, NUM)

// The ground of a cell: a plain one, and one for a battle in which all is achieved.
class UIQuestSwitchDispObj : public UICommon::UIDispObjCtrlBase {
    COMPONENT(UIQuestSwitchDispObj, UICommon::UIDispObjCtrlBase)
    MEMBER_ENUM(DISP_TYPE, NONE = -1, TYPE_A, TYPE_B, NUM)
    void DispObject(DISP_TYPE type);
};

class UIQuestStoryReport : public engine::Component {
    COMPONENT(UIQuestStoryReport, engine::Component)
    void SetUpData(const QuestStoryData::Report& report);
    engine::Ref<UICommon::UITextFraction> m_Difficulty;
    engine::Ref<UICommon::UITextCtrl> m_AchieveRate;
};

class UIQuestStoryCell : public ObjectCell<QuestStoryData, QuestStoryObject> {
    using Cell = ObjectCell<QuestStoryData, QuestStoryObject>;
    COMPONENT(UIQuestStoryCell, Cell)
    MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, BUTTON, NUM)
    using UIScrollListCellBase::SetUpCell;
    void SetUpCell(const Shared<QuestStoryData>& data) override;
    void SetPos(float x, float y) const;

    engine::Ref<UIQuestStoryReport> ref_Report;
    engine::Ref<engine::SceneObject> m_Badge;
};

class UIQuestStoryScrollListView : public UICommon::UIScrollListView<QuestStoryData> {
    COMPONENT(UIQuestStoryScrollListView, UICommon::UIScrollListView<QuestStoryData>)
protected:
    void SetupCell(int index, const ObjRef& recyclableItem) override;
};

}  // namespace OutGame
