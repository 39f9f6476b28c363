#include "quest/rules/Lists.h"

#include <algorithm>

#include "collection/DnaCellData.h"
#include "core/enums/EventType.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBQuestHeadline.h"
#include "masterdata/GameDataMgr.h"
#include "outgame/OutGameTexts.h"
#include "player/UserParam.h"
#include "quest/QuestRecords.h"
#include "quest/rules/Progress.h"
#include "units/CharaData.h"

namespace Quest {

using OutGame::DnaCellData;
using OutGame::QuestCellData;

bool HasNew(const QuestCells& cells) {
    return std::ranges::any_of(cells, [](auto& cell) { return cell->m_IsNew; });
}

// Its seven last digits stand for the days from Sunday on.
bool IsOpenOn(const std::string& openDay, int dayOfWeek) {
    auto fromEnd = static_cast<size_t>(7 - dayOfWeek);
    return openDay.size() >= fromEnd && openDay[openDay.size() - fromEnd] == '1';
}

QuestCells DailyCells(const DB::DBQuestHeadlineList& headlines, const Progress& progress, const DateTime& now) {
    auto cells = QuestCells::Empty();
    u64 group = 0;
    for (auto headline : headlines.DataList()) {
        if (headline->m_QuestID == 0 || !IsOpenOn(headline->m_OpenDay, now.DayOfWeek())) continue;
        if (u64 its = DB::QuestNumbers(headline->m_QuestID).episodeId; std::exchange(group, its) != its) {
            auto& cell = cells.emplace_back(Shared<QuestCellData>::Make());
            cell->m_LimitTime = now.Date().AddDays(1);
            cell->m_IsNew = IsNew(progress, headline->m_QuestID);
        }
        auto& cell = cells.back();
        cell->m_QuestIds.push_back(headline->m_QuestID);
        cell->m_Title = headline->m_Title;
        cell->m_BannerPath = headline->m_BannerImagePath;
    }
    Number(cells);
    return cells;
}

EventType EventTypeOf(QuestKind kind) {
    if (kind == QuestKind::Advent) return EventType::Advent;
    if (kind == QuestKind::NewCharacter) return EventType::Trial;
    return kind == QuestKind::GrowthSupport ? EventType::GrowthSupport : EventType::None;
}

List<u64> EventQuestIds(const List<Row<DB::DBQuestHeadline>>& headlines, bool isDebugMode) {
    auto ids = List<u64>::Empty();
    for (auto& headline : headlines)
        if (isDebugMode || !headline->m_IsDebug) ids.push_back(headline->m_QuestID);
    return ids;
}

QuestCells EventCells(const std::vector<User::EventData>& events, QuestKind kind, const DB::DBQuestHeadlineList& headlines,
                      const Progress& progress, bool isDebugMode) {
    auto cells = QuestCells::Empty();
    for (auto& event : events) {
        if (event.m_EventType != EventTypeOf(kind)) continue;
        auto quests = headlines.GetHeadlinesByEventID(event.m_EventId, false);
        if (quests.empty()) {
            Log::Warning("<color=yellow>クエストが存在しない EVENT_ID::</color>", event.m_EventId);
            continue;
        }
        auto& cell = cells.emplace_back(Shared<QuestCellData>::Make());
        cell->SetTitleAddColorTag(quests[0]->m_Title);
        cell->m_BannerPath = quests[0]->m_BannerImagePath;
        cell->m_EventId = event.m_EventId;
        cell->m_QuestKind = kind;
        cell->m_EventStartDateTime = event.m_StartDate;
        cell->m_LimitTime = event.m_EndDate;
        cell->m_IsPeriodDisplay = event.m_IsPeriodDisplay;
        cell->m_QuestIds = EventQuestIds(quests, isDebugMode);
        cell->m_IsNew = !cell->m_QuestIds.empty() && IsNew(progress, cell->m_QuestIds[0]);
    }
    return cells;
}

int EventQuestComparer(const QuestCellData& a, const QuestCellData& b) {
    auto rank = [](const QuestCellData& cell) {
        return EventTypeOf(cell.m_QuestKind) == EventType::None ? QuestKind::Num : cell.m_QuestKind;
    };
    auto order = [](auto x, auto y) { return x < y ? -1 : x > y ? 1 : 0; };
    if (rank(a) != rank(b)) return order(rank(a), rank(b));
    if (a.m_QuestKind == QuestKind::GrowthSupport) return order(a.m_EventId, b.m_EventId);
    return order(b.m_EventStartDateTime, a.m_EventStartDateTime);
}

QuestCells FactorCells(const DB::DBQuestHeadlineList& headlines) {
    auto cells = QuestCells::Empty();
    for (auto& [chapterNo, chapter] : headlines.GetFactorQuestList())
        for (auto& [episodeNo, episode] : chapter.m_EpisodeList)
            for (auto& [battleNo, battle] : episode.m_BattleList) {
                auto& cell = cells.emplace_back(Shared<QuestCellData>::Make());
                cell->m_QuestKind = QuestKind::Factor;
                for (auto& headline : battle.m_DifficultyList) {
                    cell->m_QuestIds.push_back(headline->m_QuestID);
                    cell->m_Title = headline->m_Title;
                }
            }
    return cells;
}

namespace {

Shared<DnaCellData> DnaCell(Row<DB::DBCharaParam> kaiju, List<u64> questIds) {
    auto cell = Shared<DnaCellData>::Make();
    cell->m_CharaData = Shared<CharaData>::Make(kaiju->m_Id, kaiju->m_Rarity, 1, 1, List<Shared<CharaData::SkillParam>>::Empty(),
                                                Shared<CharaParameterBoard>());
    cell->m_Count = User::UserParam::I()->GetDnaNum(kaiju->m_Id);
    cell->m_DisableText = OutGameDef::NOT_ENOUGH_COUNT;
    cell->m_QuestIds = std::move(questIds);
    return cell;
}

}  // namespace

DnaCells DnaEventCells(const std::vector<User::EventData>& events, const DB::DBQuestHeadlineList& headlines, const Progress& progress,
                       const DateTime& now) {
    constexpr size_t DifficultyMax = 3;
    auto cells = DnaCells::Empty();
    for (auto& event : events) {
        if (event.m_EventType != EventType::RareCharaPickup || now < event.m_StartDate || event.m_EndDate < now) continue;
        auto ids = EventQuestIds(headlines.GetHeadlinesByEventID(event.m_EventId, false), true);
        auto kaiju = ids.empty() ? nullptr : GameDataMgr::I()->GetDBCharaParam(DB::QuestNumbers(ids[0]).kaijuId);
        if (!kaiju || ids.size() > DifficultyMax) continue;
        auto& cell = cells.emplace_back(DnaCell(kaiju, ids));
        cell->m_IconPartsView[Idx(DnaCellData::IconPartsKind::NewMark)] = IsNew(progress, ids[0]);
        cell->m_IconPartsView[Idx(DnaCellData::IconPartsKind::RareCharaPickup)] = true;
        cell->m_PickupEndDate = event.m_EndDate;
    }
    return cells;
}

DnaCells DnaListCells(const Progress& progress) {
    auto cells = DnaCells::Empty();
    if (!progress.Answered()) return cells;
    for (auto& met : progress.Answered()->dna_chara_list) {
        auto kaiju = GameDataMgr::I()->GetDBCharaParam(met->chara_param_id);
        u64 first = 3'000'000'011 + met->chara_param_id * 1000;
        if (kaiju && !kaiju->m_IsDnaQuestLimit) cells.push_back(DnaCell(kaiju, {first, first + 1, first + 2}));
    }
    return cells;
}

}  // namespace Quest
