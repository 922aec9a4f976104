#pragma once

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>

namespace Tessaro {

// Reads a little-endian file in memory, from front to back. Reading past the end gives 0 and makes the reader
// fail for good, so a loader can read everything and check once, at the end. Before you allocate memory for a
// number of items that the file gives, check that number with `has`.
class BinaryReader {
public:
    BinaryReader(const void* bytes, std::size_t size)
        : mBytes(static_cast<const char*>(bytes)), mSize(size) {}
    explicit BinaryReader(std::string_view bytes) : BinaryReader(bytes.data(), bytes.size()) {}

    explicit operator bool() const { return !mFailed; }
    bool eob() const { return mOffset == mSize; }
    std::size_t offset() const { return mOffset; }
    std::size_t remaining() const { return mSize - mOffset; }
    bool has(std::uint64_t count, std::size_t size = 1) const { return count <= remaining() / size; }

    template <class T> T read() {
        static_assert(std::is_trivially_copyable_v<T>);
        T value{};
        if (const char* bytes = _take(sizeof value))
            std::memcpy(&value, bytes, sizeof value);
        return value;
    }
    std::uint16_t readUInt16() { return read<std::uint16_t>(); }
    std::uint32_t readUInt32() { return read<std::uint32_t>(); }
    float readFloat() { return read<float>(); }

    // Reads a byte count, then that many bytes. The string ends at the first zero byte.
    std::string readString() {
        std::size_t size = readUInt32();
        const char* bytes = _take(size);
        return bytes ? std::string(bytes, ::strnlen(bytes, size)) : std::string();
    }

    void seek(std::size_t offset) {   // from the start
        if (offset > mSize)
            mFailed = true;
        else
            mOffset = offset;
    }
    void skip(std::size_t count) { _take(count); }

private:
    const char* _take(std::size_t count) {
        if (mFailed || count > remaining()) {
            mFailed = true;
            return nullptr;
        }
        const char* bytes = mBytes + mOffset;
        mOffset += count;
        return bytes;
    }

    const char* mBytes;
    std::size_t mSize;
    std::size_t mOffset = 0;
    bool mFailed = false;
};

}
