// The place of one icon in a cell or a window: a new icon replaces the old one.
//
//     if (!m_Icon.Put(ref_IconPreset->Make(&reward, m_IconPos, -1), reward.RewardType())) return;
#pragma once
#include "engine/SceneObject.h"
#include "masterdata/enums/RewardType.h"

namespace UICommon {

class RewardSlot {
public:
    bool Put(const engine::Ref<engine::SceneObject>& icon, RewardType type) {  // false, and logged: none could be made
        Clear();
        m_Icon = icon;
        if (!icon) Log::Error("アイコン作成に失敗:", type);
        return bool(icon);
    }
    void Clear() {
        if (m_Icon) m_Icon->DestroyNow();
    }
    const engine::Ref<engine::SceneObject>& Icon() const { return m_Icon; }

private:
    engine::Ref<engine::SceneObject> m_Icon;
};

}  // namespace UICommon
