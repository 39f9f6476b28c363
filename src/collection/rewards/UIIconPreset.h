// Makers of icons: each holds a template for every kind of icon.
//
//     auto icon = ref_IconPreset->Make(rewardDetail, attachPos->Get(), -1);  // shows the reward and its count
#pragma once
#include <array>

#include "collection/CellStatus.h"
#include "masterdata/enums/Rarity.h"
#include "masterdata/enums/RewardType.h"
#include "ui/widgets/UITextCtrl.h"

namespace OutGameDef {
enum class DEFAULT_ICON_TYPE : int;
}
namespace UICommon {

struct IPresetBaseData;

class UIIconPresetDefault : public engine::Component {
    COMPONENT(UIIconPresetDefault, engine::Component)
    using Object = engine::Ref<engine::SceneObject>;
    Object Make(OutGameDef::DEFAULT_ICON_TYPE type, const Object& parent) const;

    std::array<Object, 3> m_IconPrefab;  // by DEFAULT_ICON_TYPE
};

// Icons of rewards as list cells.
class UIIconPresetReward : public engine::Component {
    COMPONENT(UIIconPresetReward, engine::Component)
    using Object = engine::Ref<engine::SceneObject>;
    struct IconPresetData {
        ::RewardType m_RewardType = ::RewardType::None;
        u64 m_VariableId = 0;                // in the master data
        ::Rarity m_Rarity = ::Rarity::None;  // of a kaiju; None: as the master data has it
        u32 m_Level = 0;
        u64 m_Value = 0;  // how many
        bool m_AnimOff = false;
        UITextCtrl::TEXT_COLOR m_Color = UITextCtrl::TEXT_COLOR::DEFAULT;  // of the count on a small icon
        bool m_IsBlackOut = false;
        OutGame::CellCountType m_CountType = OutGame::CellCountType::ACQUISITION;
        bool m_IsValueVidible = true;
        bool m_IsRectRayCastEnabled = true;  // takes touches
        int m_StencilIndex = -1;             // of the mask that it is drawn through
    };

    Object Make(RewardType type, const Object& parent) const;  // as the template has it
    // The reward with its count. Unfilled when the master data lacks it.
    Object Make(const IconPresetData& iconPresetData, const Object& parent) const;
    Object Make(const IPresetBaseData* presetBaseData, const Object& parent, int stencilIndex) const;

    std::array<Object, 10> m_IconPrefab;  // by RewardType, from Currency on
};

// ... as small icons, which can also show the box that they come in.
class UIIconPresetRewardSmall : public UIIconPresetReward {
    COMPONENT(UIIconPresetRewardSmall, UIIconPresetReward)
};

}  // namespace UICommon
