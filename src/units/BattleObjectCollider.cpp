#include "units/BattleObjectCollider.h"

#include "engine/Scene3D.h"

DESCRIBE(BattleObjectCollider) {}

void BattleObjectCollider::Init(const engine::Ref<BattleObjectBase>& obj, TYPE type, int gridSizeX, int gridSizeY) {
    constexpr float CellSize = 1.2750001f, Height = 1.2f;  // a little less than a cell
    m_Target = obj;
    m_Type = type;
    auto box = Get<engine::BoxCollider>();
    if (!box) box = Owner().Add<engine::BoxCollider>();
    box->Size = {static_cast<float>(gridSizeX) * CellSize, Height, static_cast<float>(gridSizeY) * CellSize};
    box->Center = {0, Height / 2 - Place().Position().y, 0};
}
