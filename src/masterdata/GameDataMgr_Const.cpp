#include "masterdata/DBConstParam.h"
#include "masterdata/TableSource.h"
#include "masterdata/enums/ConstCategory.h"

static const LoadedTable<DB::DBConstParam> s_Params("DBConstParamList");

u64 GameDataMgr::GetDBConstVlaue(u64 category) const {
    auto param = GetDBConstParamList().First<&DB::DBConstParam::m_Category>(category);
    return param ? param->m_Value : 0;
}
u64 GameDataMgr::GetDBConstVlaue(ConstCategory category) const { return GetDBConstVlaue(static_cast<u64>(category)); }
