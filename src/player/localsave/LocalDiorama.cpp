#include "player/localsave/LocalDiorama.h"

#include "core/ServiceEndStatus.h"
#include "engine/Clock.h"
#include "masterdata/DBDiorama.h"
#include "net/Records.h"
#include "net/Server.h"
#include "net/api/diorama.h"
#include "player/UserDiorama.h"
#include "player/UserParam.h"
#include "player/localsave/TagText.h"

using namespace webif::diorama;
using Home = webif::diorama::home::Response;
using ItemList = webif::diorama::item_list::Response;
using Detail = webif::diorama::get_detail::Response;

namespace {

bool IsSaveNo(u64 saveNo) { return saveNo >= 1 && saveNo <= LocalDiorama::SaveNumMax; }

Shared<diorama_info_t> NewDioramaInfo(u64 saveNo) {
    auto info = Shared<diorama_info_t>::Make();
    info->diorama_save_no = saveNo;
    info->diorama_name = Str("ジオラマ0", saveNo);
    info->created_date = engine::Time::DeviceNow().ToNumber();
    return info;
}

void AddInfo(std::string& text, const diorama_info_t& info) {
    TagText::Add(text, "[no]", info.diorama_save_no);
    TagText::AddText(text, "[name]", info.diorama_name);
    TagText::Add(text, "[date]", info.created_date);
    TagText::Add(text, "[nice]", info.nice_count);
    TagText::Add(text, "[lock]", info.is_locked);
}
bool Take(const std::string& tag, const std::string& value, diorama_info_t& info) {
    if (tag == "[no]") info.diorama_save_no = TagText::Number<u64>(value);
    else if (tag == "[name]") info.diorama_name = TagText::Decode(value);
    else if (tag == "[date]") info.created_date = TagText::Number<u64>(value);
    else if (tag == "[nice]") info.nice_count = TagText::Number<u64>(value);
    else if (tag == "[lock]") info.is_locked = TagText::Number<u32>(value);
    else return false;
    return true;
}

std::string HomeText(const diorama_info_t& info) {
    std::string text, parts;
    AddInfo(text, info);
    for (auto& part : info.display_diorama_item) TagText::Append(parts, '+', Str(part->base_diorama_item_id));
    if (!parts.empty()) TagText::Add(text, "[item]", parts);
    return text;
}

std::string DetailText(const diorama_info_t& info, const Detail::result_t::diorama_details_t& detail) {
    using TagText::Joined;
    std::string text;
    AddInfo(text, info);
    TagText::Add(text, "[ar_num]", detail.arrangements.size());
    for (auto& a : detail.arrangements) {
        TagText::Add(text, "[item]", a->diorama_item_id);
        TagText::Add(text, "[pose]", a->pose_diorama_item_id);
        TagText::Add(text, "[pos]", Joined(a->coordinate_x, a->coordinate_y, a->coordinate_z));
        TagText::Add(text, "[rot]", Joined(a->rotation_x, a->rotation_y, a->rotation_z, a->rotation_w));
        TagText::Add(text, "[nrot]", Joined(a->neck_rotation_x, a->neck_rotation_y, a->neck_rotation_z, a->neck_rotation_w));
        TagText::Add(text, "[scale]", a->scale);
    }
    TagText::Add(text, "[cam_num]", detail.cameras.size());
    for (auto& c : detail.cameras) {
        TagText::Add(text, "[cam_no]", c->camera_no);
        TagText::Add(text, "[cam_pos]", Joined(c->coordinate_x, c->coordinate_y, c->coordinate_z));
        TagText::Add(text, "[cam_rot]", Joined(c->rotation_x, c->rotation_y, c->rotation_z, c->rotation_w));
        TagText::Add(text, "[cam_fov]", c->angle);
        TagText::Add(text, "[cam_lock]", c->is_locked);
        TagText::Add(text, "[pe_type]", c->post_effect_type);
        std::string effects;
        for (auto& p : c->post_effect_param_list) TagText::Append(effects, '+', Str(p->post_effect_param));
        if (!effects.empty()) TagText::Add(text, "[pe_id]", effects);
    }
    return text;
}

// Values of another number than wanted change nothing.
void SetNumbers(const std::string& text, std::initializer_list<s32*> to) {
    auto numbers = TagText::Numbers<s32>(text);
    if (numbers.size() != to.size()) return;
    size_t i = 0;
    for (s32* n : to) *n = numbers[i++];
}

void ReadDetail(const TagText::Pairs& pairs, const Shared<diorama_info_t>& home, Detail::result_t::diorama_details_t& detail) {
    Shared<diorama_info_t> info;
    if (home) detail.diorama_info.push_back(home);
    arrangements_t part;
    bool isPartBegun = false;
    cameras_t* camera = nullptr;
    for (auto& [tag, value] : pairs) {
        if (diorama_info_t ignored; Take(tag, value, info && !home ? *info : ignored)) {
            if (tag != "[no]" || home) continue;
            info = NewDioramaInfo(TagText::Number<u64>(value));
            detail.diorama_info.push_back(info);
        } else if (tag == "[item]") {
            part = {};
            part.diorama_item_id = TagText::Number<u64>(value);
            isPartBegun = true;
        } else if (tag == "[pose]") part.pose_diorama_item_id = TagText::Number<u64>(value);
        else if (tag == "[pos]") SetNumbers(value, {&part.coordinate_x, &part.coordinate_y, &part.coordinate_z});
        else if (tag == "[rot]") SetNumbers(value, {&part.rotation_x, &part.rotation_y, &part.rotation_z, &part.rotation_w});
        else if (tag == "[nrot]")
            SetNumbers(value, {&part.neck_rotation_x, &part.neck_rotation_y, &part.neck_rotation_z, &part.neck_rotation_w});
        else if (tag == "[scale]") {
            part.scale = TagText::Number<s32>(value);
            if (std::exchange(isPartBegun, false)) AddRecord(detail.arrangements) = part;
        } else if (tag == "[cam_no]") {
            camera = &AddRecord(detail.cameras);
            camera->camera_no = TagText::Number<u64>(value);
            camera->post_effect_param_list = decltype(camera->post_effect_param_list)::Empty();
        } else if (tag.starts_with("[cam_") || tag.starts_with("[pe_")) {
            if (!camera) continue;
            if (tag == "[cam_pos]") SetNumbers(value, {&camera->coordinate_x, &camera->coordinate_y, &camera->coordinate_z});
            else if (tag == "[cam_rot]")
                SetNumbers(value, {&camera->rotation_x, &camera->rotation_y, &camera->rotation_z, &camera->rotation_w});
            else if (tag == "[cam_fov]") camera->angle = TagText::Number<s32>(value);
            else if (tag == "[cam_lock]") camera->is_locked = TagText::Number<u32>(value);
            else if (tag == "[pe_type]") camera->post_effect_type = TagText::Number<u64>(value);
            else if (tag == "[pe_id]")
                for (s32 p : TagText::Numbers<s32>(value)) AddRecord(camera->post_effect_param_list) = {p};
        } else if (tag != "[ar_num]") Log::Error("Invalid DioramaDetail Param Arg :", tag);
    }
}

}  // namespace

// What the server tells stays usable when the service has ended. From then on the answers come from the store itself.
bool LocalDiorama::FollowsServer() { return !ServiceEndStatus::IsOver() && !Server::IsOffline(); }

// ---- Owned parts

bool LocalDiorama::ItemListSave(const OrderedMap<u64, Shared<User::UserDioramaItem>>& items) {
    std::string text;
    for (auto& [id, item] : items) TagText::Append(text, '+', TagText::Joined(item->DioramaItem->m_Id, item->ItemNum));
    return m_Save.SetValue(KeyOf("DioramaItems"), text, true);
}

Shared<ItemList> LocalDiorama::ItemListLoad() const {
    Shared<ItemList> response;
    auto& list = NewAnswer(response).item_list = List<Shared<ItemList::result_t::item_list_t>>::Empty();
    std::string text = m_Save.GetString(KeyOf("DioramaItems"));
    auto pairs = TagText::Read(text, '+');
    if (!pairs && !text.empty()) Log::Error("Invalid Restore Param LocalDioramaItemList :", text);
    if (pairs)
        for (auto& [id, num] : *pairs) AddRecord(list) = {TagText::Number<u64>(id), TagText::Number<u64>(num)};
    return response;
}

// ---- The list of saved dioramas

bool LocalDiorama::HomeSave(const Home& src) {
    if (!src.result || src.result->diorama_info.IsNone()) return false;
    auto& list = src.result->diorama_info;
    for (u64 no = 1; no <= LocalDiorama::SaveNumMax; ++no) {
        auto it = std::find_if(list.begin(), list.end(), [no](auto& info) { return info->diorama_save_no == no; });
        SetInfo(no, it == list.end() ? nullptr : *it);
    }
    return Write();
}

bool LocalDiorama::Write() {
    if (m_Save.Save(LocalSave::Section::LocalDiorama)) return true;
    m_Save.UnloadLocalDiorama();
    m_Save.LoadOnce(LocalSave::Section::LocalDiorama);
    return false;
}

// The detail goes with it, or the next diorama saved there would take over its name.
void LocalDiorama::SetInfo(u64 saveNo, const Shared<Info>& info) {
    m_Save.SetValue(InfoKey(saveNo), info ? HomeText(*info) : std::string());
    if (!info) m_Save.Delete(DetailKey(saveNo));
}

Shared<diorama_info_t> LocalDiorama::FindInfo(u64 saveNo) const {
    std::string text = m_Save.GetString(InfoKey(saveNo));
    if (text.empty()) return {};
    auto info = NewDioramaInfo(saveNo);
    info->display_diorama_item = decltype(info->display_diorama_item)::Empty();
    auto pairs = TagText::Read(text);
    if (!pairs) Log::Error("Invalid DioramaHome Param :", InfoKey(saveNo).name, " : ", text);
    for (auto& [tag, value] : pairs.value_or(TagText::Pairs())) {
        if (Take(tag, value, *info)) continue;
        if (tag != "[item]") Log::Error("Invalid DioramaHome Param Arg :", tag);
        else
            for (u64 id : TagText::Numbers<u64>(value)) AddRecord(info->display_diorama_item) = {id};
    }
    info->diorama_save_no = saveNo;
    return info;
}

Shared<Home> LocalDiorama::HomeLoad() const {
    Shared<Home> response;
    auto& list = NewAnswer(response).diorama_info = List<Shared<diorama_info_t>>::Empty();
    for (u64 no = 1; no <= LocalDiorama::SaveNumMax; ++no)
        if (auto info = FindInfo(no)) list.push_back(info);
    return response;
}

// ---- One diorama

bool LocalDiorama::DetailSave(const Detail& src) {
    if (!src.result || src.result->diorama_details.size() != 1) return false;
    auto& detail = *src.result->diorama_details[0];
    if (detail.diorama_info.size() != 1 || !IsSaveNo(detail.diorama_info[0]->diorama_save_no)) return false;
    auto& info = *detail.diorama_info[0];
    return m_Save.SetValue(DetailKey(info.diorama_save_no), DetailText(info, detail), true);
}

Shared<Detail> LocalDiorama::DetailLoad(u64 saveNo) const {
    Shared<Detail> response;
    auto& detail = AddRecord(NewAnswer(response).diorama_details);
    detail.arrangements = decltype(detail.arrangements)::Empty();
    detail.cameras = decltype(detail.cameras)::Empty();
    std::string text = m_Save.GetString(DetailKey(saveNo));
    auto pairs = TagText::Read(text);
    if (pairs) ReadDetail(*pairs, FindInfo(saveNo), detail);
    else if (text.empty()) Log::Warning("Invalid DioramaDetail Param");
    else Log::Error("Invalid DioramaDetail Param :", DetailKey(saveNo).name, " : ", text);
    if (detail.diorama_info.empty()) {
        auto info = FindInfo(saveNo);
        detail.diorama_info.push_back(info ? info : NewDioramaInfo(saveNo));
    }
    return response;
}

bool LocalDiorama::Save(u64 saveNo, const User::UserDioramaData& userDioramaData) {
    if (!IsSaveNo(saveNo)) {
        Log::Error("no place to save a diorama: ", saveNo);
        return false;
    }
    auto stored = DetailLoad(saveNo);
    auto& before = *stored->result->diorama_details[0];
    auto info = NewDioramaInfo(saveNo);
    info->diorama_name = before.diorama_info[0]->diorama_name;
    info->nice_count = before.diorama_info[0]->nice_count;
    info->is_locked = before.diorama_info[0]->is_locked;
    AddRecord(info->display_diorama_item) = {userDioramaData.GetBaseId()};

    Detail::result_t::diorama_details_t detail;
    for (auto& a : userDioramaData.m_ArrangementDataList) AddRecord(detail.arrangements) = ToRecord(*a);
    for (auto& c : userDioramaData.m_CameraDataList) {
        auto& camera = AddRecord(detail.cameras) = ToRecord(*c);
        for (auto& was : before.cameras)
            if (was->camera_no == camera.camera_no) camera.is_locked = was->is_locked;
    }
    m_Save.SetValue(DetailKey(saveNo), DetailText(*info, detail));
    SetInfo(saveNo, info);
    return Write();
}

bool LocalDiorama::Copy(u64 fromSaveNo, u64 toSaveNo) {
    auto info = FindInfo(fromSaveNo);
    if (!info || !IsSaveNo(toSaveNo) || fromSaveNo == toSaveNo) return false;
    info->diorama_save_no = toSaveNo;
    SetInfo(toSaveNo, info);
    m_Save.SetValue(DetailKey(toSaveNo), m_Save.GetString(DetailKey(fromSaveNo)));
    return Write();
}

bool LocalDiorama::NameEdit(u64 saveNo, const std::string& dioramaName) {
    auto info = FindInfo(saveNo);
    if (!info) return false;
    info->diorama_name = dioramaName;
    SetInfo(saveNo, info);
    return Write();
}
bool LocalDiorama::Lock(u64 saveNo, bool isRegister) {
    auto info = FindInfo(saveNo);
    if (!info) return false;
    info->is_locked = isRegister;
    SetInfo(saveNo, info);
    return Write();
}

bool LocalDiorama::Remove(u64 saveNo) {
    User::UserParam::I()->ResetUserDioramaData();
    if (!IsSaveNo(saveNo)) return false;
    SetInfo(saveNo, nullptr);
    return Write();
}
