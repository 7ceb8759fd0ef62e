// Converts cells of the designers' tables. A cell that doesn't fit throws CellError, or with "Or0" is read as zero.
#pragma once
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "base/EnumNames.h"
#include "base/Numbers.h"
#include "base/Time.h"
#include "base/Vectors.h"
#include "model/config/Tint.h"
#include "model/config/blocks/BlockTable.h"

struct CellError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

namespace Cells {
std::int64_t Integer(std::string_view cell, std::int64_t least, std::int64_t most);
float Decimal(std::string_view cell);
bool Boolean(std::string_view cell);         // "True" or "False" in any case
DateTime Date(std::string_view cell);        // "12/31/2021", "2021-12-31", either with a time "18:30[:00]"
DropRange Range(std::string_view cell);      // "2-5", "15%"
Color ColorOfNumber(std::string_view cell);  // the decimal form of 0xRRGGBBAA

template <class T>
T Number(std::string_view cell) {
    return T(Integer(cell, std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
}
template <class T>
T NumberOr0(std::string_view cell) {
    const auto number = ParseInteger(cell);
    return number ? Fitting<T>(*number).value_or(0) : T(0);
}
inline float DecimalOr0(std::string_view cell) { return ParseFloat(cell).value_or(0); }
inline bool Flag(std::string_view cell) { return cell == "1"; }

// The name of a value, in upper or lower case, or its number.
template <class E>
E Name(std::string_view cell) {
    std::optional<E> value;
    if constexpr (std::is_same_v<E, BlockType>)
        value = BlockTypeNamed(Trim(cell));
    else
        value = Named<E>(Trim(cell));
    if (!value && ParseInteger(cell)) value = E(Number<std::underlying_type_t<E>>(cell));
    if (!value) throw CellError("unknown name");
    return *value;
}
template <class E>
E ExactName(std::string_view cell) {
    const E value = Name<E>(cell);
    if (!ParseInteger(cell) && NameOf(value) != Trim(cell)) throw CellError("wrong capital letters");
    return value;
}

float Read(std::string_view cell, float*);
DateTime Read(std::string_view cell, DateTime*);
DropRange Read(std::string_view cell, DropRange*);
Color Read(std::string_view cell, Color*);
Vector2 Read(std::string_view cell, Vector2*);
Vector3 Read(std::string_view cell, Vector3*);
std::vector<float> Read(std::string_view cell, std::vector<float>*);
HueSaturationBrightnessTint Read(std::string_view cell, HueSaturationBrightnessTint*);

// Converts to the type of the variable to be filled; enumerations are given as numbers.
template <class T>
T As(std::string_view cell) {
    if constexpr (std::is_same_v<T, bool>)
        return Flag(cell);
    else if constexpr (std::is_enum_v<T>)
        return T(Number<std::underlying_type_t<T>>(cell));
    else if constexpr (std::is_integral_v<T>)
        return Number<T>(cell);
    else
        return Read(cell, static_cast<T*>(nullptr));
}
}  // namespace Cells
