#include "player/localsave/LocalSave.h"

#include <algorithm>
#include <cstdio>
#include <iterator>
#include <utility>

#include "core/ByName.h"
#include "engine/Convert.h"
#include "engine/Crypto.h"
#include "engine/Device.h"
#include "engine/File.h"
#include "engine/Log.h"
#include "engine/Str.h"
#include "engine/TextUtil.h"
#include "net/AesCryptor.h"
#include "net/GameNetworkMgr.h"
#include "player/localsave/FileTrouble.h"
#include "player/localsave/TagText.h"

using engine::Device;

namespace {

struct SectionInfo {
    const char* m_FilePath;
    bool m_IsStatic;  // loaded as the store is created
};
using S = LocalSave::Section;
constexpr ByName<S, SectionInfo> s_SectionInfo = {
    {S::Setting, {"/LpmUYkbd.bin", true}},       {S::Temporary, {"/cyWXcKMF.bin", true}},     {S::BattleRestore, {"/isZBddpt.bin", true}},
    {S::LibraryChara, {"/rzPgiYRU.bin", false}}, {S::MarketBanner, {"/fEwJPeJK.bin", true}},  {S::ShopNewItem, {"/WrdDnDYy.bin", true}},
    {S::DownloadedCRC, {"/btyeFeVi.bin", true}}, {S::LocalDiorama, {"/AYDLdLdP.bin", false}}, {S::LocalLibrary, {"/YigaJBcf.bin", false}}};
constexpr int FORMAT_VERSION = 0;

using Type = LocalSave::TypeNameType;
constexpr ByName<Type, const char*> s_TypeNames = {
    {Type::None, "None"}, {Type::String, "String"}, {Type::Int, "Int32"}, {Type::Ulong, "UInt64"}, {Type::Float, "Single"}};
Type GetTypeNameType(std::string_view name) {
    auto found = std::ranges::find(s_TypeNames, name);
    return found == s_TypeNames.end() ? Type::None : static_cast<Type>(found - s_TypeNames.begin());
}

bool IsValid(const LocalSave::Content& c) {
    switch (c.m_Type) {
        case Type::String: return true;
        case Type::Int: return ParseNumber<int>(c.m_Value).has_value();
        case Type::Ulong: return ParseNumber<u64>(c.m_Value).has_value();
        case Type::Float: return ParseNumber<float>(c.m_Value).has_value();
        default: return false;
    }
}

std::string PathOf(LocalSave::Section section) { return Device::DataFolder() + s_SectionInfo[section].m_FilePath; }

}  // namespace

LocalSave::LocalSave() {
    for (int i = 0; i < Idx(Section::Num); ++i)
        m_Sections[static_cast<size_t>(i)].isLoaded = s_SectionInfo[static_cast<Section>(i)].m_IsStatic;
    for (Item item : {Item::Option_VolumeSE, Item::Option_VolumeBGM, Item::Option_VolumeVOICE}) SetValue(item, 1.0f);
    SetValue(Item::Option_ImageQuality, 1);
    SetValue(Item::Option_AttackScenePlay, 1);
    SetValue(Item::Option_ForceViewDemo, 0);
    SetValue(Item::Option_PreparePhase, 1);
    SetValue(Item::Option_Push_Stamina, 1);
    for (int i = 0; i < Idx(Section::Num); ++i)
        if (s_SectionInfo[static_cast<Section>(i)].m_IsStatic) Load(static_cast<Section>(i));
    for (auto& data : m_Sections) data.isChanged = false;
}

// ---- Values ------------------------------------------------------------------------------------

bool LocalSave::Set(const Key& key, Content value, bool saveImmediate) {
    LoadOnce(key.section);
    auto& data = DataOf(key.section);
    auto [it, isNew] = data.entries.try_emplace(engine::ReplaceAll(key.name, ",", "_"), value);
    bool isTaken = isNew || it->second.m_Type == value.m_Type;
    data.isChanged |= isNew || (isTaken && it->second.m_Value != value.m_Value);
    if (isTaken) it->second.m_Value = std::move(value.m_Value);
    else Log::Error("Invalid type : ", s_TypeNames[it->second.m_Type], "/", s_TypeNames[value.m_Type]);
    return (!saveImmediate || Save(key.section)) && isTaken;
}
bool LocalSave::SetValue(const Key& key, float value, bool saveImmediate) {
    return Set(key, {TypeNameType::Float, engine::FormatFloat(static_cast<double>(value))}, saveImmediate);
}

const LocalSave::Content* LocalSave::GetContent(const Key& key) const {
    auto& entries = Entries(key.section);
    auto it = entries.find(key.name);
    return it == entries.end() ? nullptr : &it->second;
}
std::string LocalSave::GetString(const Key& key, const std::string& defaultValue) const {
    auto* c = GetContent(key);
    return c && c->m_Type == TypeNameType::String ? c->m_Value : defaultValue;
}
int LocalSave::GetInt(const Key& key, int defaultValue) const {
    auto* c = GetContent(key);
    return c && c->m_Type == TypeNameType::Int ? ParseNumber<int>(c->m_Value).value_or(defaultValue) : defaultValue;
}
u64 LocalSave::GetUlong(const Key& key, u64 defaultValue) const {
    auto* c = GetContent(key);
    return c && c->m_Type == TypeNameType::Ulong ? ParseNumber<u64>(c->m_Value).value_or(defaultValue) : defaultValue;
}
float LocalSave::GetFloat(const Key& key, float defaultValue) const {
    auto* c = GetContent(key);
    return c && c->m_Type == TypeNameType::Float ? ParseNumber<float>(c->m_Value).value_or(defaultValue) : defaultValue;
}
bool LocalSave::Delete(const Key& key, bool saveImmediate) {
    LoadOnce(key.section);
    auto& data = DataOf(key.section);
    if (data.entries.erase(key.name) == 0) return true;
    data.isChanged = true;
    return !saveImmediate || Save(key.section);
}

// ---- Files -------------------------------------------------------------------------------------

// `Offline` forgets its player: what is the kept one's stays as his file has it.
LocalSave::Contents LocalSave::ToWrite(Section section, const Contents& entries) {
    if (!GameNetworkMgr::Exists() || !GameNetworkMgr::I()->IsOfflineMode()) return entries;
    auto isOfPlayer = [=](auto& entry) { return IsOfPlayer({section, entry.first}); };
    Contents all = entries;
    std::erase_if(all, isOfPlayer);
    auto bytes = engine::ReadFile(PathOf(section));
    if (auto kept = bytes ? Read(section, *bytes) : std::nullopt) std::ranges::copy_if(*kept, std::inserter(all, all.end()), isOfPlayer);
    return all;
}

bool LocalSave::Save(Section section) {
    auto& data = DataOf(section);
    if (!data.isLoaded) return true;  // memory holds nothing of it that the file lacks
    data.isChanged = true;            // until it is written
    std::string path = PathOf(section), text;
    if (data.isUnread && engine::ReadFile(path)) {  // the fault has passed: the next start finds the account in it
        Log::Warning("<color=yellow>[LocalSave] Save Error : </color>", path, " was not read at the start and is kept");
        return false;
    }
    Log::Info("[LocalSave] Save :", path);
    try {
        for (auto& [key, content] : ToWrite(section, data.entries)) {
            if (key == "MD5") continue;
            if (!text.empty()) text += ',';
            text += key + "," + s_TypeNames[content.m_Type] + "," + TagText::Encode(content.m_Value, ",");
        }
        text += ",MD5,String," + engine::Md5(text);
        std::string bytes = Network::AesCryptor::EncryptBytes(Network::AesCryptor::getRijndael(), text);
        std::string aside = data.isUnread || data.isDamaged ? engine::SetAside(path) : "";
        engine::MakeFolders(Device::DataFolder());
        if (engine::WriteFile(path, bytes)) {
            data.isChanged = data.isUnread = data.isDamaged = false;
            if (!aside.empty()) m_Untold.push_back(FileTrouble::SetAside(aside));
            return true;
        }
        m_Trouble = FileTrouble::NotWritten(path);
        if (!aside.empty() && !engine::FileExists(path)) std::rename(aside.c_str(), path.c_str());  // perhaps it can be read later
        Log::Warning("<color=yellow>[LocalSave] Save Error : </color>", path);
    } catch (const std::exception& e) { Log::Warning("<color=yellow>[LocalSave] Save Error : </color>", e.what()); }
    return false;
}

void LocalSave::LoadOnce(Section section) {
    if (!DataOf(section).isLoaded) Load(section);
}
void LocalSave::Load(Section section) {
    auto& data = DataOf(section);
    bool isChanged = data.isChanged;
    data.isLoaded = true;
    std::string path = PathOf(section);
    Log::Info("[LocalSave] Load :", path);
    bool isMissing = false;
    auto bytes = engine::ReadFile(path, &isMissing);
    data.isUnread = !bytes && !isMissing;
    if (data.isUnread) {
        m_Untold.push_back(FileTrouble::NotOpened(path));
        Log::Warning("<color=yellow>[LocalSave] Load Error : </color>", path);
    }
    try {
        auto contents = bytes ? Read(section, *bytes) : std::nullopt;
        data.isDamaged = bytes && !contents;
        if (contents) {
            for (auto& [name, content] : *contents) Set({section, name}, std::move(content), false);
            SetValue({section, "Version"}, FORMAT_VERSION);
            Log::Info("[LocalSave] Loaded.");
        }
    } catch (const std::exception& e) {  // the key is missing in the settings
        data.isUnread = true;
        Log::Warning(e.what());
    }
    data.isChanged = isChanged;
}

std::optional<LocalSave::Contents> LocalSave::Read(Section section, const std::string& bytes) {
    const char* file = s_SectionInfo[section].m_FilePath;
    auto fail = [](auto... why) {
        Log::Warning("<color=yellow>[LocalSave] ", why...);
        return std::nullopt;
    };
    Text text = Network::AesCryptor::DecryptBytes(Network::AesCryptor::getRijndael(), bytes);
    if (text.IsNone()) return fail("Load Error : </color>", file);

    auto fields = engine::Split(text, ',');
    bool isEmpty = fields.size() == 4 && fields[0].empty();
    if (fields.size() < 3 || (fields.size() % 3 != 0 && !isEmpty)) return fail("Load Invalid. :</color>", file);
    size_t end = fields.size() - 3;
    if (fields[end] != "MD5") return fail("Not Found MD5. :</color>", file);
    size_t digestAt = text.size() - fields[end + 2].size() - fields[end + 1].size() - std::string_view(",MD5,,").size();
    std::string digest = engine::Md5(std::string_view(text).substr(0, end == 0 ? 0 : digestAt));
    if (digest != fields[end + 2]) return fail("MD5 Error.</color>\n", digest, "\n", fields[end + 2]);

    Contents contents;
    for (size_t i = 0; i + 2 < end; i += 3) {
        Content content{GetTypeNameType(fields[i + 1]), TagText::Decode(fields[i + 2], ",")};
        if (content.m_Type == TypeNameType::None) Log::Warning("<color=yellow>[LocalSave] Invalid TypeNameType :</color>None");
        else if (!IsValid(content)) Log::Warning("<color=yellow>[LocalSave] Invalid value :</color>", fields[i]);
        else contents.insert_or_assign(fields[i], std::move(content));
    }
    return contents;
}

void LocalSave::Unload(Section section) {
    Clear(section);
    DataOf(section).isLoaded = DataOf(section).isChanged = false;
}
void LocalSave::Clear(Section section) {
    auto& data = DataOf(section);
    data.entries.clear();
    data.isLoaded = data.isChanged = true;
    data.isDamaged |= std::exchange(data.isUnread, false);  // what its file holds isn't waited for
}

bool LocalSave::DeleteFile(Section section) {
    Clear(section);
    std::string path = PathOf(section);
    if (engine::DeleteFile(path)) {
        DataOf(section).isChanged = DataOf(section).isUnread = DataOf(section).isDamaged = false;
        return true;
    }
    Log::Warning("<color=yellow>[LocalSave] Delete Error : </color>", path);
    return false;
}

std::string LocalSave::SetDamagedAside(Section section) {
    std::string aside = DataOf(section).isDamaged ? engine::SetAside(PathOf(section)) : "";
    if (!aside.empty()) DataOf(section).isDamaged = false;
    return aside;
}

bool LocalSave::SaveAll(bool includeNonStatic) {
    bool isSaved = true;
    for (int i = 0; i < Idx(Section::Num); ++i) {
        auto section = static_cast<Section>(i);
        if (DataOf(section).isChanged && (includeNonStatic || s_SectionInfo[section].m_IsStatic)) isSaved &= Save(section);
    }
    if (!isSaved && !m_Trouble.empty()) m_Untold.push_back(std::exchange(m_Trouble, {}));
    return isSaved;
}

engine::Routine LocalSave::LoadAsync(Section section) {
    LoadOnce(section);
    co_return;
}
