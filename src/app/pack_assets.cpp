// Packs a content folder for the asset server. The settings hold the keys: they must be those of the game.
#include <cstdio>

#include "assets/PackAssets.h"
#include "core/Settings.h"

int main(int argc, char** argv) {
    if (argc != 3 && argc != 4) {
        std::fprintf(stderr, "usage: pack_assets CONTENT_DIR OUT_DIR [SETTINGS_FILE]\n");
        return 2;
    }
    if (argc == 4 && !Settings::Load(argv[3])) {
        std::fprintf(stderr, "there is no settings file %s\n", argv[3]);
        return 1;
    }
    try {
        std::printf("%zu archives\n", AssetBundles::Manager::PackAssets(argv[1], argv[2]));
    } catch (const std::exception& e) {
        std::fprintf(stderr, "%s\n", e.what());
        return 1;
    }
}
