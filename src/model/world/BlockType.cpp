#include "model/world/BlockType.h"

#include "base/Text.h"

namespace {
constexpr std::string_view names[] = {
#define BLOCK(name) #name,
#include "model/world/BlockTypes.def"
#undef BLOCK
    "END_OF_THE_ENUM"};
static_assert(std::size(names) == blockTypeCount);
}  // namespace

std::string_view NameOf(BlockType type) {
    const auto number = std::size_t(std::uint32_t(type));
    return number < std::size(names) ? names[number] : std::string_view();
}

std::optional<BlockType> BlockTypeNamed(std::string_view name) {
    static const auto byName = [] {
        std::unordered_map<std::string, BlockType> map;
        for (int i = 0; i < blockTypeCount; i++) map.emplace(ToLower(names[i]), BlockType(i));
        return map;
    }();
    const auto found = byName.find(ToLower(name));
    if (found == byName.end()) return std::nullopt;
    return found->second;
}
