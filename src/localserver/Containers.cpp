// Chests, displays and gift boxes. The client moves things at once and sends the container as it shall be; what went in
// must come out of the inventory, and the other way.
#include "localserver/Containers.h"

#include "config/Limits.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "net/requests/Message.h"
#include "world/items/Containers.h"
#include "world/items/DataFactory.h"

std::vector<ItemSlot> ContentsOf(const WorldItem& container) {
    if (const auto* storage = As<IStorage>(container)) return storage->slots;
    if (const auto* box = As<IDonationBox>(container)) return box->slots;
    if (const auto* mannequin = As<IMannequin>(container)) return mannequin->items;
    if (const auto* display = As<IDisplay>(container); display && !display->item.IsNone())
        return {{display->item, 1, display->inventoryData}};
    if (const auto* box = As<IGiftBox>(container); box && box->itemAmount > 0)
        return {{box->item, std::int16_t(box->itemAmount), box->inventoryData}};
    return {};
}

namespace {
struct Change {
    int amount = 0;  // that goes into the container; below 0 it comes out
    InventoryRecord record;
};

std::unordered_map<InventoryKey, Change> ChangesBetween(const WorldItem& before, const WorldItem& after) {
    std::unordered_map<InventoryKey, Change> changes;
    for (const ItemSlot& slot : ContentsOf(before)) {
        Change& change = changes[slot.key];
        change.amount -= slot.amount;
        change.record = slot.record;
    }
    for (const ItemSlot& slot : ContentsOf(after)) {
        if (slot.amount < 1) throw BSONError("a container holds whole things");
        changes[slot.key].amount += slot.amount;
    }
    std::erase_if(changes, [](const auto& entry) { return entry.second.amount == 0; });
    return changes;
}

bool MayMove(const Session& session, Vector2i p, const WorldItem& before, const WorldItem& after) {
    const PlayerData& player = session.account->record;
    return before && after && before->blockType == after->blockType && !session.IsUsedByAnother(p) &&
           session.Reaches(p, ConfigData::worldItemUpdateMaxRange) &&
           session.room->world.DoesPlayerHaveRightToModifyItemData(p, &player) &&
           std::ranges::all_of(ChangesBetween(before, after), [&](const auto& entry) {
               const auto& [key, change] = entry;
               return change.amount > 0 ? player.CanTransfer(key, change.amount)
                                        : player.CanPlayerPick(key, -change.amount) == PickUpResult::All;
           });
}

void AnswerMove(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    Room& room = *session.room;
    const WorldItem before = room.world.GetWorldItemData(p),
                    after = DataFactory::SpawnFromBSON(BSONObject(request[NetStrings::WorldItemBase]));
    if (!before) return;
    if (!MayMove(session, p, before, after))
        return session.Send(Message("SInvWib")
                                .Add(NetStrings::InventoryKey, session.account->record.GetInventoryAsBinary())
                                .Add(*before)
                                .Add(p)
                                .Document());
    for (const auto& [key, change] : ChangesBetween(before, after)) {
        if (change.amount > 0)
            session.account->Remove(key, change.amount);
        else
            session.account->Add(key, -change.amount, change.record);
    }
    after->itemId = before->itemId;
    room.world.SetWorldItemData(p, after);
    room.TellItem(p, session.account->record.playerId);
}

const RequestTable table{{"ASI", AnswerMove}, {"ADI", AnswerMove}, {"AGI", AnswerMove}};
}  // namespace
