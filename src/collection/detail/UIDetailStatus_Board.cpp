// The values that a parameter board raises. Of a kaiju at its highest level the page shows them with and without it in turn.
#include <algorithm>

#include "assets/SimpleComponent.h"
#include "collection/detail/UIDetailStatus.h"
#include "collection/detail/UIParameterBoardWindow.h"
#include "core/SystemSE.h"
#include "engine/TextUtil.h"
#include "masterdata/DBCharaParam.h"

namespace UIDetail {

const engine::Ref<engine::Label>& UIDetailStatus::GetSpecText(BoardAnimKind kind) {
    const engine::Ref<engine::Label>* texts[] = {&m_TotalPower,    &m_Move,         &m_Hp,   &m_MaxHp,   &m_Attack,   &m_SpAttack,
                                                 &m_ShortRangeDef, &m_LongRangeDef, &m_Luck, &m_HitRate, &m_AvoidRate};
    return *texts[Idx(kind)];
}

void UIDetailStatus::ShowBattleValues() {
    for (int i = 0; i < Idx(BoardAnimKind::Num); ++i) {
        auto kind = static_cast<BoardAnimKind>(i);
        SetParamText(GetSpecText(kind), ValueText(Kaiju(), m_Data.SpecData, kind),
                     ValueOf(m_Data.DiffSpecData, kind, Kaiju().CurrentParam()->m_AttackType));
    }
    SetParamText(m_Hp, ValueText(Kaiju(), {.MaxHP = m_Data.Hp}, BoardAnimKind::HP), 0);  // what is left of it
}

void UIDetailStatus::StartBoardDisplay() {
    bool withBoard = m_SpecDispType == SpecDispType::ApplyBoard;
    m_RaisedByBoard = RaisedByBoard(Kaiju());
    m_IsNextWithBoard = true;
    SwitchParamDisplay(withBoard);
    std::vector<BoardAnimKind> all;
    for (int i = 0; i < Idx(BoardAnimKind::Num); ++i) all.push_back(static_cast<BoardAnimKind>(i));
    PlayBoardSpecAnim(all, "loop", false);
    if (withBoard) PlayBoardSpecAnim(m_RaisedByBoard, "loop", true);
}
void UIDetailStatus::SwitchParamDisplay(bool withBoard) {
    auto spec = SpecOf(Kaiju(), withBoard);
    for (int i = 0; i < Idx(BoardAnimKind::Num); ++i) {
        auto kind = static_cast<BoardAnimKind>(i);
        Write(GetSpecText(kind), ValueText(Kaiju(), spec, kind));
    }
}
// With the board a value may have another digit.
int UIDetailStatus::WidthInTurn(BoardAnimKind kind) const {
    auto width = [&](bool withBoard) { return engine::DisplayWidth(ValueText(Kaiju(), SpecOf(Kaiju(), withBoard), kind)); };
    return std::max(width(true), width(false));
}
void UIDetailStatus::PlayBoardSpecAnim(const std::vector<BoardAnimKind>& kinds, const char* clip, bool withBoard) {
    for (auto kind : kinds) {
        if (auto i = static_cast<size_t>(kind); i < m_BoardAnims.size()) m_BoardAnims[i].Play(clip);
        auto& text = GetSpecText(kind);
        if (!text) continue;
        text->Color = withBoard ? engine::Color(0.85f, 0.85f, 0, 1) : engine::Color(1, 1, 1, 1);
        bool isInTurn = m_SpecDispType == SpecDispType::LevelMax && std::ranges::count(m_RaisedByBoard, kind) > 0;
        engine::AltText::Set(text->Owner(), withBoard ? "強化込み" : isInTurn ? "強化なし" : "", isInTurn ? WidthInTurn(kind) : 0);
    }
}
void UIDetailStatus::UpdateSwitingParam() {
    if (m_RaisedByBoard.empty() || m_SpecDispType != SpecDispType::LevelMax) return;
    auto first = static_cast<size_t>(m_RaisedByBoard.front());
    if (first < m_BoardAnims.size() && !m_BoardAnims[first].IsEnd()) return;
    SwitchParamDisplay(m_IsNextWithBoard);
    PlayBoardSpecAnim(m_RaisedByBoard, m_IsNextWithBoard ? "fade_long" : "fade", m_IsNextWithBoard);
    m_IsNextWithBoard = !m_IsNextWithBoard;
}

void UIDetailStatus::OnClickParameterBoard() {
    if (!m_Data.CharaData || m_BoardWindow.IsRunning()) return;
    PlaySE(SYSTEM_SE::SELECT);
    m_BoardWindow = StartRoutine(OpenParameterBoard());
}
engine::Routine UIDetailStatus::OpenParameterBoard() {
    static constexpr const char* Path = "UI/Common/CharaDetails/pfb_ui_CharaDetails_Board";
    struct Holder {  // the window goes with the routine, even when that is stopped
        std::shared_ptr<SimpleComponent<UIParameterBoardWindow>> m_Window = SimpleComponent<UIParameterBoardWindow>::Make();
        ~Holder() { m_Window->Dispose(); }
    } holder;
    auto kaiju = m_Data.CharaData;
    if (!kaiju->CharaBoard()) {
        Log::Info("none charaBoard");
        co_return;
    }
    co_await holder.m_Window->LoadAsyncWait(Path, &Owner());
    auto window = holder.m_Window->Ctrl();
    if (!window) {
        Log::Error("読み込み失敗:", Path);
        co_return;
    }
    co_await window->Load();
    holder.m_Window->SetActive(true);
    window->Open(kaiju);
    while (!window->IsClick()) co_await engine::NextFrame();
    PlaySE(SYSTEM_SE::CANCEL);
}

}  // namespace UIDetail
