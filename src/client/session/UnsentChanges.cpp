#include "client/session/UnsentChanges.h"

#include "client/session/MessageReading.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
struct Change {
    InventoryKey key;
    int amount = 0;  // negative if they were removed
    InventoryRecord record;
};
std::vector<Inventory::Slot> sent, now;  // global to reuse their memory: packets are sent many times a second
std::vector<Change> changes;
}  // namespace

void UnsentChanges::PacketWentOut() {
    sent.clear();
    if (StaticPlayer::playerData) StaticPlayer::playerData->inventory.CopyTo(sent);
}

void UnsentChanges::AnswerCame() {
    changes.clear();
    const PlayerData* me = StaticPlayer::playerData;
    if (!me) return;
    me->inventory.CopyTo(now);
    if (now == sent) return;  // nearly always
    for (const auto& [key, amount] : now) {
        const auto before = std::ranges::find(sent, key, &Inventory::Slot::key);
        const int more = amount - (before == sent.end() ? 0 : before->amount);
        if (more != 0) changes.push_back({key, more, me->GetInventoryData(key)});
    }
    for (const auto& [key, amount] : sent)
        if (!me->inventory.Contains(key)) changes.push_back({key, -amount, nullptr});
}

void UnsentChanges::Repeat() {
    PlayerData& me = MessageReading::Me();
    for (const auto& [key, amount, record] : changes)
        amount > 0 ? me.AddItemToInventory(key, amount, record) : me.RemoveItemsFromInventory(key, -amount);
}
