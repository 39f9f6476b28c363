#include "diorama/edit/UIDioramaEdit.h"

#include "core/ByName.h"
#include "core/CommonUtil.h"
#include "ui/base/Show.h"
#include "ui/widgets/UITextCtrl.h"

using engine::Ref;
using engine::Slider;

namespace {

using Panel = UIDioramaEdit::Panel;
struct Sliders {
    DioramaEditSlider m_First, m_Last;
};
Sliders SlidersOf(Panel panel) {
    using enum DioramaEditSlider;
    static constexpr ByName<Panel, Sliders> table = {{Panel::LIGHT, {LIGHT_R, LIGHT_INTENSITY}},
                                                     {Panel::MONOCHROME, {WEIGHT_R, BALANCE_B}},
                                                     {Panel::DOF, {DOF_DEPTH, DOF_POWER}},
                                                     {Panel::FOG, {FOG_R, FOG_END}}};
    return table[panel];
}

}  // namespace

DESCRIBE(UIDioramaStepBtn) { METHOD(OnHold).On("m_OnRepeat"); }

DESCRIBE(UIDioramaSlider) {
    FIELD(m_Number).Text("0");
    METHOD(ShowNumber).On("OnChange");
}
void UIDioramaSlider::ShowNumber() { Write(m_Number, CommonUtil::Percent(Value())); }

DESCRIBE(UIDioramaEdit) {
    FIELD(ref_BtnList)
        .Entries<DioramaEditButton>()
        .Bare()
        .With<UICommon::UIOutGameBtn>(
            {"END",           "OPTION",       "HELP",      "SAVE",          "PARTS",       "PLACED",          "POSE",        "DELETE_PART",
             "LOCK_FOCUS",    "UNLOCK_FOCUS", "TO_CAMERA", "TO_ALLOCATION", "CAMERA_LEFT", "CAMERA_RIGHT",    "SCREENSHOT",  "CAMERA_RESET",
             "ROTATE_SCREEN", "MONOCHROME",   "DOF",       "FOG",           "SAVE_ALL",    "SAVE_ALLOCATION", "SAVE_CAMERA", "SAVE_CANCEL"})
        .With<UIDioramaStepBtn>({"FOV_LEFT", "FOV_CENTER", "FOV_RIGHT", "ROT_X_LEFT", "ROT_X_CENTER", "ROT_X_RIGHT", "ROT_Y_LEFT",
                                 "ROT_Y_CENTER", "ROT_Y_RIGHT", "ROT_Z_LEFT", "ROT_Z_CENTER", "ROT_Z_RIGHT", "SCALE_LEFT", "SCALE_CENTER",
                                 "SCALE_RIGHT"});
    FIELD(ref_SliderList).Entries<DioramaEditSlider>().Each<UIDioramaSlider>();
    FIELD(m_CameraNo);
}

void UIDioramaEdit::Show(DioramaEditButton button, bool isShown) {
    if (auto obj = GetBtnObj(Idx(button))) obj->SetActive(isShown);
}

template <class F>
void UIDioramaEdit::ForEach(Panel panel, const F& f) const {
    if (panel == Panel::NONE) return;
    auto [first, last] = SlidersOf(panel);
    for (auto i = static_cast<size_t>(Idx(first)); i <= static_cast<size_t>(Idx(last)); ++i)
        f(i, ref_SliderList[i]->template Get<Slider>());
}

void UIDioramaEdit::OpenPanel(Panel panel) {
    for (int i = 0; i < Idx(Panel::NUM); ++i)
        ForEach(static_cast<Panel>(i), [&](size_t, Ref<Slider> slider) { slider->Owner().SetActive(i == Idx(panel)); });
}
void UIDioramaEdit::SetValues(Panel panel, const std::vector<float>& values) {
    auto value = values.begin();
    ForEach(panel, [&](size_t i, Ref<Slider> slider) {
        slider->Value(value == values.end() ? 0 : *value++);
        m_LastValues[i] = slider->Value();
    });
}
std::vector<float> UIDioramaEdit::Values(Panel panel) const {
    std::vector<float> values;
    ForEach(panel, [&](size_t, Ref<Slider> slider) { values.push_back(slider->Value()); });
    return values;
}
bool UIDioramaEdit::IsMoved(Panel panel) {
    bool isMoved = false;
    ForEach(panel, [&](size_t i, Ref<Slider> slider) { isMoved |= std::exchange(m_LastValues[i], slider->Value()) != slider->Value(); });
    return isMoved;
}
