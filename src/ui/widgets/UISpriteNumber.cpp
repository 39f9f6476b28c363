#include "ui/widgets/UISpriteNumber.h"

#include "engine/AltText.h"
#include "ui/base/Show.h"

namespace UICommon {

DESCRIBE(UISpriteNumber) { FIELD(ref_NumList).Count(DigitMax).Each<engine::Image>(); }

void UISpriteNumber::OnCreate() {
    for (auto& slot : ref_NumList) Show(slot, false);
}

engine::Routine UISpriteNumber::LoadSprite(std::string path, std::string key) {
    if (key.empty()) co_await m_NumberSprite.LoadAsyncAllSprite(path);
    else co_await m_NumberSprite.LoadAsyncAllSprite(path, key);
    for (int digit = 0; digit < 10; ++digit) m_NumberSprite.AddDictionary(digit, digit);
}

void UISpriteNumber::SetUpNum(u64 num) {
    m_Num = num;
    std::string digits = std::to_string(num);
    if (digits.size() > DigitMax) return Log::Error("桁数異常です。[ダメージ:", num, "][桁:", digits.size(), "]");
    if (!ref_NumList.empty() && ref_NumList[0]) engine::AltText::Set(*ref_NumList[0], digits);
    for (size_t k = 0; k < ref_NumList.size(); ++k) {
        auto& slot = ref_NumList[k];
        if (!slot) continue;
        slot->SetActive(k < digits.size());
        if (k >= digits.size()) continue;
        auto image = slot->Get<engine::Image>();
        auto sprite = m_NumberSprite.GetSprite(digits[digits.size() - 1 - k] - '0');
        if (image && sprite) image->Sprite = sprite;
    }
}

}  // namespace UICommon
