// Reads and writes little-endian numbers in byte streams. Reading past the end throws.
#pragma once
#include <bit>
#include <cstdint>
#include <cstring>
#include <span>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <vector>

using ByteArray = std::vector<std::uint8_t>;
static_assert(std::endian::native == std::endian::little, "the wire is little-endian, and so are all our machines");

class ByteReader {
public:
    explicit ByteReader(std::span<const std::uint8_t> bytes) : bytes(bytes) {}

    std::size_t Position() const { return position; }
    std::size_t Left() const { return bytes.size() - position; }

    template <class T>
    requires std::is_arithmetic_v<T> T Read() {
        T value;
        std::memcpy(&value, Take(sizeof(T)).data(), sizeof(T));
        return value;
    }
    std::span<const std::uint8_t> Take(std::size_t count) {
        if (count > Left()) throw std::out_of_range("the data ends too early");
        position += count;
        return bytes.subspan(position - count, count);
    }

private:
    std::span<const std::uint8_t> bytes;
    std::size_t position = 0;
};

template <class T>
requires std::is_arithmetic_v<T>
void Append(ByteArray& bytes, T value) {
    const std::size_t size = bytes.size();
    bytes.resize(size + sizeof(T));
    std::memcpy(bytes.data() + size, &value, sizeof(T));
}
inline void Append(ByteArray& bytes, std::span<const std::uint8_t> more) {
    bytes.insert(bytes.end(), more.begin(), more.end());
}
inline void Append(ByteArray& bytes, std::string_view text) { bytes.insert(bytes.end(), text.begin(), text.end()); }
