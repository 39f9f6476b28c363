// The out-game screens, their templates and ways back.
#pragma once
#include "engine/Enum.h"

namespace OutGameDef {

// From TO_TITLE on they are requests, not screens.
ENUM(SCREEN_KIND, NONE = -1, HOME, LOGIN_BONUS, FRIEND, PRESENT_BOX, MISSION_LIST, NOTICE_BANNER, KAIJU, KAIJU__LIST, KAIJU__ORGANAIZATION,
     KAIJU__LIBRARY_LIST, KAIJU__EDIT_EGG, LABO, LABO__MIX, LABO__STRENGTHEN_SKILL, LABO__STRENGTHEN_SP, LABO__EVOLUTION,
     LABO__RAKE_OVER_SKILL, LABO__PARAMETER_BOARD, LABO__DNA_EXTRACTION, LABO__DNA_RESTORE, LABO__CHARA_SALE, QUEST, QUEST__STORY,
     QUEST__DAILY, QUEST__DNA, QUEST__LIMITED_EVENT, QUEST__LEVEL_SELECT, QUEST__SUPPORT_SELECT, QUEST__LIMITED_EVENT__TOP,
     QUEST__TEAM_SELECT, TOWER__TOP, ARENA, ARENA__DEFENSE_TEAM, ARENA__ATTACK_TEAM, ARENA__NORMAL, ARENA__EVENT, MARKET, SHOP, DIORAMA,
     ITEM_LIST, MENU, MENU__LOGIN_BONUS, MENU__USER_DATA, MENU__OPTION, MENU__HELP, MENU__OTHERS, TO_TITLE, TO_HOME, TO_DIFFICULTY,
     TO_BATTLE, TO_ARENA_BATTLE, TO_DIORAMA_EDIT, RETURN, NUM)
const char* ScreenTemplate(SCREEN_KIND kind);         // empty: it has none of its own
SCREEN_KIND DefaultPrevScreenKind(SCREEN_KIND kind);  // where a return leads when nothing lies below

inline constexpr const char *SCENE__QUIT = "Title", *SCENE__OUT_GAME = "OutGame", *SCENE__TITLE = "Title",
                            *SCENE__KAIJU_MARKET = "KaijuMarket", *SCENE__ARENA = "Arena", *SCENE__DIORAMA_EDIT = "DioramaEdit",
                            *SCENE__DIORAMA_TOP = "DioramaTop", *SCENE__KAIJU_LIBRARY = "KaijuLibrary";

}  // namespace OutGameDef
