// Plays named states. What counts is which state is current and how far it is, since screens wait for ends; only
// states with keys move their object. Play takes effect at the next evaluation (after the routines of the frame):
// until then a run that has ended reads above 1, so that nobody takes the old end for the new one.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/Assets.h"
#include "engine/Describe.h"

namespace engine {

class Animator : public Component {
    COMPONENT(Animator, Component)

    struct StateInfo {
        int hash = 0;  // of the state's full path, "Base Layer.in"
        float normalizedTime = 0;
        float length = 0;
        bool loop = false;
        std::string name, clip;
        bool IsName(std::string_view n) const { return n == name; }
    };

    std::shared_ptr<AnimatorController> Controller;  // a state that it lacks lasts a short default time and ends
    float Speed = 1;
    bool UnscaledTime = false;

    static constexpr int AnyLayer = -1;  // the first that has the state
    void Play(std::string_view state, int layer = AnyLayer, float normalizedTime = 0);
    void Play(int hash, int layer = AnyLayer, float normalizedTime = 0);  // an unknown hash changes nothing
    void SetTrigger(std::string_view name);                               // plays the state of that name
    void Advance(float seconds);                                          // evaluates at once
    StateInfo CurrentState(int layer = 0) const;
    std::string PlayedName(int layer = 0) const;  // what was last asked for
    int LayerCount() const;
    int LayerIndex(std::string_view name) const;  // -1 for one that its content lacks
    static int Hash(std::string_view layerName, std::string_view state);

    void OnAnimate() override;
    void OnDisable() override;  // hiding loses the state: it comes back in the default one

private:
    struct Layer {
        AnimatorController::State state;
        double time = 0;   // in passes of the state
        std::string next;  // asked for, not yet current
        float nextStart = 0;
        bool hasNext = false;
    };
    Layer& At(int layer);
    int LayerOf(std::string_view state) const;
    AnimatorController::State Find(std::string_view name, int layer) const;
    std::string LayerName(int layer) const;
    void Pose(const Layer& l);
    std::vector<Layer> m_Layers;
    std::shared_ptr<AnimatorController> m_LayersOf;  // another controller begins in its own default states
};

}  // namespace engine
