/*
 * Checks AES, the digests and Base64 against fixed values and by round trips. Input that cannot be
 * decoded gives no value, which differs from an empty text, while a key of the wrong length
 * throws.
 */
#include "engine/Crypto.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Crypto, EnciphersAsThePublishedVectors) {
    const u8 key[] = {0x2b, 0x7e, 0x15, 0x16, 0x28, 0xae, 0xd2, 0xa6, 0xab, 0xf7, 0x15, 0x88, 0x09, 0xcf, 0x4f, 0x3c};
    const u8 plain[] = {0x6b, 0xc1, 0xbe, 0xe2, 0x2e, 0x40, 0x9f, 0x96, 0xe9, 0x3d, 0x7e, 0x11, 0x73, 0x93, 0x17, 0x2a};
    const u8 cipher[] = {0x3a, 0xd7, 0x7b, 0xb4, 0x0d, 0x7a, 0x36, 0x60, 0xa8, 0x9e, 0xca, 0xf3, 0x24, 0x66, 0xef, 0x97};
    std::string whole = AesEncipher(plain, key);
    ASSERT_EQ(whole.size(), 32u);  // a full block of padding follows
    // Only the first block has a fixed value to compare with; the second holds nothing but
    // padding.
    EXPECT_EQ(whole.substr(0, 16), ByteView(cipher).Chars());
    EXPECT_EQ(AesDecipher(whole, key), ByteView(plain).Chars());
}

TEST(Crypto, RefusesWhatIsNoCipherText) {
    const std::string key = "0123456789abcdef";
    // These lengths lie on both sides of the 16-byte block. At 0 the cipher text is one block of
    // padding, which gives an empty text, unlike a cipher text of no bytes.
    for (size_t n : {0, 1, 15, 16, 17}) EXPECT_EQ(AesDecipher(AesEncipher(std::string(n, 'x'), key), key), std::string(n, 'x'));
    std::string cipher = AesEncipher("kaiju", key);
    EXPECT_FALSE(AesDecipher("", key));
    EXPECT_FALSE(AesDecipher(cipher.substr(1), key));
    // The first block alone would pass, since it ends in a valid padding of 1. With the 8 bytes
    // after it the length is 24, no multiple of 16, so the whole is refused.
    EXPECT_FALSE(AesDecipher(AesEncipher(std::string(16, '\1') + "kaiju", key).substr(0, 16) + cipher.substr(0, 8), key));
    // A block that ends in 2 without a second 2 before it: the padding is wrong.
    std::string twoBlocks = AesEncipher(std::string(15, 'x') + "\2", key);
    EXPECT_FALSE(AesDecipher(twoBlocks.substr(0, 16), key));
    EXPECT_THROW(AesEncipher("kaiju", "short"), std::invalid_argument);
}

TEST(Crypto, Digests) {
    EXPECT_EQ(Md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(Md5("message digest"), "f96b697d7cb7938d525a2f31aaf161d0");
    EXPECT_EQ(Crc32("123456789"), 0xCBF43926u);
}

TEST(Crypto, Base64) {
    struct {
        // The last case needs both + and /, the two signs of the alphabet that are neither letters
        // nor digits.
        const char *plain, *code;
    } const cases[] = {{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"\xFB\xFF", "+/8="}};
    for (auto& c : cases) {
        EXPECT_EQ(ToBase64(c.plain), c.code);
        EXPECT_EQ(FromBase64(c.code), c.plain);
    }
    std::string large(100'000, '\x5A');
    EXPECT_EQ(FromBase64(ToBase64(large)), large);
    // Line breaks are skipped, within the code and after it.
    EXPECT_EQ(FromBase64("Zm9v\r\nYg==\n"), "foob");
    // The padding must be complete, stand at the end and occur once; the - of the URL alphabet is
    // refused too.
    for (const char* bad : {"Z", "Zg", "Zg=", "Zg=a", "=Zg=", "Zm9v!", "Zm9v-", "Zg==Zg==", "===="}) EXPECT_FALSE(FromBase64(bad)) << bad;
}
