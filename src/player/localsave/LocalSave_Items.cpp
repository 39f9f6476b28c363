// Options, log-in data for each access point, and what the tutorial and the offline mode remember.
#include "player/localsave/LocalSave.h"

#include <algorithm>

#include "system/SoundMgr.h"
#include "system/SystemSetting.h"
#include "system/TutorialMgr.h"

namespace {

using Item = LocalSave::Item;
Item At(Item first, AccessPoint accessPoint) { return static_cast<Item>(Idx(first) + Idx(accessPoint)); }
Item OneDayFlagKey(AccessPoint accessPoint, OneDayFlagKind kind) {
    return static_cast<Item>(Idx(Item::OneDayFlag_Information_Offline) + Idx(AccessPoint::Num) * Idx(kind) + Idx(accessPoint));
}
std::string WindowKey(int tutorialWindow) { return NameOf(static_cast<TutorialMgr::WINDOW_STEP>(tutorialWindow)); }

}  // namespace

bool LocalSave::IsOfPlayer(const Key& key) {
    using enum Item;
    constexpr Item his[] = {User_BirthDate,        Badge_QuestTop_DNA,       Badge_QuestTop_Material, Badge_QuestTop_Limited,
                            TutorialMarketCharaID, TutorialGeldaSpCreate,    TutorialGeldaSpTeamEdit, TutorialGeldaSpBattle,
                            HomeBadge_Chara,       SkillEggGeneratorFinished};
    bool isSeen = key.section == Section::LibraryChara || key.section == Section::MarketBanner || key.section == Section::ShopNewItem;
    return isSeen || std::ranges::any_of(his, [&](Item item) { return key.section == SectionOf(item) && key.name == NameOf(item); }) ||
           (key.section == Section::Setting && ParseEnum<TutorialMgr::WINDOW_STEP>(key.name));
}

void LocalSave::ApplyAll() {
    auto* sound = Sound::SoundMgr::I();
    sound->ChangeSEVolumeSetting(GetFloat(Item::Option_VolumeSE));
    sound->ChangeBGMVolumeSetting(GetFloat(Item::Option_VolumeBGM));
    sound->ChangeVoiceVolumeSetting(GetFloat(Item::Option_VolumeVOICE));
    SystemSetting::GraphicQuality = static_cast<SystemSetting::Quality>(GetInt(Item::Option_ImageQuality));
    SystemSetting::m_IsCutSceneSkip = GetInt(Item::Option_AttackScenePlay) == 0;
}

// ---- The account ---------------------------------------------------------------------------------

bool LocalSave::SetUserKey(AccessPoint accessPoint, const std::string& userKey) {
    return SetValue(At(Item::UserKey_Offline, accessPoint), userKey, true);
}
bool LocalSave::IsExistUserKey(AccessPoint accessPoint) const { return Exists(At(Item::UserKey_Offline, accessPoint)); }
std::string LocalSave::GetUserKey(AccessPoint accessPoint) const { return GetString(At(Item::UserKey_Offline, accessPoint)); }

bool LocalSave::DeleteUserKey(AccessPoint accessPoint) {
    Delete(At(Item::UserKey_Offline, accessPoint));
    Delete(At(Item::PlayerCode_Offline, accessPoint));
    Delete(Item::User_BirthDate);
    bool isSaved = Save(Section::Setting);
    return ResetOneDayFlag(accessPoint) && isSaved;
}
bool LocalSave::ReplaceUserKey(AccessPoint accessPoint, const std::string& userKey) {
    Delete(At(Item::PlayerCode_Offline, accessPoint));
    Delete(Item::User_BirthDate);
    if (!SetUserKey(accessPoint, userKey)) return false;
    ResetOneDayFlag(accessPoint);  // only what was shown today
    return true;
}

bool LocalSave::SetPlayerCode(AccessPoint accessPoint, u64 playerCode) {
    return SetValue(At(Item::PlayerCode_Offline, accessPoint), playerCode, true);
}
bool LocalSave::IsExistPlayerCode(AccessPoint accessPoint) const { return Exists(At(Item::PlayerCode_Offline, accessPoint)); }
u64 LocalSave::GetPlayerCode(AccessPoint accessPoint) const { return GetUlong(At(Item::PlayerCode_Offline, accessPoint)); }
bool LocalSave::DeletePlayerCode(AccessPoint accessPoint) { return Delete(At(Item::PlayerCode_Offline, accessPoint), true); }

// ---- Its days ------------------------------------------------------------------------------------

Text LocalSave::GetLastLoginDateString(AccessPoint accessPoint) const {
    Item item = At(Item::User_LastLoginDate_Offline, accessPoint);
    return Exists(item) ? Text(GetString(item)) : Text();
}
bool LocalSave::SetLastLoginDateString(AccessPoint accessPoint, const std::string& lastLoginStr) {
    return SetValue(At(Item::User_LastLoginDate_Offline, accessPoint), lastLoginStr, true);
}
bool LocalSave::OnOneDayFlag(AccessPoint accessPoint, OneDayFlagKind kind) { return SetValue(OneDayFlagKey(accessPoint, kind), 1, true); }
bool LocalSave::IsOneDayFlag(AccessPoint accessPoint, OneDayFlagKind kind) const { return Exists(OneDayFlagKey(accessPoint, kind)); }
bool LocalSave::ResetOneDayFlag(AccessPoint accessPoint) {
    for (int kind = 0; kind < Idx(OneDayFlagKind::Num); ++kind) Delete(OneDayFlagKey(accessPoint, static_cast<OneDayFlagKind>(kind)));
    return Save(Section::Temporary);
}

// ---- Tutorial windows ------------------------------------------------------------------------------

bool LocalSave::SetTutorialWindowFinished(int tutorialWindow) {
    Log::Info("[LocalSave] TutorialWindowFinished :", WindowKey(tutorialWindow));
    return SetValue({Section::Setting, WindowKey(tutorialWindow)}, 1, true);
}
bool LocalSave::IsTutorialWindowFinished(int tutorialWindow) const { return Exists({Section::Setting, WindowKey(tutorialWindow)}); }
bool LocalSave::DeleteTutorialWindowFinished() {
    for (auto& step : engine::InfoOf<TutorialMgr::WINDOW_STEP>().members) Delete({Section::Setting, std::string(step.name)});
    return Save(Section::Setting);
}
