#include "engine/TextUtil.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBTextList.h"
#include "masterdata/GameDataMgr.h"
#include "player/UserParam.h"
#include "system/TutorialMgr.h"

std::string DB::FillMessageTags(std::string_view text) {
    std::string filled = engine::ReplaceAll(text, "[LF]", "\n");
    filled = engine::ReplaceAll(filled, "[USERNAME]", User::UserParam::I()->UserName());
    if (constexpr const char* tag = "[TUTORIAL_MARKET_CHARA]"; engine::Contains(filled, tag)) {
        auto chara = GameDataMgr::I()->GetDBCharaParam(TutorialMgr::I()->MarketSelectCharaParamId());
        filled = engine::ReplaceAll(filled, tag, chara ? chara->m_Name : "キャラクター");
    }
    return filled;
}
