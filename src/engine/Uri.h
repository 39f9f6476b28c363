// Web addresses and texts inside them.
#pragma once
#include <string>
#include <string_view>

namespace engine {

std::string EscapeUri(std::string_view text);    // every byte but A-Z a-z 0-9 - _ . ~ becomes %XX
std::string UnescapeUri(std::string_view text);  // "+" stays, and so does a % without two digits behind it

// Whether it may be opened: http or https, with a host, and nothing in it that ends an address.
bool IsWebAddress(std::string_view address);

}  // namespace engine
