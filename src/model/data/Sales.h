// The rules for selling packs and products. The client checks them before it sends a request, and the server before it
// answers; both use them to unpack the rolls of a pack.
#pragma once
#include "model/data/IapItems.h"
#include "model/data/ItemPacks.h"

class PlayerData;

namespace Sales {
enum class Refusal : std::uint8_t {
    None,
    NotOnSale,
    AlreadyBought,
    OtherPlatform,
    OnlyForVIPs,
    OtherClan,
    TooFewGems,
    TooFewSlots,
    StackIsFull,
};
struct Answer {
    Refusal refusal = Refusal::None;
    int slots = 0;      // needed
    InventoryKey item;  // the one that the player has too many of
};

bool IsInSeason(const ItemPack& pack, DateTime* end = nullptr);  // `end`: until when
bool IsGone(const ItemPack& pack, const PlayerData& player);     // the player has already bought the only one
int PriceFor(const ItemPack& pack, const PlayerData& player);    // the first one may be free
// Whether there is room for everything that the pack gives or can give.
Answer CheckRoom(const ItemPack& pack, const PlayerData& player);
Answer CheckRoom(InventoryKey item, int amount, const PlayerData& player);
Answer Check(const ItemPack& pack, const PlayerData& player);  // all rules

// The random drops, as indexes in the buckets of the pack returned by GetItemPack.
struct Rolls {
    std::vector<std::int32_t> bucket1, bucket2;
};
Rolls Roll(const ItemPack& pack, const PlayerData& player);
std::vector<PackDrop> Unpack(const ItemPack& pack, const Rolls& rolls);  // the sure ones first
void Book(const ItemPack& pack, PlayerData& player);  // so that it isn't sold, or isn't free, a second time

// Gives the player what the store has sold for real money, or the shop for gems: gems, VIP days, items, byte coins.
void Grant(const IapItem& product, PlayerData& player);
}  // namespace Sales
