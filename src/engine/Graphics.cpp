#include "engine/Graphics.h"

#include "engine/Assets.h"
#include "engine/TextUtil.h"

namespace engine {

DESCRIBE(Graphic) {
    FIELD(Color);
    FIELD(Alpha);
    FIELD(TakesTouches);
    FIELD(Material);
}
DESCRIBE(Image) {
    FIELD(Sprite);
    FIELD(FillAmount);
}
DESCRIBE(RawImage) { FIELD(Texture); }
DESCRIBE(TouchArea) {
    FIELD(Everywhere);
    FIELD(Covers).None();
}
DESCRIBE(Label) {
    FIELD(Text);
    FIELD(FontSize);
    FIELD(Alignment);
}
DESCRIBE(Title) {}
DESCRIBE(Captioned) { FIELD(Caption).None(); }
DESCRIBE(TextModifier) { d.Needs<Label>(); }

const std::shared_ptr<Material>& Graphic::DefaultMaterial() {
    static const auto material = std::make_shared<engine::Material>();
    return material;
}

Material& Graphic::OwnMaterial() { return engine::Material::Own(Material, *this); }

// ---- Catchers of touches -------------------------------------------------------------------

static std::vector<TouchArea*> s_Shown;

const std::vector<TouchArea*>& TouchArea::Shown() { return s_Shown; }
void TouchArea::OnEnable() { s_Shown.push_back(this); }
void TouchArea::OnDisable() { std::erase(s_Shown, this); }

// ---- Texts ---------------------------------------------------------------------------------

// A wide character is as wide as the font size, any other half of it.
float Label::PreferredHeight() const {
    constexpr float LineHeight = 1.2f;
    float size = static_cast<float>(FontSize), width = Place().Size().x, used = 0;
    std::string plain = StripMarkup(Text);
    int lines = 1;
    for (char32_t c : CodePoints(plain)) {
        float w = static_cast<float>(DisplayWidth(c)) * size / 2;
        bool breaks = c == '\n' || (used > 0 && used + w > width);
        if (breaks) ++lines;
        used = breaks ? 0 : used;
        if (c != '\n') used += w;
    }
    return static_cast<float>(lines) * size * LineHeight;
}

std::string Label::ShownText() const { return m_ShownUnits < 0 ? Text : Utf16Part(Text, 0, static_cast<size_t>(m_ShownUnits)); }

void Captioned::OnEnable() {
    if (Caption) Caption->SetActive(true);
}
void Captioned::OnDisable() {
    if (Caption) Caption->SetActive(false);
}

// ---- Text modifiers ------------------------------------------------------------------------

void TextModifier::OnEnable() {
    if (auto label = Get<Label>()) label->MarkDirty();
}
void TextModifier::OnDisable() {
    if (auto label = Get<Label>()) label->m_ShownUnits = -1;
}
void TextModifier::OnRebuild() {
    auto label = Get<Label>();
    if (!label || !label->IsActiveAndEnabled() || (!label->m_Dirty && label->Text == m_Seen)) return;
    label->m_Dirty = false;
    m_Seen = label->Text;
    int units = static_cast<int>(Utf16Length(m_Seen));
    int kept = ModifyVertices(units * VerticesPerUnit) / VerticesPerUnit;
    label->m_ShownUnits = kept < units ? std::max(kept, 0) : -1;
}

}  // namespace engine
