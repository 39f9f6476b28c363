// What nearly every source file needs of the engine; precompiled.
#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/Convert.h"
#include "engine/DateTime.h"
#include "engine/Describe.h"
#include "engine/Enum.h"
#include "engine/Fields.h"
#include "engine/Log.h"
#include "engine/OrderedMap.h"
#include "engine/Str.h"
#include "engine/Values.h"
