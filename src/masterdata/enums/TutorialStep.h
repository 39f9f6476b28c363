// The steps of the guided tutorial.
#pragma once
#include "engine/Enum.h"

ENUM(TutorialStep, None = 0, NameInput, FirstBattle, MarketChara, Market, TamaEdit, QuestButton, SecondBattle, Labo, BeginnerMission,
     ArenaOpen, Diorama, SkillEggGenerator, Num);
