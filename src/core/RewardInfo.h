// What the player received, with the master records that a result screen shows. What the master data does not know is
// left out. A list is none when the server sent none.
#pragma once
#include "engine/Values.h"

class CharaData;
namespace DB {
struct DBBlankEgg;
struct DBCharaParam;
struct DBItem;
}  // namespace DB
namespace webif::common {
struct reward_info_t;
}

struct GetItem {
    Row<DB::DBItem> m_Item;
    u64 m_GetNum = 0;
};
struct GetDna {
    Row<DB::DBCharaParam> m_CharaParam;  // whose DNA it is
    u64 m_GetNum = 0;
};
struct GetBlankEgg {
    Row<DB::DBBlankEgg> m_BlankEggParam;
    u64 m_GetNum = 0;
};

class RewardInfo {
public:
    RewardInfo() = default;
    // Blank eggs come from the hatch record alone, all else from the first. Either may be none.
    explicit RewardInfo(const Shared<webif::common::reward_info_t>& rewardInfo,
                        const Shared<webif::common::reward_info_t>& rewardHatchInfo = {});

    u64 GetGold() const { return m_GetGold; }
    u64 GetCurrency() const { return m_GetCurrency; }
    u64 GetPass() const { return m_GetPass; }
    const List<GetItem>& GetItemList() const { return m_GetItemList; }
    const List<GetDna>& GetDnaList() const { return m_GetDnaList; }
    const List<Shared<CharaData>>& GetCharaDataList() const { return m_GetCharaDataList; }
    const List<GetBlankEgg>& GetBlankEggList() const { return m_GetBlankEggList; }

private:
    u64 m_GetGold = 0, m_GetCurrency = 0, m_GetPass = 0;
    List<GetItem> m_GetItemList;
    List<GetDna> m_GetDnaList;
    List<Shared<CharaData>> m_GetCharaDataList;
    List<GetBlankEgg> m_GetBlankEggList;
};
