// Enumerations whose names are known at run time, numbered from 0:
//     NAMED_ENUM(ShardRarity, std::int32_t, Common, Uncommon, Rare)
//     NameOf(ShardRarity::Rare)          "Rare"; empty for a number without a name
//     ValueNamed<ShardRarity>("rare")    ignoring case
#pragma once
#include <optional>
#include <string_view>
#include <type_traits>
#include <vector>

#include "base/Text.h"

#define NAMED_ENUM(Type, Number, ...)         \
    enum class Type : Number { __VA_ARGS__ }; \
    constexpr std::string_view NameList(const Type*) { return #__VA_ARGS__; }

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires {
    NameList(static_cast<const E*>(nullptr));
};

template <NamedEnum E>
const std::vector<std::string_view>& NamesOf() {
    static const auto names = [] {
        std::vector<std::string_view> found;
        std::string_view rest = NameList(static_cast<const E*>(nullptr));
        while (!rest.empty()) {
            const std::size_t end = std::min(rest.find(','), rest.size());
            found.push_back(Trim(rest.substr(0, end)));
            rest.remove_prefix(std::min(end + 1, rest.size()));
        }
        return found;
    }();
    return names;
}

template <NamedEnum E>
std::string_view NameOf(E value) {
    const auto& names = NamesOf<E>();
    const auto number = std::size_t(value);
    return number < names.size() ? names[number] : std::string_view();
}

template <NamedEnum E>
std::optional<E> ValueNamed(std::string_view name) {
    const auto& names = NamesOf<E>();
    for (std::size_t i = 0; i < names.size(); i++)
        if (EqualsIgnoringCase(names[i], name)) return E(i);
    return std::nullopt;
}
