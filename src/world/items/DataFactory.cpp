#include "world/items/DataFactory.h"

#include "world/items/SignData.h"

namespace {
using Maker = WorldItem (*)();

template <class Record>
WorldItem Make() {
    return std::make_shared<Record>();
}

// Each class with the kinds of items that it serves.
struct Family {
    Maker make;
    std::vector<BlockType> kinds;
};
const std::vector<Family>& Families() {
    using enum BlockType;
    static const std::vector<Family> families = {
        {Make<SignData>, {Sign, LEDSign, ArrowSign}},
    };
    return families;
}

const std::array<Maker, blockTypeCount>& Makers() {
    static const auto makers = [] {
        std::array<Maker, blockTypeCount> table{};
        for (const Family& family : Families())
            for (const BlockType kind : family.kinds) table[std::size_t(kind)] = family.make;
        return table;
    }();
    return makers;
}
}  // namespace

bool DataFactory::DoesEnumNeedDataClass(BlockType type) {
    return IsBlockType(int(type)) && Makers()[std::size_t(type)];
}

WorldItem DataFactory::SpawnDataClassForEnum(BlockType type, std::int32_t itemId) {
    if (!DoesEnumNeedDataClass(type)) return nullptr;
    WorldItem item = Makers()[std::size_t(type)]();
    item->blockType = type;
    item->itemId = itemId;
    return item;
}

WorldItem DataFactory::SpawnFromBSON(const BSONObject& document) {
    const auto type = WorldItemBase::GetBlockTypeViaClassNameInBSON(document);
    WorldItem item = type ? SpawnDataClassForEnum(*type) : nullptr;
    if (item) item->SetViaBSON(document);
    return item;
}
