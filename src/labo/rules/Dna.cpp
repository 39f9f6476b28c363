#include "labo/rules/Dna.h"

#include "masterdata/ByStar.h"
#include "masterdata/DBCharaParam.h"
#include "net/api/chara.h"
#include "player/UserCharaData.h"
#include "player/UserParam.h"

using OutGame::DnaCellData;
using Search::SearchMgr;
using User::UserParam;

namespace Labo {
namespace {

u64 RestoreNeed(const DB::DBCharaParam& kaiju) {
    bool isHero = kaiju.m_SpAttackKind == SpAttackKind::GeldaSp;
    if (kaiju.m_Rarity < Rarity::Star_1 || kaiju.m_Rarity > (isHero ? Rarity::Star_1 : Rarity::Star_3)) return 0;
    return ByStar(isHero ? ConstCategory::DnaGeldaSpRestore_Star1 : ConstCategory::DnaRestoreCost_Star1, kaiju.m_Rarity);
}

// The player never had one, by the first entry about it.
bool IsNew(u64 charaParamId, const webif::chara::book_status_list::result_t& book) {
    constexpr u32 HALF_OPEN = 2;  // met, and never owned
    for (auto& entry : book.status_list)
        if (entry->chara_param_id == charaParamId) return entry->status == HALF_OPEN;
    return true;
}
bool HasHero(u64 charaParamId) {
    for (auto& [id, hero] : UserParam::I()->UserGeldaSpDicList())
        if (hero->BaseParam()->m_Id == charaParamId) return true;
    return false;
}

}  // namespace

u64 GetDnaNum(Rarity stars) { return ByStar(ConstCategory::DnaExtractionNum_Star1, stars); }
u64 GetCharaMoney(Rarity stars, int level) {
    return ByStar(ConstCategory::CharaBuyBasePrice_Star1, stars) +
           ByStar(ConstCategory::CharaBuyLevelPrice_Star1, stars) * static_cast<u64>(level - 1);
}
u64 GetShellNum(const CharaData& kaiju) {
    return kaiju.IsSkillInheritChara() ? ByStar(ConstCategory::SkillEggBuyShellNum_Star1, kaiju.Rarity()) : 0;
}

Plan PlanRestore(u64 charaParamId) {
    Plan plan;
    auto param = GameDataMgr::I()->GetDBCharaParam(charaParamId);
    u64 need = param ? RestoreNeed(*param) : 0;
    plan.isAllowed = need > 0;
    if (!plan.isAllowed) return plan;
    plan.Add(RewardType::Dna, charaParamId, need);
    plan.after = Shared<CharaData>::Make(param);
    return plan;
}

List<Shared<DnaCellData>> RestoreRows(SortScene scene, const webif::chara::book_status_list::result_t& book) {
    bool isPieces = scene == SortScene::LaboDnaRestore_Piece;
    auto rows = List<Shared<DnaCellData>>::Empty();
    for (auto& [id, count] : isPieces ? UserParam::I()->UserPieceList() : UserParam::I()->UserDnaList()) {
        auto param = GameDataMgr::I()->GetDBCharaParam(id);
        if (count == 0 || !param) continue;
        auto row = Shared<DnaCellData>::Make();
        row->m_CharaData = Shared<CharaData>::Make(param);
        row->m_Count = count;
        row->m_IconPartsView[static_cast<size_t>(Idx(DnaCellData::IconPartsKind::NewMark))] = IsNew(id, book);
        bool isRefused = isPieces ? HasHero(id) : param->m_IsRestoreLimit;  // there is one of each hero
        row->m_Status = isRefused ? OutGame::CellStatus::DISABLE : OutGame::CellStatus::NORMAL;
        row->DispUpdate(true);
        rows.push_back(row);
    }
    return rows;
}
void Sort(List<Shared<DnaCellData>>& rows, SortScene scene) {
    auto setting = SearchMgr::I()->LoadSetting(scene);
    SearchMgr::SortDnaList(rows, setting.m_SortType, setting.m_SortOrder);
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->Index(static_cast<int>(i));
}
void Arrange(List<Shared<DnaCellData>>& rows, SortScene scene) {
    SearchMgr::Filter(rows, SearchMgr::I()->LoadSetting(scene).m_FilterData);
    Sort(rows, scene);
}

}  // namespace Labo
