#include "localserver/Account.h"

#include "base/Files.h"
#include "config/Limits.h"
#include "config/rules/ItemKinds.h"
#include "localserver/Newcomers.h"
#include "net/bson/SimpleBSON.h"
#include "player/record/InventoryDataFactory.h"
#include "player/record/InventoryRecords.h"
#include "player/record/WearableHotSpotsValidity.h"
#include "world/model/CollectableData.h"

using enum BlockType;

namespace {
struct Gift {
    BlockType type;
    int amount;
};
// Enough to dig, and to build a house, a garden and an obstacle course. Nothing that the client can't use yet: signs,
// chests and portals wait for the wrench, levers and traps for wires.
constexpr Gift gifts[] = {
    // Tools
    {WeaponPickAxe, 1},
    {WeaponShortSword, 1},
    // Walls and roofs
    {SoilBlock, 200},
    {GreyBrick, 200},
    {RedBrick, 100},
    {WhiteBrick, 100},
    {WoodBlock, 200},
    {GlassBlock, 50},
    {BlueBlock, 50},
    {YellowBlock, 50},
    {WoodenPlatform, 50},
    {CaveWall, 200},
    {WoodenBackground, 200},
    {FlowerWallpaper, 100},
    {WindowFrame, 50},
    {StainedGlassWindow, 10},
    // Inside
    {Door, 5},
    {GlassDoor, 3},
    {Bed, 2},
    {Armchair, 2},
    {WoodenChair, 4},
    {WoodenTable, 4},
    {Bookshelf, 4},
    {Fireplace, 2},
    {FishBowl, 1},
    {ClassicPainting, 3},
    {Torch, 20},
    {LavaLamp, 5},
    {DiscoBall, 1},
    // Outside
    {Rose, 10},
    {Sunflower, 10},
    {PicketFence, 20},
    {Fountain, 1},
    {GardenGnome, 1},
    {Water, 50},
    // Games
    {Mushroom, 10},
    {BounceBlobGreen, 5},
    {SpringBoard, 5},
    {Spikes, 10},
    {CheckPoint, 3},
    // To make a world one's own
    {LockWorld, 1},
};
constexpr Gift seeds[] = {{SoilBlock, 10}, {Granite, 5}, {GemSoil, 5}, {Fertilizer, 10}};

constexpr std::int64_t aDay = TimeSpan::ticksPerDay;
}  // namespace

Account::Account(const std::string& playerId, const std::filesystem::path& file, int playersBefore) : file(file) {
    record.playerId = playerId;
    const auto bytes = ReadBinaryFile(file);
    if (!bytes) {
        BeginNewPlayer(playersBefore);
        return;
    }
    record.InitFromBBSONBinary(*bytes, false);
    const BSONObject document = SimpleBSON::Load(*bytes);
    name = document["UN"].stringValue();
    if (const BSONValue* names = document.Find("recentWorlds")) recentWorlds = names->stringListValue();
    if (const BSONValue* names = document.Find("favoriteWorlds")) record.favoriteWorldList = names->stringListValue();
}

void Account::BeginNewPlayer(int playersBefore) {
    name = "Player" + record.playerId.substr(0, 4);
    record.gems = 5000;
    record.inventorySlots = 100;
    record.tutorialState = TutorialState::TutorialCompleted;
    record.cameraZoomLevel = CameraZoomLevel::Normal;
    record.cameraZoomValue = 0.3f;
    for (const Gift& gift : gifts) Add(InventoryKey(gift.type), gift.amount);
    for (const Gift& gift : seeds) Add({gift.type, InventoryItemType::Seed}, gift.amount);
    const NewcomerLook look = LookOfNewcomer(playersBefore);
    record.gender = look.gender;
    record.skinColorIndex = record.skinColorIndexBeforeOverride = look.skinColorIndex;
    for (const BlockType worn : look.clothes) {
        Add(InventoryKey(worn), 1);
        Wear(worn);
    }
    Add(InventoryKey(look.familiar), 1);
    Call(look.familiar);
}

void Account::Save() {
    if (!isChanged) return;
    BSONObject document = PlayerDocument();
    document.Set("UN", name);
    document.Set("recentWorlds", recentWorlds);
    document.Set("favoriteWorlds", record.favoriteWorldList);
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
    document.Set("countryCode", std::int32_t(record.countryCode));
    document.Set("faceAnim", record.defaultFaceAnimationIndex);
    document.Set("fam", record.familiarBlockType);
    document.Set("famName", record.familiarName);
    document.Set("isFamMaxLvl", record.isFamiliarMaxLevel);
    document.Set("accountAge", now - 30 * aDay);
    document.Set("tutorialState", TutorialState::TutorialCompleted);
    document.Set("tutorialQuestCompleteState", true);
    document.Set("terms", true);
    document.Set("nameChangeCounter", 1);
    document.Set("cameraZoomLevel", record.cameraZoomLevel);
    document.Set("cZV", double(record.cameraZoomValue));
    document.Set("xpAmount", record.xpAmount);
    document.Set("gems", record.gems);
    document.Set("bcs", record.bc);
    document.Set("slots", record.inventorySlots);
    document.Set("inv", PackedInventory());
    document.Set("invData", records);
    document.Set("belt1", InventoryKey::InventoryKeyToInt(record.beltItem1));
    for (const char* nextClaim : {"nextdailyBonusGiveAwayKey", "nCG", "nextNormalDailyBonusClaimKey",
                                  "nextVIPDailyBonusClaimKey", "nextDailyAdsRefreshTimeKey", "WGtKey"})
        document.Set(nextClaim, now + aDay);
    return document;
}

// Six bytes an item: its key and its amount.
ByteArray Account::PackedInventory() const {
    ByteArray bytes;
    for (const Inventory::Slot& slot : record.inventory.Slots()) {
        Append(bytes, InventoryKey::InventoryKeyToInt(slot.key));
        Append(bytes, slot.amount);
    }
    return bytes;
}

void Account::Add(InventoryKey key, int amount, InventoryRecord itemRecord) {
    if (!itemRecord && key.itemType != InventoryItemType::Seed)
        itemRecord = InventoryDataFactory::SpawnDataClassForEnum(key.blockType);
    record.AddItemToInventory(key, amount, std::move(itemRecord));
    isChanged = true;
}

void Account::Remove(InventoryKey key, int amount) {
    record.RemoveItemsFromInventory(key, amount);
    if (!record.IsItemAvailable(key)) TakeOff(key.blockType);
    if (!record.IsItemAvailable(key) && record.familiarBlockType == key.blockType) Call(None);
    isChanged = true;
}

int Account::Take(const CollectableData& found) {
    const PickUpResult result = record.CanPlayerPick(found);
    if (result != PickUpResult::All && result != PickUpResult::Partial) return 0;
    CollectableData part = found;
    if (result == PickUpResult::Partial)
        part.amount = std::int16_t(record.HowMuchCanPlayerPick(found.GetInventoryKey()));
    record.AddFromCollectable(part);
    isChanged = true;
    return part.amount;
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

bool Account::Call(BlockType familiar) {
    const FamiliarInventoryData* data = nullptr;
    if (familiar != None) {
        if (!ConfigData::IsBlockFamiliar(familiar) || !record.IsItemAvailable(InventoryKey(familiar))) return false;
        data = record.GetFamiliarData(familiar);
    }
    record.SetPlayerFamiliar(familiar, data ? data->name : "", data && data->level >= ConfigData::familiarMaxLevel);
    return isChanged = true;
}

void Account::NoteVisit(const std::string& worldName) {
    constexpr std::size_t mostRecentWorlds = 20;
    std::erase(recentWorlds, worldName);
    recentWorlds.insert(recentWorlds.begin(), worldName);
    recentWorlds.resize(std::min(recentWorlds.size(), mostRecentWorlds));
    isChanged = true;
}
