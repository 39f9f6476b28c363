#include "diorama/rules/Picking.h"

#include <utility>

namespace Diorama {

void TapMemory::Forget() { m_LastFocusIndex = -1; }
void TapMemory::Pass(float seconds) {
    m_LastFocusTime += seconds;
    if (m_LastFocusTime <= 1) return;
    m_LastFocusTime = 0;
    Forget();
}

int TapMemory::PickHit(const std::vector<const void*>& hits) {
    if (hits.empty()) {
        Forget();
        return -1;
    }
    int last = static_cast<int>(hits.size()) - 1;
    bool isElsewhere = std::exchange(m_LastFocusTop, hits.front()) != hits.front();
    bool isFirst = isElsewhere || m_LastFocusTime == 0 || m_LastFocusIndex < 0 || m_LastFocusIndex == last;
    int index = isFirst ? 0 : m_LastFocusIndex + 1;
    if (index > last) {
        Forget();
        return -1;
    }
    m_LastFocusIndex = last == 0 ? -1 : index;
    m_LastFocusTime = 0;
    return index;
}

}  // namespace Diorama
