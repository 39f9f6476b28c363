// Lists the player's skill seeds, as the server told them last.
#pragma once
#include "ui/base/UIWindowBase.h"

namespace OutGame {
class UIItemScrollListView;
struct ItemCellData;
}  // namespace OutGame

namespace UICommon {

class UISkillSeedScrollWindow : public UIWindowBase {
    COMPONENT(UISkillSeedScrollWindow, UIWindowBase)
    using UIWindowBase::InWindow;
    void InWindow() override;
    void CreateDataList();
    void OnCreate() override;

    engine::Ref<OutGame::UIItemScrollListView> m_ScrollView;

private:
    List<Shared<OutGame::ItemCellData>> m_DataList;
};

}  // namespace UICommon
