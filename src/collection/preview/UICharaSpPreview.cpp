#include "collection/preview/UICharaSpPreview.h"

#include "core/CompatibilityName.h"
#include "core/GameUtil.h"
#include "engine/AltText.h"
#include "engine/Str.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/Rarity.h"
#include "ui/base/Show.h"
#include "units/CharaData.h"

using engine::Routine;

namespace UICommon {

DESCRIBE(UICharaSpPreview) {
    FIELD(m_PreviewType);
    FIELD(m_Image);
    FIELD(m_CanselBtn);
    FIELD(m_Animator);
    FIELD(m_CharaName);
    FIELD(m_UniqueSkillName);
    FIELD(m_UniqueSkillEffect);
    FIELD(m_SpSkillName);
    FIELD(m_SpSkillEffect);
    FIELD(m_Compatibility);
    d.Blocker();
}

UICharaSpPreview::UICharaSpPreview()
    : m_CompatibilitySprites({"", "UI/Common/Icon/IconZokuseiA/Materials/img_ui_ZokuseiA/img_ui_IconZokuseiA_001",
                              "UI/Common/Icon/IconZokuseiA/Materials/img_ui_ZokuseiA/img_ui_IconZokuseiA_002",
                              "UI/Common/Icon/IconZokuseiA/Materials/img_ui_ZokuseiA/img_ui_IconZokuseiA_003",
                              "UI/Common/Icon/IconZokuseiA/Materials/img_ui_ZokuseiA/img_ui_IconZokuseiA_005"}) {}

void UICharaSpPreview::SetCloseButtonEvent(std::function<void()> action) {
    if (m_CanselBtn) m_CanselBtn->OnClick.Add(std::move(action));
}

void UICharaSpPreview::Play(Row<DB::DBCharaParam> player, Row<DB::DBCharaParam> enemy) {
    Stop();
    Run(Repeat(player, enemy ? enemy : DefaultEnemy()));
}
void UICharaSpPreview::Stop() {
    Base::Stop();
    if (m_InfoAnim) m_InfoAnim->Stop();
    m_State = State::None;
    Tell("");
}

Routine UICharaSpPreview::Repeat(Row<DB::DBCharaParam> player, Row<DB::DBCharaParam> enemy) {
    bool isMarket = m_PreviewType == PreviewType::Market;
    co_await InitScene("CutSceneParent", BattleCutScene::PreviewType::Sp);
    for (;;) {
        co_await LoadActor(PlayerSide::Player, player);
        co_await LoadActor(PlayerSide::Enemy, enemy);
        std::vector<std::string> scenes{player->m_SpAttackPath};
        if (isMarket) scenes.insert(scenes.begin(), player->m_WinScenePath);
        bool isLoaded = co_await LoadScenes(scenes);
        if (isMarket) {
            SetMarketPreview(*player);
            co_await PresentKaiju();
        }
        if (!isLoaded) co_return;
        Tell(Str(player->m_Name, "の必殺技「", player->m_SpAttackName, "」"));
        Begin();
        m_State = State::SpPlay;
        while (!IsOver()) co_await engine::NextFrame();
        m_State = State::None;
    }
}

// Its appeal, then a page about its skills.
Routine UICharaSpPreview::PresentKaiju() {
    Begin();
    m_State = State::Appeal;
    while (!IsOver() && !IsFirstOver()) co_await engine::NextFrame();
    m_State = State::CharaName;
    if (!m_InfoAnim && m_Animator) m_InfoAnim = std::make_unique<UIAnimatorCtrl>(m_Animator, 0);
    if (!m_InfoAnim) co_return;
    m_InfoAnim->Play("start");
    while (!m_InfoAnim->IsEnd()) co_await engine::NextFrame();
}

void UICharaSpPreview::SetMarketPreview(const DB::DBCharaParam& charaParam) {
    constexpr int Level = 90, SpAttackLevel = 10;  // what is told is its best
    auto* db = GameDataMgr::I();
    CharaData kaiju(charaParam.m_Id, Rarity::Star_6, Level, SpAttackLevel,
                    CharaData::SkillLevelParam(GameUtil::I()->GetUniqueSkillLevelMax(db->GetDBCharaParam(charaParam.m_Id))));
    Write(m_CharaName, charaParam.AnotherName() + charaParam.m_Name);
    Write(m_UniqueSkillName, db->GetDBSkillName(charaParam.m_UniqueSkillId));
    Write(m_UniqueSkillEffect, kaiju.GetSkillEffectText(charaParam.m_UniqueSkillId));
    Write(m_SpSkillName, charaParam.m_SpAttackName);
    Write(m_SpSkillEffect, kaiju.GetSkillEffectText(charaParam.m_SpAtackSkillId));
    if (!m_Compatibility) return;
    m_Compatibility->Sprite = m_CompatibilitySprites.Get(charaParam.m_CompatibilityType);
    engine::AltText::Set(m_Compatibility->Owner(), CompatibilityName(charaParam.m_CompatibilityType));
}

}  // namespace UICommon
