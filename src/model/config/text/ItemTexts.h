// Texts about items beyond their names: the shop's descriptions of packs, rarities, what potions do, and the questions
// asked before an item is used up.
#pragma once
#include <string>

#include "model/config/ItemTypes.h"
#include "model/player/InventoryKey.h"

enum class CardEdition : std::int32_t;
enum class PlayerCostumeType : std::int32_t;
enum class VendorNPCVisualLookType : std::int32_t;
enum class ItemActionVerb : std::uint8_t { Store, Pick, Trade, Trash, Drop, Move };

namespace TextManager {
// --- The shop
std::string GetIAPDescription(const std::string& storeID);
bool IAPDescriptionLocalizationKeyExists(const std::string& storeID);
std::string GetItemPackCategoryTitle(const std::string& categoryID);
// A pack without its own texts is named after its first item.
std::string GetItemPackTitle(const std::string& packID);
std::string GetItemPackDesc(const std::string& packID);
std::string GetFamiliarShopItemDescription(BlockType familiar);

// --- Rarities
std::string GetRarityText(ItemRollValuation rarity);
std::string GetRarityText(ShardRarity rarity);
std::string GetShardRarity(BlockType shard);
std::string GetGenericItemRarityText(const InventoryKey& key);
std::string GetGenericItemRarityText(BlockType type);
std::string GetCardEditionText(CardEdition edition);

// --- What an item does
std::string GetPotionDescription(BlockType potion);
std::string GetBuffTooltip(BlockType potion);
std::string GetCostumeTooltip(PlayerCostumeType costume);
std::string GetWeaponBrokenText(const std::string& blockType);  // the block type as a number
// For a trophy of the local player: appends who won it.
void AddAdditionalDescriptionText(const InventoryKey& key, std::string& description);

// --- Questions
std::string GetRecallWarningText(BlockType target, BlockType recallItem);
std::string GetConsumableWarningText(BlockType consumable);
std::string GetSelectFromInventoryTopic(ItemActionVerb verb);
std::string GetSelectFromInventoryBody(ItemActionVerb verb);

// --- Vendors and the help bot
std::string GetVendorName(VendorNPCVisualLookType look);
std::string GetDefaultSpeechTextForVendor(VendorNPCVisualLookType look);
std::string GetDefaultSpeechTextForHelpBot();
}  // namespace TextManager
