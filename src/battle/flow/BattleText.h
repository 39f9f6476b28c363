// A battle without a picture: the field as a map, all units beside it, what the player is asked now and what has happened; and taps
// on cells and units by the road that a finger takes.
//
//     ターン 3  勝利条件：相手チームの全滅
//     レイザの行動：移動先か相手を選んでください
//          1  2  3  4                        HP   SP
//      1   +  + >P1 *E1   P1 レイザ   1430/1430  40%
//      2   .  +  +   .    E1 ツラーナ  880/1200   0% 毒
//     E 相手  > 行動中  * 攻撃可  + 移動範囲
#pragma once
#include <string>
#include <vector>

#include "battle/BattleField.h"
#include "engine/Driver.h"

class BattleGameMain;

class BattleText {
public:
    explicit BattleText(const BattleGameMain& battle);
    ~BattleText();

private:
    using Object = engine::Ref<BattleObjectBase>;
    engine::Driver::Picture Picture() const;
    std::string Title() const;
    std::string Question() const;
    std::string Course() const;
    std::string LedTo() const;
    std::string Loss() const;
    engine::Driver::Cell Cell(const Targets& objects, const GridMap::Point2& cell) const;
    std::vector<engine::Driver::Picture::Line> Table(const Targets& objects) const;
    Targets Objects() const;  // units, and what else can be attacked
    Object At(const Targets& objects, const GridMap::Point2& cell) const;
    bool IsInReach(const BattleObjectBase& target) const;  // of the player's acting unit
    void Answer(const std::string& what, const Object& target, bool isReached);
    std::string WhyNot(const Object& target) const;  // it can't be attacked
    bool TapCell(int x, int y, float seconds);       // counted from 1
    bool TapUnit(const std::string& mark, float seconds);

    const BattleGameMain& m_Battle;
    mutable engine::Driver::Picture m_Last;
    mutable struct {
        std::string text, led;        // led: what he was asked for
        GRID_MAP_STATE state, after;  // it is shown as long as these last
        engine::Ref<KaijuModel> unit;
    } m_Answer{};  // to a tap that did nothing
};
