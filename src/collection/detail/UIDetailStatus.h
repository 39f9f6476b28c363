// The status page of one kaiju: its names, levels, values and skills, with buttons for what an owner may do with it.
#pragma once
#include "engine/Graphics.h"
#include "ui/base/ButtonLatch.h"
#include "units/CharaData.h"

enum class PlayerSide : int;
namespace User {
class UserCharaData;
}

namespace UIDetail {

struct DetailStatusData;

class UIDetailStatus : public engine::Component {
    COMPONENT(UIDetailStatus, engine::Component)
    MEMBER_ENUM(DisplayType, Normal = 0, Market, Battle, NoIcon)
    MEMBER_ENUM(SpecDispType, Spec = 0, ApplyBoard, LevelMax, Num)  // which values: the kaiju's own, with its board, at its highest level
    MEMBER_ENUM(BtnKind, Close = 0, Lock, Favorite, Support, Num)

    void ApplyDetailStatus(const Shared<CharaData>& charaData, DisplayType displayType, PlayerSide side, SpecDispType specDispType,
                           bool isFriend);
    void ApplyDetailStatus(const DetailStatusData& data);  // of a unit in battle
    void ApplyDetailStatusLevelMax(u64 charaParamId, DisplayType displayType, PlayerSide side);
    void SetIcon(const Shared<User::UserCharaData>& userCharaData);  // the marks of an owned kaiju
    bool IsTrigBtn(BtnKind kind) const { return m_Btns.IsTrig(kind); }
    void ResetBtnFlag() { m_Btns.Clear(); }
    bool IsClosedOnWindow() const { return true; }  // no window lies over the page

    void OnClickClose() { m_Btns.Press(BtnKind::Close); }
    void OnClickLock() { m_Btns.Press(BtnKind::Lock); }
    void OnClickFavorite() { m_Btns.Press(BtnKind::Favorite); }
    void OnClickSupport() { m_Btns.Press(BtnKind::Support); }
    void OnLateFrame() override { m_Btns.Update(); }

    engine::Ref<engine::Label> m_AnotherName, m_KaijuName, m_NickName, m_Lv, m_MaxLv, m_Hp, m_TotalPower, m_Range, m_Move, m_Attack,
        m_SpAttack, m_ShortRangeDef, m_LongRangeDef, m_Luck, m_HitRate, m_AvoidRate, m_SpName, m_SpLevel;
    engine::Ref<engine::SceneObject> m_IconObj;  // what an owner sees and may change:
    engine::Ref<engine::SceneObject> m_LockOnObj, m_FavoriteOnObj, m_SupprtOnObj, m_LockObj, m_FavoriteObj, m_SupportObj;
    engine::Ref<engine::SceneObject> m_StatusCaution;

private:
    void Show(const CharaData& chara, const CharaData::SpecParam& spec, int hp);
    ButtonLatch<BtnKind> m_Btns;
};

}  // namespace UIDetail
