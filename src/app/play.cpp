// The game in a terminal. Reads commands from a script as well: the exit status then tells whether anything failed.
#include <unistd.h>

#include <cstdio>
#include <cstdlib>

#include "core/Settings.h"
#include "engine/Content.h"
#include "engine/Device.h"
#include "engine/Http.h"
#include "engine/Resources.h"
#include "engine/Terminal.h"
#include "engine/World.h"
#include "system/Scenes.h"

static std::string DataFolder() {
    std::string set = Settings::Get("data_folder");
    if (!set.empty()) return set;
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    return data && *data ? std::string(data) + "/kaiju" : (home ? std::string(home) : ".") + "/.local/share/kaiju";
}

int main(int argc, char** argv) {
    const char* settings = argc > 1 ? argv[1] : "settings/play.conf";
    if (!Settings::Load(settings)) {
        std::fprintf(stderr, "there is no settings file %s\nusage: play [SETTINGS_FILE]\n", settings);
        return 2;
    }
    engine::Device::StoreIn(DataFolder());
    engine::Resources::Open(Settings::Get("content_folder", "content"));
    if (engine::Resources::All().Scenes().empty()) {
        std::fprintf(stderr, "there are no scenes in the content folder\n");
        return 2;
    }
    if (!isatty(STDIN_FILENO)) engine::HttpRequest::SetPatience(20);
    Scenes::Load(engine::Resources::All().Scenes().front());
    engine::Terminal().Run();
    int mistakes = Log::FailureCount() + engine::Content::ErrorCount();
    engine::World::I().Reset();
    return mistakes == 0 ? 0 : 1;
}
