/*
 * Checks that reads take little-endian values one after the other, and that a read or seek beyond
 * the data throws without moving the position.
 */
#include "engine/BinaryReader.h"

#include <gtest/gtest.h>

TEST(BinaryReader, ReadsLittleEndianWithinItsData) {
    const u8 data[] = {0xFE, 0xFF, 0xFF, 0xFF, 0, 0, 0x20, 0xC0, 'a', 'b', 'c'};
    engine::BinaryReader reader(data);
    EXPECT_EQ(reader.Int32(), -2);
    EXPECT_EQ(reader.Float32(), -2.5f);
    EXPECT_THROW(reader.Int32(), std::out_of_range);
    EXPECT_EQ(reader.Bytes(3), "abc");  // the failed read moved nothing
    EXPECT_EQ(reader.Remaining(), 0u);
    // Added to the position 11, this size would wrap round to 10 and seem to fit.
    EXPECT_THROW(reader.Bytes(size_t(-1)), std::out_of_range);
    EXPECT_THROW(reader.Seek(12), std::out_of_range);
}
