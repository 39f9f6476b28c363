#include "core/CommonUtil.h"

#include <cmath>

#include "engine/AltText.h"
#include "engine/Animator.h"
#include "engine/Device.h"
#include "engine/Resources.h"
#include "engine/TextUtil.h"

using engine::Device;
using engine::Image;
using engine::Ref;
using engine::SceneObject;
using engine::ScreenOrientation;

namespace CommonUtil {

// ---- Widgets ---------------------------------------------------------------------------------

void SetAnimatorUnscaledUpdateMode(const Ref<SceneObject>& obj) {
    if (!obj) return;
    for (auto& animator : obj->GetAllBelow<engine::Animator>(true)) animator->UnscaledTime = true;
}

// The fraction is what a float may lack: 0.53f is a little less.
int Percent(float share) { return ToInt(share * 100 + 0.001f); }
int GetDigit(int num) {
    int digits = 1;
    while (num /= 10) ++digits;
    return digits;
}
void SetNumberSprites(int num, const std::vector<Ref<Image>>& targetImages, const std::vector<std::shared_ptr<engine::Sprite>>& srcSprites,
                      bool fillZero, bool alwaysActivate) {
    if (srcSprites.size() != 10) return;
    if (!targetImages.empty() && targetImages[0]) engine::AltText::Set(targetImages[0]->Owner(), std::to_string(num));
    int digits = GetDigit(num);
    for (int i = 0; i < static_cast<int>(targetImages.size()); ++i, num /= 10) {
        auto& image = targetImages[static_cast<size_t>(i)];
        if (!image) continue;
        if (i >= digits && !fillZero) {
            image->Owner().SetActive(false);
            continue;
        }
        image->Sprite = srcSprites[static_cast<size_t>(std::abs(num % 10))];
        if (alwaysActivate) image->Owner().SetActive(true);
    }
}

// ---- Movement --------------------------------------------------------------------------------

float GetSimpleEaseRate(SimpleEase mode, float rate) {
    constexpr float HalfPi = 1.5707964f, Pi = 3.1415927f, ThreeHalfPi = 4.712389f;
    switch (mode) {
        case SimpleEase::OUT: return std::sin(rate * HalfPi);
        case SimpleEase::IN: return std::sin(rate * HalfPi + ThreeHalfPi) + 1;
        case SimpleEase::IN_OUT: return (std::sin(rate * Pi + ThreeHalfPi) + 1) * 0.5f;
        default: return rate;
    }
}

// ---- Scenes ----------------------------------------------------------------------------------

engine::Color MixColor(const engine::Color& from, const engine::Color& to, float rate) {
    auto part = [rate](float a, float b) { return b < 0 ? a : a + rate * (b - a); };
    return {part(from.r, to.r), part(from.g, to.g), part(from.b, to.b), part(from.a, to.a)};
}

bool IsSceneExistInBuildSettings(const std::string& targetPath) {
    for (auto& scene : engine::Resources::All().Scenes())
        if (engine::ToLower(scene) == engine::ToLower(targetPath)) return true;
    return false;
}

void ResetScreenOrientation1() {
    auto now = Device::Orientation();
    bool isLandscape = now == ScreenOrientation::LandscapeLeft || now == ScreenOrientation::LandscapeRight;
    Device::Orientation(isLandscape ? ScreenOrientation::AutoRotation : ScreenOrientation::LandscapeLeft);
    Device::AutorotateToLandscapeLeft(true);
    Device::AutorotateToLandscapeRight(true);
    Device::AutorotateToPortrait(false);
    Device::AutorotateToPortraitUpsideDown(false);
}
void ResetScreenOrientation2() { Device::Orientation(ScreenOrientation::AutoRotation); }

// ---- Texts and dates -------------------------------------------------------------------------

DateTime Truncate(const DateTime& dateTime, TimeSpan timeSpan) {
    return timeSpan.Ticks() == 0 ? dateTime : DateTime(dateTime.Ticks() - dateTime.Ticks() % timeSpan.Ticks(), dateTime.Kind());
}
std::string ReplaceLineBreak(const std::string& text, bool lineBreak) { return engine::ReplaceAll(text, "[LF]", lineBreak ? "\n" : ""); }
char16_t ValidateInputSurrogatePairs(const std::string&, int, char16_t addedChar) {
    return addedChar >= 0xD800 && addedChar <= 0xDFFF ? u'\0' : addedChar;
}
bool IsNullOrWhiteSpace(const Text& value) { return engine::IsBlank(value); }
bool CheckNgWord(const Text& str) {
    if (str.IsNone()) return true;
    for (const char* tag : {"<size=", "<color=", "<b>", "<i>", "</size>", "</color>", "</b>", "</i>"})
        if (engine::Contains(str, tag)) return true;
    return false;
}
std::string NumberToAlphabet(int num, bool isUpper) {
    return num >= 1 && num <= 26 ? std::string(1, static_cast<char>((isUpper ? 'A' : 'a') + num - 1)) : std::string();
}

}  // namespace CommonUtil
