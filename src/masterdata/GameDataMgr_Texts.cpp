#include <unordered_set>

#include "engine/Log.h"
#include "masterdata/DBDictionary.h"
#include "masterdata/DBMarketNoticeData.h"
#include "masterdata/DBMarketWords.h"
#include "masterdata/DBTutorial.h"
#include "masterdata/HelpData.h"
#include "masterdata/HelpDataList.h"
#include "masterdata/TableSource.h"
#include "masterdata/ToneData.h"

using namespace DB;

static const LoadedTable<DBDictionary> s_Dictionary("DBDictionaryList");
static const LoadedTable<HelpData> s_Help("HelpDataList");
static const LoadedTable<Sound::ToneData> s_Tones("SoundDataList");
static const LoadedTable<DBTutorial> s_Tutorials("DBTutorialList");
static const LoadedTable<DBMarketWords> s_MarketWords("DBMarketWordsList");
static const LoadedTable<DBMarketNoticeData> s_MarketNotices("DBMarketNoticeDataList");

// ---- Picture book and help

Row<DBDictionary> GameDataMgr::GetDBDictionary(u64 id) const { return GetDBDictionaryList().First<&DBDictionary::m_Id>(id); }
Row<HelpData> GameDataMgr::GetHelpData(const std::string& key) const { return GetHelpDataList().First<&HelpData::m_Key>(key); }
OrderedMap<HelpBigCategory, BigCategoryHelpData> GameDataMgr::GetHelpDictionary() const {
    return HelpDataList::CreateHelpDataList(GetHelpDataList());
}

// ---- Sound

void Sound::RemoveDuplicates(std::vector<ToneData>& tones) {
    std::unordered_set<std::string> known;
    std::erase_if(tones, [&](const ToneData& tone) {
        if (known.insert(tone.m_ToneName).second) return false;
        Log::Error("sound tone name used twice :", tone.m_ToneName);
        return true;
    });
}

Row<Sound::ToneData> GameDataMgr::GetSoundToneData(const std::string& toneName) const {
    auto& tones = GetSoundDataList();
    auto tone = tones.First<&Sound::ToneData::m_ToneName>(toneName);
    if (!tone && !tones.IsNone()) Log::Info("invalid sound tone name :", toneName);
    return tone;
}

// ---- Tutorial

u64 GameDataMgr::GetDBTutorialId(TutorialStep step) const {
    auto tutorial = GetDBTutorialList().First<&DBTutorial::m_TutorialStep>(step);
    return tutorial ? tutorial->m_Id : 0;
}
TutorialStep GameDataMgr::GetDBTutorialStep(u64 id) const {
    auto tutorial = GetDBTutorialList().First<&DBTutorial::m_Id>(id);
    return tutorial ? tutorial->m_TutorialStep : TutorialStep::None;
}
u64 GameDataMgr::GetDBTutorialRewardId(TutorialStep step) const {
    auto tutorial = GetDBTutorialList().First<&DBTutorial::m_TutorialStep>(step);
    return tutorial ? tutorial->m_RewardId : 0;
}

// ---- Market

Row<DBMarketWords> GameDataMgr::GetDBMarketWords(int id) const { return GetDBMarketWordsList().First<&DBMarketWords::m_Id>(id); }
Row<DBMarketNoticeData> GameDataMgr::GetDBMarketNoticeData(u32 type) const {
    return GetDBMarketNoticeDataList().First<&DBMarketNoticeData::m_Type>(type);
}
