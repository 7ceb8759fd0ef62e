#include "model/player/BestSetEntryData.h"

#include "base/Log.h"
#include "model/bson/SimpleBSON.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerFaceData.h"

namespace {
constexpr const char *baseInfoKey = "0", *wornItemsKey = "1", *dataClassKey = "2", *playerNameKey = "3", *idKey = "4",
                     *ticksKey = "5", *themeKey = "6", *factionKey = "7", *clanTagKey = "8";

AnimationNames AnimationOf(std::int32_t number) {
    return number > 0 && number < int(AnimationNames::END_OF_THE_ENUM) ? AnimationNames(number) : AnimationNames::None;
}

// The records follow each other; a pair of numbers gives the kind and the length of each.
std::vector<InventoryRecord> ReadRecords(std::span<const std::int32_t> pairs, std::span<const std::uint8_t> bytes) {
    std::vector<InventoryRecord> records;
    for (; pairs.size() >= 2; pairs = pairs.subspan(2)) {
        const auto length = std::size_t(pairs[1]);
        if (length > bytes.size()) {
            LogError("Faulty BestSetEntryData ParseRawValueArrayFromBSON data! Data class binary overflow, abort.");
            return {};
        }
        if (InventoryRecord record = InventoryDataFactory::SpawnDataClassForEnum(BlockType(pairs[0]))) {
            record->SetViaBSON(SimpleBSON::Load(bytes.first(length)));
            records.push_back(std::move(record));
        }
        bytes = bytes.subspan(length);
    }
    return records;
}
}  // namespace

BestSetEntryData::BestSetEntryData(const BSONObject& document) {
    BSONFields read = BSONFields::Reading(document);
    read(playerNameKey, name)(idKey, id)(themeKey, entryTheme)(ticksKey, entryTicks);
    if (document.ContainsKey(factionKey) && document.ContainsKey(clanTagKey))
        read(factionKey, faction)(clanTagKey, clanTag);

    std::vector<std::int32_t> look;
    read(baseInfoKey, look);
    if (look.size() < 4) return;
    gender = Gender(look[0]) == Gender::Female ? Gender::Female : Gender::Male;
    bodyExpression = AnimationOf(look[2]);
    faceExpression = AnimationOf(look[3]);

    const BSONValue *worn = document.Find(wornItemsKey), *records = document.Find(dataClassKey);
    for (const std::int32_t type : worn ? worn->int32ListValue() : std::vector<std::int32_t>())
        if (IsBlockType(type)) wornItems.push_back(BlockType(type));
    skinTone = FitSkinColorIndex(look[1], wornItems);
    if (worn && records && !records->isNone())
        itemData = ReadRecords(std::span(look).subspan(4), records->binaryValue());
}

BSONObject BestSetEntryData::GetAsBSON() const {
    std::vector<std::int32_t> look{std::int32_t(gender), skinTone, std::int32_t(bodyExpression),
                                   std::int32_t(faceExpression)};
    std::vector<std::int32_t> worn;
    for (const BlockType type : wornItems) worn.push_back(std::int32_t(type));
    ByteArray records;
    for (const InventoryRecord& record : itemData) {
        const ByteArray bytes = SimpleBSON::Dump(record->GetAsBSON()).value();
        look.push_back(std::int32_t(record->blockType));
        look.push_back(std::int32_t(bytes.size()));
        Append(records, bytes);
    }
    BSONObject document;
    document.Set(baseInfoKey, look);
    document.Set(wornItemsKey, worn);
    document.Set(dataClassKey, records);
    document.Set(playerNameKey, name);
    document.Set(idKey, id);
    document.Set(ticksKey, entryTicks);
    document.Set(themeKey, entryTheme);
    document.Set(factionKey, faction);
    document.Set(clanTagKey, clanTag);
    return document;
}
