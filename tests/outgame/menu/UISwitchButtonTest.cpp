// A row of tabs of which one is on.
#include "outgame/menu/UISwitchButton.h"

#include "TestWorld.h"
#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/Device.h"
#include "engine/Driver.h"
#include "engine/File.h"
#include "engine/Resources.h"
#include "engine/Template.h"

using engine::Driver;
using OutGame::UISwitchSprButton;
using OutGame::UISwitchSprButtonCtrl;

namespace {

class RowOwner : public engine::Component {
    COMPONENT(RowOwner, engine::Component)
    void OnFrame() override {
        m_Row->LocalUpdate();
        m_Seen.push_back(m_Row->GetCrntSelectedIndex());
    }
    engine::Ref<UISwitchSprButtonCtrl> m_Row;
    std::vector<int> m_Seen;
};
DESCRIBE(RowOwner) {}

struct SwitchRowTest : testing::Test {
    void SetUp() override {
        std::string folder = engine::Device::DataFolder() + "/switch_row", buttons;
        for (char c : {'A', 'B', 'C', 'D'})
            buttons +=
                Str("    ", c, ": OutGame::UISwitchSprButton\n    ", c, ".m_TexturePath = UI/tabs\n    ", c, ".m_SpriteKeyNames = tab\n");
        engine::MakeFolders(folder);
        ASSERT_TRUE(engine::WriteFile(
            folder + "/row.index", "sprites UI/tabs: other_on tab_on_left tab_off_left\ntemplate UI/Row: OutGame::UISwitchSprButtonCtrl\n" +
                                       buttons + "    ref_BtnList = @A @B @C @D\n"));
        engine::Resources::Open(folder);
        auto canvas = engine::SceneObject::Make("Canvas");
        canvas->Add<engine::Canvas>();
        row = engine::Instantiate(engine::Resources::Load<engine::ObjectTemplate>("UI/Row")->Root, canvas)->Get<UISwitchSprButtonCtrl>();
    }
    // The sprites of those that show.
    std::string Looks() const {
        std::string looks;
        for (auto& o : row->ref_BtnList)
            if (o->ActiveSelf()) looks += o->Get<UISwitchSprButton>()->ref_BtnImage->Sprite->Name + " ";
        return looks;
    }
    engine::Ref<UISwitchSprButtonCtrl> row;
};

TEST_F(SwitchRowTest, KeepsOneOnAndTellsTheTap) {
    row->Init(List<std::string>{"力", "技"});
    EXPECT_EQ(Looks(), "tab_on_left tab_off_left ");
    auto owner = engine::SceneObject::Make("Owner")->Add<RowOwner>();
    owner->m_Row = row;
    EXPECT_TRUE(Driver::Tap("技"));
    Frames(2);
    EXPECT_EQ(std::ranges::count(owner->m_Seen, 1), 1);  // in one frame
    EXPECT_EQ(std::ranges::count(owner->m_Seen, -1) + 1, std::ssize(owner->m_Seen));
    EXPECT_EQ(Looks(), "tab_off_left tab_on_left ");
    row->Init({});
    EXPECT_EQ(Looks(), "tab_on_left tab_off_left ");

    auto first = row->ref_BtnList[0]->Get<UISwitchSprButton>();
    first->SetEnable(false);
    EXPECT_EQ(Looks(), "tab_off_left tab_off_left ");
    EXPECT_FALSE(Driver::Find("力"));
}

}  // namespace
