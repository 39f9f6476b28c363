// Units that come onto the field: at the start, as reinforcements, called by a skill, back from death, or as another form of one
// that stands there. And those that leave it in the same ways.
#pragma once
#include "battle/flow/BattleParts.h"

namespace DB {
struct DBSummonChara;
class DBSummonCharaPack;
}  // namespace DB

class BattleArrivals : BattleParts {
public:
    BattleArrivals(const BattleParts& parts, engine::Ref<IBattle> battle);
    ~BattleArrivals();

    // ---- One unit, still hidden
    engine::Wait<KaijuRef> LoadUnit(Shared<CharaData> chrData, engine::Vector3 pos, PlayerSide side);
    Routine LoadKaijuAsync(Shared<CharaData> chrData, engine::Vector3 pos, PlayerSide side);  // and adds it to the field

    // ---- Reinforcements
    void PlayPopNPC(std::vector<NPCPopInfo> list);  // those who come now, if any
    Routine Seq_PopNPC(std::vector<NPCPopInfo> list);
    void AdjustPopPos(const KaijuRef& kj);  // to the nearest free cell

    // ---- Other forms (_Forms)
    Routine Revive(KaijuRef kj, int share);  // with so many ten-thousandths of its HP
    Routine Seq_Metamorphosis(KaijuRef srcKj, u64 newCharaParamId, std::optional<NPCPopInfo> npcKj, float waitSec, int behavior);
    Routine SummonFor(KaijuRef bootChr, KaijuRef kj, Skill::SummonType type, int groupId);
    Routine Seq_Return();  // the first of those that leave, or change back

private:
    Routine Seq_AppearScene(KaijuRef kj);
    Routine PlayEntry(KaijuRef actor, std::string path);
    void Appear(const KaijuRef& kj);
    engine::Wait<KaijuRef> LoadJoining(Shared<CharaData> data, engine::Vector3 pos, engine::Quaternion rotation, PlayerSide side,
                                       float waitSec);
    Routine Seq_FormScene(KaijuRef kj, KaijuRef srcKj);
    Routine Seq_Summon(KaijuRef srcKj, KaijuRef centerKj, Row<DB::DBSummonChara> summonParam, float waitSec);
    Routine Seq_ChangeToRoot(KaijuRef kj);
    void TakePlaceOf(const KaijuRef& old, const KaijuRef& now, int hp);

    engine::Ref<IBattle> m_Battle;
    std::unique_ptr<DB::DBSummonCharaPack> m_SummonChara;  // remembers who has come
};
