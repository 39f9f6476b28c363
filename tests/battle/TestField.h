// A battle without a screen: an open grid, and units whose stats are what a test sets.
#pragma once
#include "TestWorld.h"
#include "battle/rules/Cells.h"
#include "units/TestUnits.h"

struct TestField : testing::Test {
    using Unit = engine::Ref<KaijuModel>;
    BattleField field;

    void SetUp() override {
        TestUnits().Load();
        field.m_GridMap = Shared<GridMap::Cells>::Make(10, 8);
    }
    // The next one on the panel of its half. It walks 4 cells and reaches its neighbours; all other stats are 0.
    Unit Put(PlayerSide side, GridMap::Point2 cell, int hp = 100) {
        auto unit = TestUnits::Unit(side);
        int index = 0;
        for (auto& other : field.m_KaijuList) index += other->GetPlayerSideForUI() == unit->GetPlayerSideForUI();
        unit->UIStatusIndex(index);
        *unit->Stat().Spec() = {.Movability = 4};
        unit->Stat().HP = unit->Stat().MaxHP = hp;
        InitAttackRangeParam(*unit);
        Move(unit, cell);
        field.m_KaijuList.push_back(unit);
        return unit;
    }
    void Move(const Unit& unit, GridMap::Point2 cell) {
        unit->FixedGridPoint = cell;
        unit->Place().SetPosition(field.m_GridMap->GetPosFromPoint(cell));
    }
    static DB::DBCharaParam& Param(const Unit& unit) { return *unit->CharaData()->CurrentParam(); }
    static CharaData::SpecParam& Spec(const Unit& unit) { return *unit->Stat().Spec(); }
    // An effect that acts until it is taken away. The stats stay as they were set.
    void Give(const Unit& unit, Skill::Effect effect, int value = 0, int amount = 0, int rate = 100) {
        auto& data = *m_Effects.emplace_back(new DB::DBSkillEffect{.m_ID = m_Effects.size() + 1,
                                                                   .m_Effect = effect,
                                                                   .m_EffectValue = value,
                                                                   .m_EffectTime = Skill::EffectTime::Always,
                                                                   .m_TriggerRate = rate,
                                                                   .m_EffectValueType = Skill::EffectValueType::Value,
                                                                   .m_EffectValueTypeValue = amount});
        unit->Stat().SkillActiveList.push_back(Shared<Skill::ActiveParam>::Make(&data, unit, true));
    }
    void Give(const Unit& unit, StatusAilment ailment) { Give(unit, Skill::Effect::StatusAilment, Idx(ailment)); }
    // Index 0 is the first one.
    Shared<StageObject> PutObject(StageObjectParam::KIND kind, GridMap::Point2 cell, int hp = 100) {
        auto param = Shared<StageObjectParam>::Make(GridMap::Point2{cell.x + 1, cell.y + 1});
        param->m_Kind = kind;
        param->m_DifficultyParam.assign(3, {static_cast<float>(hp), 0, 0});
        return field.m_StageObjectList.emplace_back(
            Shared<StageObject>::Make(nullptr, param, static_cast<int>(field.m_StageObjectList.size())));
    }

private:
    std::vector<std::unique_ptr<DB::DBSkillEffect>> m_Effects;
};
