// Makes what an asset server holds: the archives of a content folder, the manifest and the CRC list, in the form and
// under the names that AssetBundleManager expects. The same content gives the same bytes.
//
// Each entry of the *.index files at the top of the folder becomes an archive of its own, named after its path. What
// needs several files has a folder of that path: the topmost folder that holds files is one archive, with all below it.
// In its index, files are named by their path from the top. In a folder of nothing but tables (*.tsv), each is an archive.
#pragma once
#include <string>

namespace AssetBundles::Manager {

// Answers the number of archives. Throws what is wrong with the content before it writes anything.
size_t PackAssets(const std::string& contentFolder, const std::string& outFolder);

}  // namespace AssetBundles::Manager
