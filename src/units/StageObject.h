// What stands on a battle grid and is no unit: bases, buildings, beam ports and the beams between them.
#pragma once
#include <array>

#include "engine/Enum.h"
#include "engine/Fields.h"
#include "engine/Math.h"
#include "units/BattleObjectBase.h"
#include "units/GridMap.h"

// The stored description of a stage object. Several StageObjects can share one, so a change to it
// shows in all of them.
struct StageObjectParam {
    MEMBER_ENUM(KIND, DEFAULT = 0, PLAYER_BASE_A, ENEMY_BASE_A, BEAM_PORT_A, BEAM_A, PLAYER_OBJ_A, ENEMY_OBJ_A, PLAYER_BEAM_PORT_A,
                ENEMY_BEAM_PORT_A, NUM)
    StageObjectParam() = default;
    // For a model without a stored record: one cell, kind DEFAULT, no side and 1 HP.
    explicit StageObjectParam(const GridMap::Point2& pos) : m_Pos(pos) {}

    KIND m_Kind = KIND::DEFAULT;
    std::string m_Name = "Unknown";
    // The invalid default {-1, -1} covers no cell that counts from 1.
    GridMap::Point2 m_Pos = GridMap::Point2::Invalid;                                 // its first cell, counted from 1
    // The Z count runs along the y of a grid cell.
    s32 m_GridNumX = 1, m_GridNumZ = 1;                                               // how many cells it covers
    float m_UIOffsetY = 1;                                                            // of its popup, above the model
    // One entry for each difficulty; a difficulty without an entry makes all three values 1.
    std::vector<engine::Vector3> m_DifficultyParam{{1, 1, 1}, {1, 1, 1}, {1, 1, 1}};  // HP, defence from near and from afar
    std::string m_ExplosionPath;
    FIELDS(m_Kind, m_Name, m_Pos, m_GridNumX, m_GridNumZ, m_UIOffsetY, m_DifficultyParam, m_ExplosionPath)

    int m_Difficulty = 0;  // which of the three counts
    // Call it before a StageObject is made from the record, since the constructor takes its
    // starting HP from here.
    void SetDifficulty(int difficulty) { m_Difficulty = difficulty; }
    int HP() const;
    int DefenseShort() const;
    int DefenseLong() const;
    PlayerSide GetPlayerSide() const;
    bool Covers(const GridMap::Point2& cell) const;  // counted from 1
    static bool IsPlayerBase(KIND kind) { return kind == KIND::PLAYER_BASE_A; }
    static bool IsEnemyBase(KIND kind) { return kind == KIND::ENEMY_BASE_A; }
    static bool IsBeamPort(KIND kind) {
        return kind == KIND::BEAM_PORT_A || kind == KIND::PLAYER_BEAM_PORT_A || kind == KIND::ENEMY_BEAM_PORT_A;
    }
    static bool IsBeamObj(KIND kind) { return kind == KIND::BEAM_A; }
    static bool IsAttackTargetKind(KIND kind) { return kind != KIND::BEAM_A; }
    bool IsPlayerBase() const { return IsPlayerBase(m_Kind); }
    bool IsEnemyBase() const { return IsEnemyBase(m_Kind); }
    bool IsBeamPort() const { return IsBeamPort(m_Kind); }
    bool IsBeamObj() const { return IsBeamObj(m_Kind); }
    bool IsAttackTarget(PlayerSide playerSide) const;  // Num: of any side
};

// One object in a battle. Its model may be empty, and the methods check for that; its record may
// not, because the constructor reads it at once.
class StageObject final : public engine::Object, public BattleObjectBase {
public:
    StageObject(const engine::Ref<engine::SceneObject>& obj, Shared<StageObjectParam> param, int index);

    ::PlayerSide PlayerSide() const override { return m_Param->GetPlayerSide(); }
    engine::Ref<engine::SceneObject> GetTransform() const override { return m_Model; }
    GridMap::Point2 GetGridPoint() const override { return m_Point; }
    bool IsPointInRange(const GridMap::Point2& pt) const override;
    std::string Name() const override { return m_Param->m_Name; }
    // Read from the record each time, so it follows a change of difficulty, while the current HP
    // stays until EnterField fills it again.
    int MaxHP() const override { return m_Param->HP(); }
    int CurHP() const override { return m_CurrentHP; }
    int MaxSP() const override { return 0; }
    int CurSP() const override { return 0; }
    bool IsDead() const override;  // broken, and off the field

    const Shared<StageObjectParam>& Param() const { return m_Param; }
    // From StageParam::CreateObjectList this is the place of the record in the stage's list, so
    // models that share a record share the index too. Where no records are used it counts the
    // models.
    int Index() const { return m_Index; }
    int DefenseShort() const { return m_Param->DefenseShort(); }
    int DefenseLong() const { return m_Param->DefenseLong(); }
    bool Damage(int damage);  // true when it was more than was left
    // Takes the value as it is; keeping it from going below 0 is done in Damage.
    void SetHP(int hp);
    void InitPopupUI(const engine::Ref<engine::SceneObject>& popupUIRes, const engine::Ref<engine::SceneObject>& canvas);
    void SetPopupUIVisible(bool isVisible);
    void EnterField(GridMap::Cells* grid, int attr);  // with full HP
    void ExitField(GridMap::Cells* grid);

private:
    engine::Ref<engine::SceneObject> m_Model;
    // Has to stay declared before m_CurrentHP and m_Point: members are initialised in order of
    // declaration, and both are worked out from it.
    Shared<StageObjectParam> m_Param;
    int m_CurrentHP, m_Index;
    // The first cell, counted from 0, one less than the record's m_Pos.
    GridMap::Point2 m_Point;
};
