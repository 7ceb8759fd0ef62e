#include "features/trade/TradeOffer.h"

#include "client/session/MessageReading.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"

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
TradeStatus::Side ReadSide(const BSONObject& message, const std::string& name) {
    TradeStatus::Side side{.id = message[name + "Id"].stringValue(),
                           .state = TraderState(message[name + "Status"].int32Value())};
    side.offer.coins = message[name + "Bc"].int32Value();
    if (side.offer.coins < 0) throw BSONError("no such amount can be offered");
    const auto keys = message[name + "Items"].int32ListValue(), amounts = message[name + "Amounts"].int32ListValue();
    for (std::size_t i = 0; i < std::min({keys.size(), amounts.size(), std::size_t(TradeOffer::mostStacks)}); i++) {
        if (keys[i] == 0) continue;
        const InventoryKey key = InventoryKey::IntToInventoryKey(keys[i]);
        if (!IsBlockType(int(key.blockType)) || amounts[i] < 1) throw BSONError("no such goods can be offered");
        InventoryRecord record = key.itemType == InventoryItemType::Seed
                                     ? nullptr
                                     : InventoryDataFactory::SpawnDataClassForEnum(key.blockType);
        const BSONValue* fields = message.Find(name + "InventoryDatas" + std::to_string(i));
        if (record && fields) record->SetViaBSON(fields->objectValue());
        side.offer.stacks.push_back({key, amounts[i], std::move(record)});
    }
    return side;
}
}  // namespace

TradeStatus::TradeStatus(const BSONObject& message)
    : starter(ReadSide(message, "starter")),
      partner(ReadSide(message, "partner")),
      isLockTrade(message["isLockTrade"].boolValue()) {}

bool TradeStatus::AmIStarter() const { return MessageReading::IsLocal(starter.id); }
