/*
 * Turns the list into text and back. Both directions end with the sum of the sizes, which Read
 * compares with the entries it has just added.
 */
#include "assets/CRCList.h"

#include "engine/Convert.h"
#include "engine/Str.h"
#include "engine/TextUtil.h"

namespace AssetBundles::Manager {

u64 CRCList::TotalSize() const {
    u64 sum = 0;
    for (auto& [key, info] : m_Entries) sum += info.m_Size;
    return sum;
}

bool CRCList::Read(std::string_view text) {
    auto lines = engine::Split(text, '\n');
    if (lines.size() < 2) return false;
    // The size test above leaves at least one line for the sum when this one goes.
    if (lines.back().size() < 2) lines.pop_back();  // behind a closing line feed
    auto sum = engine::Split(lines.back(), ',');
    lines.pop_back();
    for (auto& line : lines) {
        auto fields = engine::Split(line, ',');
        if (fields.size() != 3) return false;
        auto size = ParseNumber<u64>(fields[1]);
        auto crc = ParseNumber<u32>(fields[2]);
        if (!size || !crc || !Add(fields[0], {*size, *crc})) return false;
    }
    // Sum keeps the low 32 bits as a signed number, so entries of 3000000000 bytes in total need
    // -1294967296 here.
    return sum.size() == 2 && ParseNumber<s32>(sum[1]) == Sum();
}

std::string CRCList::Write() const {
    std::string text;
    for (auto& [key, info] : m_Entries) text += Str(key, ",", info.m_Size, ",", info.m_CRC, "\n");
    return text + Str("sum,", Sum(), "\n");
}

}  // namespace AssetBundles::Manager
