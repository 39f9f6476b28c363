#include "engine/AltText.h"

#include "engine/Describe.h"

namespace engine {

DESCRIBE(AltText) {
    FIELD(Text);
    FIELD(Listed);
    FIELD(FirstNumber);
    FIELD(KeepsPlace);
    FIELD(IsBelowLists);
    FIELD(LookOf).None();
    FIELD(IsPrice);
}

}  // namespace engine
