// What a kaiju is called: by the name that its player gave it, else by its kind.
#pragma once
#include "masterdata/DBCharaParam.h"
#include "units/CharaData.h"

inline std::string KaijuName(const CharaData& kaiju) {
    return kaiju.NickName().empty() ? kaiju.CurrentParam()->m_Name : kaiju.NickName().Value();
}
