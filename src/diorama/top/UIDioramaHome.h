// The player's saved dioramas, and all that he does with them outside the editor.
#pragma once
#include "diorama/parts/UIDioramaDetailItemList.h"
#include "diorama/top/UIDioramaSaveDataWindows.h"
#include "outgame/OutGameBase.h"

namespace OutGame {

class Busy;
class UIDioramaHome : public UICommon::UIOutGameBase {
    COMPONENT(UIDioramaHome, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, SHOP, POSSESSION_LIST, DELETE_SELECT, NUM)
    using SaveData = Shared<DioramaSaveDataCellData>;
    using SaveDatas = List<SaveData>;

    engine::Routine Init(std::shared_ptr<UIOutGameUnitCtrl> uiOutGameUnitCtrl);
    engine::Wait<bool> RequestDioramaHome();  // false: told to the player already
    SaveData GetSelectSaveData() const;       // tapped in this frame to be edited, or none
    engine::Routine Update();                 // what another tap of this frame begins, or none
    // Into UserParam. False: there is none, as the player knows by now.
    engine::Wait<bool> RequestDetail(SaveData data);

    void OnCreate() override;
    void OnDestroy() override;

    engine::Ref<UIDioramaSaveDataScrollListView> ref_ScrollView;
    engine::Ref<UIDioramaSelectDeleteWindow> ref_SelectDeleteWindow;
    engine::Ref<UICommon::UISimpleDialog> ref_SelectCopyWindow;

private:
    using MODE = DioramaSaveDataCellData::MODE;
    static constexpr int S_DIORAMA_SAVE_DATA_NAME_LENGTH_MAX = 20;
    void CreateDataList();
    void ChangeSaveDatasMode(MODE mode, const SaveData& source = {}, const SaveDatas& chosen = {});
    engine::Wait<bool> NextInput() const;  // a frame later: whether it is this list's; not while a page of the header is open

    // Whether the change that was just asked for is made. The player hears of a refusal.
    engine::Wait<bool> IsDone(Busy& busy, const char* refusal);

    engine::Routine SaveDataDetailWindow(SaveData data);
    engine::Routine AboutOne(SaveData data);
    engine::Routine ChangeNameInput(SaveData data);
    engine::Routine DataDeleteLock(SaveData data);
    // Lets the player choose places in the list: where the source goes to, or what is deleted. None: he gave up.
    engine::Wait<SaveDatas> Choose(MODE mode, SaveData source, SaveDatas chosen);
    engine::Wait<bool> CopyProcess(SaveData data);          // false: nothing was copied
    engine::Wait<bool> DeleteDecision(SaveDatas dataList);  // false: the player gave up
    engine::Routine DeleteSelect();

    std::shared_ptr<UIOutGameUnitCtrl> m_UIOutGameUnitCtrl;
    engine::Ref<UICommon::CanvasCtrl> m_CanvasCtrl;
    PartOf<UIDioramaSaveDataAboutOneWindow> m_AboutOneWindow;
    PartOf<UICommon::UIInputDialog> m_InputWindow;
    PartOf<UIDioramaDetailItemList> m_DetailWindow;
    SaveDatas m_SaveDataList;
};

}  // namespace OutGame
