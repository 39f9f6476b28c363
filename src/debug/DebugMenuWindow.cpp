// The window of a battle that a tool has started: changes the units and the hero's gauge, ends the battle or begins it anew.
// It opens while the player is asked, and what was changed counts with OK.
#include "battle/flow/BattleGameMain.h"
#include "core/GameUtil.h"
#include "core/enums/StatusAilment.h"
#include "debug/Screen.h"
#include "debug/TestBattle.h"
#include "engine/Convert.h"
#include "engine/Template.h"
#include "masterdata/GameDataMgr.h"

using Test::Screen;

class DebugMenuWindow : public Screen {
    COMPONENT(DebugMenuWindow, Screen)
    void OnCreate() override { m_Battle = engine::SceneObject::FindAny<BattleGameMain>(); }

private:
    MEMBER_ENUM(BattleCondition, GoOn, Won, Lost, Num)  // as m_DebugForceBattleEnd counts
    struct CharaParam {
        engine::Ref<BattleObjectBase> m_Object;
        std::string m_Name;
        int m_CurHP, m_MaxHP, m_CurSP, m_MaxSP;
        StatusAilment m_Ailment = StatusAilment::None;
        u64 m_AilmentSkill = 0;  // the effect that brings it
    };

    Rows MainRows() override {
        return {{"デバッグ", [this] {
                     if (!m_Battle || !m_Battle->IsPlayerAsked()) return Fail("it opens on the player's turn");
                     Init();
                     Open("デバッグ", [this] { return BattleRows(); });
                 }}};
    }
    bool CanLeave() override { return false; }  // the back key is the battle's own

    void Init() {
        auto& field = m_Battle->m_Field;
        Targets objects(field.m_KaijuList.begin(), field.m_KaijuList.end());
        for (auto& object : field.m_StageObjectList) objects.push_back({object.get(), object.get()});
        m_TargetList.clear();
        for (auto& o : objects) m_TargetList.push_back({o, o->Name(), o->CurHP(), o->MaxHP(), o->CurSP(), o->MaxSP()});
        m_CurGSP = field.m_GeldaSpPoint;
        m_IsGSPFreed = false;
        m_BattleCondition = BattleCondition::GoOn;
    }
    Row Number(const std::string& title, int& now, int max) {
        return Field(title, Str(now, "/", max),
                     [&now, max](auto& text) { now = std::clamp(ParseNumber<int>(text).value_or(now), 0, std::max(max, 0)); });
    }
    Rows BattleRows() {
        Rows rows = {{"OK", [this] {
                          Apply();
                          OnReturn();
                      }}};
        for (auto& target : m_TargetList)
            rows.push_back({Str(target.m_Name, "  HP ", target.m_CurHP, "/", target.m_MaxHP, "  SP ", target.m_CurSP, "/", target.m_MaxSP,
                                target.m_AilmentSkill ? "  " : "", target.m_AilmentSkill ? NameOf(target.m_Ailment) : ""),
                            [this, &target] { Open(target.m_Name, [this, &target] { return CharaRows(target); }); }});
        rows.push_back(Number("GSP", m_CurGSP, m_Battle->m_Field.GeldaSpCapacity()));
        rows.push_back(
            {m_IsGSPFreed ? "GSPをもう一度使えるようにする  ＊" : "GSPをもう一度使えるようにする", [this] { m_IsGSPFreed = true; }});
        rows.push_back(Member("バトル", m_BattleCondition));
        rows.push_back({"最初からやり直す", [this] {
                            m_Battle->OnRestartButton();
                            OnReturn();
                        }});
        rows.push_back({"バトルを出る", [this] { m_Battle->OnReturnButton(); }});
        return rows;
    }
    Rows CharaRows(CharaParam& target) {
        Rows rows = {Number("HP", target.m_CurHP, target.m_MaxHP), Number("SP", target.m_CurSP, target.m_MaxSP)};
        if (!target.m_Object || !target.m_Object->GetKaijuModel()) return rows;
        rows.push_back(Member("状態異常", target.m_Ailment, [this, &target] {
            auto skills = GetStatusAilmentSkillEffects(target.m_Ailment);
            target.m_AilmentSkill = skills.empty() ? 0 : ParseNumber<u64>(skills.front()).value_or(0);
            if (skills.empty() && target.m_Ailment != StatusAilment::None) Fail("no skill brings it");
        }));
        rows.push_back(Choice(
            "スキル効果", std::to_string(target.m_AilmentSkill), [&target] { return GetStatusAilmentSkillEffects(target.m_Ailment); },
            [&target](auto& id) { target.m_AilmentSkill = ParseNumber<u64>(id).value_or(0); }));
        return rows;
    }
    static Lines GetStatusAilmentSkillEffects(StatusAilment ailment) {
        Lines ids;
        if (ailment != StatusAilment::None)
            for (auto effect : GameDataMgr::I()->GetDBSkillEffectList())
                if (effect->m_Effect == Skill::Effect::StatusAilment && effect->m_EffectValue == Idx(ailment))
                    ids.push_back(std::to_string(effect->m_ID));
        return ids;
    }

    // A unit falls by a blow: here it keeps at least one HP.
    void Apply() {
        auto& field = m_Battle->m_Field;
        for (auto& target : m_TargetList) {
            auto kj = target.m_Object ? target.m_Object->GetKaijuModel() : nullptr;
            if (!kj || kj->IsDead()) continue;
            auto& stat = kj->Stat();
            stat.HP = std::max(target.m_CurHP, 1);
            if (target.m_CurSP != kj->CurSP()) stat.SpPoint = static_cast<float>(target.m_CurSP);
            if (auto effect = GameDataMgr::I()->GetDBSkillEffect(target.m_AilmentSkill)) stat.ForceAddSkill(effect, kj, false);
            stat.UpdateSpec();
            m_Battle->m_Hud.UpdateUIValue(kj);
        }
        for (auto& object : field.m_StageObjectList)
            for (auto& target : m_TargetList)
                if (target.m_Object == object.get() && object->CurHP() > 0) object->SetHP(std::max(target.m_CurHP, 1));
        field.m_GeldaSpPoint = m_CurGSP;
        if (m_IsGSPFreed) field.m_IsGeldaSpUsed = false;
        m_Battle->m_Hud.UpdateGeldaSpUIValue();
        field.m_DebugForceBattleEnd = Idx(m_BattleCondition);  // at the next check
    }

    engine::Ref<BattleGameMain> m_Battle;
    std::vector<CharaParam> m_TargetList;
    int m_CurGSP = 0;
    bool m_IsGSPFreed = false;
    BattleCondition m_BattleCondition = BattleCondition::GoOn;
};
DESCRIBE(DebugMenuWindow) {}

void Test::AddBattleTools(const engine::Ref<engine::SceneObject>& canvas) {
    if (IsTestBattle() && canvas)
        engine::AddWithParts(*engine::SceneObject::Make("DebugMenuWindow", canvas), DebugMenuWindow::StaticClass());
}
