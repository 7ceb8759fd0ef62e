// Documents in memory, as used by messages, placed items and worlds. Copies of a document or an array share its
// content; scalar values never change.
#pragma once
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "base/Bytes.h"
#include "base/Time.h"
#include "base/Vectors.h"
#include "model/bson/Recycled.h"

class BSONObject;
class BSONArray;

// Thrown when a value is read as the wrong type, and for malformed documents.
struct BSONError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class BSONValue {
public:
    enum class ValueType { Double, String, Array, Binary, Boolean, UTCDateTime, None, Int32, Int64, Object };

    BSONValue();
    BSONValue(const BSONValue&);
    BSONValue(BSONValue&&) noexcept;
    BSONValue& operator=(const BSONValue&);
    BSONValue& operator=(BSONValue&&) noexcept;
    ~BSONValue();
    BSONValue(double value);
    BSONValue(std::int32_t value);
    BSONValue(std::int64_t value);
    BSONValue(bool value);
    BSONValue(DateTime value);
    BSONValue(const std::string& text);
    BSONValue(std::string_view text);
    BSONValue(const char* text);
    BSONValue(ByteArray bytes);
    BSONValue(const std::vector<std::int32_t>& list);
    BSONValue(const std::vector<std::int64_t>& list);
    BSONValue(const std::vector<std::string>& list);
    BSONValue(const std::vector<Vector2i>& points);  // one binary value, 8 bytes a point
    template <class E>
    requires std::is_enum_v<E> BSONValue(E value) : BSONValue(std::int32_t(value)) {}
    BSONValue(std::uint32_t) = delete;  // say which type it should be
    BSONValue(float value) : BSONValue(double(value)) {}

    ValueType valueType() const;
    bool isNone() const { return valueType() == ValueType::None; }

    // Numbers convert into each other; everything else throws BSONError.
    double doubleValue() const;
    std::int32_t int32Value() const;
    std::int64_t int64Value() const;
    const ByteArray& binaryValue() const;
    DateTime dateTimeValue() const;
    bool boolValue() const;
    std::string stringValue() const;
    std::string_view stringView() const;  // without a copy; only texts have one
    std::vector<std::int32_t> int32ListValue() const;
    std::vector<std::int64_t> int64ListValue() const;
    std::vector<std::string> stringListValue() const;
    std::vector<Vector2i> vector2iListValue() const;
    BSONObject objectValue() const;
    BSONArray arrayValue() const;

    // For documents. On other types the first throws and the second returns false.
    const BSONValue& operator[](std::string_view key) const;
    bool ContainsKey(std::string_view key) const;

protected:
    struct Document;
    // Lists of numbers stay packed; the others hold values.
    using List = std::variant<std::vector<BSONValue>, std::vector<std::int32_t>, std::vector<std::int64_t>>;
    using Text = std::basic_string<char, std::char_traits<char>, Recycled<char>>;
    std::variant<std::monostate, double, Text, std::shared_ptr<const ByteArray>, bool, DateTime, std::int32_t,
                 std::int64_t, std::shared_ptr<Document>, std::shared_ptr<List>>
        value;
    friend class BSONArray;
    friend class BSONObject;
    friend struct BSONCodec;
};

// Keys keep the order in which they were added; replacing a value doesn't move its key.
class BSONObject : public BSONValue {
public:
    BSONObject();
    explicit BSONObject(const BSONValue& value);  // throws unless it holds a document

    int Count() const;
    const std::string& Key(int index) const;
    const BSONValue& At(int index) const;
    std::vector<std::string> Keys() const;

    const BSONValue& operator[](std::string_view key) const;  // throws when the key is missing
    const BSONValue* Find(std::string_view key) const;
    bool ContainsKey(std::string_view key) const { return Find(key); }
    void Set(std::string_view key, BSONValue value);
    void Add(std::string_view key, BSONValue value);  // throws when the key exists
};

class BSONArray : public BSONValue {
public:
    BSONArray();
    explicit BSONArray(const BSONValue& value);  // throws unless it holds an array

    int Count() const;
    BSONValue operator[](int index) const;  // throws outside 0 to Count() - 1
    void Add(BSONValue value);
    // The packed numbers, or null if the list holds other values.
    const std::vector<std::int32_t>* PackedInt32() const;
};
