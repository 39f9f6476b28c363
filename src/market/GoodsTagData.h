// One lot of the market as its lists show it.
#pragma once
#include "engine/DateTime.h"
#include "ui/search/SearchMgr.h"

namespace KaijuMarket {

struct GoodsTagData : Search::IFilterCharaData {
    u64 GoodsId = 0;
    Shared<::CharaData> m_CharaData;
    DateTime m_StartData, EndTime;
    int LowestPrice = 0;
    int JoinNum = 0;        // players who take part
    bool Favorite = false;  // on the player's watch list
    Shared<::CharaData> CharaData() const override { return m_CharaData; }
};

}  // namespace KaijuMarket
