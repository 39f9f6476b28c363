// Which part a tap means where several lie behind one another: taps in a row go through them, nearest first.
#pragma once
#include <vector>

namespace Diorama {

class TapMemory {
public:
    int PickHit(const std::vector<const void*>& hits);  // what the tap's ray met, nearest first; -1: nothing is meant
    void Pass(float seconds);                           // in each frame without a tap; a row ends after a second
    void Forget();

private:
    const void* m_LastFocusTop = nullptr;
    int m_LastFocusIndex = -1;
    float m_LastFocusTime = 0;
};

}  // namespace Diorama
