#include "core/Settings.h"

#include <cstdlib>

#include "engine/File.h"
#include "engine/Log.h"
#include "engine/TextUtil.h"

namespace Settings {
namespace {

std::map<std::string, std::string, std::less<>>& File() {
    static std::map<std::string, std::string, std::less<>> values;
    return values;
}

std::string VariableName(std::string_view key) {
    std::string name = "KAIJU_";
    for (char c : key) name += c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c == '.' || c == '-' ? '_' : c;
    return name;
}

}  // namespace

bool Load(const std::string& path) {
    File().clear();
    auto text = engine::ReadFile(path);
    if (!text) return false;
    int number = 0;
    for (const std::string& raw : engine::Split(*text, '\n')) {
        ++number;
        std::string line = engine::Trim(raw);
        if (line.empty() || line[0] == '#') continue;
        size_t at = line.find('=');
        // A line may hold a key, so only its number is logged.
        if (at == line.npos) Log::Warning(path, ':', number, ": not of the form \"key = value\"");
        else File()[engine::Trim(line.substr(0, at))] = engine::Trim(line.substr(at + 1));
    }
    return true;
}

std::string Get(std::string_view key, std::string_view otherwise) {
    if (const char* value = std::getenv(VariableName(key).c_str())) return value;
    auto it = File().find(key);
    return it == File().end() ? std::string(otherwise) : it->second;
}

}  // namespace Settings
