#include "world/items/WorldItemBase.h"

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

void WorldItemBase::SetViaBSON(const BSONObject& document) {
    itemId = document["itemId"].int32Value();
    blockType = BlockType(document["blockType"].int32Value());
    BSONFields reading = BSONFields::Reading(document);
    reading("animOn", isAnimationOn)("direction", blockDirection);
    reading("anotherSprite", useAnotherSprite)("damageNow", doDamageNow);
    Fields(reading);
}

std::optional<BlockType> WorldItemBase::GetBlockTypeViaClassNameInBSON(const BSONObject& document) {
    if (const BSONValue* number = document.Find("blockType")) {
        const std::int32_t type = number->int32Value();
        return IsBlockType(type) ? std::optional(BlockType(type)) : std::nullopt;
    }
    const BSONValue* className = document.Find("class");
    if (!className) return std::nullopt;
    const std::string name = className->stringValue();
    constexpr std::size_t ending = 4;  // "Data"
    return name.size() < ending ? std::nullopt : BlockTypeNamed(std::string_view(name).substr(0, name.size() - ending));
}
