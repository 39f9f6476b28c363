// The works in which the kaiju first appeared.
#pragma once
#include <string>

enum class WorkKind : int;

const char* WorkTitle(WorkKind work);  // empty for none
std::string WorkLogoPath(WorkKind work);
