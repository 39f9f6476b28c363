#include "labo/board/UILaboBoardHome.h"

#include "collection/UIKaijuListCell.h"
#include "core/ByName.h"
#include "core/Global.h"
#include "engine/TextUtil.h"
#include "labo/rules/Board.h"
#include "masterdata/DBBoard.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "outgame/menu/UISwitchButton.h"
#include "player/UserParam.h"
#include "units/CharaParameterBoard.h"

using UICommon::UITextCtrl;

namespace OutGame {
namespace {

struct Param {
    BoardParameterType type;
    int CharaData::SpecParam::* value;  // none: the range, or the usual attack
};
constexpr ByName<LaboBoardParam, Param> s_Params = {
    {LaboBoardParam::HP, {BoardParameterType::HP, &CharaData::SpecParam::HP}},
    {LaboBoardParam::Movability, {BoardParameterType::Movability, &CharaData::SpecParam::Movability}},
    {LaboBoardParam::AttackRange, {BoardParameterType::AttackRange, nullptr}},
    {LaboBoardParam::Attack, {BoardParameterType::Attack, nullptr}},
    {LaboBoardParam::DefenseShort, {BoardParameterType::Defense, &CharaData::SpecParam::DefenseShort}},
    {LaboBoardParam::DefenseLong, {BoardParameterType::Defense, &CharaData::SpecParam::DefenseLong}},
    {LaboBoardParam::AttackSp, {BoardParameterType::AttackSp, &CharaData::SpecParam::AttackSp}},
    {LaboBoardParam::HitRate, {BoardParameterType::HitRate, &CharaData::SpecParam::HitRate}},
    {LaboBoardParam::AvoidRate, {BoardParameterType::AvoidRate, &CharaData::SpecParam::AvoidRate}},
    {LaboBoardParam::Luck, {BoardParameterType::Luck, &CharaData::SpecParam::Luck}},
};

int ValueOf(const CharaData& kaiju, const Param& param) {
    auto value = param.value;
    return value ? kaiju.DefaultBattleSpec().*value : kaiju.DefaultBattleAttack();
}

}  // namespace

DESCRIBE(UILaboBoardHome) {
    FIELD(m_UIKaijuCellBase).Template();
    FIELD(m_IconPos);
    FIELD(ref_BtnList)
        .Entries<LaboBoardBtn>()
        .Bare()
        .With<UISwitchButton>({"Board_1", "Board_2", "Board_3"})
        .With<UICommon::UIOutGameBtn>({"CharaChange", "NickName", "BoardRelease", "CharaDetail", "FactorShop"});
    FIELD(m_LockObj).Hidden().Covers({"m_PanelAttach"});
    FIELD(m_UITextLock).Inside("m_LockObj");
    FIELD(m_PanelAttach);
    FIELD(m_UITextNickName);
    FIELD(m_NickNameLockObj).Hidden();
    FIELD(m_UITextFactor);
    FIELD(m_UITextAllPurposeFactor);
    FIELD(m_UITextParams).Entries<LaboBoardParam>();
    FIELD(m_ParamPreviewColor);
}

void UILaboBoardHome::InitBoard(const Shared<CharaData>& charaData, int boardNo) {
    constexpr int BoardMax = 3;
    if (!charaData || boardNo < 1 || boardNo > BoardMax) return Log::Error("不正：", charaData ? "False" : "True", ":", boardNo);
    auto board = charaData->CharaBoard();
    Show(m_NickNameLockObj, !board || !board->IsOpenNickNameElement());
    Write(m_UITextNickName, charaData->NickName().Value());
    Show(m_UITextNickName, !charaData->NickName().Value().empty());
    Write(m_UITextFactor, board ? board->Factor() : 0);
    Write(m_UITextAllPurposeFactor, User::UserParam::I()->AllPurposeFactor());
    SetDefaultParamText(*charaData);
    for (auto& each : GameDataMgr::I()->GetDBParameterBoardList_GroupId(charaData->BaseParam()->m_ParameterBoardGroupId))
        SetTabName(Labo::BoardName(*charaData, *each), static_cast<int>(each->m_BoardNo) - 1);
    SetTab(boardNo - 1);
    ShowLock(*charaData, boardNo);
    ShowKaijuIcon(m_Icon, m_UIKaijuCellBase, m_IconPos, charaData);
    if (m_Icon) m_Icon->SetEnable(false);
}

void UILaboBoardHome::ShowLock(const CharaData& kaiju, int boardNo) {
    static constexpr const char* Conditions[] = {"レアリティ★6 Lv.90でアイテムを使用して解放できます",
                                                 "マトリクス1の能力エレメントを[num]個解放後、アイテムを使用して解放できます",
                                                 "マトリクス2の能力エレメントを[num]個解放後、アイテムを使用して解放できます"};
    auto board =
        GameDataMgr::I()->GetDBParameterBoard_GroupIdAndBoardNo(kaiju.BaseParam()->m_ParameterBoardGroupId, static_cast<u64>(boardNo));
    auto lock = Labo::LockOf(kaiju, boardNo);
    Show(m_LockObj, lock != Labo::BoardLock::Open);
    Write(m_UITextLock,
          board ? engine::ReplaceAll(Conditions[boardNo - 1], "[num]", std::to_string(board->m_OpenAbleConditionValue)) : std::string());
    auto release = GetBtnObj(Idx(LaboBoardBtn::BoardRelease));
    Show(release, lock != Labo::BoardLock::Open);
    if (release) release->Get<UICommon::UIOutGameBtnBase>()->SetEnable(lock == Labo::BoardLock::Openable);
}

void UILaboBoardHome::SetDefaultParamText(const CharaData& kaiju) {
    for (auto next = m_UITextParams.begin(); auto& param : s_Params) {
        auto& text = *next++;
        bool isRange = param.type == BoardParameterType::AttackRange;
        Write(text, isRange ? kaiju.NormalAttackRangeText() : std::to_string(ValueOf(kaiju, param)));
        if (text) text->ChangeColor(UITextCtrl::TEXT_COLOR::DEFAULT);
    }
}
void UILaboBoardHome::PreviewParamText(const CharaData& kaiju, BoardParameterType type, int rise) {
    if (type == BoardParameterType::AttackRange) return;
    for (auto next = m_UITextParams.begin(); auto& param : s_Params) {
        auto& text = *next++;
        if (param.type != type || !text) continue;
        text->SetText(std::to_string(ValueOf(kaiju, param) + rise));
        if (rise < 0) text->ChangeColor(UITextCtrl::TEXT_COLOR::RED);
        else text->ChangeColor(m_ParamPreviewColor);
    }
}
void UILaboBoardHome::SelectElement(const CharaData& kaiju, const DB::DBBoardElement& element) {
    PreviewParamText(kaiju, Global::GetBoardParamType(element.m_ElementType), element.m_RiseValue);
}
void UILaboBoardHome::SelectFreeElement(const CharaData& kaiju, u64 chosenId, const DB::DBFreeElement& element) {
    SetDefaultParamText(kaiju);
    int rise = element.m_RiseValue;
    if (auto chosen = GameDataMgr::I()->GetDBFreeElement(chosenId)) {
        if (chosen->m_ParameterType == element.m_ParameterType) rise -= chosen->m_RiseValue;
        else PreviewParamText(kaiju, chosen->m_ParameterType, -chosen->m_RiseValue);
    }
    PreviewParamText(kaiju, element.m_ParameterType, rise);
}

}  // namespace OutGame
