// The way through the out-game screens: a stack of them, loaded by kind, of which the last one is in use. It outlives the
// scenes, and carries what screens hand to each other.
//
//     OutGameCtrl::I()->ChangeScreen(SCREEN_KIND::MENU, false);    // on top
//     OutGameCtrl::I()->ChangeScreen(SCREEN_KIND::RETURN, false);  // one back
#pragma once
#include <array>
#include <memory>
#include <vector>

#include "core/Singleton.h"
#include "engine/Routine.h"
#include "engine/SceneObject.h"
#include "net/api/quest.h"
#include "outgame/OutGameDef.h"

template <class T>
class SimpleComponent;
namespace engine {
class Camera;
}
namespace UICommon {
class CanvasCtrl;
}
namespace User {
class UserCharaData;
}
enum class QuestKind : int;

namespace OutGame {

class ArenaUserData;
class Busy;
class OutGameBase;
struct TeamCellData;
class UIOutGameUnitCtrl;

class OutGameCtrl : public Singleton<OutGameCtrl> {
public:
    OutGameCtrl();
    ~OutGameCtrl();
    using SCREEN_KIND = OutGameDef::SCREEN_KIND;
    MEMBER_ENUM(STATE, NONE = -1, INIT, UPDATE, END, NUM)
    MEMBER_ENUM(ADD_OBJECT_POINT, FRONT, LAST, NUM)

    // ---- Requests. Kinds outside the table are ignored.
    void ChangeScreen(SCREEN_KIND screen, bool is_disp);                      // is_disp: the screen below stays in sight
    void ChangeTurnOffScreen(SCREEN_KIND screen, bool is_prev_clear);         // back down the stack to that screen, or to a new one
    void SetNextScreenKind(SCREEN_KIND kind);                                 // at the next chance, also in the next scene
    void SetNextScreenKind(SCREEN_KIND kind, u64 quest_id, int boost_count);  // with a quest to play again
    void ReturnScreen();

    SCREEN_KIND GetCrntScreenKind() const { return m_CrntKind; }
    SCREEN_KIND GetNextScreenKind() const { return m_NextKind; }
    SCREEN_KIND GetPrevScreenKind() const { return m_PrevKind.empty() ? SCREEN_KIND::NONE : m_PrevKind.back(); }
    engine::Ref<OutGameBase> GetPrevScreenObj(SCREEN_KIND screen) const;
    const std::vector<SCREEN_KIND>& PrevKinds() const { return m_PrevKind; }  // below the current one, the bottom first
    void SetActivateCamera(bool is_active);
    bool IsTop(const OutGameBase& screen) const;    // with no other one on its way
    bool IsInUse(const OutGameBase& screen) const;  // and no failure that leads to the title
    bool IsLocked() const;                          // the canvas takes no touches: nor does the back key act

    // ---- By the scene's controller
    void Init(const std::shared_ptr<UIOutGameUnitCtrl>& unit_ctrl);
    void Update();
    void GiveUp(const OutGameBase& loading);  // it can't open: the player stays where he was
    void Destroy();

    // ---- Quest progress (OutGameCtrl_Quest.cpp)
    void SelectQuest(const List<u64>& difficultyIds, const std::string& title, const Text& subTitle);  // whose difficulties come next
    void SelectQuest(const List<u64>& difficultyIds, const std::string& title, const Text& subTitle, u64 eventId);
    void SetReturnQuestScreen(u64 questId);  // after a battle: where the player comes back to
    engine::Wait<bool> ConnectionUserInfo();
    engine::Wait<bool> UpdateStoryProgress();  // with what it opens and its badge
    engine::Routine RequestQuestProgressMain();
    engine::Routine RequestQuestProgressDna();
    engine::Routine RequestQuestProgressMaterial();
    engine::Routine RequestQuestProgressLimitedEvent();
    static std::string GetTowerAreaName(u64 areaId);
    static std::string GetTowerAreaShortName(u64 areaId);

    // ---- What screens hand to each other
    Prop<bool> prop_IsEntered1stMainHome, prop_IsLoginBonus;
    Prop<u64> prop_FocusMainQuest, prop_PrevLatestQuest;
    Prop<Text> prop_QuestTitle, prop_QuestSubTitle;
    Prop<List<u64>> prop_DiffcultyIds;
    Prop<bool> prop_IsClearedQuestSet;  // there is a quest to play again:
    Prop<u64> prop_PrevQuestId;
    Prop<int> prop_QuestBoostCount{1};
    Prop<Shared<User::UserCharaData>> prop_OrderSupport;  // the support kaiju of the next battle
    using EnemyRemainHp = webif::quest::progress::Response::result_t::enemy_remain_hp_list_t;
    Prop<Shared<EnemyRemainHp>> prop_EnemyRemainHp;  // of its enemy, when an earlier battle has taken some
    Prop<u64> prop_EventId;
    Prop<Shared<TeamCellData>> prop_Opponents;  // the chosen opponent of the arena
    Prop<bool> prop_IsArenaInavalidMatch;
    Prop<bool> prop_IsBadgeMain, prop_IsBadgeMaterial, prop_IsBadgeDna, prop_IsBadgeLimitedEvent;  // there is a new quest
    Prop<float> prop_ScrollPosMaterial{1}, prop_ScrollPosDna{1}, prop_ScrollPosEvent{1};
    Prop<bool> prop_IsRequestItemDetail, prop_IsRequestDnaDetail;
    Prop<OutGameDef::CONTENTS_OPEN> prop_IsOpens;
    Prop<SCREEN_KIND> prop_PostKind{SCREEN_KIND::HOME};  // after team edit and support selection
    Prop<u64> prop_SelectTowerId, prop_SelectTowerAreaId, prop_SelectFieldSkillId, prop_PrevTowerAreaId;
    ArenaUserData& prop_ArenaUserData() const { return *m_ArenaUserData; }
    const std::array<bool, 4>& GetIsUpdateQuestBadges() const { return m_IsUpdateQuestBadges; }
    void SetIsUpdateQuestBadges(OutGameDef::QUEST_KIND kind, bool is_check) {
        m_IsUpdateQuestBadges.at(static_cast<size_t>(Idx(kind))) = is_check;
    }

private:
    using Screen = std::shared_ptr<SimpleComponent<OutGameBase>>;
    static bool IsScreen(SCREEN_KIND kind) { return Idx(kind) >= 0 && Idx(kind) < Idx(SCREEN_KIND::NUM); }
    void NextScreen(bool is_disp);
    void TurnOffScreen(SCREEN_KIND screen_kind, bool is_prev_clear);
    bool IsLoading() const { return m_State == STATE::INIT && !m_IEnumerator.IsNone(); }
    void StayOnScreen();
    void LoadOrder();
    void EndLoad();
    engine::Routine ObjectLoad();
    void Push(const Screen& screen);
    void Uncover();
    void DestroyScreen(size_t destroy_index);
    static void Remove(Screen& screen);
    void ChangeScene(const std::string& sceen_name);
    void KindRecord();

    static engine::Wait<bool> RequestProgress(QuestKind kind);

    std::unique_ptr<ArenaUserData> m_ArenaUserData;
    std::vector<SCREEN_KIND> m_PrevKind;  // one less than there are screens
    SCREEN_KIND m_CrntKind = SCREEN_KIND::NONE, m_NextKind = SCREEN_KIND::NONE;
    STATE m_State = STATE::INIT;
    engine::Routine m_IEnumerator;  // the running load
    std::vector<Screen> m_OutGameCtrlList;
    ADD_OBJECT_POINT m_AddPoint = ADD_OBJECT_POINT::LAST;
    engine::Ref<UICommon::CanvasCtrl> ref_Canvas;
    std::unique_ptr<Busy> m_LoadLock;  // while a screen or a scene loads
    engine::Ref<engine::Camera> ref_MainCamera;
    std::shared_ptr<UIOutGameUnitCtrl> m_ref_MainUnitCtrl;
    bool m_IsLeavePrevScreen = false;
    Screen m_NewScreen;   // that is being loaded
    Screen m_TempScreen;  // stays in sight until what replaces it has loaded
    std::array<bool, 4> m_IsUpdateQuestBadges{true, true, true, true};
};

// The controller of an out-game scene.
class OutGameMain : public engine::Component {
    COMPONENT(OutGameMain, engine::Component)
    void OnStart() override;
    void OnFrame() override { OutGameCtrl::I()->Update(); }
    void OnDestroy() override;
    OutGameDef::SCREEN_KIND ref_StartScreen = OutGameDef::SCREEN_KIND::NONE;  // none: what was asked for before the scene

private:
    std::shared_ptr<UIOutGameUnitCtrl> m_MainUnitCtrl;
};

}  // namespace OutGame
