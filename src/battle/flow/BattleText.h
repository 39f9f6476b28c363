// A battle without a picture: the field as a map with all units beside it, what the player is asked now, and taps on cells and
// units by the road that a finger takes.
//
//     ターン 3  レイザの行動：移動先か相手を選んでください
//          1   2   3   4
//      1   +   +  P1  *E1     + reach, ' attack range, * can be hit, [ ] acting, # blocked
#pragma once
#include <string>
#include <vector>

#include "battle/BattleField.h"

class BattleGameMain;

class BattleText {
public:
    explicit BattleText(const BattleGameMain& battle);
    ~BattleText();

private:
    std::vector<std::string> Lines() const;
    std::string Prompt() const;
    std::string Cell(const GridMap::Point2& cell) const;
    std::vector<std::string> Units() const;
    std::string NameOf(const KaijuModel& kj) const;  // "P1", "E2"
    engine::Ref<KaijuModel> Find(const std::string& name) const;
    bool TapCell(int x, int y, float seconds);  // counted from 1
    bool TapUnit(const std::string& name, float seconds);
    const BattleGameMain& m_Battle;
    std::string m_Answer;  // to a tap that did nothing
};
