#include "model/config/rules/Puzzles.h"

FamiliarType ConfigData::GetFamiliarTypeFromBlockType(BlockType type) {
    static const auto kinds = [] {
        std::unordered_map<BlockType, FamiliarType> found;
        for (int i = 0; i < int(BlockType::END_OF_THE_ENUM); i++)
            if (NameOf(BlockType(i)).starts_with("Familiar")) found[BlockType(i)] = FamiliarType(found.size() + 1);
        return found;
    }();
    const auto found = kinds.find(type);
    return found == kinds.end() ? FamiliarType::Gremlin1A : found->second;
}
