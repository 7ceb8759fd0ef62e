// The names of enumeration values, taken from the compiler, so there is no list to maintain.
//     NameOf(InventoryItemType::Seed)              "Seed"
//     Named<InventoryItemType>("seed")             ignoring case; nothing for an unknown name
//     NamesUpTo(InfoType::END_OF_THE_ENUM)         all before it, in their order
// Covers the values 0 to 255; one without a name gives an empty text. An enumeration with more values must say so next
// to its definition, or it doesn't compile here:
//     template <> inline constexpr std::size_t EnumNames::valueCount<SoundType> = 512;
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/Text.h"

namespace EnumNames {
template <class E>
inline constexpr std::size_t valueCount = 256;

template <auto value>
constexpr std::string_view Find() {
    std::string_view text = __PRETTY_FUNCTION__;  // "... [with auto value = InventoryItemType::Seed; ...]"
    text.remove_prefix(text.find("value = ") + 8);
    text = text.substr(0, text.find_first_of(";]"));
    const bool isCast = text.front() == '(' && !text.starts_with("(anonymous");
    if (isCast || (text.front() >= '0' && text.front() <= '9')) return {};  // "(InventoryItemType)13"
    return text.substr(text.rfind(':') + 1);
}
template <class E, std::size_t... numbers>
constexpr std::array<std::string_view, sizeof...(numbers)> All(std::index_sequence<numbers...>) {
    return {Find<static_cast<E>(numbers)>()...};
}
template <class E>
constexpr std::array<std::string_view, valueCount<E>> Known() {
    if constexpr (sizeof(E) > 1)
        static_assert(Find<static_cast<E>(valueCount<E>)>().empty(), "this enumeration has more values than are named");
    return All<E>(std::make_index_sequence<valueCount<E>>());
}
template <class E>
inline constexpr std::array<std::string_view, valueCount<E>> table = Known<E>();
}  // namespace EnumNames

template <class E>
requires std::is_enum_v<E> std::string_view NameOf(E value) {
    const auto number = static_cast<std::uint64_t>(value);
    return number < EnumNames::valueCount<E> ? EnumNames::table<E>[number] : std::string_view();
}

template <class E>
requires std::is_enum_v<E> std::optional<E> Named(std::string_view name) {
    if (name.empty()) return std::nullopt;
    for (std::size_t number = 0; number < EnumNames::valueCount<E>; number++)
        if (EqualsIgnoringCase(EnumNames::table<E>[number], name)) return static_cast<E>(number);
    return std::nullopt;
}

template <class E>
requires std::is_enum_v<E> std::vector<std::string> NamesUpTo(E end) {
    std::vector<std::string> names;
    for (std::size_t number = 0; number < std::size_t(end); number++) names.emplace_back(NameOf(E(number)));
    return names;
}
