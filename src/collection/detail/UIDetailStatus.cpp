#include "collection/detail/UIDetailStatus.h"

#include "collection/detail/DetailStatusData.h"
#include "core/GameUtil.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "player/UserCharaData.h"

namespace UIDetail {

DESCRIBE(UIDetailStatus) {
    FIELD(m_AnotherName);
    FIELD(m_KaijuName);
    FIELD(m_NickName);
    FIELD(m_Lv);
    FIELD(m_MaxLv);
    FIELD(m_Hp);
    FIELD(m_TotalPower);
    FIELD(m_Range);
    FIELD(m_Move);
    FIELD(m_Attack);
    FIELD(m_SpAttack);
    FIELD(m_ShortRangeDef);
    FIELD(m_LongRangeDef);
    FIELD(m_Luck);
    FIELD(m_HitRate);
    FIELD(m_AvoidRate);
    FIELD(m_SpName);
    FIELD(m_SpLevel);
    FIELD(m_IconObj);
    FIELD(m_LockOnObj).Inside("m_IconObj").Hidden();
    FIELD(m_FavoriteOnObj).Inside("m_IconObj").Hidden();
    FIELD(m_SupprtOnObj).Inside("m_IconObj").Hidden();
    FIELD(m_LockObj).Inside("m_IconObj");
    FIELD(m_FavoriteObj).Inside("m_IconObj");
    FIELD(m_SupportObj).Inside("m_IconObj");
    FIELD(m_StatusCaution);
    METHOD(OnClickClose).Button("m_CloseBtn");
    METHOD(OnClickLock).Button("m_IconObj/m_LockObj");
    METHOD(OnClickFavorite).Button("m_IconObj/m_FavoriteObj");
    METHOD(OnClickSupport).Button("m_IconObj/m_SupportObj");
    d.Blocker();
}

void UIDetailStatus::ApplyDetailStatus(const Shared<CharaData>& charaData, DisplayType displayType, PlayerSide, SpecDispType specDispType,
                                       bool) {
    if (!charaData || !charaData->CurrentParam()) return Log::Error("キャラデータがnull");
    CharaData::SpecParam spec;
    if (specDispType == SpecDispType::ApplyBoard) charaData->GetBattleDefaultSpec(spec);
    else charaData->GetDefaultSpec(spec);
    Show(*charaData, spec, spec.HP);
    if (m_StatusCaution) m_StatusCaution->SetActive(specDispType == SpecDispType::LevelMax);
    if (m_IconObj) m_IconObj->SetActive(displayType == DisplayType::Normal);
}

void UIDetailStatus::ApplyDetailStatus(const DetailStatusData& data) {
    if (!data.CharaData || !data.CharaData->CurrentParam()) return Log::Error("キャラデータがnull");
    auto& v = data.SpecData;
    CharaData::SpecParam spec;
    spec.TotalPower = v.TotalPower;
    spec.Movability = v.Movability;
    spec.AttackShort = v.AttackShort;
    spec.AttackLong = v.AttackLong;
    spec.AttackSp = v.AttackSp;
    spec.DefenseShort = v.DefenseShort;
    spec.DefenseLong = v.DefenseLong;
    spec.Luck = v.Luck;
    spec.HitRate = v.HitRate;
    spec.AvoidRate = v.AvoidRate;
    Show(*data.CharaData, spec, data.Hp);
    if (m_Range) m_Range->Text = v.AttackRangeText;
    if (m_IconObj) m_IconObj->SetActive(false);
}
void UIDetailStatus::Show(const CharaData& chara, const CharaData::SpecParam& spec, int hp) {
    auto& kaiju = *chara.CurrentParam();
    auto show = [](const engine::Ref<engine::Label>& label, const auto& value) {
        if (!label) return;
        if constexpr (std::is_arithmetic_v<std::remove_cvref_t<decltype(value)>>) label->Text = std::to_string(value);
        else label->Text = value;
    };
    show(m_AnotherName, kaiju.m_AnotherName);
    show(m_KaijuName, kaiju.m_Name);
    show(m_NickName, chara.NickName().Value());
    show(m_Lv, chara.Level());
    show(m_MaxLv, GameUtil::I()->GetLevelMax(chara.Rarity(), kaiju.m_SpAttackKind));
    show(m_Hp, hp);
    show(m_TotalPower, spec.TotalPower);
    show(m_Range, chara.NormalAttackRangeText());
    show(m_Move, spec.Movability);
    show(m_Attack, std::max(spec.AttackShort, spec.AttackLong));
    show(m_SpAttack, spec.AttackSp);
    show(m_ShortRangeDef, spec.DefenseShort);
    show(m_LongRangeDef, spec.DefenseLong);
    show(m_Luck, spec.Luck);
    show(m_HitRate, spec.HitRate);
    show(m_AvoidRate, spec.AvoidRate);
    show(m_SpName, kaiju.m_SpAttackName);
    show(m_SpLevel, chara.SpAttackLevel());
}

void UIDetailStatus::ApplyDetailStatusLevelMax(u64 charaParamId, DisplayType displayType, PlayerSide side) {
    auto kaiju = GameDataMgr::I()->GetDBCharaParam(charaParamId);
    if (!kaiju) return Log::Error("キャラデータがnull");
    auto unit = Shared<CharaData>::Make(charaParamId, kaiju->m_Rarity, GameUtil::I()->GetLevelMax(kaiju->m_Rarity, kaiju->m_SpAttackKind),
                                        1, CharaData::SkillLevelParam());
    ApplyDetailStatus(unit, displayType, side, SpecDispType::LevelMax, false);
}

void UIDetailStatus::SetIcon(const Shared<User::UserCharaData>& userCharaData) {
    if (!userCharaData) return;
    auto mark = [](const engine::Ref<engine::SceneObject>& object, bool on) {
        if (object) object->SetActive(on);
    };
    mark(m_LockOnObj, userCharaData->IsLock);
    mark(m_FavoriteOnObj, userCharaData->IsFavorite);
    mark(m_SupprtOnObj, userCharaData->IsSupport);
}

}  // namespace UIDetail
