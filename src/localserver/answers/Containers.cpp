// Chests, displays and gift boxes. The client moves items at once and sends the container with its new contents; what
// went in must come out of the inventory, and vice versa.
#include "localserver/answers/Containers.h"

#include "localserver/Course.h"
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Runs.h"
#include "localserver/answers/Items.h"
#include "localserver/answers/Lumps.h"
#include "model/config/Limits.h"
#include "model/config/rules/Inventory.h"
#include "model/items/Containers.h"
#include "model/items/DataFactory.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PowersOver.h"
#include "model/requests/Message.h"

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
using Changes = std::unordered_map<InventoryKey, int>;  // how many go into the container; below 0 they come out

Changes ChangesBetween(const WorldItem& before, const WorldItem& after) {
    Changes changes;
    for (const ItemSlot& slot : ContentsOf(before)) changes[slot.key] -= slot.amount;
    for (const ItemSlot& slot : ContentsOf(after)) {
        if (slot.amount < 1) throw BSONError("an amount in a container is less than 1");
        changes[slot.key] += slot.amount;
    }
    std::erase_if(changes, [](const auto& entry) { return entry.second == 0; });
    return changes;
}

// Where a container keeps the records of its items.
std::vector<std::pair<InventoryKey, InventoryRecord*>> RecordsIn(const WorldItem& container) {
    std::vector<std::pair<InventoryKey, InventoryRecord*>> records;
    if (auto* storage = As<IStorage>(container))
        for (ItemSlot& slot : storage->slots) records.emplace_back(slot.key, &slot.record);
    if (auto* box = As<IDonationBox>(container))
        for (ItemSlot& slot : box->slots) records.emplace_back(slot.key, &slot.record);
    if (auto* display = As<IDisplay>(container)) records.emplace_back(display->item, &display->inventoryData);
    if (auto* box = As<IGiftBox>(container)) records.emplace_back(box->item, &box->inventoryData);
    return records;
}

using Records = std::unordered_multimap<InventoryKey, InventoryRecord>;

// Each item keeps the record that the server knows, whatever the client has sent: that only tells which of several
// identical items went where. Returns the records of what came out.
Records TakeKnownRecords(const PlayerData& player, const Changes& changes, const WorldItem& before,
                         const WorldItem& after) {
    Records known;
    for (const auto& [key, record] : RecordsIn(before))
        if (*record) known.emplace(key, *record);
    for (const auto& [key, amount] : changes)
        if (const InventoryRecord own = amount > 0 ? player.GetInventoryData(key) : nullptr) known.emplace(key, own);
    for (const auto& [key, record] : RecordsIn(after)) {
        const auto [first, last] = known.equal_range(key);
        const InventoryRecord sent = std::exchange(*record, nullptr);
        if (first == last) continue;
        auto found = std::find_if(first, last, [&](const auto& entry) { return sent && *entry.second == *sent; });
        if (found == last) found = first;
        *record = found->second;
        known.erase(found);
    }
    return known;
}

// Only the player who has it open may change it.
bool MayEdit(const Session& session, Vector2i p) {
    return session.securedItem == p && session.Reaches(p, ConfigData::worldItemUpdateMaxRange) &&
           session.room->world.DoesPlayerHaveRightToModifyItemData(p, &session.account->record);
}

bool HasRoom(const WorldItem& before, const WorldItem& after) {
    const auto* storage = As<IStorage>(before);
    if (!storage) return As<IDisplay>(before) || As<IGiftBox>(before);
    return int(ContentsOf(after).size()) <= std::max(storage->maxStorageItems, int(storage->slots.size()));
}

bool MayMove(Session& session, Vector2i p, const WorldItem& before, const WorldItem& after) {
    const PlayerData& player = session.account->record;
    const bool isSame = after && before->blockType == after->blockType && before->itemId == after->itemId;
    return MayEdit(session, p) && isSame && HasRoom(before, after) &&
           std::ranges::all_of(ChangesBetween(before, after), [&](const auto& entry) {
               const auto& [key, amount] = entry;
               return amount > 0 ? MayPartWith(session, key, amount) &&
                                       ConfigData::IsAllowableItemToStorage(before->blockType, key)
                                 : player.CanPlayerPick(key, -amount) == PickUpResult::All;
           });
}

// The message is only about the contents: the rest of the sent data is ignored.
void TakeContents(const WorldItem& container, const WorldItem& sent) {
    if (auto* storage = As<IStorage>(container)) storage->slots = As<IStorage>(sent)->slots;
    if (auto* display = As<IDisplay>(container)) {
        display->item = As<IDisplay>(sent)->item;
        display->inventoryData = As<IDisplay>(sent)->inventoryData;
    }
    if (auto* box = As<IGiftBox>(container)) {
        const int takeAmount = box->GetTakeAmount();
        box->RemoveItemFromGiftBox();
        box->AddItemToGiftBox(As<IGiftBox>(sent)->item, As<IGiftBox>(sent)->itemAmount,
                              As<IGiftBox>(sent)->inventoryData);
        box->SetTakeAmount(std::min(takeAmount, box->itemAmount));
    }
}

WorldItem CopyOf(const WorldItem& item) { return DataFactory::SpawnFromBSON(item->GetAsBSON()); }
WorldItem RecordIn(const BSONObject& request) {
    return DataFactory::SpawnFromBSON(BSONObject(request[NetStrings::WorldItemBase]));
}

void AnswerMove(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    Room& room = *session.room;
    const WorldItem before = room.world.GetWorldItemData(p), after = RecordIn(request);
    if (!before) return session.SendInventory();  // dug up in the meantime; the client's count is now wrong
    const bool isAllowed = MayMove(session, p, before, after);
    const Changes changes = isAllowed ? ChangesBetween(before, after) : Changes();
    // Weighs only what will really be in the container: nothing refused, and no record made up by the client.
    const Records cameOut = isAllowed ? TakeKnownRecords(session.account->record, changes, before, after) : Records();
    const WorldItem kept = CopyOf(before);
    if (isAllowed) TakeContents(kept, after);
    if (!isAllowed || !TakesMore(room, WeightOf(before), WeightOf(kept))) {
        session.Send(Message("SInvWib")
                         .Add(NetStrings::InventoryKey, session.account->record.GetInventoryAsBinary())
                         .Add(*before)
                         .Add(p));
        return session.SendInventory();
    }
    for (const auto& [key, amount] : changes) {
        const auto record = cameOut.find(key);
        if (amount > 0)
            session.account->Remove(key, amount);
        else
            session.account->Add(key, -amount, record == cameOut.end() ? nullptr : record->second);
    }
    TakeContents(before, after);
    room.TellItem(p, session.account->id);
}

// Takes only what the message is about from the sent data.
template <class Record, void (*take)(Record& item, Record& sent)>
void AnswerSetting(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const WorldItem item = session.room->world.GetWorldItemData(p), sent = RecordIn(request);
    if (!As<Record>(item) || !As<Record>(sent) || !MayEdit(session, p)) return;
    const WorldItem kept = CopyOf(item);
    take(*As<Record>(kept), *As<Record>(sent));
    if (!TakesMore(*session.room, WeightOf(item), WeightOf(kept))) return;
    take(*As<Record>(item), *As<Record>(sent));
    session.room->TellItem(p, session.account->id);
}
void TakeText(IDisplay& display, IDisplay& sent) {
    constexpr std::size_t longest = ConfigData::maxCharsPerSign * ConfigData::emojiTagLength;
    if (sent.text.size() <= longest) display.text = sent.text;
}
void TakeAmount(IGiftBox& box, IGiftBox& sent) { box.SetTakeAmount(sent.GetTakeAmount()); }

// One gift for each visit. None while somebody has the box open: that client's next update would bring it back.
void AnswerGift(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    const WorldItem item = session.room->world.GetWorldItemData(p);
    auto* box = As<IGiftBox>(item);
    if (!box) return;
    PlayerData& player = session.account->record;
    std::vector<std::int32_t>& opened = player.giftBoxesAccessed;
    const InventoryKey key = box->item;
    const InventoryRecord record = box->inventoryData;
    const int amount = record ? 1 : std::min(box->GetTakeAmount(), box->itemAmount);
    auto* course = session.room->Find<Course>();
    if (IsOnDuty(player) || (course && !course->MayOpenBoxes(session)) || amount < 1 || session.IsUsedByAnother(p) ||
        session.securedItem == p || !session.Reaches(p, ConfigData::worldItemUpdateMaxRange) ||
        std::ranges::find(opened, box->itemId) != opened.end() ||
        player.CanPlayerPick(key, amount) != PickUpResult::All)
        return session.Send(Message("GGBI").Add(NetStrings::ItemIdList, box->itemId));
    opened.push_back(box->itemId);
    session.account->Add(key, amount, record);
    box->itemAmount -= amount;
    if (box->itemAmount < 1) box->RemoveItemFromGiftBox();
    const Message gift = Message("GGBI").Add(key).Add(NetStrings::Amount, amount).Add(record).Add(*box).Add(p);
    course ? course->TellOnly(session, gift) : session.Send(gift);
    if (course && !course->IsOnTheWay(session)) EndRunOf(session.server, session.account->id);
    session.room->TellItem(p);
}

const Gifts ENTRY{{BlockType::SmallChest, 3}, {BlockType::GiftBox, 1}, {BlockType::DisplayBlock, 2}};

const RequestTable ENTRY{{"ASI", AnswerMove},
                         {"ADI", AnswerMove},
                         {"AGI", AnswerMove},
                         {"ADM", AnswerSetting<IDisplay, TakeText>},
                         {"SetTakeAmount", AnswerSetting<IGiftBox, TakeAmount>},
                         {"GGBI", AnswerGift}};
}  // namespace

void AddMissingRecords(const World& world) {
    world.ForEachWorldItem([](Vector2i, const WorldItem& container) {
        for (const auto& [key, record] : RecordsIn(container))
            if (!*record) *record = InventoryDataFactory::SpawnFor(key);
    });
}
