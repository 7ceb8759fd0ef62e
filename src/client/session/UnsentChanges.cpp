#include "client/session/UnsentChanges.h"

#include "client/session/MessageReading.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
struct Change {
    InventoryKey key;
    int amount = 0;  // below 0 they went away
    InventoryRecord record;
};
Inventory sent;
std::vector<Change> changes;
}  // namespace

void UnsentChanges::PacketWentOut() {
    sent = StaticPlayer::playerData ? StaticPlayer::playerData->inventory : Inventory();
}

void UnsentChanges::AnswerCame() {
    changes.clear();
    const PlayerData* me = StaticPlayer::playerData;
    if (!me) return;
    for (const auto& [key, amount] : me->inventory.Slots())
        if (const int more = amount - sent[key]; more != 0) changes.push_back({key, more, me->GetInventoryData(key)});
    for (const auto& [key, amount] : sent.Slots())
        if (!me->inventory.Contains(key)) changes.push_back({key, -amount, nullptr});
}

void UnsentChanges::Repeat() {
    PlayerData& me = MessageReading::Me();
    for (const auto& [key, amount, record] : changes)
        amount > 0 ? me.AddItemToInventory(key, amount, record) : me.RemoveItemsFromInventory(key, -amount);
}
