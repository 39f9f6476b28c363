// The detail popups that all out-game screens share: of a kaiju, of an item, of a skill. Details.h and RewardFlows.h show one
// from its opening to its end; other scenes keep one of their own, open it, then call Update and ask IsCloseBtn once a frame.
#pragma once
#include "assets/SimpleComponent.h"
#include "collection/UIItemDetail.h"
#include "collection/detail/UIDetailStatus.h"
#include "collection/detail/UISkillDetailWindow.h"
#include "core/TState.h"
#include "engine/Clock.h"
#include "ui/base/CanvasCtrl.h"

namespace DB {
struct DBItem;
struct DBRewardDetail;
}  // namespace DB
namespace UICommon {
struct IPresetBaseData;
}

namespace OutGame {

// Its window: loaded once, hidden until it is opened.
template <class View>
class OutGameDetailUnit : public engine::Object {
public:
    engine::Routine Init(engine::Ref<UICommon::CanvasCtrl> canvasCtrl) {  // on the canvas's detail layer
        co_await Load({});
        m_Canvas = canvasCtrl;
        if (canvasCtrl) canvasCtrl->MediateAttach(m_UIDetail->Inst(), UICommon::CanvasCtrl::PRIORTY_GROUP::DETAIL);
    }
    engine::Routine Init(engine::Ref<engine::SceneObject> parent) { return Load(parent); }
    void SetAsLastSibling() { m_UIDetail->SetAsLastSibling(); }
    ~OutGameDetailUnit() { m_UIDetail->Dispose(); }

protected:
    explicit OutGameDetailUnit(const char* s_DetailPath) : m_DetailPath(s_DetailPath) {}
    engine::Routine Load(engine::Ref<engine::SceneObject> parent) { return m_UIDetail->LoadAsyncWait(m_DetailPath, parent); }
    const engine::Ref<View>& Ctrl() const { return m_UIDetail->Ctrl(); }
    void Open();   // over whatever asks for it, which may lie on the topmost layer
    void Close();  // with the sound of it
    std::shared_ptr<SimpleComponent<View>> m_UIDetail = SimpleComponent<View>::Make();

private:
    const char* m_DetailPath;
    engine::Ref<UICommon::CanvasCtrl> m_Canvas;  // none: below a parent of the caller's choice
};

class OutGameCharaDetailUnit : public OutGameDetailUnit<UIDetail::UIDetailStatus> {
public:
    using DisplayType = UIDetail::UIDetailStatus::DisplayType;
    enum class State { None, Main, Lock, Favorite, Support };
    OutGameCharaDetailUnit();
    // Any unit; or an owned one, whose lock, favourite and support the player can change here.
    void OpenCharaDetail(const Shared<CharaData>& charaData, DisplayType displayType, PlayerSide player, bool isFriend = false);
    void OpenCharaDetail(const Shared<User::UserCharaData>& userCharaData, DisplayType displayType, bool isFriend);
    void OpenCharaDetailLevelMax(u64 charaParamId, DisplayType displayType);
    void SetMarketData(const DateTime& limitDate, int bidNum, int stencilIndex) {
        if (Ctrl()) Ctrl()->SetMarketData(limitDate, bidNum, stencilIndex);
    }
    void CloseCharaDetail();
    void Update() { m_State.Update(engine::Time::DeltaTime()); }
    bool IsOpne() const { return m_UIDetail->IsActive(); }
    bool IsCloseBtn() const;

private:
    void StateMain();
    engine::Routine Request(State request, u64 id);
    TState<State> m_State;  // from Lock on: the server is asked
    Shared<User::UserCharaData> m_UserCharaData;
};

class OutGameItemDetailUnit : public OutGameDetailUnit<UIItemDetail> {
public:
    using DispData = UIItemDetail::DispData;
    using BTN_KIND = UIItemDetail::BTN_KIND;
    enum class State { None, Main, SubWindow };
    OutGameItemDetailUnit();
    // isDispLabel: with the number that the player owns.
    void OpenDetail(Row<DB::DBItem> db_item, bool isDispLabel);
    void OpenDetail(Row<DB::DBCharaParam> db_chara_param, bool isDispLabel);
    void OpenDetail(const Shared<CharaData>& chara_data, bool isDispLabel);
    void OpenDetail(RewardType rewardType, u64 id, bool isDispLabel);
    void OpenDetail(const UICommon::IPresetBaseData* presetBaseData, bool isDispLabel);
    void OpenDetail(Row<DB::DBRewardDetail> rewardDetail, bool isDispLabel);
    void CloseDetail();
    void Update();
    bool IsOpen() const { return m_UIDetail->IsActive(); }
    bool IsCloseBtn() const;
    bool IsDetailBtn() const;
    void SetActiveDetailBtn(bool active);

private:
    void Show(const DispData& data, bool isDispLabel);
    bool FindRecord(DispData& data, u64 id) const;
    State m_State = State::None;
    Shared<DispData> m_ItemDetailData;
    BTN_KIND m_PrevClickBtn = BTN_KIND::NONE;
};

class OutGameSkillDetailUnit : public OutGameDetailUnit<UIDetail::UISkillDetailWindow> {
public:
    OutGameSkillDetailUnit();
    void OpenSkillDetail(const Shared<CharaData>& charaData, Skill::Type skill_type, int com_skill_index);
    void OpenTarget(Skill::Type skill_type, int com_skill_index);
    void SetLeaderSkill();
    void SetUniqueSkill();
    void SetCommonSkill(int idx);
    void CloseCharaDetail();
    bool IsOpne() const { return m_UIDetail->IsActive(); }
    bool IsCloseBtn() const;

private:
    void Show(Skill::Type type, const Shared<CharaData::SkillParam>& skill, int idx);
    Shared<CharaData> m_CharaData;
};

}  // namespace OutGame
