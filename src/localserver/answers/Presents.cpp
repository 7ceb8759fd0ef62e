// Presents hold something of their season; pouches hold gems.
#include "localserver/Newcomers.h"
#include "localserver/Odds.h"
#include "localserver/RequestTable.h"
#include "localserver/Sources.h"
#include "localserver/answers/Machines.h"
#include "model/config/rules/Consumables.h"
#include "model/player/InventoryDataFactory.h"
#include "model/requests/Message.h"
#include "model/world/CollectableData.h"

namespace {
using enum BlockType;
struct Content {
    BlockType box, type;
    int amount, odds = 1;
};
constexpr Content presents[] = {{ConsumableXmasPresent, ChristmasLights, 5},
                                {ConsumableXmasPresent, HollyWreath, 2},
                                {ConsumableXmasPresent, Snowman, 1},
                                {ConsumableXmasPresent, ChristmasTree, 1},
                                {ConsumableXmasPresent, HatXmasBeanieRed, 1},
                                {ConsumableXmasPresent, HatAntlersReindeer, 1},
                                {ConsumableValentinesDayPresent, HeartBlock, 10},
                                {ConsumableValentinesDayPresent, HangingHearts, 3},
                                {ConsumableValentinesDayPresent, HeartLamp, 1},
                                {ConsumableValentinesDayPresent, WeaponLollipop, 1},
                                {ConsumableValentinesDayPresent, HatHeartAntennas, 1},
                                {ConsumableEasterEggPresent, EasterEggBasket, 2},
                                {ConsumableEasterEggPresent, SerpentineAndEggs, 3},
                                {ConsumableEasterEggPresent, ChickPlushToy, 1},
                                {ConsumableEasterEggPresent, WeaponCarrot, 1},
                                {ConsumableEasterEggPresent, HatBunnyEars, 1},
                                {ConsumableNetherPresent, NetherCrystal, 15},
                                {ConsumableNetherPresent, ConsumableRedScroll, 2},
                                {ConsumableNetherPresent, PotionHealing, 5}};

// Only those for which there is room.
std::vector<Content> PossibleIn(std::span<const Content> all, const PlayerData& player, BlockType box,
                                const std::vector<RequiredItem>& usedUp) {
    std::vector<Content> possible;
    std::ranges::copy_if(all, std::back_inserter(possible), [&](const Content& each) {
        return each.box == box && HasRoomFor(player, InventoryKey(each.type), usedUp, each.amount);
    });
    return possible;
}

// Takes the item out of the inventory. None if the player doesn't have it.
InventoryKey Opened(Session& session, const BSONObject& request, bool (*isOfKind)(BlockType)) {
    const InventoryKey key = InventoryKey::IntToInventoryKey(request[NetStrings::InventoryKey].int32Value());
    if (!isOfKind(key.blockType) || session.account->record.GetCount(key) < 1) return {};
    session.account->Remove(key);
    return key;
}

// A present stays closed unless there is room for what is in it.
void AnswerPresent(Session& session, const BSONObject& request) {
    const InventoryKey wanted = InventoryKey::IntToInventoryKey(request[NetStrings::InventoryKey].int32Value());
    const auto possible = PossibleIn(presents, session.account->record, wanted.blockType, {{wanted, 1}});
    const InventoryKey present =
        possible.empty() ? InventoryKey() : Opened(session, request, ConfigData::IsConsumablePresent);
    if (present.blockType == None) return session.Send(Message("OpenPresent").Add(NetStrings::Success, false));
    const auto& [box, type, amount, odds] = *DrawByOdds(possible, &Content::odds);
    const InventoryKey content(type);
    session.account->Add(content, amount);
    session.Send(Message("OpenPresent")
                     .Add(NetStrings::Success, true)
                     .Add(present)
                     .Add(NetStrings::CollectableData,
                          CollectableData(type, std::int16_t(amount), content.itemType).GetAsBSON()));
}

// --- Chests open by their key, or for gems. The better the chest, the better what is inside.

constexpr Content treasures[] = {
    {ConsumableTreasureChestBronze, ShardGreen, 5},          {ConsumableTreasureChestBronze, Lantern, 2},
    {ConsumableTreasureChestBronze, PotionHealing, 5},       {ConsumableTreasureChestBronze, GoldBlock, 10},
    {ConsumableTreasureChestSilver, ShardYellow, 10},        {ConsumableTreasureChestSilver, Fountain, 2},
    {ConsumableTreasureChestSilver, PotionDamageBlocks, 10}, {ConsumableTreasureChestSilver, GoldBlock, 50},
    {ConsumableTreasureChestGolden, ShardSilicon, 20, 7},    {ConsumableTreasureChestGolden, FamiliarPhoenix1A, 1, 7},
    {ConsumableTreasureChestGolden, Throne, 2, 7},           {ConsumableTreasureChestGolden, GoldBlock, 200, 7},
    {ConsumableTreasureChestGolden, Card157Consumable, 1},   {ConsumableTreasureChestGolden, Card158Consumable, 1},
    {ConsumableTreasureChestGolden, Card159Consumable, 1},   {ConsumableTreasureChestGolden, Card160Consumable, 1},
    {ConsumableTreasureChestGolden, Card161Consumable, 1},   {ConsumableTreasureChestGolden, Card162Consumable, 1},
    {ConsumableTreasureChestGolden, Card163Consumable, 1}};

const Source ENTRY{[] {
    Yields ways;
    for (const auto& contents : {std::span<const Content>(presents), std::span<const Content>(treasures)})
        for (const Content& each : contents) ways.push_back({{each.box}, {each.type}});
    return ways;
}};

void AnswerChest(Session& session, const BSONObject& request, InventoryKey chest) {
    PlayerData& player = session.account->record;
    const bool withKey = request.ContainsKey(NetStrings::removeItem) && request[NetStrings::removeItem].boolValue();
    const InventoryKey key(ConfigData::GetKeyTypeForTreasureChest(chest.blockType));
    std::vector<RequiredItem> usedUp{{chest, 1}};
    if (withKey) usedUp.push_back({key, 1});
    const auto possible = PossibleIn(treasures, player, chest.blockType, usedUp);
    const bool hasAll = std::ranges::all_of(
        usedUp, [&](const RequiredItem& each) { return player.GetCount(each.itemType) >= each.requiredAmount; });
    if (!hasAll || possible.empty() ||
        (!withKey && !Pay(session, ConfigData::GetOpenTreasureGemPrice(chest.blockType))))
        return session.Refuse(request);
    for (const RequiredItem& each : usedUp) session.account->Remove(each.itemType, each.requiredAmount);
    const auto& [from, type, amount, odds] = *DrawByOdds(possible, &Content::odds);
    const InventoryKey content(type);
    const InventoryRecord record = InventoryDataFactory::SpawnDataClassForEnum(type);
    session.account->Add(content, amount, record);
    const CollectableData won(type, std::int16_t(amount), content.itemType, record);
    session.Send(Message("OpenTreasure")
                     .Add(NetStrings::Success, true)
                     .Add(chest)
                     .AddIf(withKey, NetStrings::removeItem, true)
                     .Add(NetStrings::CollectableData, won.GetAsBSON()));
}

void AnswerTreasure(Session& session, const BSONObject& request) {
    const InventoryKey wanted = InventoryKey::IntToInventoryKey(request[NetStrings::InventoryKey].int32Value());
    if (ConfigData::IsConsumableTreasureChest(wanted.blockType)) return AnswerChest(session, request, wanted);
    const InventoryKey pouch = Opened(session, request, ConfigData::IsConsumableTreasurePouch);
    const bool isOpen = pouch.blockType != None;
    if (isOpen) session.account->record.AddGems(ConfigData::GetTreasurePouchRewardAmount(pouch.blockType));
    session.Send(Message("OpenTreasure").Add(NetStrings::Success, isOpen).Add(pouch));
}

const Gifts ENTRY{{ConsumableXmasPresent, 2},
                  {ConsumableGemPouchBronze, 1},
                  {ConsumableTreasureChestBronze, 2},
                  {ConsumableTreasureKeyBronze, 1}};
const RequestTable ENTRY{{"OpenPresent", AnswerPresent}, {"OpenTreasure", AnswerTreasure}};
}  // namespace
