// What the game ships with, and all that it would download, as if it were built in.
#pragma once
#include <filesystem>

#include "engine/Resources.h"

inline std::string ShippedFolder(const char* name) { return (std::filesystem::path(__FILE__).parent_path().parent_path() / name).string(); }
inline void OpenShippedContent() {
    engine::Resources::Open(ShippedFolder("content"));
    engine::Resources::All().AddFolder(ShippedFolder("archives"));
}
