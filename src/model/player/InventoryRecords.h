// The classes of records that held items have. Many kinds of items share one; blockType tells them apart.
#pragma once
#include "model/player/AwardTexts.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/PetState.h"

class FamiliarInventoryData : public InventoryItemBase {
public:
    std::string name;
    bool isNameChanged = false;
    std::int64_t dateOfBirthTicks;  // at first the time at which the record was made
    std::int32_t level = 1;
    std::int32_t foodEaten = 0;  // at this level

    FamiliarInventoryData();

protected:
    void Fields(BSONFields& fields) override {
        fields("name", name)("isNameChanged", isNameChanged)("dateOfBirthTicks", dateOfBirthTicks)("level", level);
        fields("foodEaten", foodEaten);
    }
};

// A pet that isn't placed in a world.
class PetInventoryData : public InventoryItemBase, public PetState {
protected:
    void Fields(BSONFields& fields) override { PetFields(fields); }
};

class FishTrophyInventoryData : public InventoryItemBase {
public:
    std::string playerName, playerID;
    std::string GetFormattedPlayerName() const { return AwardTexts::Name(playerName); }

protected:
    void Fields(BSONFields& fields) override { fields("playerName", playerName)("playerID", playerID); }
};

// Fishing tournaments, card seasons and the outfit contest.
class AwardTrophyInventoryData : public InventoryItemBase {
public:
    std::string winnerName;
    std::int64_t awardedTicks = 0;
    std::string GetFormattedWinnerName() const { return AwardTexts::Name(winnerName); }
    std::string GetFormattedTime() const { return AwardTexts::Day(awardedTicks); }

protected:
    void Fields(BSONFields& fields) override { fields("winnerName", winnerName)("awardedTicks", awardedTicks); }
};

// The world of the week. Its keys are in lower case, unlike those of the other trophies.
class WotwTrophyInventoryData : public InventoryItemBase {
public:
    std::string worldname, winnername;
    std::int64_t awardedticks = 0;
    std::string GetFormattedTime() const { return AwardTexts::WeekAndYear(awardedticks); }

protected:
    void Fields(BSONFields& fields) override {
        fields("worldname", worldname)("winnername", winnername)("awardedticks", awardedticks);
    }
};

class MessageBottleInventoryData : public InventoryItemBase {
public:
    static constexpr int maxTopicLength = 15, maxMessageLength = 120;

    std::int64_t creationTicks = 0;
    std::string senderId, sendername, worldname, topic, message;
    bool HasSender() const { return !sendername.empty(); }
    bool HasWorld() const { return !worldname.empty(); }
    std::string GetFormattedTime() const { return AwardTexts::DayMonthAndYear(creationTicks); }

protected:
    void Fields(BSONFields& fields) override {
        fields("creationTicks", creationTicks)("senderId", senderId)("sendername", sendername);
        fields("worldname", worldname)("topic", topic)("message", message);
    }
};

class PickaxeInventoryData : public InventoryItemBase {
public:
    std::int32_t durability = 0;  // full when the record is made

protected:
    void Fields(BSONFields& fields) override { fields("durability", durability); }
};
