#include "quest/start/QuestParamPfb.h"

#include "core/ByName.h"
#include "core/Global.h"
#include "core/enums/TreasureBoxKind.h"
#include "engine/TextUtil.h"
#include "masterdata/DBReward.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/QuestKind.h"
#include "net/GameNetworkMgr.h"
#include "net/api/QuestApi.h"
#include "net/api/quest.h"
#include "outgame/OutGameTexts.h"
#include "player/localsave/BattleRestore.h"

DESCRIBE(QuestParamPfb) {
    FIELD(m_Param);
    FIELD(m_PopInfoOrg);
    FIELD(m_CharaSpecs);
}

bool QuestParam::IsAllowedGeldaSpTutorial() const {
    auto isMarked = [this](const char* mark) { return m_Name.find(mark) != m_Name.npos; };
    return m_Difficulty <= 2 &&
           std::none_of(std::begin(OutGameDef::S_COLOR_CHANGE_KEYS), std::end(OutGameDef::S_COLOR_CHANGE_KEYS), isMarked);
}

ItemBoxIcon QuestDropItem::SelectIconType(const DB::DBRewardDetail& rewardDetail) {
    if (rewardDetail.m_RewardType == RewardType::Dna) return ItemBoxIcon::GOLD;
    if (rewardDetail.m_RewardType != RewardType::Item) return ItemBoxIcon::SILVER;
    auto item = GameDataMgr::I()->GetDBItem(rewardDetail.m_VariableId);
    return item && Global::GetTreasureBoxKind(item) == TreasureBoxKind::Gold ? ItemBoxIcon::GOLD : ItemBoxIcon::SILVER;
}

void QuestParamPfb::Init(bool isRestore) {
    using K = ::QuestKind;
    static constexpr ByName<K, const char*> Categories = {{K::None, "サンプルクエスト"},
                                                          {K::Main, "メインクエスト"},
                                                          {K::Material, "素材クエスト"},
                                                          {K::Dna, "DNAクエスト"},
                                                          {K::Advent, "イベントクエスト"},
                                                          {K::NewCharacter, "イベントクエスト"},
                                                          {K::GrowthSupport, "イベントクエスト"},
                                                          {K::Tower, "探査"},
                                                          {K::Factor, ""}};
    m_PopInfoCopy = m_PopInfoOrg;
    for (auto& pop : m_PopInfoCopy) --pop.m_Pos.x, --pop.m_Pos.y;
    CategoryName(Categories.Get(static_cast<K>(QuestKind()), ""));
    CreateConditionText();
    m_DropItemlist = isRestore ? BattleRestore().GetDropItemList() : CreateDropItemList();
}

std::string QuestParamPfb::TitleTextWithoutLF() const { return engine::ReplaceAll(TitleTextWithLF(), "[LF]", ""); }

Shared<QuestChara> QuestParamPfb::GetChara(u64 specID) const {
    for (auto& spec : m_CharaSpecs)
        if (spec.m_SpecID == specID) return Shared<QuestChara>::Make(spec);
    return {};
}

std::vector<QuestDropItem> QuestParamPfb::GetDropItemList(u64 enemyId) const {
    std::vector<DropItem> drops;
    for (auto& drop : m_DropItemlist)
        if (drop.EnemyID == enemyId) drops.push_back(drop);
    return drops;
}

std::vector<QuestDropItem> QuestParamPfb::CreateDropItemList() {
    std::vector<DropItem> drops;
    auto start = GameNetworkMgr::I()->Quest()->ResQuestStart();
    if (!start || !start->result) return drops;
    for (auto& enemy : start->result->enemy_list)
        for (auto& reward : enemy->reward_list)
            if (auto detail = GameDataMgr::I()->GetDBRewardDetail(reward->reward_detail_id))
                drops.push_back({enemy->enemy_id, reward->reward_detail_id, DropItem::SelectIconType(*detail)});
    return drops;
}

// ---- Texts

std::string QuestParamPfb::GetChallengeText(int index) const {
    if (index == 0) return "クエストをクリア";
    if (index == 1) return "全チームメンバーが生存した状態でクリア";
    return index == 2 && !m_Param.empty() ? Str(GetElem(0).m_Challenge3ConditionTurn, "ターン以内にクリア") : "";
}

void QuestParamPfb::CreateConditionText() {
    using enum WinConditionKind;
    const QuestParam& quest = GetElem(0);
    int a = quest.m_WinConditionValue1, b = quest.m_WinConditionValue2, turn = quest.m_WinConditionTurn;
    bool isOne = a >= 1;  // of several
    std::string win, lose = "味方チームの全滅", limit = "（";
    switch (quest.m_WinConditionKind) {
        case DestroyBase: win = "相手の本拠地の破壊"; break;
        case DestroyObject: win = isOne ? "ステージオブジェクトの撃破" : "ステージオブジェクトの全撃破"; break;
        case DestroyNPC: win = isOne ? "NPCの撃破" : "NPCの全滅"; break;
        case CheckEnemyHP: win = Str(isOne ? "相手リーダーのHPを " : "いずれかの相手のHPを ", b, " ％以下にする"); break;
        case ReachPosAny: win = Str("いずれかの味方を指定座標へ移動（", a, ",", b, "）"); break;
        case ReachPosAll: win = Str("全ての味方を指定座標へ移動（", a, ",", b, "）"); break;
        // The turns are part of what must be survived.
        case SurvivePlayer:
            WinConditionText(Str(isOne ? "リーダーの生き残り（" : a == 0 ? "味方の生存（" : "全ての味方の生き残り（", turn, "ターン）"));
            return LoseConditionText(lose);
        case SurviveBase:
            WinConditionText(Str("味方の本拠地の生き残り\n（", turn, "ターン）"));
            return LoseConditionText(lose + "\n味方の本拠地の破壊");
        case SurviveObject:
            WinConditionText(turn < 1 ? isOne ? "防衛対象を守り抜く" : "全ての防衛対象を守り抜く"
                                      : Str(isOne ? "防衛対象を " : "全ての防衛対象を ", turn, " ターン守り抜く"));
            return LoseConditionText(lose + "\n防衛対象が破壊される");
        case SurviveNPC:
            WinConditionText(Str(isOne ? "NPCの生き残り\n（" : "全てのNPCの生き残り\n（", turn, "ターン）"));
            return LoseConditionText(lose + "\n対象NPCの撃破");
        default:
            if (quest.m_WinConditionKind == DestroyAll)
                Log::Warning("<color=yellow>Unsupported WinCondition kind : </color>", quest.m_WinConditionKind);
            else if (quest.m_WinConditionKind != DestroyEnemy)
                Log::Warning("<color=yellow>Invalid WinCondition kind : </color>", Idx(quest.m_WinConditionKind));
            win = isOne ? "相手のリーダーの撃破" : "相手チームの全滅";
    }
    if (win.find("指定座標") != win.npos || quest.m_WinConditionKind == CheckEnemyHP) limit = "\n（";
    if (turn >= 1) {
        win += Str(limit, turn, "ターン以内）");
        lose += Str("\n", turn, "ターン経過");
    }
    WinConditionText(win);
    LoseConditionText(lose);
}
