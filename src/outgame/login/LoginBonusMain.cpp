#include "outgame/login/LoginBonusMain.h"

#include "engine/Clock.h"
#include "masterdata/DBLoginBonus.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr.h"
#include "net/api/login.h"
#include "outgame/OutGameCtrl.h"
#include "outgame/OutGameDetailUnits.h"
#include "outgame/UIOutGameUnitCtrl.h"
#include "player/UserParam.h"
#include "system/SoundMgr.h"

using engine::NextFrame;
using engine::Routine;
using Sound::SoundMgr;

namespace OutGame {
namespace {

constexpr const char* s_LoginWindowTypePath[] = {  // by LoginBonusWindowType
    "UI/Login/pfb_ui_Login_Campaign", "UI/Login/pfb_ui_Login_Campaign", "UI/Login/pfb_ui_Login_Campaign_01",
    "UI/Login/pfb_ui_Login_Start_01", "UI/Login/pfb_ui_Login_Comeback_01"};

// A bonus of the master data with its rewards; what is missing is logged.
Row<DB::DBLoginBonus> FindBonus(u64 id, List<Row<DB::DBRewardDetail>>& rewards) {
    auto bonus = GameDataMgr::I()->GetDBLoginBonus(id);
    if (!bonus) {
        Log::Error("ログインボーナスデータが無い ID:", id);
        return {};
    }
    rewards = GameDataMgr::I()->GetDBRewardDetailListFromRewardId(bonus->m_RewardId);
    if (!rewards.empty()) return bonus;
    Log::Error("報酬設定が無い ID:", id);
    return {};
}
Shared<UILoginBonusCellData> NewCell(const DB::DBLoginBonus& bonus, Row<DB::DBRewardDetail> reward, LoginCellStatus status, size_t index) {
    auto cell = Shared<UILoginBonusCellData>::Make();
    cell->m_RewardDetail = reward;
    cell->m_LoginBonusType = bonus.m_BonusType;
    cell->m_IsArrowDisp = index > 0;
    cell->m_Status = status;
    cell->DispUpdate(true);
    cell->Index(static_cast<int>(index));
    return cell;
}

}  // namespace

// ---- Both screens

DESCRIBE(LoginBonusBase) {}

void LoginBonusBase::OnCreate() {
    m_State.Add(SCREEN_STATE::WAIT, [] {});
    m_State.Add(SCREEN_STATE::MAIN, [this] { State_Main(); });
    m_State.Set(SCREEN_STATE::WAIT, 0, true);
}
void LoginBonusBase::OnFrame() { m_State.Update(engine::Time::DeltaTime()); }
void LoginBonusBase::MakeScreen(const std::shared_ptr<UIOutGameUnitCtrl>& unit_ctrl) {
    Base::MakeScreen(unit_ctrl);
    StartRoutine(ObjectLoad());
}
Routine LoginBonusBase::LoadWindows() {
    std::stable_sort(m_DispDataTable.begin(), m_DispDataTable.end(), IsShownBefore);
    m_NowDispIndex = 0;
    std::vector<Part> parts{{m_UIBg, "UI/Bg/pfb_ui_Bg_BlackAlpha", LAYER::TOP}};
    for (auto& data : m_DispDataTable) {
        m_UIWindowList.push_back(SimpleComponent<UILoginDialog>::Make());
        parts.push_back({m_UIWindowList.back(), WindowPath(*data), LAYER::TOP});
    }
    co_await LoadParts(std::move(parts));
    for (size_t i = 0; i < m_UIWindowList.size(); ++i)
        if (auto window = m_UIWindowList[i]->Ctrl()) window->SetDispData(m_DispDataTable[i]);
}
engine::Ref<UILoginDialog> LoginBonusBase::OpenWindow() {
    if (m_NowDispIndex >= m_UIWindowList.size() || !m_UIWindowList[m_NowDispIndex]->Ctrl()) return {};
    m_UIWindowList[m_NowDispIndex]->SetActive(true);
    m_UIWindowList[m_NowDispIndex]->Ctrl()->InWindow();
    return m_UIWindowList[m_NowDispIndex]->Ctrl();
}
bool LoginBonusBase::CloseWindow() {
    m_UIWindowList[m_NowDispIndex]->SetActive(false);
    if (++m_NowDispIndex >= m_UIWindowList.size()) return false;
    m_State.Set(SCREEN_STATE::MAIN, 0, true);
    return true;
}

// ---- Today's bonuses

DESCRIBE(LoginBonusMain) {}

const char* LoginBonusMain::WindowPath(const DispData& data) const {
    return data.m_LoginBonusWindowType == LoginBonusWindowType::None ? LoginWindowPath(data.m_LoginBonusType)
                                                                     : s_LoginWindowTypePath[Idx(data.m_LoginBonusWindowType)];
}

Routine LoginBonusMain::ObjectLoad() {
    auto* net = GameNetworkMgr::I();
    net->RequestLoginBonus();
    co_await net->WaitReply();
    if (!net->IsConnected()) co_return;
    net->OnOneDayFlag(OneDayFlagKind::LoginBonus);
    m_IsRewardDiorama = false;
    CreateDateList();
    if (m_IsRewardDiorama && !GameDataMgr::I()->IsInitialized_Diorama()) co_await GameDataMgr::I()->InitAsync_Diorama();
    co_await LoadWindows();
    m_UIBg->SetActive(true);
    m_State.Set(SCREEN_STATE::MAIN, 0, true);
    prop_IsLoaded(true);
}

void LoginBonusMain::CreateDateList() {
    m_DispDataTable.clear();
    auto& answer = GameNetworkMgr::I()->ResLoginBonus();
    if (!answer || !answer->result) return;
    for (auto& entry : answer->result->bonus_list) {
        User::UserParam::I()->OnHomeBadgeChara(entry->reward_list);
        List<Row<DB::DBRewardDetail>> rewards;
        auto bonus = FindBonus(entry->bonus_id, rewards);
        if (!bonus) continue;
        auto data = Shared<DispData>::Make();
        data->m_LoginBonusType = bonus->m_BonusType;
        data->m_LoginBonusWindowType = bonus->m_WindowType;
        data->m_Title = bonus->m_Name;
        u64 today = entry->progress_count;
        DateTime end;
        bool isTotal = bonus->m_BonusType == LoginBonusType::Total;
        if (isTotal) data->m_TitleCount = std::to_string(today) + "日目";
        else if (bonus->m_BonusType != LoginBonusType::Daily && bonus->m_BonusType != LoginBonusType::Continuous &&
                 GameNetworkMgr::TryParseDateTime(entry->display_end_date, end))
            data->m_TitleCount = end.Format("yyyy/MM/dd") + "まで";
        bool isToday = false;
        for (auto reward : rewards) {
            if (isTotal && reward->m_TargetCount < today) continue;
            auto status = reward->m_TargetCount < today    ? LoginCellStatus::OPEN
                          : reward->m_TargetCount == today ? LoginCellStatus::GET
                                                           : LoginCellStatus::CLOSE;
            isToday |= status == LoginCellStatus::GET;
            data->m_DataTable.push_back(NewCell(*bonus, reward, status, data->m_DataTable.size()));
            m_IsRewardDiorama |= reward->m_RewardType == RewardType::DioramaItem || reward->m_RewardType == RewardType::DioramaProduct;
        }
        if (!isToday) continue;
        data->m_WarpCount = (std::min<int>(static_cast<int>(data->m_DataTable.size()), UILoginDialog::S_CONTENTS_NUM_MAX) + 1) / 2;
        m_DispDataTable.push_back(data);
    }
}

void LoginBonusMain::End() {
    OutGameCtrl::I()->prop_IsLoginBonus(true);
    ChangeScreen(SCREEN_KIND::RETURN);
}
void LoginBonusMain::State_Main() {
    if (m_State.Is1stUpdate()) {
        if (!OpenWindow()) return End();
        if (m_NowDispIndex == 0) StartRoutine(PlayVoiceNavi());
    }
    bool isDetailOpen = m_ref_MainUnitHdl->ItemDatail()->IsOpen() || m_ref_MainUnitHdl->CharaDatail()->IsOpne();
    if (m_NowDispIndex >= m_UIWindowList.size() || isDetailOpen) return;
    auto window = m_UIWindowList[m_NowDispIndex]->Ctrl();
    int cell = window->GetClickCellIndex(), button = window->GetClickBtn();
    if (button == Idx(UILoginDialog::BTN_KIND::YES) || button == Idx(UILoginDialog::BTN_KIND::NO)) {
        if (!CloseWindow()) End();
    } else if (cell >= 0) {
        auto reward = m_DispDataTable[m_NowDispIndex]->m_DataTable[static_cast<size_t>(cell)]->m_RewardDetail;
        if (reward && reward->m_RewardType == RewardType::Character) StartRoutine(OpenCharaDetail(reward));
        else StartRoutine(OpenItemDetail(reward));
    }
}

Routine LoginBonusMain::PlayVoiceNavi() {
    co_await engine::Seconds(0.5f);
    SoundMgr::I()->PlayVoice("sv_Navi_LoginBonus");
}
Routine LoginBonusMain::OpenCharaDetail(Row<DB::DBRewardDetail> reward) {
    if (!reward || (reward->m_RewardType != RewardType::Character && reward->m_RewardType != RewardType::Dna)) co_return;
    auto detail = m_ref_MainUnitHdl->CharaDatail();
    detail->OpenCharaDetailLevelMax(reward->m_VariableId, OutGameCharaDetailUnit::DisplayType::NoIcon);
    detail->SetAsLastSibling();
    do {
        co_await NextFrame();
        detail->Update();
    } while (!detail->IsCloseBtn());
    detail->CloseCharaDetail();
}
Routine LoginBonusMain::OpenItemDetail(Row<DB::DBRewardDetail> reward) {
    auto detail = m_ref_MainUnitHdl->ItemDatail();
    detail->OpenDetail(reward, false);
    detail->SetAsLastSibling();
    for (;;) {
        co_await NextFrame();
        if (detail->IsDetailBtn()) {
            SoundMgr::I()->PlaySystemSE(SoundMgr::SYSTEM_SE::SELECT);
            co_await OpenCharaDetail(reward);
        } else if (detail->IsCloseBtn()) break;
    }
    detail->CloseDetail();
}

// ---- In the menu

DESCRIBE(LoginBonusInMenuMain) {}

Routine LoginBonusInMenuMain::ObjectLoad() {
    CreateDateList();
    co_await LoadWindows();
    m_UIBg->SetActive(true);
    m_State.Set(SCREEN_STATE::MAIN, 0, true);
    prop_IsLoaded(true);
}
void LoginBonusInMenuMain::CreateDateList() {
    m_DispDataTable.clear();
    List<Row<DB::DBRewardDetail>> rewards;
    auto bonus = FindBonus(TOTAL_BONUS_ID, rewards);
    if (!bonus) return;
    auto total = static_cast<u32>(std::max(User::UserParam::I()->UserData()->m_TotalLoginNum, 0));
    auto data = Shared<DispData>::Make();
    data->m_LoginBonusType = bonus->m_BonusType;
    data->m_Title = bonus->m_Name;
    data->m_TitleCount = std::to_string(total) + "日目";
    for (size_t i = 0; i < rewards.size() && data->m_DataTable.size() < s_LoginDispMax; ++i) {
        bool isPast = rewards[i]->m_TargetCount < total;
        if (rewards.size() > s_LoginDispMax && isPast && i + 1 < rewards.size()) continue;
        auto status = rewards[i]->m_TargetCount > total ? LoginCellStatus::CLOSE : LoginCellStatus::OPEN;
        data->m_DataTable.push_back(NewCell(*bonus, rewards[i], status, data->m_DataTable.size()));
    }
    data->m_WarpCount = (static_cast<int>(data->m_DataTable.size()) + 1) / 2;
    m_DispDataTable.push_back(data);
}
void LoginBonusInMenuMain::State_Main() {
    if (m_State.Is1stUpdate() && !OpenWindow()) {
        Log::Error("idx不正 widowList.count:", m_UIWindowList.size(), "nowIdx:", m_NowDispIndex);
        return ChangeScreen(SCREEN_KIND::RETURN);
    }
    if (m_NowDispIndex >= m_UIWindowList.size() || !m_UIWindowList[m_NowDispIndex]->Ctrl()->IsClick() || CloseWindow()) return;
    ChangeScreen(SCREEN_KIND::RETURN);
    SoundMgr::I()->PlaySystemSE(SoundMgr::SYSTEM_SE::CANCEL);
}

}  // namespace OutGame
