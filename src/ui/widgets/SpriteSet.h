// Sprites by the value of an enumeration, from one sheet or from files of their own. Loaded when the first is asked for.
//
//     SpriteSet<ItemFrameColor> m_Frames{"UI/Common/Item/Materials/img_ui_Item_Egg_flame", {"img_ui_Item_Egg_flame_00", ...}};
#pragma once
#include "assets/SpriteCtrl.h"

namespace UICommon {

template <class T>
class SpriteSet {
public:
    using Names = std::vector<const char*>;  // from the value 0 on; an empty one has no sprite
    explicit SpriteSet(Names paths) : m_Names(std::move(paths)) {}
    SpriteSet(const char* sheet, Names names) : m_Sheet(sheet), m_Names(std::move(names)) {}
    SpriteSet(const char* sheet, int count) : m_Sheet(sheet), m_Count(count) {}  // in the order of the sheet

    std::shared_ptr<engine::Sprite> Get(T kind) {
        if (!m_Sprites.prop_IsDone()) Load();
        return m_Sprites.GetSprite(kind);
    }

private:
    void Load() {
        if (m_Sheet) m_Sprites.AllLoadSprite(m_Sheet, "");
        for (int i = 0; i < m_Count; ++i) m_Sprites.AddDictionary(static_cast<T>(i), i);
        for (size_t i = 0; i < m_Names.size(); ++i) {
            if (!*m_Names[i]) continue;
            if (m_Sheet) m_Sprites.AddDictionary(static_cast<T>(i), m_Names[i], true);
            else m_Sprites.LoadSprite(static_cast<T>(i), m_Names[i]);
        }
    }
    const char* m_Sheet = nullptr;
    Names m_Names;
    int m_Count = 0;
    SpriteCtrl<T> m_Sprites;
};

}  // namespace UICommon
