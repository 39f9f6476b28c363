// What the player has not seen yet, and which asset archives are on the device.
#include "engine/Convert.h"
#include "player/localsave/LocalSave.h"

namespace {
constexpr int New = 0, Seen = 1;
constexpr char s_MarketBannerPrefix[] = "HomeMarketBadge";
constexpr LocalSave::Item s_BadgeQuestTopInItems[] = {LocalSave::Item::Badge_QuestTop_DNA, LocalSave::Item::Badge_QuestTop_Material,
                                                      LocalSave::Item::Badge_QuestTop_Limited};
}  // namespace

// ---- Quest top -----------------------------------------------------------------------------------

bool LocalSave::IsBadgeQuestTop(Item item) {
    for (Item badge : s_BadgeQuestTopInItems)
        if (badge == item) return true;
    Log::Error("Invalid BadgeQuestTop : ", item);
    return false;
}
bool LocalSave::IsBadge_QuestTop(Item item) const { return IsBadgeQuestTop(item) && GetInt(item, Seen) == New; }
bool LocalSave::IsBadge_QuestTopAny() const {
    for (Item badge : s_BadgeQuestTopInItems)
        if (IsBadge_QuestTop(badge)) return true;
    return false;
}
bool LocalSave::AddBadge_QuestTop(Item item) { return !IsBadgeQuestTop(item) || Exists(item) || SetValue(item, New, true); }
bool LocalSave::DeleteBadge_QuestTop(Item item) { return !IsBadge_QuestTop(item) || SetValue(item, Seen, true); }

// ---- Market banners --------------------------------------------------------------------------------

bool LocalSave::UpdateBadge_MarketBanner(const std::vector<u64>& bannerIds) {
    bool isChanged = std::erase_if(DataOf(Section::MarketBanner).entries, [&](auto& entry) {
                         if (!entry.first.starts_with(s_MarketBannerPrefix)) return false;
                         auto id = ParseNumber<u64>(std::string_view(entry.first).substr(std::string_view(s_MarketBannerPrefix).size()));
                         return !id || std::find(bannerIds.begin(), bannerIds.end(), *id) == bannerIds.end();
                     }) > 0;
    for (u64 id : bannerIds) {
        Key key{Section::MarketBanner, s_MarketBannerPrefix + std::to_string(id)};
        if (Exists(key)) continue;
        SetValue(key, New);
        isChanged = true;
    }
    return !isChanged || Save(Section::MarketBanner);
}
bool LocalSave::IsBadge_MarketBanner() const {
    for (auto& [key, content] : Entries(Section::MarketBanner))
        if (key.starts_with(s_MarketBannerPrefix) && GetInt({Section::MarketBanner, key}, Seen) == New) return true;
    return false;
}
bool LocalSave::ClearBadge_MarketBanner() {
    if (!IsBadge_MarketBanner()) return true;
    for (auto& [key, content] : DataOf(Section::MarketBanner).entries)
        if (key.starts_with(s_MarketBannerPrefix)) content.m_Value = std::to_string(Seen);
    return Save(Section::MarketBanner);
}

// ---- Picture book ------------------------------------------------------------------------------------

int LocalSave::GetBadge_LibraryChara(u64 charaParamId) const {
    return charaParamId == 0 ? 0 : GetInt({Section::LibraryChara, std::to_string(charaParamId)});
}
bool LocalSave::SetBadge_LibraryChara(u64 charaParamId, int status) {
    return charaParamId == 0 || SetValue({Section::LibraryChara, std::to_string(charaParamId)}, status, true);
}
