// Key strings for the length of a test.
#pragma once
#include <cstdlib>
#include <set>
#include <string>

class TestKeys {
public:
    TestKeys() {
        std::string phrase;
        for (int i = 0; i < 256; ++i) phrase += static_cast<char>('!' + i * 7 % 90);
        Set("CIPHER_STRING_1", "an IV for a test");
        Set("CIPHER_STRING_2", "a key for a test");
        Set("CIPHER_STRING_3", phrase);
    }
    ~TestKeys() {
        for (auto& name : m_Names) unsetenv(name.c_str());
    }
    TestKeys(const TestKeys&) = delete;
    void Set(const std::string& setting, const std::string& value) {
        setenv(m_Names.insert("KAIJU_" + setting).first->c_str(), value.c_str(), 1);
    }

private:
    std::set<std::string> m_Names;
};
