#include "labo/parts/UILaboPerformance.h"

#include <algorithm>

#include "core/ByName.h"
#include "core/SoundMgr.h"
#include "engine/Clock.h"
#include "engine/Input.h"
#include "engine/Template.h"
#include "ui/base/Show.h"

using engine::Routine;
using engine::Vector3;

namespace OutGame {
namespace {

constexpr float FRAMES_PER_SECOND = 30, FLIGHT_FRAMES = 22;
constexpr float CHART_UNITS = 270;  // of a chart, in one of the scene
using CAT_STATE = UILaboPerformance::CAT_STATE;
constexpr ByName<CAT_STATE, float> START_FRAMES = {
    {CAT_STATE::SHINE_ICON, 0},  {CAT_STATE::SHINE_MATERIAL, 2}, {CAT_STATE::MOVE_MATERIAL, 10}, {CAT_STATE::SHINE_BASE, 18},
    {CAT_STATE::WHITE_FADE, 29}, {CAT_STATE::SHINE_FINISH, 34},  {CAT_STATE::STOP_MATERIAL, 38}, {CAT_STATE::END, 55}};

bool IsTouchEnded() {
    engine::Input::AwaitTap();
    auto& touches = engine::Input::Touches();
    return !touches.empty() && touches[0].Phase == engine::TouchPhase::Ended;
}

}  // namespace

DESCRIBE(UILaboPerformance) {
    FIELD(m_BaseEffect).Hidden();
    FIELD(m_FinishEffect).Hidden();
    FIELD(m_Fade).Hidden();
    FIELD(tmpl_EffSmall);
}

void UILaboPerformance::Init() {
    for (auto& effect : m_MaterialEffects) Show(effect, false);
    for (auto& effect : {m_BaseEffect, m_FinishEffect}) Show(effect, false);
    Show(m_Fade, false);
}
void UILaboPerformance::MakeObject(const Fusion& fusion) {
    auto base = fusion.m_Base / CHART_UNITS;
    if (m_BaseEffect) m_BaseEffect->Place().SetPosition({base.x, 0, base.z});
    if (m_FinishEffect) m_FinishEffect->Place().SetPosition(base);
    while (tmpl_EffSmall && m_MaterialEffects.size() < fusion.m_Materials.size()) {
        m_MaterialEffects.push_back(Instantiate(tmpl_EffSmall, &Owner()));
        Show(m_MaterialEffects.back(), false);
    }
    MoveMaterials(fusion, 0);
}

void UILaboPerformance::Fire(CAT_STATE step) {
    switch (step) {
        case CAT_STATE::SHINE_MATERIAL:
        case CAT_STATE::STOP_MATERIAL:
            for (auto& effect : m_MaterialEffects) Show(effect, step == CAT_STATE::SHINE_MATERIAL);
            break;
        case CAT_STATE::SHINE_BASE: Show(m_BaseEffect, true); break;
        case CAT_STATE::WHITE_FADE:
            Show(m_Fade, true);
            if (m_Fade) m_Fade->Play("in");
            break;
        case CAT_STATE::SHINE_FINISH:
            if (m_Fade) m_Fade->Play("out");
            Show(m_FinishEffect, true);
            break;
        default: break;
    }
}
void UILaboPerformance::MoveMaterials(const Fusion& fusion, float seconds) {
    auto target = m_BaseEffect ? m_BaseEffect->Place().Position() : Vector3();
    for (size_t i = 0; i < std::min(m_MaterialEffects.size(), fusion.m_Materials.size()); ++i) {
        auto from = fusion.m_Materials[i] / CHART_UNITS;
        m_MaterialEffects[i]->Place().SetPosition(Vector3::Lerp(from, target, seconds * FRAMES_PER_SECOND / FLIGHT_FRAMES));
    }
}

// One step a frame at most, also after a long one.
Routine UILaboPerformance::Play(Fusion fusion, CAT_STATE last) {
    Init();
    MakeObject(fusion);
    float seconds = 0, flightStart = START_FRAMES[CAT_STATE::MOVE_MATERIAL] / FRAMES_PER_SECOND;
    for (auto next = fusion.m_First; next <= last;) {
        co_await engine::NextFrame();
        if (fusion.m_CanSkip && IsTouchEnded()) break;
        seconds += engine::Time::DeltaTime();
        if (seconds >= START_FRAMES[next] / FRAMES_PER_SECOND) {
            Fire(next);
            next = static_cast<CAT_STATE>(Idx(next) + 1);
        }
        if (next > CAT_STATE::MOVE_MATERIAL) MoveMaterials(fusion, seconds - flightStart);
    }
}

Routine UILaboPerformance::Perform(Fusion fusion) {
    struct Ending {
        engine::Ref<UILaboPerformance> self;
        ~Ending() { Show(self, false); }
    } ending{this};
    Show(ending.self, true);
    co_await Play(std::move(fusion), CAT_STATE::END);
    Sound::SoundMgr::I()->PlaySE("kyoka_seiko1");
}

}  // namespace OutGame
