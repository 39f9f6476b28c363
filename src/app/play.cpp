// The game in a terminal. Reads commands from a script as well: the exit status then tells whether anything failed.
#include <pwd.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <iostream>

#include "assets/PrefabLoader.h"
#include "core/Scenes.h"
#include "core/Settings.h"
#include "engine/Content.h"
#include "engine/Convert.h"
#include "engine/Device.h"
#include "engine/Driver.h"
#include "engine/File.h"
#include "engine/Http.h"
#include "engine/Phrase.h"
#include "engine/Resources.h"
#include "engine/World.h"
#include "net/AesCryptor.h"
#include "net/GameNetworkMgr.h"
#include "player/UserParam.h"
#include "quest/start/QuestParamLoader.h"
#include "terminal/Terminal.h"

static std::string DataFolder() {
    std::string set = Settings::Get("data_folder");
    if (!set.empty()) return set;
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    if (auto* user = home ? nullptr : getpwuid(getuid())) home = user->pw_dir;  // as "~" means it
    return data && *data ? std::string(data) + "/kaiju" : (home ? std::string(home) : ".") + "/.local/share/kaiju";
}

// The log of this run, beside the saved files: on the screen it would cover the game. Scripts also get what failed.
static void WriteLog(const std::string& file) {
    Log::SetEnabled(false);
    auto out = std::make_shared<std::ofstream>(file);
    Log::SetSink([out, isScript = !Terminal::IsPersons()](Log::Level level, std::string_view text, bool isFailure) {
        static constexpr const char* names[] = {"", "warning: ", "error: "};
        out->clear();  // a full device may have room again
        *out << names[static_cast<int>(level)] << text << std::endl;
        if (isFailure && isScript) std::cerr << text << std::endl;
    });
}

// For whoever makes a quest, and tries it out.
static bool TryQuest(const std::string& id) {
    auto quest = ParseNumber<u64>(id);
    bool isLoggedIn = User::UserParam::I()->UserRank() != 0;
    if (!quest || !isLoggedIn || !PrefabLoader::Exists(QuestParamLoader::GetQuestFilePath(*quest))) return false;
    QuestParamLoader::I()->ChangeSceneByID(*quest);
    return true;
}

int main(int argc, char** argv) {
    const char* settings = argc > 1 ? argv[1] : "settings/play.conf";
    if (!Settings::Load(settings)) {
        std::fprintf(stderr, "there is no settings file %s\nusage: play [SETTINGS_FILE]\n", settings);
        return 2;
    }
    try {
        GameNetworkMgr::DefaultAccessPoint();
        Network::AesCryptor::getRijndael();  // what it writes with another key, nobody could read
    } catch (const std::exception& e) {
        std::fprintf(stderr, "%s\n", e.what());
        return 2;
    }
    std::signal(SIGXFSZ, SIG_IGN);  // a file that may not grow is like a full device, and no end of the game
    std::string folder = DataFolder();
    engine::Device::StoreIn(folder);
    if (!engine::MakeFolders(engine::Device::DataFolder())) {
        std::fprintf(stderr, "the player's data can't be kept in %s: %s\n", folder.c_str(), std::strerror(errno));
        return 2;
    }
    WriteLog(folder + "/log.txt");
    engine::Device::AppVersion(Settings::Get("app_version", engine::Device::AppVersion()));
    engine::Device::PackageId(Settings::Get("package_id", engine::Device::PackageId()));
    engine::Resources::Open(Settings::Get("content_folder", "content"));
    if (engine::Resources::All().Scenes().empty()) {
        std::fprintf(stderr, "there are no scenes in the content folder\n");
        return 2;
    }
    if (!Terminal::IsPersons()) engine::HttpRequest::SetPatience(20);
    if (GameNetworkMgr::DefaultAccessPoint() == AccessPoint::Offline || Settings::Get("test_tools") == "true")
        engine::Driver::Commands()["quest"] = {TryQuest, engine::Phrase("quest 1001001011: begins that one, after the log-in",
                                                                        "quest 1001001011  ログインのあと、そのクエストを始める")()};
    Scenes::Load(engine::Resources::All().Scenes().front());
    Terminal().Run();
    int mistakes = Log::FailureCount() + engine::Content::ErrorCount();
    engine::World::I().Reset();
    return mistakes == 0 && std::cout ? 0 : 1;  // or what it said is lost
}
