// What the steps of a battle work with: each of them takes these in. Every part knows only those above it.
#pragma once
#include "battle/flow/BattleClock.h"
#include "battle/flow/BattleEffects.h"
#include "battle/flow/BattleFlow.h"
#include "battle/flow/BattleMarks.h"
#include "battle/flow/BattleStage.h"
#include "battle/flow/BattleTouch.h"
#include "battle/flow/BattleTutorial.h"
#include "battle/flow/BattleVitals.h"
#include "battle/flow/BattleWalk.h"
#include "battle/skill/BattleSkills.h"

struct BattleParts {
    using State = GRID_MAP_STATE;
    using KaijuRef = engine::Ref<KaijuModel>;
    using Point2 = GridMap::Point2;
    using Routine = engine::Routine;
    using SceneType = BattleCutScene::SceneType;

    BattleField& m_Field;
    Ledger& m_Ledger;
    BattleSkills& m_Skills;
    BattleHud& m_Hud;
    BattleEffects& m_Effects;
    BattleTouch& m_Touch;
    BattleClock& m_Clock;
    BattleStage& m_Stage;
    BattleFlow& m_Flow;
    BattleMarks& m_Marks;
    BattleVitals& m_Vitals;
    BattleWalk& m_Walk;
    BattleTutorial& m_Tutorial;
};
