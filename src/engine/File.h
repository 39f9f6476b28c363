// Whole files. Paths are UTF-8. Nothing here throws; false or none tells that it failed, and errno why.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ByteView.h"
#include "engine/DateTime.h"

namespace engine {

// `isMissing` tells a file that does not exist from one that is there and cannot be read.
std::optional<std::string> ReadFile(const std::string& path, bool* isMissing = nullptr);

// The file holds either all of the new bytes or the old ones; unless it is not synced, even if the device loses power.
// Its folder must exist.
[[nodiscard]] bool WriteFile(const std::string& path, ByteView bytes, bool isSynced = true);
// The same, and the file that it replaces stays under the name of the copy. Where a device gives no file a second name, an
// older copy stays: WrittenAt tells from when it is.
[[nodiscard]] bool ReplaceFile(const std::string& path, const std::string& copy, ByteView bytes);
DateTime WrittenAt(const std::string& path);  // by the device's own clock; MinValue when there is no such file

// What stands before the last dot. A path that begins with its only dot stays whole. A dot in a folder's name counts too:
// servers name their archives so.
std::string WithoutExtension(std::string_view path);

// What is damaged may still be mended by hand: nothing overwrites it. Answers its new name, or "" when it can't be renamed.
std::string SetAside(const std::string& path);

bool DeleteFile(const std::string& path);    // true also when there was none
bool DeleteFolder(const std::string& path);  // with all that is in it
bool FileExists(const std::string& path);
bool FolderExists(const std::string& path);
std::vector<std::string> ListFolder(const std::string& path);  // names of its files and folders, sorted by byte
bool MakeFolders(const std::string& path);                     // and those above it; true also when they exist
void CloseToOthers(const std::string& folder);                 // nobody but its owner gets at what lies in it
u64 FreeSpace(const std::string& path);                        // bytes that may still be written where it lies

}  // namespace engine
