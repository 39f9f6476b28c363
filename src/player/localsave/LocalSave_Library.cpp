// The copy of the picture book that stays when the service has ended: "id+status+id+status".
#include "engine/Convert.h"
#include "engine/TextUtil.h"
#include "net/api/chara.h"
#include "player/localsave/LocalSave.h"

using webif::chara::book_status_list::Response;

void LocalSave::LocalLibrarySave(const Response& src) {
    if (!src.result || src.result->status_list.IsNone()) return;
    std::string text;
    for (auto& entry : src.result->status_list) text += Str(text.empty() ? "" : "+", entry->chara_param_id, "+", entry->status);
    SetValue(LocalLibrary::LibraryStatusList, text, true);
}

Shared<Response> LocalSave::LocalLibraryLoad() const {
    auto response = Shared<Response>::Make();
    response->result = Shared<Response::result_t>::Make();
    auto& list = response->result->status_list;
    list = List<Shared<Response::result_t::status_list_t>>::Empty();
    std::string text = GetString(LocalLibrary::LibraryStatusList);
    if (text.empty()) return response;
    auto parts = engine::Split(text, '+');
    if (parts.size() % 2 != 0) {
        Log::Error("Invalid Restore Param LocalLibraryStatusList :", text);
        return response;
    }
    for (size_t i = 0; i < parts.size(); i += 2) {
        auto id = ParseNumber<u64>(parts[i]);
        auto status = ParseNumber<u32>(parts[i + 1]);
        if (!id || !status) continue;
        auto entry = Shared<Response::result_t::status_list_t>::Make();
        entry->chara_param_id = *id;
        entry->status = *status;
        list.push_back(entry);
    }
    return response;
}
