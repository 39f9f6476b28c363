#include "battle/ui/UIDamage.h"

#include "engine/AltText.h"
#include "engine/Resources.h"
#include "engine/Template.h"

using engine::SceneObject;

namespace UIBattle {

DESCRIBE(UIDamage) {
    FIELD(m_MsgObj).Hidden();
    FIELD(m_CriticalObj).Hidden();
    FIELD(m_MsgText).On("m_MsgObj");
}
DESCRIBE(UIDamageGroupCtrl) {}

namespace {

constexpr int MaxDamage = 99999;

engine::Ref<SceneObject> Make(const std::string& path, SceneObject& parent) {
    auto asset = engine::Resources::Load<engine::ObjectTemplate>(path);
    return asset ? engine::Instantiate(asset->Root, &parent) : engine::Ref<SceneObject>();
}

}  // namespace

void UIDamage::Play(int damage, DamageType type, bool critical) {
    if (damage < 0 || damage > MaxDamage) return Log::Error("ダメージ値が範囲外です。[", damage, "]");
    Stop();
    std::string digits = Str(damage);
    m_DamageObj = Make("UI/Battle/Damage/pfb_ui_Damage_0" + Str(digits.size()), Owner());
    if (!m_DamageObj) return;
    auto add = [&](const engine::Ref<SceneObject>& part) {
        if (part) engine::Instantiate(part, m_DamageObj.Get())->SetActive(true);
    };
    if (type != DamageType::DAMAGE) {
        if (m_MsgText) m_MsgText->Text = type == DamageType::DEFENSE ? "ガード" : "回避";
        add(m_MsgObj);
    }
    if (critical) add(m_CriticalObj);
    engine::AltText::Set(*m_DamageObj, digits);
    m_DamageObj->Place().SetLocalPosition(m_OffsetPos);
    m_DamageObj->Place().SetLocalScale(m_DamageObj->Place().LocalScale() * m_Scale);
    if (auto animator = m_DamageObj->Get<engine::Animator>()) {
        m_UIAnimatorCtrl.emplace(animator, 0);
        m_UIAnimatorCtrl->Play("action");
    } else {
        Log::Error("Not Found Animator");
    }
    // One image for each place, named by what it counts.
    auto& sprites = engine::Resources::All().Get("UI/Battle/Damage/Materials/img_ui_Damage_00");
    auto holder = m_DamageObj->Children().empty() ? nullptr : m_DamageObj->Children().front();
    std::string place = "num_00001";
    for (size_t i = 0; holder && i < digits.size(); ++i) {
        if (i > 0) std::swap(place[place.size() - i], place[place.size() - i - 1]);
        auto image = holder->FindChild(place) ? holder->FindChild(place)->Get<engine::Image>() : nullptr;
        auto digit = static_cast<size_t>(digits[digits.size() - 1 - i] - '0');
        if (image && digit < sprites.size()) image->Sprite = std::dynamic_pointer_cast<engine::Sprite>(sprites[digit]);
    }
}
void UIDamage::Stop() {
    m_UIAnimatorCtrl.reset();
    if (m_DamageObj) m_DamageObj->DestroyNow();
}

void UIDamageGroupCtrl::DispStart(int damage, UIDamage::DamageType type, bool critical) {
    auto object = Make("UI/Battle/Damage/pfb_ui_Damage", Owner());
    auto number = object ? object->Get<UIDamage>() : nullptr;
    if (!number) return;
    number->SetScale(m_Scale);
    number->SetOffsetPos(m_OffSetPos.x, m_OffSetPos.y, m_OffSetPos.z);
    number->Play(damage, type, critical);
    m_DamageList.push_back(number);
}
void UIDamageGroupCtrl::OnFrame() {
    std::erase_if(m_DamageList, [](auto& number) {
        if (!number) return true;
        if (!number->IsEnd()) return false;
        number->Owner().DestroyNow();
        return true;
    });
}

}  // namespace UIBattle
