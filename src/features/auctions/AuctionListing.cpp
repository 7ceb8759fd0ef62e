#include "features/auctions/AuctionListing.h"

#include "client/session/MessageReading.h"
#include "model/bson/SimpleBSON.h"
#include "model/player/InventoryDataFactory.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"

bool AuctionListing::IsLive() const { return endTimestamp > BrindleTime::Get().ticks; }
bool AuctionListing::IsMine() const { return MessageReading::IsLocal(owner); }

namespace {
// The records follow each other in one binary value.
InventoryRecord NextRecord(ByteReader& records, InventoryKey item, int length, bool mayLack) {
    const bool hasRecord =
        item.itemType != InventoryItemType::Seed && InventoryDataFactory::DoesEnumNeedDataClass(item.blockType);
    if (!hasRecord) return nullptr;
    if (length < 1 && !mayLack)
        throw BSONError("Faulty ParseRawValueArrayFromBSON data! Data class has no size, abort.");
    InventoryRecord record = InventoryDataFactory::SpawnDataClassForEnum(item.blockType);
    if (length > 0 && std::size_t(length) > records.Left())
        throw BSONError("Faulty ParseRawValueArrayFromBSON data! Data class binary overflow, abort.");
    if (record && length > 0) record->SetViaBSON(SimpleBSON::Load(records.Take(std::size_t(length))));
    return record;
}
}  // namespace

std::vector<AuctionListing> AuctionListing::Read(const BSONObject& answer, bool areOrders) {
    if (!answer.ContainsKey(NetStrings::auctionHouseItemLongValues)) return {};  // nothing listed
    const auto times = answer[NetStrings::auctionHouseItemLongValues].int64ListValue();
    const auto players = answer[NetStrings::auctionHouseItemStringValues].stringListValue();
    const auto numbers = answer[NetStrings::auctionHouseItemIntValues].int32ListValue();
    const BSONValue* shared = answer.Find(NetStrings::InventoryKey);  // if all are of one kind
    const BSONValue* binary = answer.Find(NetStrings::auctionHouseItemBinaryValues);
    const std::size_t count = times.size() / 2, stride = 3 + areOrders + !shared;
    if (times.size() % 2 != 0 || players.size() != times.size() || numbers.size() != count * stride)
        throw BSONError("Faulty ParseRawValueArrayFromBSON data! Insufficient array lengths.");

    const ByteArray none;
    ByteReader records(binary ? binary->binaryValue() : none);
    std::vector<AuctionListing> listings(count);
    for (std::size_t i = 0; i < count; i++) {
        AuctionListing& each = listings[i];
        const std::int32_t* number = &numbers[i * stride];
        each.creationTimestamp = times[2 * i];
        each.endTimestamp = times[2 * i + 1];
        each.owner = players[2 * i];
        each.other = players[2 * i + 1];
        each.amount = std::int16_t(*number++);
        each.price = *number++;
        if (areOrders) each.totalPrice = *number++;
        const int length = *number++;
        each.item = InventoryKey::IntToInventoryKey(shared ? shared->int32Value() : *number);
        if (!IsBlockType(int(each.item.blockType))) throw BSONError("a listing has an unknown block type");
        each.record = NextRecord(records, each.item, length, areOrders);
    }
    return listings;
}
