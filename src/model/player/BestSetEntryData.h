// An entry of the contest for the best outfit: the player, the pose and the clothes. Shared, and never changed.
#pragma once
#include <string>
#include <vector>

#include "model/config/AvatarTypes.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/PlayerEnums.h"

struct BestSetEntryData {
    Gender gender = Gender::Male;
    std::int32_t skinTone = 0;
    AnimationNames bodyExpression = AnimationNames::None, faceExpression = AnimationNames::None;
    std::vector<BlockType> wornItems;
    std::vector<InventoryRecord> itemData;  // of those worn items that have one
    std::string name, id;
    std::int64_t entryTicks = 0;  // when its contest began
    std::string entryTheme;       // a key of the texts
    ClanFaction faction = ClanFaction::None;
    std::string clanTag;

    BestSetEntryData() = default;
    explicit BestSetEntryData(const BSONObject& document);  // throws BSONError if a value has the wrong type
    BSONObject GetAsBSON() const;
};
