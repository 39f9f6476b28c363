// Small components that move or tint parts of a model.
#pragma once
#include <map>

#include "engine/Scene3D.h"

namespace ModelSetup {

// Moves the texture of materials: steadily, or from tile to tile.
class UVAnimSimple : public engine::Component {
    COMPONENT(UVAnimSimple, engine::Component)
    MEMBER_ENUM(Type, Scroll = 0, Tile)
    struct Param {
        std::shared_ptr<engine::Material> m_Material;  // its name says which of the model's is meant
        Type m_Type = Type::Scroll;
        engine::Vector2 m_Speed;  // Scroll: textures a second
        float m_FPS = 0;          // Tile: tiles a second, across and down
        s32 m_NumU = 0, m_NumV = 0;
        FIELDS(m_Material, m_Type, m_Speed, m_FPS, m_NumU, m_NumV)

        std::shared_ptr<engine::Material> m_Target;
        engine::Vector2 m_Offset;
    };

    void Reset();
    void SetIndex(int paramNo, int index);  // below 0: all; tile 0 is the left one of the lowest row
    std::shared_ptr<engine::Material> FindMaterial(const std::string& matName) const;
    void OnStart() override;
    void OnFrame() override;

    std::vector<Param> m_Param;

private:
    std::string WhatIsWrong(Param& param) const;
    static void SetOffset(Param& param, const engine::Vector2& offset);
    static void ShowTile(Param& param, int index);
    bool m_IsValid = false;
    float m_ElapsedTime = 0;
};

// Turns bones steadily.
class BoneModifier : public engine::Component {
    COMPONENT(BoneModifier, engine::Component)
    struct Param {
        engine::Ref<engine::SceneObject> m_Node;
        engine::Vector3 m_RotSpeed;  // degrees a second
        FIELDS(m_Node, m_RotSpeed)
    };
    std::vector<Param> m_Param;
    void OnLateFrame() override;
};

// Tints a stage's model with all below it that has no tint of its own.
class StageModelColor : public engine::Component {
    COMPONENT(StageModelColor, engine::Component)
    MEMBER_ENUM(MODE, Ignore = 0, Direct, Multiply, Add, Num)
    void UpdateColor();
    void OnCreate() override;
    MODE m_Mode = MODE::Direct;
    std::string m_ColorTag = "_Color";
    engine::Color m_Color{0.5f, 0.5f, 0.5f, 1};

private:
    std::vector<std::pair<std::shared_ptr<engine::Material>, engine::Color>> m_Targets;  // with their own colours
};

// What the diorama plays to give a model its pose.
class DioramaDefaultAnim : public engine::Component {
    COMPONENT(DioramaDefaultAnim, engine::Component)
    std::shared_ptr<engine::AnimatorController> m_Anim;
};

}  // namespace ModelSetup
