#include "net/AesCryptor.h"

#include "TestKeys.h"
#include "TestWorld.h"

using Network::AesCryptor;

TEST(AesCryptor, GivesBackWhatItEnciphered) {
    TestKeys keys;
    struct Case {
        std::string message;
        size_t size;
    };
    for (auto& c : std::vector<Case>{{"", 0}, {"a", 16}, {std::string(15, 'a'), 16}, {std::string(16, '\0'), 32}, {"怪獣", 16}})
        for (auto& alg : {AesCryptor::getRijndael(), AesCryptor::getRijndael(1, 2)}) {
            std::string cipher = AesCryptor::EncryptBytes(alg, c.message);
            EXPECT_EQ(cipher.size(), c.size);
            EXPECT_EQ(AesCryptor::DecryptBytes(alg, cipher), c.message);
        }
}

TEST(AesCryptor, AnswersNoneForWhatItCannotDecipher) {
    TestKeys keys;
    auto alg = AesCryptor::getRijndael();
    std::string cipher = AesCryptor::EncryptBytes(alg, "a message of some length");
    EXPECT_EQ(AesCryptor::DecryptBytes(alg, cipher.substr(1)), nullptr);
    EXPECT_EQ(AesCryptor::DecryptBytes(AesCryptor::getRijndael(3, 4), cipher), nullptr);
    EXPECT_TRUE(Logged("Failed to decrypt:"));
}

TEST(AesCryptor, NeedsItsKeys) {
    TestKeys keys;
    keys.Set("CIPHER_STRING_1", "the IV has no effect");
    std::string cipher = AesCryptor::EncryptBytes(AesCryptor::getRijndael(), "x");
    keys.Set("CIPHER_STRING_1", "");
    EXPECT_EQ(AesCryptor::DecryptBytes(AesCryptor::getRijndael(), cipher), "x");
    keys.Set("CIPHER_STRING_2", "too short");
    EXPECT_THROW(AesCryptor::getRijndael(), std::invalid_argument);
    keys.Set("CIPHER_STRING_3", "too short");
    EXPECT_THROW(AesCryptor::getRijndael(255, 0), std::out_of_range);
}

// Archives on a server were enciphered with keys of this walk: it must never change.
TEST(AesCryptor, PicksKeysOutOfThePhrase) {
    TestKeys keys;
    std::string phrase;  // the character at each place tells the place
    for (int i = 0; i < 256; ++i) phrase += static_cast<char>(32 + i % 64);
    keys.Set("CIPHER_STRING_3", phrase);
    keys.Set("CIPHER_MIX", "0");
    // 0x21 picks "A" (33 + 32), which turns the code right by one: 0x80000010 picks "0", which turns it by sixteen.
    EXPECT_EQ(AesCryptor::Phrase().GetCodeXXStr_(0x21, 3), "A0 ");
}
