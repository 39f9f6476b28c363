// The player's file: written whole or not at all.
#include "engine/Device.h"
#include "engine/File.h"
#include "engine/Log.h"
#include "engine/Record.h"
#include "net/Records.h"
#include "net/local/LocalPlayer.h"
#include "net/local/LocalServer.h"
#include "player/localsave/LocalSave.h"

std::string LocalServer::File() const { return engine::Device::DataFolder() + "/player"; }

std::string LocalServer::Pack() {
    auto& vitality = *m_Answers.ResUserInfo()->result->vitality;
    u64 date = vitality.stamina_recovery_date;
    if (vitality.stamina >= vitality.max_stamina) vitality.stamina_recovery_date = 0;  // that of any request: nothing to write for
    LocalPlayer player{m_UserKey, m_ReturnDay, *this, m_Own};
#define KEPT(family, name, slot) \
    if (auto& answer = m_Answers.slot()) player.slot = answer->result;
    KEPT_ANSWERS
#undef KEPT
    auto bytes = engine::PackRecord(player);
    vitality.stamina_recovery_date = date;
    return bytes;
}

bool LocalServer::Unpack(std::string_view bytes) {
    LocalPlayer player;
    std::string error;
    if (!engine::UnpackRecord(bytes, player, engine::PackForm::Map, &error) || !player.ResUserInfo || !player.ResUserInfo->user) {
        Log::Error("the player can't be read: ", error);
        return false;
    }
    m_Answers = Answers();
    m_UserKey = player.userKey;
    m_ReturnDay = player.returnDay;
    m_Own = std::move(player.own);
    static_cast<OfflineMemory&>(*this) = std::move(player.memory);
#define KEPT(family, name, slot) \
    if (player.slot) NewAnswer(m_Answers.slot()) = std::move(*player.slot);
    KEPT_ANSWERS
#undef KEPT
    TieReferences();
    BeginLists();
    return true;
}

// Records that were one before they were packed become one again.
void LocalServer::TieReferences() {
    if (auto& teams = m_Answers.ResTeamList())
        for (auto& team : teams->result->team_info) {
            if (team->gelda_chara_info) team->gelda_chara_info = DebugFindChara(team->gelda_chara_info->user_chara_id);
            for (auto& member : team->team_chara_list)
                if (member->chara_info) member->chara_info = DebugFindChara(member->chara_info->user_chara_id);
        }
}

void LocalServer::Keep() {
    auto bytes = Pack();
    if (bytes == m_Kept) return;
    Write(File(), bytes);
    m_Kept = std::move(bytes);
}
void LocalServer::Write(const std::string& path, const std::string& bytes) {
    if (engine::WriteFile(path, bytes)) return;
    Log::Error("could not be written: ", path);
    throw Refusal{ResultCode::E9000, "端末に保存できませんでした。空き容量をご確認ください。"};
}
void LocalServer::Forget() {
    if (!m_Kept.empty()) Unpack(m_Kept);
    else m_UserKey.clear();
}

void LocalServer::Prepare() {
    Read();
    Refresh();
}

// Another game on this device may have changed him since: both then play the same one.
void LocalServer::Read() {
    bool isMissing = false;
    auto bytes = engine::ReadFile(File(), &isMissing);
    if (!bytes && !isMissing) throw std::runtime_error("the player's file can't be opened");
    if (bytes && (*bytes == m_Kept || Unpack(*bytes))) {
        m_Kept = std::move(*bytes);
        return;
    }
    if (bytes) SetAside(*bytes);
    if (m_Kept.empty()) return NewPlayer();
    Write(File(), m_Kept);
}

// It may still be mended by hand. Whatever comes later has the same name, but for a number.
void LocalServer::SetAside(const std::string& damaged) {
    std::string aside = File() + ".damaged";
    for (int i = 2; engine::FileExists(aside); ++i) aside = Str(File(), ".damaged", i);
    Write(aside, damaged);
    LocalSave::I()->SetAside(aside);
}
