/*
 * Puts an archive into its wrapper and takes it out again. Encrypt enciphers first and packs
 * second; Decrypt unpacks, deciphers and unpacks once more, and sets either the content or the
 * error.
 */
#include "assets/LoadedAssetBundle.h"

#include "assets/AssetBundleManager.h"
#include "assets/Quorx.h"

namespace AssetBundles::Manager {

std::shared_ptr<engine::BinaryAsset> FindFile(engine::Content& pack, std::string_view name) {
    auto& found = pack.Get(name);
    // Null also stands for a file of another type, where the cast fails.
    return found.empty() ? nullptr : std::dynamic_pointer_cast<engine::BinaryAsset>(found[0]);
}

std::string LoadedAssetBundle::PlainName() const { return Quorx::DecryptAsciiString(AssetBundleManager::GetCRCKeyName(m_Name)); }

std::string LoadedAssetBundle::Encrypt(std::string_view archive) {
    return engine::Content::Pack({{"archive", Quorx::EncryptBytes(archive)}});
}

void LoadedAssetBundle::Decrypt(std::string_view wrapper) {
    auto outer = engine::Content::FromPack(wrapper, m_Name);
    if (!outer) {
        m_Error = m_Name + " is not a valid asset bundle.";
        return;
    }
    if (auto cipher = FindFile(*outer, "archive")) {
        Text plain = Quorx::DecryptBytes(cipher->Bytes);
        if (!plain.IsNone()) m_DecryptedAssetBundle = engine::Content::FromPack(plain, m_Name);
    }
    // A wrapper without the inner file, a failed decipherment and a result that is no pack all
    // arrive here.
    if (!m_DecryptedAssetBundle) m_Error = PlainName() + " failed to decrypt asset bundle.\n" + m_Name;
}

}  // namespace AssetBundles::Manager
