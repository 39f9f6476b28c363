/*
 * Checks that escaping keeps unreserved characters, that unescaping leaves broken escapes alone,
 * and which addresses pass as http or https with a host.
 */
#include "engine/Uri.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Uri, Escapes) {
    EXPECT_EQ(EscapeUri("aZ09-_.~+/= 獣"), "aZ09-_.~%2B%2F%3D%20%E7%8D%A3");
    // A plus sign stays a plus and is not read as a space.
    EXPECT_EQ(UnescapeUri("%2B%2f+%E7%8D%A3"), "+/+獣");
    for (const char* odd : {"%", "100%", "%4", "%zz", "%%"}) EXPECT_EQ(UnescapeUri(odd), odd);
}

TEST(Uri, OpensOnlyWebAddresses) {
    for (const char* good : {"https://example.com/a?b#c", "HTTP://example.com", "http://10.0.0.1:8080/"})
        EXPECT_TRUE(IsWebAddress(good)) << good;
    for (const char* bad : {"", "https", "https://", "http:///x", "https:example.com", "file:///etc/passwd",
                            "javascript:alert(1)//http://a", " https://a", "https://a b", "https://a\nb", "httpsx://a"})
        EXPECT_FALSE(IsWebAddress(bad)) << bad;
}
