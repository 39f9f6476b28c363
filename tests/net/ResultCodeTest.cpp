#include <gtest/gtest.h>
#include "net/ResultCode.h"

TEST(ResultCode, ReadsWhatTheServerSends) {
    const struct {
        Text text;
        ResultCode code;
        ResultCodeType type;
    } cases[] = {
        {"S0000", ResultCode::S0000, ResultCodeType::Success},   {"E1406", ResultCode::E1406, ResultCodeType::Error},
        {"N0801", ResultCode::N0801, ResultCodeType::Notice},    {"E7777", ResultCode::None, ResultCodeType::Error},
        {"e1406", ResultCode::None, ResultCodeType::Success},    {"11", ResultCode::None, ResultCodeType::Success},
        {nullptr, ResultCode::None, ResultCodeType::Unexpected},
    };
    for (auto& c : cases) {
        EXPECT_EQ(ToResultCode(c.text), c.code) << c.text;
        EXPECT_EQ(TypeOf(c.text), c.type) << c.text;
    }
    EXPECT_EQ(Idx(ResultCode::E1406), 54);  // one left out would shift the rest
}
