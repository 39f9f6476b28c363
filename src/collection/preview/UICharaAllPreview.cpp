#include "collection/preview/UICharaAllPreview.h"

#include <algorithm>

#include "engine/Str.h"
#include "masterdata/DBCharaParam.h"

using engine::Routine;

namespace UICommon {

DESCRIBE(UICharaAllPreview) { FIELD(m_Image); }

static std::vector<std::string> ScenesOf(const DB::DBCharaParam& kaiju, UICharaAllPreview::PlayType type) {
    using enum UICharaAllPreview::PlayType;
    bool hasStart = !kaiju.m_StartScenePath.empty() && kaiju.m_StartScenePath != "0";
    switch (type) {
        case Sp: return {kaiju.m_SpAttackPath};
        case SpLong:
            if (!hasStart) return {kaiju.m_SpAttackPath};
            return {kaiju.m_StartScenePath, kaiju.m_SpAttackPath, kaiju.m_ReturnScenePath};
        case Attack: return {kaiju.m_NormalAttackPath};
        default: return {kaiju.m_WinScenePath};
    }
}
static std::string InWords(const DB::DBCharaParam& kaiju, UICharaAllPreview::PlayType type) {
    using enum UICharaAllPreview::PlayType;
    if (type == Sp || type == SpLong) return Str(kaiju.m_Name, "の必殺技「", kaiju.m_SpAttackName, "」");
    return kaiju.m_Name + (type == Attack ? "の攻撃" : "のアピール");
}

void UICharaAllPreview::Play(Row<DB::DBCharaParam> player, Row<DB::DBCharaParam> enemy, PlayType type) {
    Stop();
    Run(Repeat(player, enemy ? enemy : DefaultEnemy(), type));
}
void UICharaAllPreview::Stop() {
    Base::Stop();
    m_State = State::None;
    Tell("");
}

Routine UICharaAllPreview::Repeat(Row<DB::DBCharaParam> player, Row<DB::DBCharaParam> enemy, PlayType type) {
    co_await InitScene("CutSceneParent", BattleCutScene::PreviewType::Sp);
    for (;;) {
        co_await LoadActor(PlayerSide::Player, player);
        co_await LoadActor(PlayerSide::Enemy, enemy);
        if (!co_await LoadScenes(ScenesOf(*player, type))) co_return;
        Tell(InWords(*player, type));
        Begin();
        m_State = static_cast<State>(Idx(State::SpPlay) + Idx(type));
        while (!IsOver(true)) co_await engine::NextFrame();
        m_State = State::None;
    }
}

}  // namespace UICommon
