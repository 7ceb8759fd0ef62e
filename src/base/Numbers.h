// Conversions that are defined for every value, as numbers from outside need them.
#pragma once
#include <cmath>
#include <cstdint>
#include <limits>
#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>

// Truncates toward zero; values out of range become the nearest one in it, NaN becomes 0.
template <class Int, class Float>
constexpr Int Truncated(Float value) {
    static_assert(std::is_integral_v<Int> && std::is_floating_point_v<Float>);
    using Limits = std::numeric_limits<Int>;
    if (value != value) return 0;
    if (value <= static_cast<Float>(Limits::min())) return Limits::min();
    if (value >= static_cast<Float>(Limits::max())) return Limits::max();
    return static_cast<Int>(value);
}

// The value if Int can hold it.
template <class Int, class From>
constexpr std::optional<Int> Fitting(From value) {
    if (!std::in_range<Int>(value)) return std::nullopt;
    return static_cast<Int>(value);
}

template <class Int, class From>
constexpr Int Clamped(From value) {
    if (std::cmp_less(value, std::numeric_limits<Int>::min())) return std::numeric_limits<Int>::min();
    if (std::cmp_greater(value, std::numeric_limits<Int>::max())) return std::numeric_limits<Int>::max();
    return static_cast<Int>(value);
}

// Halves are rounded to the even neighbour.
double RoundHalfToEven(double value);
float RoundHalfToEven(float value);

// The whole text must be a number, with a decimal point and no grouping; blanks around it are allowed.
std::optional<std::int64_t> ParseInteger(std::string_view text);
std::optional<std::int32_t> ParseInt32(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);
