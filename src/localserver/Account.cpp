#include "localserver/Account.h"

#include "base/Files.h"
#include "net/bson/SimpleBSON.h"
#include "player/record/InventoryDataFactory.h"
#include "player/record/WearableHotSpotsValidity.h"
#include "world/model/CollectableData.h"

using enum BlockType;

namespace {
struct Gift {
    BlockType type;
    int amount;
};
// Enough to build a house, a garden and a trap or two.
constexpr Gift gifts[] = {
    {SoilBlock, 200},
    {GreyBrick, 200},
    {RedBrick, 100},
    {WoodBlock, 200},
    {GlassBlock, 50},
    {WoodenPlatform, 50},
    {Torch, 20},
    {Door, 5},
    {Sign, 10},
    {SmallChest, 3},
    {Portal, 4},
    {Mushroom, 5},
    {SpikeTrap, 5},
    {WoodenChair, 4},
    {WoodenTable, 4},
    {LavaLamp, 5},
    {CheckPoint, 2},
    {Dice, 2},
    {LockSmall, 2},
    {LockWorld, 1},
    {CaveWall, 200},
    {WoodenBackground, 200},
    {WindowFrame, 50},
    {Water, 50},
    {Fertilizer, 10},
    {WiringTriggerLever, 5},
    {WiringTriggerPressurePad, 5},
    {OnOffLight, 10},
    {WiringLogicGateAND, 5},
    {WiringLogicGateNOT, 5},
    {WiringLogicGateTIMER, 3},
    {WeaponWiringTool, 1},
    {WeaponShortSword, 1},
};
constexpr Gift seeds[] = {{SoilBlock, 10}, {Granite, 5}, {GemSoil, 5}};
constexpr BlockType clothes[] = {HairSpikyBrown,   ShirtTSkullRed, PantsJeansGreen,
                                 ShoesSneakersRed, CapeGreen,      HatCapBlue};

constexpr std::int64_t aDay = TimeSpan::ticksPerDay;

ByteArray Packed(const Inventory& inventory) {
    ByteArray bytes;
    for (const Inventory::Slot& slot : inventory.Slots()) {
        Append(bytes, InventoryKey::InventoryKeyToInt(slot.key));
        Append(bytes, slot.amount);
    }
    return bytes;
}
}  // namespace

Account::Account(const std::string& playerId, const std::filesystem::path& file) : file(file) {
    record.playerId = playerId;
    const auto bytes = ReadBinaryFile(file);
    if (!bytes) {
        BeginNewPlayer();
        return;
    }
    name = SimpleBSON::Load(*bytes)["UN"].stringValue();
    record.InitFromBBSONBinary(*bytes, false);
}

void Account::BeginNewPlayer() {
    name = "Player" + record.playerId.substr(0, 4);
    record.gems = 5000;
    record.inventorySlots = 100;
    record.tutorialState = TutorialState::TutorialCompleted;
    const auto give = [this](InventoryKey key, int amount) {
        record.AddItemToInventory(key, amount, InventoryDataFactory::SpawnDataClassForEnum(key.blockType));
    };
    for (const Gift& gift : gifts) give(InventoryKey(gift.type), gift.amount);
    for (const Gift& gift : seeds) give({gift.type, InventoryItemType::Seed}, gift.amount);
    for (const BlockType worn : clothes) {
        give(InventoryKey(worn), 1);
        Wear(worn);
    }
    isChanged = true;
}

void Account::Save() {
    if (!isChanged) return;
    BSONObject document = PlayerDocument();
    document.Set("UN", name);
    const auto bytes = SimpleBSON::Dump(document);
    isChanged = !bytes || !WriteFile(file, *bytes, true);
}

BSONObject Account::PlayerDocument() const {
    const std::int64_t now = DateTime::UtcNow().ticks;
    std::vector<std::int32_t> spots;
    for (const BlockType type : record.hotSpotsBlockTypes) spots.push_back(std::int32_t(type));
    BSONObject records;
    for (const auto& [key, item] : record.inventoryData)
        records.Set(std::to_string(InventoryKey::InventoryKeyToInt(key)), item->GetAsBSON());

    BSONObject document;
    document.Set("spots", spots);
    document.Set("skin", record.skinColorIndex);
    document.Set("gender", record.gender);
    document.Set("countryCode", 999);
    document.Set("accountAge", now - 30 * aDay);
    document.Set("tutorialState", TutorialState::TutorialCompleted);
    document.Set("tutorialQuestCompleteState", true);
    document.Set("terms", true);
    document.Set("nameChangeCounter", 1);
    document.Set("cameraZoomLevel", 2);
    document.Set("cZV", 0.3);
    document.Set("gems", record.gems);
    document.Set("bcs", record.bc);
    document.Set("slots", record.inventorySlots);
    document.Set("inv", Packed(record.inventory));
    document.Set("invData", records);
    document.Set("belt1", InventoryKey::InventoryKeyToInt(record.beltItem1));
    for (const char* nextClaim : {"nextdailyBonusGiveAwayKey", "nCG", "nextNormalDailyBonusClaimKey",
                                  "nextVIPDailyBonusClaimKey", "nextDailyAdsRefreshTimeKey", "WGtKey"})
        document.Set(nextClaim, now + aDay);
    return document;
}

void Account::Remove(InventoryKey key, int amount) {
    record.RemoveItemsFromInventory(key, amount);
    if (!record.IsItemAvailable(key)) TakeOff(key.blockType);
    isChanged = true;
}

bool Account::Take(const CollectableData& found) {
    if (record.CanPlayerPick(found) != PickUpResult::All) return false;
    record.AddFromCollectable(found);
    return isChanged = true;
}

bool Account::Wear(BlockType type) {
    const std::vector<AnimationHotSpots> slots = WearableHotSpotsValidity::GetWearableHotSpots(type);
    if (slots.empty() || !record.IsItemAvailable(InventoryKey(type))) return false;
    for (const AnimationHotSpots slot : slots) {
        TakeOff(record.hotSpotsBlockTypes[slot]);
        record.hotSpotsBlockTypes[slot] = type;
    }
    return isChanged = true;
}

// Bare skin comes off like anything else, and is back at once.
void Account::TakeOff(BlockType type) {
    if (type == None) return;
    for (int i = 0; i < HotSpots::count; i++)
        if (record.hotSpotsBlockTypes[i] == type) record.hotSpotsBlockTypes[i] = PlayerData::DefaultLook()[i];
    isChanged = true;
}
