// Plays one of a kaiju's scenes again and again, until it is stopped.
#pragma once
#include "collection/preview/CutScenePreview.h"

namespace UICommon {

class UICharaAllPreview : public CutScenePreview {
    COMPONENT(UICharaAllPreview, CutScenePreview)
    enum class PlayType { Sp, SpLong, Attack, Appeal };  // SpLong: with the scenes before and after it
    enum class State { None, SpPlay, SpPlayLong, AttackPlay, AppealPlay };
    void Play(Row<DB::DBCharaParam> player, Row<DB::DBCharaParam> enemy, PlayType type);  // without an enemy: a usual one
    void Stop() override;

private:
    engine::Routine Repeat(Row<DB::DBCharaParam> player, Row<DB::DBCharaParam> enemy, PlayType type);
    State m_State = State::None;
};

}  // namespace UICommon
