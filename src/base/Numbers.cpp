#include "base/Numbers.h"

#include <charconv>

#include "base/Text.h"

namespace {
template <class T>
std::optional<T> Parse(std::string_view text) {
    text = Trim(text);
    if (text.starts_with('+')) text.remove_prefix(1);
    if (text.starts_with("+") || text.empty()) return std::nullopt;
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}
}  // namespace

double RoundHalfToEven(double value) { return std::nearbyint(value); }
float RoundHalfToEven(float value) { return std::nearbyint(value); }

std::optional<std::int64_t> ParseInteger(std::string_view text) { return Parse<std::int64_t>(text); }
std::optional<std::int32_t> ParseInt32(std::string_view text) { return Parse<std::int32_t>(text); }
std::optional<double> ParseDouble(std::string_view text) { return Parse<double>(text); }
std::optional<float> ParseFloat(std::string_view text) { return Parse<float>(text); }
