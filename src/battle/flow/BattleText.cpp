#include "battle/flow/BattleText.h"

#include "battle/flow/BattleGameMain.h"
#include "battle/flow/BattleObjectCollider.h"
#include "battle/rules/Cells.h"
#include "core/Global.h"
#include "engine/Driver.h"
#include "engine/TextUtil.h"

using A = GridMap::Attribute;
using engine::Driver;
using engine::FitWidth;

// So many columns wide.
static std::string Right(int number, size_t width) {
    std::string text = Str(number);
    return std::string(width - std::min(width, text.size()), ' ') + text;
}

BattleText::BattleText(const BattleGameMain& battle) : m_Battle(battle) {
    Driver::Extras()["battle"] = {[this] { return Lines(); }, [this] { return !m_Battle.IsPlayerAsked(); },
                                  [this](int x, int y, float seconds) { return TapCell(x, y, seconds); }};
    Driver::Commands()["unit"] = {[this](const std::string& rest) { return TapUnit(rest, 0); }, "unit E1: taps a unit"};
    Driver::Commands()["detail"] = {[this](const std::string& rest) { return TapUnit(rest, 1.2f); }, "detail E1: holds it, for its status"};
}
BattleText::~BattleText() {
    Driver::Extras().erase("battle");
    for (auto* command : {"unit", "detail"}) Driver::Commands().erase(command);
}

// ---- Who is who ------------------------------------------------------------------------------------------

std::string BattleText::NameOf(const KaijuModel& kj) const {
    auto half = kj.GetPlayerSideForUI();
    return Str(half == PlayerSide::Player ? "P" : "E", kj.UIStatusIndex() + 1);
}
engine::Ref<KaijuModel> BattleText::Find(const std::string& name) const {
    for (auto& kj : m_Battle.m_Field.m_KaijuList)
        if (!kj->IsDead() && engine::ToLower(NameOf(*kj)) == engine::ToLower(name)) return kj;
    return {};
}

// ---- The map ---------------------------------------------------------------------------------------------

std::string BattleText::Cell(const GridMap::Point2& cell) const {
    auto& f = m_Battle.m_Field;
    int attr = f.m_GridMap->GetAttribute(cell);
    auto has = [&](int bits) { return GridMap::IsAttributeAny(attr, bits); };
    bool isHit = has(A::ATTACK_RANGE | A::SP_EFFECT_RANGE);
    for (auto& kj : f.m_KaijuList) {
        if (kj->IsDead() || !kj->IsVisible() || CellOf(f, *kj) != cell) continue;
        if (kj == f.CurrentChr()) return "[" + NameOf(*kj) + "]";
        return (isHit ? "*" : " ") + NameOf(*kj) + " ";
    }
    if (has(A::NOT_ENTER)) return isHit ? "*## " : " ## ";
    return has(A::MOVE_RANGE) ? " +  " : isHit ? " '  " : has(A::EXIST_DANGER_RANGE | A::ENEMY_ATTACK_RANGE) ? " !  " : " .  ";
}
std::vector<std::string> BattleText::Units() const {
    std::vector<std::string> lines;
    for (auto& kj : m_Battle.m_Field.m_KaijuList) {
        if (kj->IsDead()) continue;
        std::string line = Str(NameOf(*kj), " ", FitWidth(kj->Name(), 16), " HP ", Right(kj->CurHP(), 5), "/", Right(kj->MaxHP(), 5),
                               "  SP ", Right(kj->CurSP(), 3));
        for (int i = Idx(StatusAilment::Poison); i <= Idx(StatusAilment::Paralysis); ++i)
            if (kj->Stat().IsStatusAilment(static_cast<StatusAilment>(i)))
                line += "  " + Global::GetStatusAilmentStr(static_cast<StatusAilment>(i));
        bool isBuff, isDebuff;
        kj->Stat().GetSkillBuffStatus(isBuff, isDebuff);
        if (isBuff) line += "  ▲";
        if (isDebuff) line += "  ▼";
        if (m_Battle.m_Field.IsActionEnd(*kj)) line += "  行動済み";
        lines.push_back(line);
    }
    return lines;
}
std::vector<std::string> BattleText::Lines() const {
    auto& f = m_Battle.m_Field;
    auto state = m_Battle.GetState();
    bool isOver = state == GRID_MAP_STATE::RESULT || state == GRID_MAP_STATE::END_IDLE;
    if (!f.m_GridMap || f.m_KaijuList.empty() || state <= GRID_MAP_STATE::APPEAR1 || isOver) return {};
    std::string head = Str("ターン ", f.m_GridTurnCount);
    if (f.m_WinCondition && f.m_WinCondition->m_Turn > 0) head += Str("/", f.m_WinCondition->m_Turn);
    std::vector<std::string> lines{head + "  " + (m_Answer.empty() ? Prompt() : m_Answer)};
    auto& grid = *f.m_GridMap;
    std::string columns = "    ";
    for (int x = 0; x < grid.NumX(); ++x) columns += Right(x + 1, 2) + "  ";
    lines.push_back(columns);
    auto units = Units();
    int rows = std::max(grid.NumY(), static_cast<int>(units.size()));
    for (int y = 0; y < rows; ++y) {
        std::string row = y < grid.NumY() ? Right(y + 1, 2) + " " : "   ";
        for (int x = 0; x < grid.NumX(); ++x) row += y < grid.NumY() ? Cell({x, y}) : "    ";
        if (static_cast<size_t>(y) < units.size()) row += "  " + units[static_cast<size_t>(y)];
        lines.push_back(row);
    }
    return lines;
}
std::string BattleText::Prompt() const {
    auto cur = m_Battle.m_Field.CurrentChr();
    std::string name = cur ? cur->Name() : "";
    switch (m_Battle.Asked()) {
        case BATTLE_ASK::PLACING: return "配置：入れ替える怪獣を選ぶか、配置を決定してください";
        case BATTLE_ASK::MOVE: return name + "の行動：移動先か相手を選んでください";
        case BATTLE_ASK::COMMAND: return name + "の行動：待機するか、相手を選んでください";
        case BATTLE_ASK::ATTACK: return name + "の攻撃：攻撃するか、やめるか選んでください";
        case BATTLE_ASK::HERO_ATTACK: return "ゲルダ必殺技：相手を選んでください";
        default: return "";
    }
}

// ---- Taps ------------------------------------------------------------------------------------------------

bool BattleText::TapCell(int x, int y, float seconds) {
    auto& grid = *m_Battle.m_Field.m_GridMap;
    GridMap::Point2 cell{x - 1, y - 1};
    if (grid.IsOutOfRange(cell)) return false;
    bool isReached = grid.IsAttributeAny(cell, A::MOVE_RANGE) || m_Battle.m_Field.GetKaijuOnGrid(cell);
    m_Answer = isReached || m_Battle.Asked() != BATTLE_ASK::MOVE ? "" : Str(x, ",", y, " には届きません");
    auto size = grid.UnitSize();
    engine::Bounds box{grid.GetPosFromPoint(cell), {size.x * 0.8f, 0, size.y * 0.8f}};
    return Driver::TapScene(box, [&](auto& hit) { return grid.GetPointFromPos(hit.point) == cell; }, seconds);
}
bool BattleText::TapUnit(const std::string& name, float seconds) {
    auto kj = Find(name);
    m_Answer = "";
    if (!kj) return false;
    engine::Bounds box{kj->Place().Position() + engine::Vector3(0, 0.6f, 0), {1, 1, 1}};
    return Driver::TapScene(
        box,
        [&](auto& hit) {
            auto target = hit.collider->template Get<BattleObjectCollider>();
            return target && target->Target() == engine::Ref<BattleObjectBase>(kj);
        },
        seconds);
}
