// A number drawn with one sprite for each digit.
#pragma once
#include "assets/SpriteCtrl.h"
#include "engine/Graphics.h"

namespace UICommon {

class UISpriteNumber : public engine::Component {
    COMPONENT(UISpriteNumber, engine::Component)
    static constexpr int DigitMax = 7;

    engine::Routine LoadSprite(std::string path, std::string key = {});  // a sheet with the digits 0 to 9 in order
    void SetUpNum(u64 num);
    bool IsLoaded() const { return m_NumberSprite.prop_IsLoaded(); }
    void OnCreate() override;

    List<engine::Ref<engine::SceneObject>> ref_NumList;  // the last digit first

private:
    SpriteCtrl<int> m_NumberSprite;
    u64 m_Num = 0;
};

}  // namespace UICommon
