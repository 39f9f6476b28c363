#include "net/api/HatchApi.h"
#include "masterdata/enums/QuestKind.h"
#include "net/ApiFamily_Send.h"
#include "net/Records.h"
#include "net/api/hatch.h"

using namespace webif::hatch;

void HatchApi::RequestHatchSkillSeedList() { Send(skill_seed_list::Request()); }
void HatchApi::RequestHatchBlankEggList() { Send(blank_egg_list::Request()); }

void HatchApi::RequestHatchSetBlankEgg(std::optional<u64> userSkillSeedId, u64 skillSeedId, u64 blankEggId) {
    if (userSkillSeedId == 0u) userSkillSeedId.reset();
    set_blank_egg::Request request;
    AddRecord(request.set_blank_egg_list) = {userSkillSeedId, skillSeedId, blankEggId};
    Send(request);
}

void HatchApi::RequestHatchGenerate(const List<u64>& userSkillSeedIds) {
    generate::Request request;
    request.generate_list = RecordsOf(userSkillSeedIds, &generate::Request::generate_list_t::user_skill_seed_id);
    Send(request);
}

void HatchApi::RequestHatchBlankEggDropList(QuestKind questKind) {
    blank_egg_drop_list::Request request;
    request.kind = static_cast<u64>(Idx(questKind));
    Send(request, {.codes = {::ResultCode::E9000}});
}
