#include "labo/mix/UILaboMixResultParam.h"

#include "core/ByName.h"
#include "engine/AltText.h"
#include "engine/Clock.h"
#include "masterdata/DBCharaParam.h"

using engine::Routine;

namespace OutGame {

DESCRIBE(UILaboMixResultParam) {
    FIELD(TITLE);
    FIELD(EXP);
    FIELD(ref_Gauge);
    FIELD(ref_BtnList).Entries<BTN_KIND>();
}

void UILaboMixResultParam::Init(const DispValue& value) {
    using enum OutGameDef::LABO_MIX_RESULT;
    static constexpr ByName<OutGameDef::LABO_MIX_RESULT, const char*> IN_WORDS = {{NORMAL, "強化成功"}, {BIG, "大成功"}, {SUPER, "超成功"}};
    if (TITLE) {
        TITLE->Sprite = m_Titles.Get(value.m_ResultType);
        engine::AltText::Set(TITLE->Owner(), IN_WORDS[value.m_ResultType]);
    }
    m_Anim.Init(*value.m_PrevParam, value.m_GetExp, value.m_IsTutorial ? 0.01f : CharaExpGaugeAnim::DEFAULT_ANIM_TIME_RANGE);
    StartRoutine(LevelUp(value.m_PrevParam));
}

void UILaboMixResultParam::Show(const CharaData& before, const CharaExpGaugeAnim::Progress& progress) {
    CharaData now(before.BaseParam()->m_Id, before.Rarity(), progress.Level, before.SpAttackLevel(), CharaData::SkillList::Empty(),
                  Shared<CharaParameterBoard>());
    auto values = ValuesOf(now);
    ShowValues(values, progress.Level > before.Level() ? ValuesOf(before) : values);
    Write(EXP, progress.LastExp);
}

Routine UILaboMixResultParam::LevelUp(Shared<CharaData> before) {
    auto& progress = m_Anim.GetProgress();
    Show(*before, progress);
    if (ref_Gauge) ref_Gauge->Init(progress.ExpRate, 1);
    while (!m_Anim.IsFinished()) {
        co_await engine::NextFrame();
        int level = progress.Level;
        if (IsClick()) m_Anim.SkipProgress();
        else m_Anim.UpdateProgress(engine::Time::DeltaTime());
        if (progress.Level != level) Show(*before, progress);
        Write(EXP, progress.LastExp);
        if (ref_Gauge) ref_Gauge->SetValue(progress.ExpRate, m_Anim.IsFinished() ? 0 : -1);
    }
}

}  // namespace OutGame
