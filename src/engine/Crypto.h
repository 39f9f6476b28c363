// Ciphers, digests and codes that the server, the saved data and the asset archives use. Bytes come back as strings.
#pragma once
#include <optional>
#include <string>

#include "engine/ByteView.h"

namespace engine {

// AES with a key of 16 bytes, block by block (ECB), padded as PKCS #7. Any other key throws.
std::string AesEncipher(ByteView plain, ByteView key);
std::optional<std::string> AesDecipher(ByteView cipher, ByteView key);  // none when length or padding is wrong

std::string Md5(ByteView bytes);  // 32 hexadecimal digits in lower case
u32 Crc32(ByteView bytes);

std::string ToBase64(ByteView bytes);
std::optional<std::string> FromBase64(std::string_view text);  // white space is skipped; all else that is not Base64 gives none

}  // namespace engine
