/*
 * Turns a placed item's record into a document and back. Both directions handle the shared keys
 * first and then call the virtual Fields, so a class lists its own keys once for writing and
 * reading alike.
 */
#include "world/items/WorldItemBase.h"

#include "player/record/RecordKind.h"

BSONObject WorldItemBase::GetAsBSON() const {
    BSONObject document;
    // A kind named "Dice" gets the class "DiceData"; GetBlockTypeViaClassNameInBSON passes on the
    // length of that ending, 4, so both must change together.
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
    BSONFields reading = BSONFields::ReadingWhatFits(document);
    reading("animOn", isAnimationOn)("direction", blockDirection);
    reading("anotherSprite", useAnotherSprite)("damageNow", doDamageNow);
    Fields(reading);
}

std::optional<BlockType> WorldItemBase::GetBlockTypeViaClassNameInBSON(const BSONObject& document) {
    return KindOfRecord(document, "blockType", "class", std::string_view("Data").size());
}
