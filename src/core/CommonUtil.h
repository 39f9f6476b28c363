// Small functions that screens, battle, scripts and the diorama share. Missing targets are skipped.
#pragma once
#include <cstring>
#include <string>
#include <vector>

#include "engine/ByteView.h"
#include "engine/DateTime.h"
#include "engine/Graphics.h"

namespace CommonUtil {

// ---- Widgets
void SetAnimatorUnscaledUpdateMode(const engine::Ref<engine::SceneObject>& obj);  // all below it move while the game is paused
int GetDigit(int num);
int Percent(float share);  // cut to a whole number
// Digits as sprites, the ones first. Images beyond the number show 0 with fillZero, and are hidden without it.
void SetNumberSprites(int num, const std::vector<engine::Ref<engine::Image>>& targetImages,
                      const std::vector<std::shared_ptr<engine::Sprite>>& srcSprites, bool fillZero, bool alwaysActivate);

// ---- Movement
ENUM(SimpleEase, LINEAR = 0, OUT, IN, IN_OUT, NUM)
float GetSimpleEaseRate(SimpleEase mode, float rate);
inline float GetSimpleEaseRate(SimpleEase mode, float numerator, float denominator) {
    return GetSimpleEaseRate(mode, numerator / denominator);
}

engine::Color MixColor(const engine::Color& from, const engine::Color& to, float rate);  // a part of `to` below 0: as it was

// ---- Scenes
bool IsSceneExistInBuildSettings(const std::string& targetPath);
// First to landscape, then (a frame later at least) free to turn between its two sides.
void ResetScreenOrientation1();
void ResetScreenOrientation2();

// ---- Texts and dates
DateTime Truncate(const DateTime& dateTime, TimeSpan timeSpan);
std::string ReplaceLineBreak(const std::string& text, bool lineBreak);                             // "[LF]" to a line break, or to nothing
char16_t ValidateInputSurrogatePairs(const std::string& text, int charIndex, char16_t addedChar);  // 0 refuses half a character
bool IsNullOrWhiteSpace(const Text& value);
bool CheckNgWord(const Text& str);  // true: refused, since it holds markup
std::string NumberToAlphabet(int num, bool isUpper);

template <class T>
T Dequeue(std::vector<T>& list) {
    T first = std::move(list.at(0));
    list.erase(list.begin());
    return first;
}

// ---- Binary records of plain little-endian fields. One that does not lie wholly in the data reads as all 0.
template <class T>
T ParseStruct(engine::ByteView data, int ofs) {
    static_assert(std::is_trivially_copyable_v<T>);
    T record{};
    auto bytes = data.Chars();
    if (ofs >= 0 && static_cast<size_t>(ofs) <= bytes.size() && bytes.size() - static_cast<size_t>(ofs) >= sizeof(T))
        std::memcpy(&record, bytes.data() + ofs, sizeof(T));
    return record;
}

}  // namespace CommonUtil
