#include "model/requests/TradeNews.h"

#include <algorithm>

#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

bool TradeStack::operator==(const TradeStack& other) const {
    const BlockType own = record ? record->blockType : BlockType::None,
                    others = other.record ? other.record->blockType : BlockType::None;
    return key == other.key && amount == other.amount && own == others;
}

int TradeOffer::AmountOf(InventoryKey key) const {
    const auto found = std::ranges::find(stacks, key, &TradeStack::key);
    return found == stacks.end() ? 0 : found->amount;
}

void TradeOffer::Set(InventoryKey key, int amount, InventoryRecord record) {
    const auto found = std::ranges::find(stacks, key, &TradeStack::key);
    if (amount < 1) {
        if (found != stacks.end()) stacks.erase(found);
    } else if (found != stacks.end()) {
        found->amount = amount;
    } else {
        stacks.push_back({key, amount, std::move(record)});
    }
}

std::vector<InventoryKey> TradeOffer::Keys() const {
    std::vector<InventoryKey> keys;
    for (const TradeStack& stack : stacks) keys.push_back(stack.key);
    return keys;
}

std::vector<InventoryKey> TradeOffer::Slots() const {
    std::vector<InventoryKey> slots = Keys();
    slots.resize(mostStacks);
    return slots;
}

namespace {
TradeStack ReadStack(InventoryKey key, int amount, const BSONValue* fields) {
    if (!IsBlockType(int(key.blockType)) || amount < 1) throw BSONError("invalid item in a trade");
    InventoryRecord record = InventoryDataFactory::SpawnFor(key);
    if (record && fields) record->SetViaBSON(fields->objectValue());
    return {key, amount, std::move(record)};
}

void SideFields(BSONFields& fields, const std::string& name, TradeStatus::Side& side) {
    auto& [stacks, coins] = side.offer;
    const auto recordKey = [&](std::size_t place) { return name + "InventoryDatas" + std::to_string(place); };
    std::vector<std::int32_t> items = InventoryKey::GetInventoryKeysAsIntList(side.offer.Slots()),
                              amounts(items.size());
    for (std::size_t i = 0; i < stacks.size(); i++) {
        amounts[i] = stacks[i].amount;
        if (stacks[i].record) fields.Document().Set(recordKey(i), stacks[i].record->GetAsBSON());
    }
    const std::string who = name + "Id", state = name + "Status", money = name + "Bc", goods = name + "Items",
                      counts = name + "Amounts";
    if (!fields.Have({who, state, money, goods, counts})) throw BSONError("a trader's side is incomplete");
    fields(who, side.id)(state, side.state)(money, coins)(goods, items)(counts, amounts);
    if (!fields.IsReading()) return;
    if (coins < 0) throw BSONError("invalid amount of byte coins in a trade");
    for (std::size_t i = 0; i < std::min({items.size(), amounts.size(), std::size_t(TradeOffer::mostStacks)}); i++)
        if (items[i] != 0)
            stacks.push_back(
                ReadStack(InventoryKey::IntToInventoryKey(items[i]), amounts[i], fields.Document().Find(recordKey(i))));
}
}  // namespace

void TradeStatus::Fields(BSONFields& fields) {
    fields(NetStrings::TradeCommand, command);
    SideFields(fields, "starter", starter);
    SideFields(fields, "partner", partner);
    fields("isLockTrade", isLockTrade);
}

bool TradeStatus::AmIStarter() const {
    return StaticPlayer::playerData && StaticPlayer::playerData->playerId == starter.id;
}
