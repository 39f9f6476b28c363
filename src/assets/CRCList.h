// The list of all archives on the asset server: a line "key,size,CRC" for each, then one whose second field is the
// sum of the sizes.
#pragma once
#include <string>
#include <string_view>

#include "engine/OrderedMap.h"
#include "engine/Values.h"

namespace AssetBundles::Manager {

struct CRCInfo {
    u64 m_Size = 0;  // bytes
    u32 m_CRC = 0;   // of the whole file
};

class CRCList {
public:
    // False when the list is damaged; what was read before that place stays.
    [[nodiscard]] bool Read(std::string_view text);
    std::string Write() const;

    bool Add(const std::string& key, CRCInfo info) { return m_Entries.Add(key, info); }
    const CRCInfo* Find(const std::string& key) const { return m_Entries.Find(key); }
    u64 TotalSize() const;
    void Clear() { m_Entries.Clear(); }

private:
    s32 Sum() const { return static_cast<s32>(static_cast<u32>(TotalSize())); }
    OrderedMap<std::string, CRCInfo> m_Entries;
};

}  // namespace AssetBundles::Manager
