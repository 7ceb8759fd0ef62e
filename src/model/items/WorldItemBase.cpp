#include "model/items/WorldItemBase.h"

#include "base/Log.h"
#include "model/player/RecordKind.h"

BSONObject WorldItemBase::GetAsBSON() const {
    BSONObject document;
    document.Set("class", std::string(NameOf(blockType)) + "Data");
    document.Set("itemId", itemId);
    document.Set("blockType", blockType);
    document.Set("animOn", isAnimationOn);
    document.Set("direction", blockDirection);
    document.Set("anotherSprite", useAnotherSprite);
    document.Set("damageNow", doDamageNow);
    BSONFields writing = BSONFields::Writing(document);
    const_cast<WorldItemBase*>(this)->Fields(writing);  // writing changes nothing
    return document;
}

namespace {
// No screen lets players enter more than this. Longer values would only make the world too large.
bool IsPlausible(const BSONValue& value) {
    constexpr std::size_t longestText = 4000;
    constexpr int longestList = 5000;
    if (value.valueType() == BSONValue::ValueType::Array) {
        const BSONArray list = value.arrayValue();
        bool isPlausible = list.Count() <= longestList;
        for (int i = 0; isPlausible && !list.PackedInt32() && i < list.Count(); i++) isPlausible = IsPlausible(list[i]);
        return isPlausible;
    }
    return value.valueType() != BSONValue::ValueType::String || value.stringView().size() <= longestText;
}

BSONObject WithoutOversized(const BSONObject& document) {
    int fitting = 0;
    while (fitting < document.Count() && IsPlausible(document.At(fitting))) fitting++;
    if (fitting == document.Count()) return document;  // as nearly always

    BSONObject plausible;
    for (int i = 0; i < document.Count(); i++) {
        if (IsPlausible(document.At(i)))
            plausible.Set(document.Key(i), document.At(i));
        else
            LogWarning("ignored \"{}\" of a placed item, as it is too long", document.Key(i));
    }
    return plausible;
}
}  // namespace

void WorldItemBase::SetViaBSON(const BSONObject& document) {
    itemId = document["itemId"].int32Value();
    blockType = BlockType(document["blockType"].int32Value());
    BSONFields reading = BSONFields::ReadingWhatFits(WithoutOversized(document));
    reading("animOn", isAnimationOn)("direction", blockDirection);
    reading("anotherSprite", useAnotherSprite)("damageNow", doDamageNow);
    Fields(reading);
}

std::optional<BlockType> WorldItemBase::GetBlockTypeViaClassNameInBSON(const BSONObject& document) {
    return KindOfRecord(document, "blockType", "class", std::string_view("Data").size());
}
