// Presents hold a thing for the house; pouches hold gems.
#include "base/Random.h"
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Machines.h"
#include "model/config/rules/Consumables.h"
#include "model/player/InventoryDataFactory.h"
#include "model/requests/Message.h"
#include "model/world/CollectableData.h"

namespace {
using enum BlockType;
constexpr std::pair<BlockType, int> contents[] = {{RedBrick, 20}, {SofaRed, 1}, {Torch, 5}, {SmallChest, 1}};

// Nothing when the player doesn't have it.
InventoryKey Opened(Session& session, const BSONObject& request, bool (*isOfKind)(BlockType)) {
    const InventoryKey key = InventoryKey::IntToInventoryKey(request[NetStrings::InventoryKey].int32Value());
    if (!session.account || !isOfKind(key.blockType) || session.account->record.GetCount(key) < 1) return {};
    session.account->Remove(key);
    return key;
}

// What is in it must fit, or it stays closed.
void AnswerPresent(Session& session, const BSONObject& request) {
    const auto [type, amount] = contents[std::size_t(Random::Range(0, int(std::size(contents))))];
    const InventoryKey content(type),
        wanted = InventoryKey::IntToInventoryKey(request[NetStrings::InventoryKey].int32Value());
    const bool hasRoom = HasRoomFor(session.account->record, content, {{wanted, 1}}, amount);
    const InventoryKey present = hasRoom ? Opened(session, request, ConfigData::IsConsumablePresent) : InventoryKey();
    if (present.blockType == None)
        return session.Send(Message("OpenPresent").Add(NetStrings::Success, false).Document());
    session.account->Add(content, amount);
    session.Send(
        Message("OpenPresent")
            .Add(NetStrings::Success, true)
            .Add(present)
            .Add(NetStrings::CollectableData, CollectableData(type, std::int16_t(amount), content.itemType).GetAsBSON())
            .Document());
}

// --- Chests open by their key, or for gems. The better the chest, the better what is inside.

struct Treasure {
    BlockType chest, type;
    int amount;
};
constexpr Treasure treasures[] = {{ConsumableTreasureChestBronze, ShardGreen, 5},
                                  {ConsumableTreasureChestBronze, Lantern, 2},
                                  {ConsumableTreasureChestBronze, PotionHealing, 5},
                                  {ConsumableTreasureChestBronze, GoldBlock, 10},
                                  {ConsumableTreasureChestSilver, ShardYellow, 10},
                                  {ConsumableTreasureChestSilver, Fountain, 2},
                                  {ConsumableTreasureChestSilver, PotionDamageBlocks, 10},
                                  {ConsumableTreasureChestSilver, GoldBlock, 50},
                                  {ConsumableTreasureChestGolden, ShardSilicon, 20},
                                  {ConsumableTreasureChestGolden, FamiliarPhoenix1A, 1},
                                  {ConsumableTreasureChestGolden, Throne, 2},
                                  {ConsumableTreasureChestGolden, GoldBlock, 200}};

void AnswerChest(Session& session, const BSONObject& request, InventoryKey chest) {
    PlayerData& player = session.account->record;
    const bool withKey = request.ContainsKey(NetStrings::removeItem) && request[NetStrings::removeItem].boolValue();
    const InventoryKey key(ConfigData::GetKeyTypeForTreasureChest(chest.blockType));
    std::vector<RequiredItem> usedUp{{chest, 1}};
    if (withKey) usedUp.push_back({key, 1});
    std::vector<Treasure> possible;
    std::ranges::copy_if(treasures, std::back_inserter(possible), [&](const Treasure& each) {
        return each.chest == chest.blockType && HasRoomFor(player, InventoryKey(each.type), usedUp, each.amount);
    });
    const bool hasAll = std::ranges::all_of(
        usedUp, [&](const RequiredItem& each) { return player.GetCount(each.itemType) >= each.requiredAmount; });
    if (!hasAll || possible.empty() ||
        (!withKey && !Pay(session, ConfigData::GetOpenTreasureGemPrice(chest.blockType))))
        return session.Refuse(request);
    for (const RequiredItem& each : usedUp) session.account->Remove(each.itemType, each.requiredAmount);
    const auto& [from, type, amount] = possible[std::size_t(Random::Range(0, int(possible.size())))];
    const InventoryKey content(type);
    const InventoryRecord record = InventoryDataFactory::SpawnDataClassForEnum(type);
    session.account->Add(content, amount, record);
    const CollectableData won(type, std::int16_t(amount), content.itemType, record);
    session.Send(Message("OpenTreasure")
                     .Add(NetStrings::Success, true)
                     .Add(chest)
                     .AddIf(withKey, NetStrings::removeItem, true)
                     .Add(NetStrings::CollectableData, won.GetAsBSON())
                     .Document());
}

void AnswerTreasure(Session& session, const BSONObject& request) {
    const InventoryKey wanted = InventoryKey::IntToInventoryKey(request[NetStrings::InventoryKey].int32Value());
    if (session.account && ConfigData::IsConsumableTreasureChest(wanted.blockType))
        return AnswerChest(session, request, wanted);
    const InventoryKey pouch = Opened(session, request, ConfigData::IsConsumableTreasurePouch);
    const bool isOpen = pouch.blockType != None;
    if (isOpen) session.account->record.AddGems(ConfigData::GetTreasurePouchRewardAmount(pouch.blockType));
    session.Send(Message("OpenTreasure").Add(NetStrings::Success, isOpen).Add(pouch).Document());
}

const Gifts ENTRY{{ConsumableXmasPresent, 2},
                  {ConsumableGemPouchBronze, 1},
                  {ConsumableTreasureChestBronze, 2},
                  {ConsumableTreasureKeyBronze, 1}};
const RequestTable ENTRY{{"OpenPresent", AnswerPresent}, {"OpenTreasure", AnswerTreasure}};
}  // namespace
