#include "localserver/Account.h"

#include "base/Files.h"
#include "base/Log.h"
#include "base/Random.h"
#include "net/bson/SimpleBSON.h"

using enum BlockType;

namespace {
struct Gift {
    BlockType type;
    InventoryItemType held;
    std::int16_t amount;
};
// Enough to build a house, a garden and a trap or two.
constexpr auto Block = InventoryItemType::Block, Background = InventoryItemType::BlockBackground,
               Liquid = InventoryItemType::BlockWater, Seed = InventoryItemType::Seed,
               Worn = InventoryItemType::WearableItem, Weapon = InventoryItemType::Weapon,
               Wire = InventoryItemType::BlockWiring, Consumable = InventoryItemType::Consumable;
constexpr Gift gifts[] = {
    {SoilBlock, Block, 200},
    {GreyBrick, Block, 200},
    {RedBrick, Block, 100},
    {WoodBlock, Block, 200},
    {GlassBlock, Block, 50},
    {WoodenPlatform, Block, 50},
    {Torch, Block, 20},
    {Door, Block, 5},
    {Sign, Block, 10},
    {SmallChest, Block, 3},
    {Portal, Block, 4},
    {Mushroom, Block, 5},
    {SpikeTrap, Block, 5},
    {WoodenChair, Block, 4},
    {WoodenTable, Block, 4},
    {LavaLamp, Block, 5},
    {CheckPoint, Block, 2},
    {Dice, Block, 2},
    {LockSmall, Block, 2},
    {LockWorld, Block, 1},
    {CaveWall, Background, 200},
    {WoodenBackground, Background, 200},
    {WindowFrame, Background, 50},
    {Water, Liquid, 50},
    {SoilBlock, Seed, 10},
    {Granite, Seed, 5},
    {GemSoil, Seed, 5},
    {Fertilizer, Consumable, 10},
    {WiringTriggerLever, Block, 5},
    {WiringTriggerPressurePad, Block, 5},
    {OnOffLight, Block, 10},
    {WiringLogicGateAND, Wire, 5},
    {WiringLogicGateNOT, Wire, 5},
    {WiringLogicGateTIMER, Wire, 3},
    {WeaponWiringTool, Weapon, 1},
    {WeaponShortSword, Weapon, 1},
    {HairSpikyBrown, Worn, 1},
    {ShirtTSkullRed, Worn, 1},
    {PantsJeansGreen, Worn, 1},
    {ShoesSneakersRed, Worn, 1},
    {CapeGreen, Worn, 1},
    {HatCapBlue, Worn, 1},
};

constexpr std::pair<AnimationHotSpots, BlockType> firstLook[] = {
    {AnimationHotSpots::Face, BasicFace},
    {AnimationHotSpots::Eyebrows, BasicEyebrows},
    {AnimationHotSpots::Eyeballs, BasicEyeballs},
    {AnimationHotSpots::Mouth, BasicMouth},
    {AnimationHotSpots::Torso, BasicTorso},
    {AnimationHotSpots::TopArm, BasicTopArm},
    {AnimationHotSpots::BottomArm, BasicBottomArm},
    {AnimationHotSpots::Legs, BasicLegs},
    {AnimationHotSpots::Eyelashes, BasicEyelashes},
    {AnimationHotSpots::Tights, Underwear},
    {AnimationHotSpots::Hair, HairSpikyBrown},
    {AnimationHotSpots::Shirt, ShirtTSkullRed},
    {AnimationHotSpots::TopArmSleeve, ShirtTSkullRed},
    {AnimationHotSpots::BottomArmSleeve, ShirtTSkullRed},
    {AnimationHotSpots::Pants, PantsJeansGreen},
    {AnimationHotSpots::Shoes, ShoesSneakersRed},
};

constexpr std::int64_t aDay = TimeSpan::ticksPerDay;

ByteArray Packed(const std::vector<Inventory::Slot>& inventory) {
    ByteArray bytes;
    for (const Inventory::Slot& slot : inventory) {
        Append(bytes, InventoryKey::InventoryKeyToInt(slot.key));
        Append(bytes, slot.amount);
    }
    return bytes;
}
std::vector<Inventory::Slot> Unpacked(const ByteArray& bytes) {
    std::vector<Inventory::Slot> inventory;
    ByteReader reader(bytes);
    while (reader.Left() > 0) {
        const InventoryKey key = InventoryKey::IntToInventoryKey(reader.Read<std::int32_t>());
        inventory.push_back({key, reader.Read<std::int16_t>()});
    }
    return inventory;
}
}  // namespace

Account::Account(const std::string& playerId, const std::filesystem::path& file) : playerId(playerId), file(file) {
    if (const auto bytes = ReadBinaryFile(file))
        Read(SimpleBSON::Load(*bytes));
    else
        BeginNewPlayer();
}

void Account::BeginNewPlayer() {
    name = "Player" + playerId.substr(0, 4);
    gems = 5000;
    for (const Gift& gift : gifts) inventory.push_back({{gift.type, gift.held}, gift.amount});
    for (const auto& [slot, type] : firstLook) look[slot] = type;
    isChanged = true;
}

void Account::Read(const BSONObject& document) {
    name = document["UN"].stringValue();
    gems = document["gems"].int32Value();
    inventory = Unpacked(document["inv"].binaryValue());
    const auto spots = document["spots"].int32ListValue();
    for (int i = 0; i < std::min(int(spots.size()), HotSpots::count); i++) look[i] = BlockType(spots[std::size_t(i)]);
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
    for (const BlockType type : look) spots.push_back(std::int32_t(type));

    BSONObject document;
    document.Set("spots", spots);
    document.Set("skin", 7);
    document.Set("gender", 0);
    document.Set("countryCode", 999);
    document.Set("accountAge", now - 30 * aDay);
    document.Set("tutorialState", 3);  // done, like the quests below
    document.Set("tutorialQuestCompleteState", true);
    document.Set("terms", true);
    document.Set("nameChangeCounter", 1);
    document.Set("cameraZoomLevel", 2);
    document.Set("cZV", 0.3);
    document.Set("gems", gems);
    document.Set("bcs", 0);
    document.Set("slots", 100);
    document.Set("inv", Packed(inventory));
    document.Set("belt1", 0);
    for (const char* nextClaim : {"nextdailyBonusGiveAwayKey", "nCG", "nextNormalDailyBonusClaimKey",
                                  "nextVIPDailyBonusClaimKey", "nextDailyAdsRefreshTimeKey", "WGtKey"})
        document.Set(nextClaim, now + aDay);
    return document;
}
