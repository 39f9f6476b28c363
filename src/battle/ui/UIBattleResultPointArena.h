// The arena points that a battle has brought, and what raised them.
#pragma once
#include "assets/SimpleComponent.h"
#include "battle/ui/UIBattleResultNextButton.h"
#include "ui/lists/UIScrollListView.h"
#include "ui/widgets/UITextCtrl.h"

namespace UIBattle {

struct ResultArenaCellData : UICommon::CellDataBase {
    std::string m_Title, m_Point;
};
class UIBattleResultArenaCell : public UICommon::UIScrollListCellBase<ResultArenaCellData> {
    COMPONENT(UIBattleResultArenaCell, UICommon::UIScrollListCellBase<ResultArenaCellData>)
    void SetUpCell(const Shared<ResultArenaCellData>& data) override;
    engine::Ref<UICommon::UITextCtrl> m_Title, m_Point;
};
class UIBattleResultArenaScrollListView : public UICommon::UIScrollListView<ResultArenaCellData> {
    COMPONENT(UIBattleResultArenaScrollListView, UICommon::UIScrollListView<ResultArenaCellData>)
};

class UIBattleResultPointArena : public engine::Component {
    COMPONENT(UIBattleResultPointArena, engine::Component)
    engine::Routine InitAsync(bool isLose);  // also after giving up
    bool IsEnd() const { return m_IsEnd; }
    void OnFrame() override;

    engine::Ref<UICommon::UITextCtrl> m_TotalPoint, m_ArenaCoin;
    engine::Ref<UIBattleResultArenaScrollListView> m_ScrollView;

private:
    void Add(const std::string& title, const std::string& point);
    void AddSpecialCharas(const std::vector<u64>& rates, u64 totalRate);
    std::shared_ptr<SimpleComponent<UIBattleResultNextButton>> m_NextButton;
    List<Shared<ResultArenaCellData>> m_DataList;
    bool m_IsEnd = false;
};

}  // namespace UIBattle
