// Reads packed little-endian data front to back. Reading past the end throws std::out_of_range and
// moves nothing, so data that is cut short ends the load and not the game.
#pragma once
#include <bit>
#include <stdexcept>
#include <string_view>

#include "engine/ByteView.h"

namespace engine {

class BinaryReader {
public:
    explicit BinaryReader(ByteView bytes, size_t position = 0) : m_Bytes(bytes) { Seek(position); }

    s32 Int32() { return static_cast<s32>(UInt32()); }
    u32 UInt32() {
        auto b = Bytes(4);
        return u32(u8(b[0])) | u32(u8(b[1])) << 8 | u32(u8(b[2])) << 16 | u32(u8(b[3])) << 24;
    }
    float Float32() { return std::bit_cast<float>(UInt32()); }
    std::string_view Bytes(size_t count) {
        if (count > Remaining()) throw std::out_of_range("the data ends too early");
        m_Position += count;
        return m_Bytes.Chars().substr(m_Position - count, count);
    }

    size_t Position() const { return m_Position; }
    size_t Remaining() const { return m_Bytes.size() - m_Position; }
    void Seek(size_t position) {
        if (position > m_Bytes.size()) throw std::out_of_range("a position behind the data's end");
        m_Position = position;
    }

private:
    ByteView m_Bytes;
    size_t m_Position = 0;
};

}  // namespace engine
