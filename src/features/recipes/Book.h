// What stands in the recipe book, and where. It has a page for each tier: the first one's items everybody knows, the
// others are found out by breeding.
#pragma once
#include <array>
#include <vector>

#include "model/world/BlockType.h"

namespace Book {
constexpr int allTiers = 0;

// Kinds of items that can be left out. Some belong to none, and stay.
enum class Shelf : std::uint8_t { Blocks, Backgrounds, Props, Wearables, Misc, End };
using Shelves = std::array<bool, std::size_t(Shelf::End)>;

int TierOf(BlockType type);  // 0: it isn't in the book
bool IsKnown(BlockType type);

std::vector<BlockType> ListOf(int tier);  // in the inventory's order
bool IsOn(const Shelves& shelves, BlockType type);
int CountKnown(const std::vector<BlockType>& list);

// The row of tabs. When not all tiers have room there, the first and the last tab turn to the others.
struct Tabs {
    struct Tab {
        int tier = -1;     // or it turns the row ...
        int turnsTo = -1;  // ... to this tier
        bool operator==(const Tab&) const = default;
    };
    std::vector<Tab> tabs;
    int first = 0, next = 0;  // the tiers in this row: up to the next one

    bool IsNew(const Tab& tab, const std::vector<BlockType>& unseen) const;  // something new is behind it
};
Tabs TabsWith(int tier, int tiers, int room);

extern std::vector<BlockType> unseen;  // found since the program began, in that order
}  // namespace Book
