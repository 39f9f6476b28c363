#include "battle/skill/SkillMoments.h"

#include <algorithm>
#include <vector>

#include "masterdata/DBSkill.h"

namespace Skill {
namespace {

std::vector<Asked>& AllAsked() {
    static std::vector<Asked> asked;
    return asked;
}

// Planned, and without behaviour.
constexpr Effect IdleEffects[] = {Effect::None,         Effect::Exp,
                                  Effect::Money,        Effect::SkillDisable,
                                  Effect::Copy,         Effect::QuickCounter,
                                  Effect::GroundChange, Effect::ExtendEffectTime,
                                  Effect::MoveBlock,    Effect::ChangePlayerSide};

}  // namespace

Asked Note(const Asked& asked) { return AllAsked().emplace_back(asked); }

bool IsChecked(Timing timing, Condition condition) {
    return IsCheckedAroundAttack(timing, condition) || std::ranges::any_of(AllAsked(), [&](auto& asked) {
               return (asked.timing == timing || asked.timing == OwnTiming) &&
                      (asked.condition == condition || (asked.condition == Turns && IsCheckedOfTurn(condition)) ||
                       (asked.condition == Standing && IsCheckedOfStatus(condition)));
           });
}
bool DoesAnything(Effect effect) { return std::ranges::find(IdleEffects, effect) == std::end(IdleEffects); }

}  // namespace Skill

void DB::ReportIdleRows(const std::vector<DBSkillEffect>& effects, const std::string& file) {
    for (auto& e : effects) {
        if (!Skill::IsChecked(e.m_Timing, e.m_Condition))
            Log::Warning(file, ": ", e.m_ID, " never acts: nothing checks ", NameOf(e.m_Condition), " at ", NameOf(e.m_Timing));
        if (!Skill::DoesAnything(e.m_Effect)) Log::Warning(file, ": ", e.m_ID, " does nothing: ", NameOf(e.m_Effect));
    }
}
