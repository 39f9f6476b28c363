// The key strings that an installation sets. None of them is in the program.
#pragma once
#include "core/Settings.h"

class ZelkGetString {
public:
    static std::string getString_1_1() { return Settings::Get("cipher_string_1"); }  // 16 characters: an IV
    static std::string getString_1_2() { return Settings::Get("cipher_string_2"); }  // 16 bytes: the key of server bodies and saved data
    static std::string getString_1_3() {
        return Settings::Get("cipher_string_3");
    }  // at least 256 characters: a phrase from which keys are picked
};
