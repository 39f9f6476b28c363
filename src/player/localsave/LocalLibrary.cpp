#include "player/localsave/LocalLibrary.h"

#include "net/Records.h"
#include "net/api/chara.h"
#include "player/localsave/TagText.h"

using webif::chara::book_status_list::Response;

namespace {
const LocalSave::Key StatusList{LocalSave::Section::LocalLibrary, "LibraryStatusList"};  // "id+status+id+status"
}

bool LocalLibrary::Save(const Response& src) {
    if (!src.result || src.result->status_list.IsNone()) return false;
    std::string text;
    for (auto& entry : src.result->status_list) TagText::Append(text, '+', TagText::Joined(entry->chara_param_id, entry->status));
    return m_Save.SetValue(StatusList, text, true);
}

Shared<Response> LocalLibrary::Load() const {
    Shared<Response> response;
    auto& list = NewAnswer(response).status_list = List<Shared<Response::result_t::status_list_t>>::Empty();
    std::string text = m_Save.GetString(StatusList);
    auto pairs = TagText::Read(text, '+');
    if (!pairs && !text.empty()) Log::Error("Invalid Restore Param LocalLibraryStatusList :", text);
    if (pairs)
        for (auto& [id, status] : *pairs) AddRecord(list) = {TagText::Number<u64>(id), TagText::Number<u32>(status)};
    return response;
}
