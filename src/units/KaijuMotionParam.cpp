#include "units/KaijuMotionParam.h"

DESCRIBE(KaijuMotionParam) {
    FIELD(m_BaseSpeed);
    FIELD(m_GroundingParam);
}
