// What the avatar wears, its costume, buff and familiar.
#include "model/config/rules/WornItems.h"

#include "base/Log.h"
#include "model/config/Economy.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarLook.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/Hits.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/ItemKinds.h"
#include "model/data/Recipes.h"
#include "model/items/Containers.h"
#include "model/player/Condition.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PlayerData.h"
#include "model/player/RecordValues.h"
#include "model/player/StaticPlayer.h"
#include "model/player/WearableHotSpotsValidity.h"
#include "model/transport/BrindleTime.h"

using Slot = AnimationHotSpots;

const HotSpots& PlayerData::DefaultLook() {
    static const HotSpots look = [] {
        using enum BlockType;
        HotSpots bare;
        const std::pair<Slot, BlockType> parts[] = {
            {Slot::Face, BasicFace},           {Slot::Eyebrows, BasicEyebrows}, {Slot::Eyeballs, BasicEyeballs},
            {Slot::Mouth, BasicMouth},         {Slot::Torso, BasicTorso},       {Slot::TopArm, BasicTopArm},
            {Slot::BottomArm, BasicBottomArm}, {Slot::Legs, BasicLegs},         {Slot::Shirt, Underwear},
            {Slot::Eyelashes, BasicEyelashes}, {Slot::Tights, Underwear}};
        for (const auto& [slot, part] : parts) bare[slot] = part;
        return bare;
    }();
    return look;
}

// Bare parts of the body are never in the inventory.
bool PlayerData::ShouldCheckIfInventoryContainsItemForHotSpot(Slot slot) {
    return slot > Slot::Legs && slot != Slot::PupilRight && slot != Slot::Eyelashes && slot != Slot::END_OF_THE_ENUM;
}

// Invalid numbers leave the slot bare.
void PlayerData::SetHotSpotsViaIntList(const std::vector<std::int32_t>& types) {
    for (int i = 0; i < std::min(int(types.size()), int(HotSpots::count)); i++) {
        const std::int32_t type = types[std::size_t(i)];
        hotSpotsBlockTypes[i] = IsBlockType(type) ? BlockType(type) : DefaultLook()[i];
    }
}

void PlayerData::FinalizeGenderSelectionBeforeTutorialStarts() {
    AddNewPlayerInventoryItems();
    const bool isFemale = gender == Gender::Female;
    const BlockType suit = isFemale ? ConfigData::newPlayerInitClothesFemale : ConfigData::newPlayerInitClothesMale;
    hotSpotsBlockTypes[Slot::Hat] = isFemale ? ConfigData::newPlayerInitHatFemale : ConfigData::newPlayerInitHatMale;
    for (const Slot slot : {Slot::Shirt, Slot::TopArmSleeve, Slot::BottomArmSleeve, Slot::Pants, Slot::Shoes})
        hotSpotsBlockTypes[slot] = suit;
}

// --------------------------------------------------------------------------------------------------------- questions

bool PlayerData::DoPlayerWearWearable(BlockType type) const {
    return std::find(hotSpotsBlockTypes.begin(), hotSpotsBlockTypes.end(), type) != hotSpotsBlockTypes.end();
}

std::vector<BlockType> PlayerData::GetPlayerWearWearablesAndWeaponBlockTypes() const {
    std::vector<BlockType> worn;
    for (const BlockType type : hotSpotsBlockTypes)
        if (ConfigData::ShouldDoInventoryCheckWhenWearableChange(type) && std::ranges::find(worn, type) == worn.end())
            worn.push_back(type);
    return worn;
}

std::vector<InventoryKey> PlayerData::GetPlayerWearWearablesAndWeapon() const {
    std::vector<InventoryKey> keys;
    for (const BlockType type : GetPlayerWearWearablesAndWeaponBlockTypes()) keys.emplace_back(type);
    return keys;
}

std::vector<InventoryRecord> PlayerData::GetPlayerWearWearablesAndWeaponInventoryDatas() const {
    std::vector<InventoryRecord> records;
    for (const InventoryKey key : GetPlayerWearWearablesAndWeapon())
        if (InventoryRecord record = GetInventoryData(key)) records.push_back(std::move(record));
    return records;
}

bool PlayerData::IsWiringToolEquipped() const {
    return hotSpotsBlockTypes[Slot::TopArmItem] == BlockType::WeaponWiringTool;
}

float PlayerData::GetSwimmingSpeedMultiplier() const {
    float multiplier = 1;
    for (const Slot slot : {Slot::Shoes, Slot::Back})
        if (ConfigData::ShouldCauseSwimSpeedChange(hotSpotsBlockTypes[slot]))
            multiplier += ConfigData::GetSwimSpeedMultiplierIncrease(hotSpotsBlockTypes[slot]);
    return multiplier;
}

SpeechBubbleVisualLookType PlayerData::GetSpeechBubbleVisualLookType() const {
    if (playerCostumeType != PlayerCostumeType::None)
        return ConfigData::GetSpeechBubbleVisualLookTypeByPlayerCostumeType(playerCostumeType);
    const BlockType potion = PotionAtWork(*this);
    const auto byPotion = ConfigData::GetSpeechBubbleVisualLookTypeByPlayerPotionType(potion);
    if (potion != BlockType::None && byPotion != SpeechBubbleVisualLookType::Default) return byPotion;
    return ConfigData::GetSpeechBubbleVisualLookTypeByMagicHotSpotBlockType(hotSpotsBlockTypes[Slot::Magic]);
}

// Everything worn goes onto the mannequin, everything on it into the inventory.
SwapClothesResult PlayerData::CanPlayerSwapClothesWith(const IMannequin* mannequin) const {
    if (!mannequin) {
        LogError(" Called CanPlayerSwapClothesWith with a null item");
        return SwapClothesResult::Error;
    }
    if (playerCostumeType != PlayerCostumeType::None) return SwapClothesResult::CostumeActive;
    if (IsFlyingMountActive()) return SwapClothesResult::MountWorn;
    const std::vector<InventoryKey> worn = GetPlayerWearWearablesAndWeapon();
    if (worn.empty() && mannequin->items.empty()) return SwapClothesResult::NothingToSwap;
    int freed = 0, needed = 0;  // slots
    for (const InventoryKey key : worn) {
        if (GetCount(key) < 1) {
            LogError("{} CanPlayerSwapClothesWith failed: player does not have the item {}", playerId, key.ToString());
            return SwapClothesResult::Error;
        }
        if (ConfigData::IsBlockUntradeable(key.blockType)) return SwapClothesResult::Untradeable;
        if (GetCount(key) == 1) freed++;
    }
    for (const ItemSlot& item : mannequin->items) {
        const InventoryKey key = item.key;
        if (key.blockType == BlockType::None || !ConfigData::CanPlayerHaveInInventory(key.blockType) ||
            ConfigData::IsBlockUntradeable(key.blockType))
            return SwapClothesResult::Error;
        const bool isWorn = std::find(worn.begin(), worn.end(), key) != worn.end();
        const int held = GetCount(key);
        if (held == 1 && isWorn)
            freed--;  // one goes, one comes
        else if (held == 0)
            needed++;
        else if (held >= ConfigData::GetMaxItemsPerSlot(key) && !isWorn)
            return SwapClothesResult::StackFull;
    }
    return HasFreeSlots(needed - freed) ? SwapClothesResult::Possible : SwapClothesResult::NotEnoughSlots;
}

// --------------------------------------------------------------------------------------------------- costume and buff

void PlayerData::SetPlayerCostume(PlayerCostumeType type) {
    const bool isOn = type != PlayerCostumeType::None;
    SetPlayerCostume(type, isOn ? BrindleTime::Get().AddSeconds(ConfigData::GetPlayerCostumeOnTime(type)) : DateTime());
}
void PlayerData::SetPlayerCostume(PlayerCostumeType type, DateTime endTime) {
    playerCostumeType = type;
    playerCostumeEndTime = endTime;
}

void PlayerData::ValidatePlayerCostumeType() {
    if (playerCostumeType == PlayerCostumeType::None || BrindleTime::Get() <= playerCostumeEndTime) return;
    for (int i = 0; i < HotSpots::count; i++)
        if (ConfigData::GetPlayerCostumeTypeByBlockType(hotSpotsBlockTypes[i]) == playerCostumeType)
            hotSpotsBlockTypes[i] = DefaultLook()[i];
    SetPlayerCostume(PlayerCostumeType::None);
}

void PlayerData::FitSkinToClothes() {
    if (!ConfigData::IsBlockSkinColorIndexNormal(skinColorIndex)) skinColorIndex = skinColorIndexBeforeOverride;
    const std::int32_t own = skinColorIndex;
    for (const BlockType worn : hotSpotsBlockTypes) {
        const std::int32_t brought = ConfigData::GetBlockSkinColorIndex(worn);
        if (!ConfigData::IsBlockSkinColorIndexOverriding(brought)) continue;
        skinColorIndexBeforeOverride = own;
        skinColorIndex = brought;
    }
}

void PlayerData::SetPlayerBuffType(const PotionData* potion, std::int64_t endTicks) {
    playerBuffType = potion ? int(potion->GetBuffType()) : 0;
    playerBuffEndTime = potion ? DateTime::FromTicks(endTicks) : DateTime();
}

// ------------------------------------------------------------------------------------------------- familiar, weapon

void PlayerData::SetPlayerFamiliar(BlockType type, const std::string& name, bool isMaxLevel) {
    const bool had = ConfigData::IsBlockFamiliar(familiarBlockType), has = ConfigData::IsBlockFamiliar(type);
    const bool comes = has && familiarBlockType == BlockType::None, leaves = had && type == BlockType::None;
    if (GetIsPerkActive(PerksType::HelpingHand) && (comes || leaves))
        health = Plus(health, (comes ? 1 : -1) * HealthShare(PerkData::helpingHand));
    familiarBlockType = type;
    familiarName = name;
    isFamiliarMaxLevel = isMaxLevel;
}

void PlayerData::SetWornWeaponDurability(int durability) {
    const BlockType weapon = hotSpotsBlockTypes[Slot::TopArmItem];
    if (this == StaticPlayer::playerData.Get() || !ConfigData::GetIsBlockDurabilityItem(weapon)) return;
    if (!GetDurabilityData(weapon) && InventoryDataFactory::DoesEnumNeedDataClass(weapon))
        inventoryData[InventoryKey(weapon)] = InventoryDataFactory::SpawnDataClassForEnum(weapon);
    if (PickaxeInventoryData* pickaxe = GetDurabilityData(weapon)) pickaxe->durability = durability;
}

// ---------------------------------------------------------------------------------------------------------- validity

// An item must be in all the slots that it takes up, and in the inventory.
void PlayerData::ValidateWornItems() {
    if (familiarBlockType != BlockType::None &&
        !(ConfigData::IsBlockFamiliar(familiarBlockType) && GetCount(InventoryKey(familiarBlockType)) > 0))
        SetPlayerFamiliar(BlockType::None, "", false);
    for (int i = 0; i < HotSpots::count; i++) {
        const BlockType type = hotSpotsBlockTypes[i];
        const bool fits = WearableHotSpotsValidity::DoesWearableContainHotSpot(type, Slot(i), gender) &&
                          WearableHotSpotsValidity::IsWearableInAllWantedHotSpots(type, hotSpotsBlockTypes);
        if (!fits) {
            for (int j = 0; j < HotSpots::count; j++)
                if (type == BlockType::None ? j == i : hotSpotsBlockTypes[j] == type)
                    hotSpotsBlockTypes[j] = DefaultLook()[j];
            continue;
        }
        const PlayerCostumeType costume = ConfigData::GetPlayerCostumeTypeByBlockType(type);
        if (costume != PlayerCostumeType::None && costume == playerCostumeType) continue;
        if (ConfigData::ShouldDoInventoryCheckWhenWearableChange(type) && GetCount(InventoryKey(type)) == 0)
            hotSpotsBlockTypes[i] = DefaultLook()[i];
    }
}
