// While one lives, no saved file can be written again.
#pragma once
#include <string>
#include <vector>

#include "engine/Device.h"
#include "engine/File.h"

struct FullDevice {
    FullDevice() {
        std::string folder = engine::Device::DataFolder();
        for (auto& name : engine::ListFolder(folder)) blocked.push_back(folder + "/" + name + ".new");
        for (auto& path : blocked) engine::MakeFolders(path);
    }
    ~FullDevice() {
        for (auto& path : blocked) engine::DeleteFolder(path);
    }
    std::vector<std::string> blocked;
};
