#include "model/config/text/ItemTexts.h"

#include <cmath>

#include "base/EnumNames.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "model/config/CardTypes.h"
#include "model/config/NpcTypes.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/Rarity.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/Familiars.h"
#include "model/data/InfoGivers.h"
#include "model/data/ItemPacks.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PlayerData.h"
#include "model/player/Potions.h"
#include "model/player/StaticPlayer.h"
#include "model/world/BlockSet.h"

using enum BlockType;

namespace {
std::string NameOfItem(BlockType type) { return TextManager::GetBlockTypeName(type); }

// --- Packs
const PackDrop* FirstDrop(const ItemPack& pack) {
    for (const auto* drops : {&pack.sureDrops, &pack.randomDropsBucket1, &pack.randomDropsBucket2})
        if (!drops->empty()) return &drops->front();
    return nullptr;
}
bool IsEgg(const InventoryKey& item) {
    return item.itemType == InventoryItemType::Seed && ConfigData::IsBlockFamiliar(item.blockType);
}
// The text of the key or, if there is none, `ofItem` of the pack's first item.
template <class OfItem>
std::string PackText(const std::string& packID, const char* ending, OfItem ofItem) {
    const std::string key = "ITEMPACK_" + packID + ending;
    const std::string text = Text(key);
    if (!text.empty() && text != key) return text;
    const ItemPack pack = ItemPacks::GetItemPack(packID);
    if (!pack.HasValidID()) return text;
    const PackDrop* drop = FirstDrop(pack);
    if (drop) return ofItem(drop->item);
    LogInfo("GetItemPackTitle pack {} has neither {} nor drops", packID, key);
    return text;
}

struct FamiliarSeason {
    const char* key;
    BlockSet familiars;
};
constexpr FamiliarSeason familiarSeasons[] = {
    {"FAMILIAR_SHOP_TEXT_HALLOWEEN", {FamiliarGhost1A, FamiliarSkull1A, FamiliarPumpkin1A, FamiliarBat1A}},
    {"FAMILIAR_SHOP_TEXT_XMAS", {FamiliarSnowman1A, FamiliarPenguin1A}},
    {"FAMILIAR_SHOP_TEXT_VALENTINES", {FamiliarHeart1A}},
    {"FAMILIAR_SHOP_TEXT_STPATRICKS", {FamiliarClover1A}},
    {"FAMILIAR_SHOP_TEXT_SUMMER", {FamiliarTurtle1A, FamiliarSun1A, FamiliarSquid1A}},
};

// --- Potions
struct PotionTexts {
    BlockType potion;
    const char* description;
    const char* tooltip;
};
constexpr PotionTexts potionTexts[] = {
    {PotionHealing, "POTION_DESCRIPTION_HEALING", ""},
    {PotionDamageBlocks, "POTION_DESCRIPTION_DAMAGEBLOCKS", "POTION_TOOLTIP_DAMAGEBLOCKS"},
    {PotionDamageFighting, "POTION_DESCRIPTION_DAMAGEFIGHTING", "POTION_TOOLTIP_DAMAGEFIGHTING"},
    {PotionSpeechBubbleElf, "POTION_DESCRIPTION_SPEECHELF", "POTION_TOOLTIP_SPEECHELF"},
    {PotionWarpToExit, "POTION_DESCRIPTION_WARPTOEXIT", ""},
    {PotionWarpToKey, "POTION_DESCRIPTION_WARPTOKEY", ""},
    {PotionInstantGrowth, "POTION_DESCRIPTION_INSTANTGROWTH", ""},
    {PotionSpeechBubbleOrc, "POTION_DESCRIPTION_SPEECHORC", "POTION_TOOLTIP_SPEECHORC"},
    {PotionSpeechBubbleSanta, "POTION_DESCRIPTION_SPEECHSANTA", "POTION_TOOLTIP_SPEECHSANTA"},
    {PotionDamageFightingNetherMiniboss1, "POTION_DESCRIPTION_NETHERMINIBOSS1", "POTION_TOOLTIP_DAMAGEFIGHTING"},
    {PotionSpeechBubbleCrescentTongue, "POTION_DESCRIPTION_SPEECHCRESCENTTONGUE",
     "POTION_TOOLTIP_SPEECHCRESCENTTONGUE"},
    {PotionDamageBlocksElixirOfFlame, "POTION_DESCRIPTION_DAMAGEBLOCKS", "POTION_TOOLTIP_DAMAGEBLOCKS"},
};
// The damage under this potion, in percent: to blocks or to other players, depending on the potion.
std::string PercentOf(BlockType potion) {
    using namespace PotionLogic;
    const float multiplier =
        std::max(GetBlockDamageMultiplierForBuffType(potion), GetBattleDamageMultiplierForBuffType(potion));
    return fmt::format("{:.0f}", multiplier * 100);
}
const PotionTexts* TextsOfPotion(BlockType potion) {
    for (const PotionTexts& texts : potionTexts)
        if (texts.potion == potion) return &texts;
    return nullptr;
}

struct VendorTexts {
    const char* name;
    const char* greeting;
};
constexpr VendorTexts vendorTexts[] = {
    {"VENDOR_NETHER", "VENDOR_NETHER_DEFAULTDIALOGUE"},
    {"VENDOR_VANTORASTATION_NETHER", "VENDOR_VANTORASTATION_NETHER_DEFAULTDIALOGUE"},
    {"VENDOR_REDIDORE", "VENDOR_REDIDORE_DEFAULTDIALOGUE"},
    {"VENDOR_SUPERHERO", "VENDOR_SUPERHERO_DEFAULTDIALOGUE"},
    {"VENDOR_DEMONALTAR", "VENDOR_DEMONALTAR_DEFAULTDIALOGUE"},
    {"VENDOR_OLDALTAR", "VENDOR_OLDALTAR_DEFAULTDIALOGUE"},
    {"VENDOR_BLACKTOWER", "VENDOR_BLACKTOWER_DEFAULTDIALOGUE"},
    {"VENDOR_SUPERHEROALTAR", "VENDOR_SUPERHEROALTAR_DEFAULTDIALOGUE"},
    {"VENDOR_PETS_ODALYS", "VENDOR_PETS_ODALYS_DEFAULTDIALOGUE"},
    {"VENDOR_MININGDARK", "VENDOR_MININGDARK_DEFAULTDIALOGUE"},
};
VendorTexts TextsOfVendor(VendorNPCVisualLookType look) {
    return std::size_t(look) < std::size(vendorTexts) ? vendorTexts[std::size_t(look)]
                                                      : VendorTexts{"VENDOR", "VENDOR_DEFAULTDIALOGUE"};
}
}  // namespace

// --- The shop

std::string TextManager::GetIAPDescription(const std::string& storeID) {
    return Text("IAPPACK_" + storeID + "_DESCRIPTION");
}
bool TextManager::IAPDescriptionLocalizationKeyExists(const std::string& storeID) {
    return LocalizationKeyExists("IAPPACK_" + storeID + "_DESCRIPTION");
}
std::string TextManager::GetItemPackCategoryTitle(const std::string& categoryID) {
    return Text("ITEMCATEGORY_" + categoryID + "_TITLE");
}

std::string TextManager::GetItemPackTitle(const std::string& packID) {
    return PackText(packID, "_TITLE", [](const InventoryKey& item) {
        return IsEgg(item) ? Text("X_FAMILIAR", {NameOfItem(item.blockType)}) : GetBlockTypeOrSeedName(item);
    });
}
std::string TextManager::GetItemPackDesc(const std::string& packID) {
    return PackText(packID, "_DESCRIPTION", [](const InventoryKey& item) {
        return IsEgg(item) ? GetFamiliarShopItemDescription(item.blockType) : GetBlockTypeDescription(item.blockType);
    });
}

std::string TextManager::GetFamiliarShopItemDescription(BlockType familiar) {
    std::string text;
    for (const FamiliarSeason& season : familiarSeasons)
        if (season.familiars.Contains(familiar)) text = Text(season.key) + " ";
    const FamiliarData* data = Familiars::GetFamiliarData(familiar);
    if (!data) return text;
    const auto days = std::lrint(ConfigData::GetGrowthTimeInSeconds(familiar) / 86400.);
    return text + Text(data->CanBeEvolved() ? "FAMILIAR_SHOP_CAN_EVOLVE" : "FAMILIAR_SHOP_CANT_EVOLVE") + " " +
           Text("FAMILIAR_SHOP_EGG_TIME") + " " + GetDaysText(int(days)) + ".";
}

std::string TextManager::GetBlockTypeOrSeedName(const InventoryKey& key) {
    return GetBlockTypeOrSeedName(key.blockType, key.itemType);
}

// --- Rarities

std::string TextManager::GetRarityText(ItemRollValuation rarity) {
    constexpr const char* keys[] = {"N_A",
                                    "RARITY_COMMON",
                                    "RARITY_UNCOMMON",
                                    "RARITY_RARE",
                                    "RARITY_ULTRARARE",
                                    "RARITY_LEGENDARY",
                                    "RARITY_LEGENDARYPLUS"};
    return Text(std::size_t(rarity) < std::size(keys) ? keys[std::size_t(rarity)] : "N_A");
}
std::string TextManager::GetRarityText(ShardRarity rarity) { return GetRarityText(ItemRollValuation(int(rarity) + 1)); }
std::string TextManager::GetShardRarity(BlockType shard) { return GetRarityText(ConfigData::GetShardRarity(shard)); }
std::string TextManager::GetGenericItemRarityText(const InventoryKey& key) {
    return GetRarityText(ConfigData::GetGenericItemRarity(key));
}
std::string TextManager::GetGenericItemRarityText(BlockType type) {
    return GetGenericItemRarityText(InventoryKey(type));
}

std::string TextManager::GetCardEditionText(CardEdition edition) {
    return Text(edition == CardEdition::None ? "NONE" : "CARD_EDITION_" + ToUpper(NameOf(edition)));
}

// --- What an item does

std::string TextManager::GetPotionDescription(BlockType potion) {
    const PotionTexts* texts = TextsOfPotion(potion);
    return texts ? Text(texts->description, {PercentOf(potion)}) : NameOfItem(potion) + " " + Text("EFFECT");
}
std::string TextManager::GetBuffTooltip(BlockType potion) {
    const PotionTexts* texts = TextsOfPotion(potion);
    return texts && texts->tooltip[0] ? Text(texts->tooltip, {PercentOf(potion)})
                                      : NameOfItem(potion) + " " + Text("EFFECT");
}
std::string TextManager::GetCostumeTooltip(PlayerCostumeType costume) {
    return costume == PlayerCostumeType::Werewolf ? Text("COSTUME_TOOLTIP_WEREWOLF") : std::string(NameOf(costume));
}
std::string TextManager::GetWeaponBrokenText(const std::string& blockType) {
    const auto type = ParseInt32(blockType);
    const bool isPickaxe = type && IsBlockType(*type) && ConfigData::IsPickaxe(BlockType(*type));
    return Text(isPickaxe ? "PICKAXE_BROKEN" : "WEAPON_BROKEN");
}

void TextManager::AddAdditionalDescriptionText(const InventoryKey& key, std::string& description) {
    const PlayerData* player = StaticPlayer::playerData.Get();
    const auto record = player ? player->GetInventoryData(key) : nullptr;
    if (const auto* world = dynamic_cast<const WotwTrophyInventoryData*>(record.get()))
        description += Text("WOTW_TROPHY_INFO", {world->worldname, world->winnername, world->GetFormattedTime()});
    if (const auto* fish = dynamic_cast<const FishTrophyInventoryData*>(record.get()))
        description += Text("FISH_TROPHY_INFO", {fish->GetFormattedPlayerName()});
    if (const auto* award = dynamic_cast<const AwardTrophyInventoryData*>(record.get()))
        description += "\n\n" + award->GetFormattedWinnerName() + "\n" + award->GetFormattedTime();
}

// --- Questions

std::string TextManager::GetRecallWarningText(BlockType target, BlockType recallItem) {
    const char* loss = ConfigData::IsBlockOnlyRatingBoard(target) ? "RATINGS_RESET_WARNING"
                       : ConfigData::IsBlockRecycler(target)      ? "POINTS_LOST_WARNING"
                                                                  : nullptr;
    return Text("RECALL_CONFIRMATION") + "\n\n<b>" + NameOfItem(target) + "</b>" + (loss ? "\n" + Text(loss) : "") +
           "\n\n<size=90%>" + Text("ITEM_WILL_BE_CONSUMED", {NameOfItem(recallItem)});
}

std::string TextManager::GetConsumableWarningText(BlockType consumable) {
    return Text(ConfigData::IsConsumableChangeBackground(consumable) ? "CHANGE_BACKGROUND_CONFIRMATION"
                : ConfigData::IsConsumableChangeWeather(consumable)  ? "CHANGE_WEATHER_CONFIRMATION"
                : ConfigData::IsConsumableChangeLighting(consumable) ? "CHANGE_LIGHTING_CONFIRMATION"
                                                                     : "CONSUME_ITEM_CONFIRMATION");
}

std::string TextManager::GetSelectFromInventoryTopic(ItemActionVerb verb) {
    constexpr const char* keys[] = {"STORE_ITEMS", "TAKE_ITEMS", "TRADE_ITEMS",
                                    "TRASH_ITEMS", "DROP_ITEMS", "MOVE_ITEMS"};
    if (std::size_t(verb) >= std::size(keys)) return Text("ERROR");
    const std::string topic = ToUpper(Text(keys[std::size_t(verb)]));
    return verb == ItemActionVerb::Trash ? "<#FF2B2B>" + topic + "</color>" : topic;
}
std::string TextManager::GetSelectFromInventoryBody(ItemActionVerb verb) {
    constexpr const char* keys[] = {"INV_STORE",        "INV_PICK",        "INV_OFFER",
                                    "INV_TRASH_PROMPT", "INV_DROP_PROMPT", "INV_MODIFY"};
    return Text(std::size_t(verb) < std::size(keys) ? keys[std::size_t(verb)] : "ERROR");
}

// --- Vendors and the help bot

std::string TextManager::GetVendorName(VendorNPCVisualLookType look) { return Text(TextsOfVendor(look).name); }
std::string TextManager::GetDefaultSpeechTextForVendor(VendorNPCVisualLookType look) {
    return Text(TextsOfVendor(look).greeting, {Text("REDIDORES")});
}
std::string TextManager::GetDefaultSpeechTextForHelpBot() {
    const InfoGiver* help = InfoGivers::GetInfoGiver(InfoType::Help);
    return help && !help->bodyTexts.empty() ? help->bodyTexts[0] : Text("ERROR");
}
