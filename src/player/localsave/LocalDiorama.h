// The player's dioramas on the device. While the service runs they follow its answers; afterwards they live here, and
// this answers in the server's place. What writes says whether it was done; each change is one write. One that fails changes nothing.
//
// With a prefix it keeps dioramas of another kind beside them.
#pragma once
#include "player/localsave/LocalSave.h"

namespace User {
class UserDioramaData;
class UserDioramaItem;
}  // namespace User
namespace webif::diorama {
struct diorama_info_t;
namespace get_detail {
struct Response;
}
namespace home {
struct Response;
}
namespace item_list {
struct Response;
}
}  // namespace webif::diorama

class LocalDiorama {
public:
    explicit LocalDiorama(LocalSave& save = *LocalSave::I(), std::string prefix = {}) : m_Save(save), m_Prefix(std::move(prefix)) {
        save.LoadOnce(LocalSave::Section::LocalDiorama);
    }
    bool IsNew() const { return !m_Save.Exists(InfoKey(1)); }  // no list was ever saved
    static bool FollowsServer();                               // whether it is to keep what the server answers

    // ---- As the server told it
    bool ItemListSave(const OrderedMap<u64, Shared<User::UserDioramaItem>>& items);
    bool HomeSave(const webif::diorama::home::Response& src);  // what the list lacks is deleted
    bool DetailSave(const webif::diorama::get_detail::Response& src);

    Shared<webif::diorama::item_list::Response> ItemListLoad() const;
    Shared<webif::diorama::home::Response> HomeLoad() const;
    Shared<webif::diorama::get_detail::Response> DetailLoad(u64 saveNo) const;  // a new, empty one where none is saved

    // ---- By the player, in places 1 to SaveNumMax
    static constexpr u64 SaveNumMax = 5;
    bool Holds(u64 saveNo) const { return bool(FindInfo(saveNo)); }
    bool Save(u64 saveNo, const User::UserDioramaData& userDioramaData);
    bool Copy(u64 fromSaveNo, u64 toSaveNo);
    bool NameEdit(u64 saveNo, const std::string& dioramaName);
    bool Lock(u64 saveNo, bool isRegister);
    bool Remove(u64 saveNo);

private:
    using Info = webif::diorama::diorama_info_t;
    Shared<Info> FindInfo(u64 saveNo) const;  // none for an empty place
    void SetInfo(u64 saveNo, const Shared<Info>& info);
    bool Write();
    LocalSave::Key KeyOf(const std::string& name) const { return {LocalSave::Section::LocalDiorama, m_Prefix + name}; }
    LocalSave::Key InfoKey(u64 saveNo) const { return KeyOf("DioramaInfo_" + std::to_string(saveNo)); }
    LocalSave::Key DetailKey(u64 saveNo) const { return KeyOf("DioramaDetail_" + std::to_string(saveNo)); }
    LocalSave& m_Save;
    std::string m_Prefix;
};
