#include "model/config/Economy.h"

#include "model/data/IapItems.h"
#include "model/data/ItemPacks.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

std::vector<ConfigData::NewPlayerInventoryItem> ConfigData::GetNewPlayerInventoryItems(Gender gender) {
    using enum InventoryItemType;
    const bool isFemale = gender == Gender::Female;
    return {{isFemale ? newPlayerInitClothesFemale : newPlayerInitClothesMale, WearableItem, 1},
            {isFemale ? newPlayerInitHatFemale : newPlayerInitHatMale, WearableItem, 1},
            {newPlayerInitBlock, Block, 4},
            {newPlayerInitSeed, Seed, 1},
            {newPlayerInitLock, Block, 1},
            {newPlayerInitFertilizer, Seed, 1},
            {newPlayerInitScroll, Consumable, 1}};
}

bool ConfigData::IsRebuyItemPack(const ItemPack& pack) {
    const PlayerData* player = StaticPlayer::playerData.Get();
    return !ShouldHideFTUESoldItemIDAfterSold(pack.ftueSoldItemID) && pack.id != "ClanTotem" &&
           pack.id != "ClanQuestBot" && !pack.isOneTimeOnly &&
           !(player && player->HasPlayerAlreadyBoughtOneTimeItem(pack.id)) &&
           (pack.priceInGems <= 9999 || pack.categoryId == "Kits");
}

bool ConfigData::ShouldHideFTUESoldItemIDAfterSold(FTUESoldItemID offer) { return offer == FTUESoldItemID::FishingKit; }
