// A document as one line, so that a test can show ids, keys, kinds and order at a glance:
//     ID='SB' x=3 y=4 t=5L(an int64) scale=1.5 on=true list=[1 2] WiB={...}
#pragma once
#include "model/bson/BSONValue.h"

inline std::string Describe(const BSONObject& document);
inline std::string Describe(const BSONValue& value) {
    using Kind = BSONValue::ValueType;
    switch (value.valueType()) {
        case Kind::Double: return fmt::format("{:#}", value.doubleValue());
        case Kind::String: return "'" + value.stringValue() + "'";
        case Kind::Array: {
            std::string text;
            const BSONArray array(value);
            for (int i = 0; i < array.Count(); i++) text += (i ? " " : "") + Describe(array[i]);
            return "[" + text + "]";
        }
        case Kind::Binary: return fmt::format("<{} bytes>", value.binaryValue().size());
        case Kind::Int64: return value.stringValue() + "L";
        case Kind::UTCDateTime: return fmt::format("@{}", value.dateTimeValue().ticks);
        case Kind::None: return "none";
        case Kind::Object: return "{" + Describe(BSONObject(value)) + "}";
        default: return value.stringValue();
    }
}
inline std::string Describe(const BSONObject& document) {
    std::string text;
    for (int i = 0; i < document.Count(); i++)
        text += (i ? " " : "") + document.Key(i) + "=" + Describe(document.At(i));
    return text;
}
