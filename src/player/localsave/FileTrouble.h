// What the player reads when one of his files could not be used: which one, and why. Ask right after what has failed.
#pragma once
#include <string>

#include "engine/DateTime.h"

namespace FileTrouble {

std::string NotOpened(const std::string& path);
std::string NotWritten(const std::string& path);
std::string SetAside(const std::string& newPath);
std::string TakenFromCopy(const DateTime& written);

}  // namespace FileTrouble
