// Names the fields of a record once, for reading and for writing:
//     void Fields(BSONFields& fields) override { fields("text", signText)("amount", amount); }
// When reading, a key that is missing leaves its field as it is, and a value of a wrong kind throws BSONError.
#pragma once
#include "net/bson/BSONValue.h"

class BSONFields {
public:
    static BSONFields Reading(const BSONObject& document) { return {document, true}; }
    static BSONFields Writing(BSONObject& document) { return {document, false}; }

    template <class T>
    BSONFields& operator()(std::string_view key, T& field) {
        if (!reading)
            document.Set(key, field);
        else if (const BSONValue* value = document.Find(key))
            Read(field, *value);
        return *this;
    }

    bool IsReading() const { return reading; }
    BSONObject& Document() { return document; }  // for what is no plain field

private:
    BSONFields(const BSONObject& document, bool reading) : document(document), reading(reading) {}

    static void Read(bool& field, const BSONValue& value) { field = value.boolValue(); }
    static void Read(std::int16_t& field, const BSONValue& value) { field = std::int16_t(value.int32Value()); }
    static void Read(std::int32_t& field, const BSONValue& value) { field = value.int32Value(); }
    static void Read(std::int64_t& field, const BSONValue& value) { field = value.int64Value(); }
    static void Read(float& field, const BSONValue& value) { field = float(value.doubleValue()); }
    static void Read(double& field, const BSONValue& value) { field = value.doubleValue(); }
    static void Read(std::string& field, const BSONValue& value) { field = value.stringValue(); }
    static void Read(DateTime& field, const BSONValue& value) { field = value.dateTimeValue(); }
    static void Read(ByteArray& field, const BSONValue& value) { field = value.binaryValue(); }
    static void Read(std::vector<std::int32_t>& field, const BSONValue& value) { field = value.int32ListValue(); }
    static void Read(std::vector<std::int64_t>& field, const BSONValue& value) { field = value.int64ListValue(); }
    static void Read(std::vector<std::string>& field, const BSONValue& value) { field = value.stringListValue(); }
    static void Read(std::vector<Vector2i>& field, const BSONValue& value) { field = value.vector2iListValue(); }
    template <class E>
    requires std::is_enum_v<E>
    static void Read(E& field, const BSONValue& value) { field = E(value.int32Value()); }

    BSONObject document;  // the same document as the caller's
    bool reading;
};
