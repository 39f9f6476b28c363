/*
 * Wraps OpenSSL's AES, MD5 and Base64 for byte views and adds a CRC-32 driven by a table. Both
 * cipher directions run through one helper that reports failure as an empty result; enciphering
 * turns it into an exception, deciphering hands it on. Contexts of the library sit in smart
 * pointers, so early returns free them too.
 */
#include "engine/Crypto.h"

#include <openssl/evp.h>

#include <array>
#include <memory>
#include <stdexcept>

namespace engine {
namespace {

using CipherContext = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

// The library writes straight into the string, which therefore needs its full size beforehand and
// is cut to the real length afterwards.
u8* Raw(std::string& s) { return reinterpret_cast<u8*>(s.data()); }

// Lengths are ints in the library.
int LengthOf(ByteView bytes) {
    // The limit of 2^30 also leaves room for what is added: as Base64 it grows to about 1.43
    // billion characters, still within an int.
    if (bytes.size() > (1u << 30)) throw std::length_error("too many bytes at once");
    return static_cast<int>(bytes.size());
}

std::optional<std::string> Aes(ByteView bytes, ByteView key, bool encipher) {
    if (key.size() != 16) throw std::invalid_argument("a cipher key needs 16 bytes");
    CipherContext context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    // Padding adds up to one whole block: 16 plain bytes become 32.
    std::string out(bytes.size() + 16, '\0');
    int length = 0, rest = 0;
    // The calls must run in this order, and the first failure skips the rest. ECB has no start
    // vector, hence the null.
    bool ok = EVP_CipherInit_ex(context.get(), EVP_aes_128_ecb(), nullptr, key.data(), nullptr, encipher) &&
              EVP_CipherUpdate(context.get(), Raw(out), &length, bytes.data(), LengthOf(bytes)) &&
              EVP_CipherFinal_ex(context.get(), Raw(out) + length, &rest);
    if (!ok) return {};
    out.resize(static_cast<size_t>(length + rest));
    return out;
}

// Entry i is the remainder of the byte i after eight shifts, lowest bit first. For 128, seven
// shifts leave 1 and the eighth gives the polynomial itself.
constexpr auto CrcTable = [] {
    std::array<u32, 256> table{};
    for (u32 i = 0; i < 256; ++i) {
        u32 v = i;
        for (int bit = 0; bit < 8; ++bit) v = v >> 1 ^ (v & 1 ? 0xEDB88320u : 0);
        table[i] = v;
    }
    return table;
}();

}  // namespace

std::string AesEncipher(ByteView plain, ByteView key) {
    auto cipher = Aes(plain, key, true);
    if (!cipher) throw std::runtime_error("the cipher failed");
    return *std::move(cipher);
}

// Only a failure of the cipher gives none; a key of the wrong size or too many bytes still throw.
std::optional<std::string> AesDecipher(ByteView cipher, ByteView key) { return Aes(cipher, key, false); }

std::string Md5(ByteView bytes) {
    u8 digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_md5(), nullptr)) throw std::runtime_error("the digest failed");
    std::string text;
    for (unsigned i = 0; i < size; ++i)
        for (int digit : {digest[i] >> 4, digest[i] & 15}) text += "0123456789abcdef"[digit];
    return text;
}

// Starts from all ones and inverts at the end, so no bytes at all give 0.
u32 Crc32(ByteView bytes) {
    u32 crc = ~0u;
    for (u8 b : bytes) crc = crc >> 8 ^ CrcTable[(crc ^ b) & 0xFF];
    return ~crc;
}

std::string ToBase64(ByteView bytes) {
    // Each started group of three bytes takes four characters: 5 bytes need 8, plus the closing
    // zero that resize drops.
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // the library ends it with a zero byte
    text.resize(static_cast<size_t>(EVP_EncodeBlock(Raw(text), bytes.data(), LengthOf(bytes))));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    if (text.find('-') != text.npos) return {};  // the library would take it for the end
    std::unique_ptr<EVP_ENCODE_CTX, decltype(&EVP_ENCODE_CTX_free)> context(EVP_ENCODE_CTX_new(), EVP_ENCODE_CTX_free);
    std::string bytes(text.size() / 4 * 3 + 64, '\0');
    int length = 0, rest = 0;
    ByteView in(text);
    EVP_DecodeInit(context.get());
    // Only a negative result is an error; 0 means that the end of the data was reached.
    if (EVP_DecodeUpdate(context.get(), Raw(bytes), &length, in.data(), LengthOf(in)) < 0) return {};
    if (EVP_DecodeFinal(context.get(), Raw(bytes) + length, &rest) < 0) return {};
    bytes.resize(static_cast<size_t>(length + rest));
    return bytes;
}

}  // namespace engine
