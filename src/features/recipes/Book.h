// The contents of the recipe book, by tier. Items of the first tier are always known; the others are discovered by
// breeding.
#pragma once
#include <array>
#include <vector>

#include "model/world/BlockType.h"

namespace Book {
constexpr int allTiers = 0;

// Kinds of items that can be filtered out. Items of no kind are always shown.
enum class Shelf : std::uint8_t { Blocks, Backgrounds, Props, Wearables, Misc, End };
using Shelves = std::array<bool, std::size_t(Shelf::End)>;

int TierOf(BlockType type);  // 0 if it isn't in the book
bool IsKnown(BlockType type);

std::vector<BlockType> ListOf(int tier);  // in the inventory's order
bool IsOn(const Shelves& shelves, BlockType type);
int CountKnown(const std::vector<BlockType>& list);

// The row of tabs. If there isn't room for all tiers, the first and the last tab lead to the others.
struct Tabs {
    struct Tab {
        int tier = -1;     // -1 if it turns the row ...
        int turnsTo = -1;  // ... to this tier
        bool operator==(const Tab&) const = default;
    };
    std::vector<Tab> tabs;
    int first = 0, next = 0;  // the tiers in this row, `next` excluded

    bool IsNew(const Tab& tab, const std::vector<BlockType>& unseen) const;  // something new is behind it
};
Tabs TabsWith(int tier, int tiers, int room);

extern std::vector<BlockType> unseen;  // found since the program began, in that order
}  // namespace Book
