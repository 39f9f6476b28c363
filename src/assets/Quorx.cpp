#include "assets/Quorx.h"

#include "core/Settings.h"
#include "engine/Convert.h"
#include "engine/Log.h"
#include "net/AesCryptor.h"

using Network::AesCryptor;

namespace {

int HexDigit(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    return -1;
}

AesCryptor::Cipher ArchiveCipher() {
    auto code = [](const char* key, const char* standard) { return ParseNumber<s32>(Settings::Get(key, standard)).value_or(0); };
    return AesCryptor::getRijndael(code("archive_key_code", "518203377"), code("archive_iv_code", "90417265"));
}

}  // namespace

std::string Quorx::EncryptAsciiString(std::string_view src) {
    std::string scrambled;
    for (size_t i = 0; i < src.size(); ++i) {
        size_t v = static_cast<u8>(src[i]) + i;
        if (v > 255) Log::Error(">", src);
        for (size_t place = v > 255 ? 3 : 2; place-- > 0;) scrambled += "0123456789abcdef"[v >> (4 * place) & 15];
    }
    return scrambled;
}

std::string Quorx::DecryptAsciiString(std::string_view src) {
    std::string plain;
    bool isHex = src.size() % 2 == 0 && std::all_of(src.begin(), src.end(), [](char c) { return HexDigit(c) >= 0; });
    if (!isHex) Log::Error(">", src);
    if (!isHex) return std::string(src);
    for (size_t i = 0; i < src.size() / 2; ++i) {
        int v = HexDigit(src[2 * i]) * 16 + HexDigit(src[2 * i + 1]) - static_cast<int>(i);
        if (v <= 0) Log::Error(">", src);
        plain += static_cast<char>(v);
    }
    return plain;
}

std::string Quorx::EncryptBytes(engine::ByteView message) { return AesCryptor::EncryptBytes(ArchiveCipher(), message); }
Text Quorx::DecryptBytes(engine::ByteView message) {
    try {
        return AesCryptor::DecryptBytes(ArchiveCipher(), message);
    } catch (const std::exception& e) {
        Log::Error("the archives have no key: ", e.what());
        return {};
    }
}
