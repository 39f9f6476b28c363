// The battle that has begun, kept on the device to begin it again after a crash: what is played for, who fights, and what may drop. It
// doesn't tell how far the battle went: cells, HP, SP and the turn are written as 0, and whoever resumes one begins with the placement.
// Only Save and StartSuccess write its file.
//
//     BattleRestore record;
//     record.Reset({.battleId = id, .questId = questId}, startAnswer);
//     for (int place = 0; place < BattleRoster::Size; ++place) record.SetChara(place, BattleRoster::Current().Get(place));
//     record.Save();
#pragma once
#include <optional>

#include "player/localsave/LocalSave.h"
#include "units/BattleMode.h"
#include "units/Point2.h"

class CharaData;
struct QuestDropItem;
namespace User {
class UserCharaData;
}
namespace webif::quest::start {
struct Response;
}

class BattleRestore {
public:
    explicit BattleRestore(LocalSave& save = *LocalSave::I()) : m_Save(save) {}
    // That of the battle which begins or is fought. The access point Offline has none: what lies here is the kept player's.
    static std::optional<BattleRestore> OfBattle();

    struct Battle {
        u64 battleId = 0, questId = 0;
        int teamNo = 0;
        u64 supportUserId = 0;
        bool isCleared = false;
        eBattleMode battleMode{};
        int remainEnemyHP = 0;  // that an earlier battle has left; 0 or less: all of it
        u64 towerAreaId = 0;
        bool isNewArena = false, isTrainingMode = false;
        bool IsArena() const { return battleMode == eBattleMode::Arena; }
        bool operator==(const Battle&) const = default;
    };
    bool Exists();                                                                                       // deletes one of another version
    void Reset(const Battle& battle, const Shared<webif::quest::start::Response>& questStartInfo = {});  // begins a new one
    bool Save() { return m_Save.Save(LocalSave::Section::BattleRestore); }
    bool Delete() { return m_Save.DeleteFile(LocalSave::Section::BattleRestore); }
    // A record that can't be read stays on the device. Answers its new name; "" when there is none.
    std::string SetDamagedAside() { return m_Save.SetDamagedAside(LocalSave::Section::BattleRestore); }
    Battle GetBattle() const;
    std::vector<QuestDropItem> GetDropItemList() const;

    // A quest has started properly with its record, an arena battle with its first turn.
    bool StartSuccess(bool isSuccess);
    bool IsStartSuccess() const;
    void SetTurnCount(int turnCount);

    // Units by their places in SystemSetting's roster. Those that no player owns are not kept.
    struct Status {            // a part of the format; the game leaves it at 0
        GridMap::Point2 cell;  // of the stage as it was then
        int hp = 0;
        float spPoint = 0;
    };
    void SetChara(int place, const Shared<CharaData>& unit, const Status& status);
    void SetChara(int place, const Shared<CharaData>& unit) { SetChara(place, unit, {}); }
    // None for an empty place; one more error for a unit that can't be made again.
    Shared<User::UserCharaData> GetChara(int place, int& errorCount) const;
    std::optional<Status> GetStatus(int place) const;

private:
    LocalSave& m_Save;
};
