// Whatever stands on the battle grid and can be selected or aimed at: a unit or a stage object.
#pragma once
#include <memory>
#include <string>

#include "engine/Object.h"
#include "engine/Values.h"
#include "masterdata/enums/PlayerSide.h"
#include "units/Point2.h"

class KaijuModel;
template <class T>
class SimpleComponent;
namespace engine {
class SceneObject;
}
namespace UIBattle {
class UIBattleObjectPopup;
}

class BattleObjectBase {
public:
    virtual ~BattleObjectBase() = default;
    virtual ::PlayerSide PlayerSide() const = 0;
    virtual engine::Ref<KaijuModel> GetKaijuModel() const { return {}; }  // none when it is no unit
    virtual engine::Ref<engine::SceneObject> GetTransform() const = 0;    // its model, or none
    virtual GridMap::Point2 GetGridPoint() const = 0;                     // of several cells the first
    virtual bool IsPointInRange(const GridMap::Point2& pt) const = 0;
    virtual std::string Name() const = 0;
    virtual int MaxHP() const = 0;
    virtual int CurHP() const = 0;
    virtual int MaxSP() const = 0;
    virtual int CurSP() const = 0;
    virtual bool IsDead() const = 0;
    Prop<int> UIStatusIndex;  // its place on its side's panel
    const std::shared_ptr<SimpleComponent<UIBattle::UIBattleObjectPopup>>& PopupUI() const { return m_PopupUI; }

protected:
    BattleObjectBase();  // with an empty popup
    std::shared_ptr<SimpleComponent<UIBattle::UIBattleObjectPopup>> m_PopupUI;
};
