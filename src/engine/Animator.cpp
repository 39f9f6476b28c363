#include "engine/Animator.h"

#include <unordered_map>

#include "engine/Clock.h"

namespace engine {
namespace {

constexpr char DefaultState[] = "default";

std::unordered_map<int, std::string>& KnownHashes() {
    static std::unordered_map<int, std::string> names;
    return names;
}

}  // namespace

DESCRIBE(Animator) {
    FIELD(Controller);
    FIELD(Speed);
    FIELD(UnscaledTime);
}

int Animator::Hash(std::string_view layerName, std::string_view state) {
    unsigned h = 2166136261u;
    for (std::string_view part : {layerName, std::string_view("."), state})
        for (char c : part) h = (h ^ static_cast<unsigned char>(c)) * 16777619u;
    int hash = static_cast<int>(h);
    KnownHashes().emplace(hash, std::string(state));
    return hash;
}

std::string Animator::LayerName(int layer) const {
    if (Controller && layer >= 0 && layer < static_cast<int>(Controller->Layers.size())) return Controller->Layers[static_cast<size_t>(layer)];
    return layer == 0 ? "Base Layer" : Str("Layer ", layer);
}
int Animator::LayerCount() const { return Controller ? static_cast<int>(Controller->Layers.size()) : 1; }
int Animator::LayerIndex(std::string_view name) const {
    for (int i = 0; i < LayerCount(); ++i)
        if (LayerName(i) == name) return i;
    return -1;
}

AnimatorController::State Animator::Find(std::string_view name, int layer) const {
    if (Controller)
        for (auto& s : Controller->States)
            if (s.name == name && s.layer == layer) return s;
    AnimatorController::State unknown{std::string(name)};
    unknown.layer = layer;
    unknown.loop = name == "loop" || name == DefaultState;
    return unknown;
}

Animator::Layer& Animator::At(int layer) {
    auto index = static_cast<size_t>(std::clamp(layer, 0, 63));
    while (m_Layers.size() <= index) {
        Layer l;
        int number = static_cast<int>(m_Layers.size());
        l.state = Find(DefaultState, number);
        if (Controller)
            for (auto& s : Controller->States)
                if (s.layer == number) {
                    l.state = s;
                    break;
                }
        m_Layers.push_back(std::move(l));
    }
    return m_Layers[index];
}

void Animator::Play(std::string_view state, int layer, float normalizedTime) {
    if (!IsActiveAndEnabled()) return;
    Layer& l = At(layer);
    l.next = state;
    l.nextStart = normalizedTime;
    l.hasNext = true;
}
void Animator::Play(int hash, int layer, float normalizedTime) {
    auto it = KnownHashes().find(hash);
    if (it != KnownHashes().end()) Play(it->second, layer, normalizedTime);
}
void Animator::SetTrigger(std::string_view name) { Play(name); }

Animator::StateInfo Animator::CurrentState(int layer) const {
    Layer& l = const_cast<Animator*>(this)->At(layer);
    float time = static_cast<float>(l.time);
    if (l.hasNext && time >= 1) time = std::max(time, std::nextafter(1.0f, 2.0f));
    return {Hash(LayerName(layer), l.state.name), time, l.state.length, l.state.loop, l.state.name};
}
std::string Animator::PlayedName(int layer) const {
    Layer& l = const_cast<Animator*>(this)->At(layer);
    return l.hasNext ? l.next : l.state.name;
}

void Animator::OnAnimate() {
    if (m_Layers.empty()) At(LayerCount() - 1);  // the default states run although nobody has asked yet
    Advance(UnscaledTime ? Time::UnscaledDeltaTime() : Time::DeltaTime());
}

void Animator::Advance(float seconds) {
    for (size_t i = 0; i < m_Layers.size(); ++i) {
        Layer& l = m_Layers[i];
        if (l.hasNext) {  // the evaluation that switches reports the start time itself
            l.state = Find(l.next, static_cast<int>(i));
            l.time = static_cast<double>(l.nextStart);
            l.hasNext = false;
            continue;
        }
        l.time += static_cast<double>(seconds * Speed) / static_cast<double>(std::max(l.state.length, 0.001f));
        if (!l.state.loop) l.time = std::min(l.time, 1.0);
    }
}

void Animator::OnDisable() { m_Layers.clear(); }

}  // namespace engine
