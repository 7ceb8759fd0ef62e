// Presents hold a thing for the house; pouches hold gems.
#include "base/Random.h"
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "model/config/rules/Consumables.h"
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

void AnswerPresent(Session& session, const BSONObject& request) {
    const InventoryKey present = Opened(session, request, ConfigData::IsConsumablePresent);
    if (present.blockType == None)
        return session.Send(Message("OpenPresent").Add(NetStrings::Success, false).Document());
    const auto [type, amount] = contents[std::size_t(Random::Range(0, int(std::size(contents))))];
    const InventoryKey content(type);
    session.account->Add(content, amount);
    session.Send(
        Message("OpenPresent")
            .Add(NetStrings::Success, true)
            .Add(present)
            .Add(NetStrings::CollectableData, CollectableData(type, std::int16_t(amount), content.itemType).GetAsBSON())
            .Document());
}

void AnswerTreasure(Session& session, const BSONObject& request) {
    const InventoryKey pouch = Opened(session, request, ConfigData::IsConsumableTreasurePouch);
    const bool isOpen = pouch.blockType != None;
    if (isOpen) session.account->record.AddGems(ConfigData::GetTreasurePouchRewardAmount(pouch.blockType));
    session.Send(Message("OpenTreasure").Add(NetStrings::Success, isOpen).Add(pouch).Document());
}

const Gifts ENTRY{{ConsumableXmasPresent, 2}, {ConsumableGemPouchBronze, 1}};
const RequestTable ENTRY{{"OpenPresent", AnswerPresent}, {"OpenTreasure", AnswerTreasure}};
}  // namespace
