#include "base/Log.h"
#include "model/bson/SimpleBSON.h"
#include "model/player/BankItemData.h"
#include "model/player/InventoryDataFactory.h"

namespace {
// The records of all items that have one follow each other.
InventoryRecord ReadRecord(InventoryKey key, std::int32_t length, std::span<const std::uint8_t>& records) {
    if (length < 1) throw BSONError("Data class has no size, abort.");
    if (std::size_t(length) > records.size()) throw BSONError("Data class binary overflow, abort.");
    InventoryRecord record = InventoryDataFactory::SpawnDataClassForEnum(key.blockType);
    record->SetViaBSON(SimpleBSON::Load(records.first(std::size_t(length))));
    records = records.subspan(std::size_t(length));
    return record;
}

// Three numbers per item: its key, its amount, and the length of its record.
std::vector<BankItemData> ReadItems(const BSONObject& message) {
    const std::vector<std::int32_t> numbers = message["BankI"].int32ListValue();
    if (numbers.size() % 3 != 0) throw BSONError("Insufficient array lengths.");
    const BSONValue* data = message.Find("BankD");
    std::span<const std::uint8_t> records;
    if (data) records = data->binaryValue();
    std::vector<BankItemData> items;
    for (std::size_t i = 0; i < numbers.size(); i += 3) {
        BankItemData item{InventoryKey::IntToInventoryKey(numbers[i]), std::int16_t(numbers[i + 1]), nullptr};
        const bool hasRecord = item.ik.itemType != InventoryItemType::Seed &&
                               InventoryDataFactory::DoesEnumNeedDataClass(item.ik.blockType);
        if (hasRecord && numbers[i + 2] == 0)  // familiars once had none, and all else in the bank would be lost
            item.dataClass = InventoryDataFactory::SpawnDataClassForEnum(item.ik.blockType);
        else if (hasRecord && !data)
            throw BSONError("Items require data classes but there is no data!");
        else if (hasRecord)
            item.dataClass = ReadRecord(item.ik, numbers[i + 2], records);
        items.push_back(std::move(item));
    }
    return items;
}
}  // namespace

std::optional<std::vector<BankItemData>> BankItemData::ParseRawValueArrayFromBSON(const BSONObject& message,
                                                                                  bool& success) {
    success = true;
    try {
        if (message.ContainsKey("BankI")) return ReadItems(message);
    } catch (const BSONError& error) {
        LogError("Faulty BankItemData ParseRawValueArrayFromBSON data! {}", error.what());
        success = false;
    }
    if (const BSONValue* error = message.Find("ER"))
        LogError("BankItemData ParseRawValueArrayFromBSON error: {}", error->stringValue());
    else if (!success)
        LogError("BankItemData ParseRawValueArrayFromBSON unknown error.");
    return std::nullopt;
}

BSONObject BankItemData::Written(const std::vector<BankItemData>& items) {
    std::vector<std::int32_t> numbers;
    ByteArray records;
    for (const BankItemData& item : items) {
        const ByteArray record =
            item.dataClass ? SimpleBSON::Dump(item.dataClass->GetAsBSON()).value_or(ByteArray()) : ByteArray();
        numbers.insert(numbers.end(),
                       {InventoryKey::InventoryKeyToInt(item.ik), item.amount, std::int32_t(record.size())});
        records.insert(records.end(), record.begin(), record.end());
    }
    BSONObject document;
    document.Set("BankI", numbers);
    if (!records.empty()) document.Set("BankD", records);
    return document;
}
