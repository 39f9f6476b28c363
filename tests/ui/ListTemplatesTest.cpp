// Every list of the game has cells of its own, and its default template shows several of them.
#include "TestWorld.h"
#include "engine/Template.h"
#include "ui/lists/UIScrollListView.h"

using engine::ClassInfo;

TEST(ListTemplatesTest, EachListShowsSeveralOfItsCells) {
    int lists = 0;
    for (auto& name : ClassInfo::AllNames()) {
        auto* type = ClassInfo::Find(name);
        if (type->IsAbstract() || !type->IsA(UICommon::UIScrollListViewBase::StaticClass())) continue;
        ++lists;
        auto list = engine::BuildTemplate(name, {type})->Get<UICommon::UIScrollListViewBase>();
        float view = list->Get<engine::ScrollView>()->Viewport->Place().Size().y;
        EXPECT_TRUE(list->ref_ScrollContent) << name;
        EXPECT_FALSE(list->temp_CellPrefabList.empty()) << name;
        for (auto& cell : list->temp_CellPrefabList) {
            EXPECT_TRUE(cell && cell->Get<UICommon::UIScrollListCell>()) << name << " has no cell class";
            EXPECT_GE(view, 4 * cell->Place().Size().y) << name;
        }
    }
    EXPECT_GT(lists, 0);
}
