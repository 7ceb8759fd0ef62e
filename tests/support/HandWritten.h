// Documents built byte by byte, without the codec and the model's own writers, so that mistakes in those can't cancel
// out.
#pragma once
#include <algorithm>
#include <bit>
#include <cstdint>
#include <string>
#include <vector>

namespace HandWritten {
using Bytes = std::vector<std::uint8_t>;

inline Bytes LittleEndian(std::int64_t number, int size) {
    Bytes bytes;
    for (int i = 0; i < size; i++) bytes.push_back(std::uint8_t(number >> 8 * i));
    return bytes;
}
inline Bytes Join(std::initializer_list<Bytes> pieces) {
    Bytes bytes;
    for (const Bytes& piece : pieces) bytes.insert(bytes.end(), piece.begin(), piece.end());
    return bytes;
}
inline Bytes Letters(const std::string& text) { return {text.c_str(), text.c_str() + text.size() + 1}; }

struct Value {
    std::uint8_t kind;
    Bytes bytes;

    Value(std::uint8_t kind, Bytes bytes) : kind(kind), bytes(std::move(bytes)) {}
    Value(double number) : Value(0x01, LittleEndian(std::bit_cast<std::int64_t>(number), 8)) {}
    Value(const char* text) : Value(0x02, Join({LittleEndian(std::ssize(Letters(text)), 4), Letters(text)})) {}
    Value(bool flag) : Value(0x08, {flag}) {}
    Value(std::int32_t number) : Value(0x10, LittleEndian(number, 4)) {}
    Value(std::int64_t number) : Value(0x12, LittleEndian(number, 8)) {}
};
using Entries = std::vector<std::pair<std::string, Value>>;

inline Value Binary(const Bytes& bytes) { return {0x05, Join({LittleEndian(std::ssize(bytes), 4), {0}, bytes})}; }
inline Value Date(std::int64_t millisecondsSince1970) { return {0x09, LittleEndian(millisecondsSince1970, 8)}; }
inline Value Document(const Entries& entries) {
    Bytes body;
    for (const auto& [key, value] : entries) body = Join({body, {value.kind}, Letters(key), value.bytes});
    return {0x03, Join({LittleEndian(std::ssize(body) + 5, 4), body, {0}})};
}
inline Value List(std::initializer_list<Value> values) {
    Entries entries;
    for (const Value& value : values) entries.emplace_back(std::to_string(entries.size()), value);
    return {0x04, Document(entries).bytes};
}

// Replaces the values of the same keys, and appends the others.
inline Entries With(Entries entries, const Entries& changes) {
    for (const auto& change : changes) {
        std::erase_if(entries, [&](const auto& entry) { return entry.first == change.first; });
        entries.push_back(change);
    }
    return entries;
}
}  // namespace HandWritten
