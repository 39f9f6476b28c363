// Small rules and standard dialogs that many screens need in the same form.
#pragma once
#include "core/Singleton.h"
#include "engine/DateTime.h"
#include "engine/Object.h"
#include "engine/Routine.h"
#include "engine/Values.h"

class CharaData;
namespace DB {
struct DBCharaParam;
}
namespace UICommon {
class CanvasCtrl;
}
namespace User {
class UserCharaData;
}
namespace engine {
class SceneObject;
}
enum class ConstCategory : int;
enum class EventResultType : int;
enum class Rarity : int;
enum class RewardType : int;
enum class SeriesKind : int;
enum class SpAttackKind : int;

class GameUtil : public Singleton<GameUtil> {
    using Canvas = engine::Ref<UICommon::CanvasCtrl>;
    using Parent = engine::Ref<engine::SceneObject>;

public:
    // ---- Dialogs (GameUtil_Dialogs.cpp). Their answer stands here until the next one opens; who needs it takes
    // UICommon::Ask, which gives it back.
    bool CommonYesNoWindowResult() const { return m_CommonYesNoWindowResult; }
    void CommonYesNoWindowResult(bool v) { m_CommonYesNoWindowResult = v; }
    engine::Routine CommonOKWindow(std::string msg, Canvas canvasCtrl, Parent parent);
    engine::Routine CommonOKWindow(std::string path, std::string msg, Canvas canvasCtrl, Parent parent);
    engine::Routine CommonYesNoWindow(std::string msg, Canvas canvasCtrl, Parent parent);
    engine::Routine CommonYesNoWindow(std::string msg, Text strYes, Text strNo, Canvas canvasCtrl, Parent parent);
    engine::Routine CommonYesNoWindow(std::string path, std::string msg, Canvas canvasCtrl, Parent parent);
    engine::Routine CommonApplicationQuitCheckWindow(Canvas canvasCtrl, Parent parent);
    engine::Routine CommonReviewWindow(Canvas canvasCtrl, Parent parent);
    engine::Routine CommonWindowSub(std::string uiPath, Canvas canvasCtrl, Parent parent, Text msg, Text strYes, Text strNo);

    // ---- Rules (GameUtil_Rules.cpp)
    int GetAge(const DateTime& birthDate) const;
    void DestroyObject(const Parent& obj) const;  // at once, not at the end of the frame
    int GetLevelMax(Rarity rarity, SpAttackKind spAttackKind) const;
    bool IsSpLevelMax(const Shared<User::UserCharaData>& userCharaData) const;
    int GetUniqueSkillLevelMax(const Shared<CharaData>& charaData) const;
    int GetUniqueSkillLevelMax(Row<DB::DBCharaParam> charaParam) const;
    bool IsCommonSkillPossession(const Shared<CharaData>& charaData) const;
    u64 GetNeedCharaExp(int level, Rarity rarity) const;  // from the level below to this one; 0 above the cap
    bool IsInEventPiriod(u64 questId) const;              // whether the event of the quest runs now
    bool IsDamegeRankingEvent(u64 eventId) const;
    EventResultType GetEventResultType(u64 eventId) const;
    std::string GetRewerdItemName(RewardType rewardType, u64 variableId) const;
    void GetSkillMoreText(const std::string& skillText, std::string& titleText, std::string& moreText) const;
    List<SeriesKind> GetArenaSkillSeriesKinds() const;                // favoured by the arena at this time
    bool IsDevelopMode(bool is_debug, ConstCategory category) const;  // whether that constant is set; the flag does not count

private:
    friend class Singleton<GameUtil>;
    engine::Routine Answer(engine::Wait<bool> question);
    bool m_CommonYesNoWindowResult = false;
};
