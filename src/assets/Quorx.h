// How archives are hidden on the asset server: their names are scrambled, their contents enciphered.
#pragma once
#include <string>
#include <string_view>

#include "engine/ByteView.h"

class Quorx {
public:
    // Two hexadecimal digits for each byte. What is no such text comes back as it is.
    static std::string EncryptAsciiString(std::string_view src);
    static std::string DecryptAsciiString(std::string_view src);

    static std::string EncryptBytes(engine::ByteView message);
    static Text DecryptBytes(engine::ByteView message);  // none when it cannot be deciphered
};
