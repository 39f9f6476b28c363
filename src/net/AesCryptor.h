// The program's one block cipher: AES with 16-byte keys, block by block (ECB), padded as PKCS #7. The server's bodies,
// the data saved on the device and the asset archives all use it.
#pragma once
#include <string>
#include <utility>

#include "engine/ByteView.h"

namespace Network {

class AesCryptor {
public:
    struct Cipher {
        std::string key, iv;  // this mode makes no use of the IV
    };
    static Cipher getRijndael();                         // for bodies and saved data
    static Cipher getRijndael(s32 keycode, s32 ivcode);  // with a key picked out of the phrase
    static Cipher getRijndael(engine::ByteView key, engine::ByteView iv);

    static std::string EncryptBytes(const Cipher& alg, engine::ByteView message);  // an empty message stays empty
    static Text DecryptBytes(const Cipher& alg, engine::ByteView message);         // none, with a warning, when it cannot be deciphered

    // Keys picked out of a long text by a code.
    class Phrase {
    public:
        Phrase();
        static std::string fqifkey();
        static std::string fqifiv();
        std::string GetCodeXXStr_(s32 keycode, size_t x) const;
        std::string GetRandomCode16(s32 keycode) const { return GetCodeXXStr_(keycode, 16); }
        std::string GetRandomCode32(s32 keycode) const { return GetCodeXXStr_(keycode, 32); }
        std::pair<std::string, std::string> GetRandomCode(s32 keycode) const {
            return {GetRandomCode32(keycode), GetRandomCode16(keycode)};
        }

    private:
        const std::string data;
        const u32 m_Mix;
    };
};

}  // namespace Network
