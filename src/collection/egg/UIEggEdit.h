// The egg device: the slots, the player's blank eggs, and a button that takes all that is finished.
#pragma once
#include "collection/UIBlankEggCell.h"
#include "collection/egg/UIEggEditSeedCell.h"

namespace OutGame {

class UIEggBlankEggScrollListView : public UICommon::UIScrollListView<UIEggBlankCellData> {
    COMPONENT(UIEggBlankEggScrollListView, UICommon::UIScrollListView<UIEggBlankCellData>)
    void MakeItemDataList(const List<Shared<UIEggBlankCellData>>& item_data_list) override;
    engine::Ref<engine::SceneObject> ref_BlankEggEmptySlot;
};

class UIEggEdit : public UICommon::UIOutGameBase {
    COMPONENT(UIEggEdit, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, FINISH, NUM)
    static constexpr const char* s_CautionSkillSeedSetFull =
        "セット中のブランクエッグがいっぱいです。\n先にスキルエッグを生成してください。";

    void SetupWithRequestedData();  // from the answers about seeds and eggs
    BTN_KIND GetClickBtn() { return ClickBtn<BTN_KIND>(); }
    bool HasFreeSlot() const { return m_SetNum < m_SlotNum; }
    List<Shared<EggEditSeedCellData>> GetFinishedSkillSeedDataAll() const;
    void OnStart() override { SetupButton(); }

    engine::Ref<UIEggEditSeedScrollListView> ref_SkillSeedScrollView;
    engine::Ref<UIEggBlankEggScrollListView> ref_BlankEggScrollView;
    engine::Ref<UICommon::UITextFraction> ref_NowChargeCount, ref_BlankEggCount;

private:
    void InitSkillSeed();
    void InitBlankEgg();
    List<Shared<EggEditSeedCellData>> m_Slots;
    int m_SetNum = 0, m_SlotNum = 0;
};

}  // namespace OutGame
