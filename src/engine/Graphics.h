// What a canvas shows. Nothing is drawn: what the game sets is kept for the game and the terminal to read.
#pragma once
#include <memory>
#include <string>

#include "engine/Describe.h"
#include "engine/Math.h"

namespace engine {

class Material;
class Sprite;
class Texture;

class Graphic : public Component {
    COMPONENT(Graphic, Component)

    engine::Color Color{1, 1, 1, 1};
    float Alpha = 1;           // on top of the colour's own; 0 hides it without hiding its object
    bool TakesTouches = true;  // off: a touch goes through to what lies below
    std::shared_ptr<engine::Material> Material = DefaultMaterial();

    static const std::shared_ptr<engine::Material>& DefaultMaterial();  // shared by all
    engine::Material& OwnMaterial();                                    // to be changed: others share what Material holds
};

class Image : public Graphic {
    COMPONENT(Image, Graphic)
    std::shared_ptr<engine::Sprite> Sprite;
    float FillAmount = 1;
};

class RawImage : public Graphic {
    COMPONENT(RawImage, Graphic)
    std::shared_ptr<engine::Texture> Texture;
};

// Invisible; only catches touches. Nothing else covers a widget: see Canvas.h.
class TouchArea : public Graphic {
    COMPONENT(TouchArea, Graphic)
    bool Everywhere = false;               // covers the screen: all that is drawn before it
    std::vector<Ref<SceneObject>> Covers;  // covers these parts, wherever it lies

    void OnEnable() override;
    void OnDisable() override;
    static const std::vector<TouchArea*>& Shown();
};

ENUM(TextAnchor, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight);

class Label : public Graphic {
    COMPONENT(Label, Graphic)
    Label() { TakesTouches = false; }

    std::string Text;
    int FontSize = 24;
    TextAnchor Alignment = TextAnchor::MiddleCenter;

    float PreferredHeight() const;        // of the text, broken at the current width
    std::string ShownText() const;        // what a text modifier leaves of it
    void MarkDirty() { m_Dirty = true; }  // text modifiers run at the end of this frame, even if the text is the same

private:
    friend class TextModifier;
    bool m_Dirty = false;
    int m_ShownUnits = -1;  // -1: all
};

// On a text that says where the player is: of a screen or a window.
class Title : public Component {
    COMPONENT(Title, Component)
};

// On a part with a text in front of it, which is shown exactly while the part is.
class Captioned : public Component {
    COMPONENT(Captioned, Component)
    Ref<SceneObject> Caption;
    void OnEnable() override;
    void OnDisable() override;
};

// Cuts the text of the label on its own object, as a typewriter does. Runs once a frame, after the late hooks, when
// the label was marked, has a new text or was shown again.
class TextModifier : public Component {
    COMPONENT(TextModifier, Component)
    static constexpr int VerticesPerUnit = 6;

    // Gets the number of vertices, six for each UTF-16 unit, tags and blanks included; answers how many stay.
    virtual int ModifyVertices(int count) = 0;

    void OnEnable() override;
    void OnRebuild() override;
    void OnDisable() override;  // the label shows its whole text again

private:
    std::string m_Seen;
};

}  // namespace engine
