// The player's dioramas on the device. While the service runs they follow its answers; afterwards they live here, and
// this answers in the server's place. What writes says whether it was done; each change is one write.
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
    explicit LocalDiorama(LocalSave& save = *LocalSave::I()) : m_Save(save) { save.LoadOnce(LocalSave::Section::LocalDiorama); }

    // ---- As the server told it
    bool ItemListSave(const OrderedMap<u64, Shared<User::UserDioramaItem>>& items);
    bool HomeSave(const webif::diorama::home::Response& src);  // what the list lacks is deleted
    bool DetailSave(const webif::diorama::get_detail::Response& src);

    Shared<webif::diorama::item_list::Response> ItemListLoad() const;
    Shared<webif::diorama::home::Response> HomeLoad() const;
    Shared<webif::diorama::get_detail::Response> DetailLoad(u64 saveNo) const;  // a new, empty one where none is saved

    // ---- By the player, in places 1 to 5
    bool Save(u64 saveNo, const User::UserDioramaData& userDioramaData);
    bool Copy(u64 fromSaveNo, u64 toSaveNo);
    bool NameEdit(u64 saveNo, const std::string& dioramaName);
    bool Lock(u64 saveNo, bool isRegister);
    bool Remove(u64 saveNo);

private:
    using Info = webif::diorama::diorama_info_t;
    Shared<Info> FindInfo(u64 saveNo) const;  // none for an empty place
    void SetInfo(u64 saveNo, const Shared<Info>& info);
    bool Write() { return m_Save.Save(LocalSave::Section::LocalDiorama); }
    LocalSave& m_Save;
};
