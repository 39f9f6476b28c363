// A scene change without a loading screen: the old scene goes at the end of this frame.
#pragma once
#include <string>

namespace Scenes {
void Load(const std::string& name);
}
