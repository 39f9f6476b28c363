#include "collection/detail/UIDetailAttackRangeWindow.h"

#include "engine/AltText.h"
#include "engine/Template.h"
#include "masterdata/DBCharaParam.h"
#include "ui/base/Show.h"
#include "units/CharaData.h"

using engine::Label;

namespace UIDetail {

DESCRIBE(UIDetailAttackRangeCell) { FIELD(m_AttackCells).Entries<CellKind>().With<engine::Image>({"IMPACT"}); }

void UIDetailAttackRangeCell::SetAttackCell(CellKind kind) {
    for (size_t i = 0; i < m_AttackCells.size(); ++i) Show(m_AttackCells[i], static_cast<int>(i) == Idx(kind));
}
void UIDetailAttackRangeCell::RangeDirection() {
    if (auto image = m_AttackCells.at(static_cast<size_t>(Idx(CellKind::IMPACT)))->Get<engine::Image>()) image->Color = {1, 1, 1, 0.3f};
}

DESCRIBE(UIDetailAttackRangeWindow) {
    FIELD(m_Title).Title();
    FIELD(m_RangeBg).Entries<SWITCH_STATE>();
    FIELD(m_CautionText).Text("効果範囲は攻撃範囲と同じです").Hidden();
    FIELD(m_CellBase).Template();
    FIELD(ref_BtnList).Entries<BTN_KIND>();
}

void UIDetailAttackRangeWindow::SetCharaData(int rangeIndex, const Shared<CharaData>& charaData) {
    auto& param = *charaData->CurrentParam();
    m_IsGeldaSp = param.m_SpAttackKind == SpAttackKind::GeldaSp;
    SetBtnActive(Idx(BTN_KIND::SWITCH), !m_IsGeldaSp);
    auto read = [&](const std::string& text) {
        auto ranges = CharaData::CreateAttackRangeParamList(text);
        bool exists = rangeIndex >= 0 && static_cast<size_t>(rangeIndex) < ranges.size();
        return exists ? MakeRange(ranges[static_cast<size_t>(rangeIndex)]) : RangeGrid();
    };
    RangeGrid attack = read(param.m_SpAttackRangeTypeStr), effect = read(param.m_SpAttackEffectRangeTypeStr);
    m_IsSameRange = effect.m_Size == 0;
    m_IsEventBoss = attack.m_IsPlaceholder || effect.m_IsPlaceholder;
    SetRangeCell(attack, SWITCH_STATE::ATTACK);
    SetRangeCell(m_IsSameRange ? attack : effect, SWITCH_STATE::EFFECT);
    Write(m_Title, charaData->BaseParam()->m_SpAttackName);
    DispSwitchCell(SWITCH_STATE::ATTACK);
}

void UIDetailAttackRangeWindow::SetRangeCell(const RangeGrid& range, SWITCH_STATE state) {
    using Kind = UIDetailAttackRangeCell::CellKind;
    constexpr float DRAW_RANGE = 500;  // a side of the grid
    auto& parent = m_RangeBg.at(static_cast<size_t>(Idx(state)));
    for (auto& cell : parent->GetAllBelow<UIDetailAttackRangeCell>(true)) cell->Owner().DestroyNow();

    std::vector<std::string> lines;
    auto draw = [&](const GridMap::Point2& at, Kind kind, char letter) {
        lines[static_cast<size_t>(at.y)][static_cast<size_t>(2 * at.x)] = letter;
        auto cell = engine::Instantiate(m_CellBase, parent);
        auto size = cell->Place().Size();
        float pitch = DRAW_RANGE / static_cast<float>(range.m_Size);
        cell->Place().SetLocalScale({pitch / size.x, pitch / size.y, 1});
        cell->Place().SetLocalPosition(
            {static_cast<float>(at.x - range.Middle()) * pitch, static_cast<float>(range.Middle() - at.y) * pitch, 0});
        cell->SetAttackCell(kind);
        return cell;
    };
    if (range.m_Size > 0) {
        std::string line;
        for (int i = 0; i < range.m_Size; ++i) line += ". ";
        lines.assign(static_cast<size_t>(range.m_Size), line);
        bool isAttack = state == SWITCH_STATE::ATTACK;
        bool isAroundKaiju = isAttack || m_IsSameRange;
        for (size_t i = 0; i < range.m_Cells.size(); ++i) {
            bool isShownDirection = isAttack || !m_IsSameRange || range.IsInShownDirection(i);
            auto cell = draw(range.m_Cells[i], isAttack ? Kind::RANGE : Kind::IMPACT, isShownDirection ? '#' : '+');
            if (!isShownDirection) cell->RangeDirection();
        }
        draw({range.Middle(), range.Middle()}, isAroundKaiju ? Kind::PLAYER : Kind::ENEMY, '@');
        lines.push_back(Str(isAroundKaiju ? "@ 攻撃する怪獣" : "@ 攻撃の目標", isAttack ? "  # 攻撃が届くマス" : "  # 効果があるマス",
                            !isAttack && m_IsSameRange && range.m_IsFourWay ? "  + 別の方向へ攻撃した場合" : ""));
    }
    engine::AltText::Draw(*parent, lines);
}

void UIDetailAttackRangeWindow::DispSwitchCell(SWITCH_STATE state) {
    m_State = state;
    if (auto button = ref_BtnList.at(static_cast<size_t>(Idx(BTN_KIND::SWITCH)))->Get<UICommon::UIWindowBtn>())
        button->SetBtnText(state == SWITCH_STATE::ATTACK ? "効果範囲を見る" : "攻撃範囲を見る");
    for (size_t i = 0; i < m_RangeBg.size(); ++i) Show(m_RangeBg[i], static_cast<int>(i) == Idx(state));
}
void UIDetailAttackRangeWindow::Setup() {
    Show(m_CautionText, false);
    DispSwitchCell(m_IsGeldaSp ? SWITCH_STATE::EFFECT : SWITCH_STATE::ATTACK);
}
void UIDetailAttackRangeWindow::SetSelectBtn(int index) {
    Base::SetSelectBtn(index);
    if (index != Idx(BTN_KIND::SWITCH)) return;
    DispSwitchCell(m_State == SWITCH_STATE::ATTACK ? SWITCH_STATE::EFFECT : SWITCH_STATE::ATTACK);
    Show(m_CautionText, m_State == SWITCH_STATE::EFFECT && m_IsSameRange);
}

}  // namespace UIDetail
