// Names the fields of a record once, for reading and for writing:
//     void Fields(BSONFields& fields) override { fields("text", signText)("amount", amount); }
// When reading, a missing key leaves its field unchanged. A value of the wrong type throws BSONError, or with
// ReadingWhatFits only leaves out its own field.
#pragma once
#include "base/Numbers.h"
#include "model/bson/BSONValue.h"

class BSONFields;

// A field that is a record itself becomes a nested document.
template <class T>
concept IsRecord = requires(T& record, BSONFields& fields) {
    record.Fields(fields);
};

class BSONFields {
public:
    static BSONFields Reading(const BSONObject& document) { return {document, Mode::Reading}; }
    static BSONFields ReadingWhatFits(const BSONObject& document) { return {document, Mode::ReadingWhatFits}; }
    static BSONFields Writing(BSONObject& document) { return {document, Mode::Writing}; }

    template <class T>
    BSONFields& operator()(std::string_view key, T& field) {
        if (mode == Mode::Writing)
            document.Set(key, Written(field));
        else
            ReadKey(key, [&](const BSONValue& value) { Read(field, value); });
        return *this;
    }

    // The same, but reading ignores a value of another type.
    template <class T>
    BSONFields& OfKind(BSONValue::ValueType kind, std::string_view key, T& field) {
        const BSONValue* value = IsReading() ? document.Find(key) : nullptr;
        return IsReading() && !(value && value->valueType() == kind) ? *this : (*this)(key, field);
    }

    // For anything that isn't a plain field
    bool IsReading() const { return mode != Mode::Writing; }
    // For fields that are only valid together. Always true when writing.
    bool Have(std::initializer_list<std::string_view> keys) const {
        return !IsReading() ||
               std::ranges::all_of(keys, [&](std::string_view key) { return document.ContainsKey(key); });
    }
    BSONObject& Document() { return document; }
    template <class F>
    void ReadKey(std::string_view key, const F& read) {  // calls read(value) if the key exists
        const BSONValue* value = document.Find(key);
        if (!value) return;
        if (mode == Mode::Reading) return read(*value);
        try {
            read(*value);
        } catch (const BSONError& error) {
            LogUnreadable(key, error);
        }
    }

private:
    enum class Mode : std::uint8_t { Reading, ReadingWhatFits, Writing };
    BSONFields(const BSONObject& document, Mode mode) : document(document), mode(mode) {}
    static void LogUnreadable(std::string_view key, const BSONError& error);

    template <class T>
    static BSONValue Written(T& field) {
        if constexpr (IsRecord<T>) {
            BSONObject record;
            BSONFields fields = Writing(record);
            field.Fields(fields);
            return record;
        } else {
            return field;
        }
    }
    template <IsRecord T>
    static void Read(T& field, const BSONValue& value) {
        BSONFields fields = Reading(value.objectValue());
        field.Fields(fields);
    }
    static void Read(bool& field, const BSONValue& value) { field = value.boolValue(); }
    // An amount that is too large is clamped: wrapped round, it might look like a valid one.
    static void Read(std::int16_t& field, const BSONValue& value) { field = Clamped<std::int16_t>(value.int32Value()); }
    static void Read(std::int32_t& field, const BSONValue& value) { field = value.int32Value(); }
    static void Read(std::int64_t& field, const BSONValue& value) { field = value.int64Value(); }
    static void Read(float& field, const BSONValue& value) { field = float(value.doubleValue()); }
    static void Read(double& field, const BSONValue& value) { field = value.doubleValue(); }
    static void Read(std::string& field, const BSONValue& value) { field = value.stringValue(); }
    static void Read(DateTime& field, const BSONValue& value) { field = value.dateTimeValue(); }
    static void Read(ByteArray& field, const BSONValue& value) { field = value.binaryValue(); }
    static void Read(std::vector<std::int32_t>& field, const BSONValue& value) { field = value.int32ListValue(); }
    static void Read(std::vector<std::int64_t>& field, const BSONValue& value) { field = value.int64ListValue(); }
    static void Read(std::vector<std::string>& field, const BSONValue& value);
    static void Read(std::vector<Vector2i>& field, const BSONValue& value) { field = value.vector2iListValue(); }
    template <class E>
    requires std::is_enum_v<E>
    static void Read(E& field, const BSONValue& value) { field = E(value.int32Value()); }

    BSONObject document;  // shared with the caller
    Mode mode;
};
