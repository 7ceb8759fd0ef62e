// Placed items that remember who won or caught something. Only the server changes them.
#pragma once
#include "model/items/WorldItemBase.h"
#include "model/player/AwardTexts.h"

// One fish of the trophy's species.
struct ITrophyFish : WorldItemBase {
    float weight = 0;  // in pounds; 0 without a catch
    std::string playerName, playerID;
    std::int64_t caughtTimeTicks = 0;
    std::int64_t lastUpdateTimeTicks = 0;  // when the server was last asked for an update

    std::string GetFormattedTime() const { return AwardTexts::Day(caughtTimeTicks); }
    std::string GetFormattedWeight() const;  // "12.0", "12.47"
    std::string GetFormattedPlayerName() const { return AwardTexts::Name(playerName); }

protected:
    void Fields(BSONFields& fields) override {
        fields("weight", weight)("playerName", playerName)("playerID", playerID);
        fields("caughtTimeTicks", caughtTimeTicks)("lastUpdateTimeTicks", lastUpdateTimeTicks);
    }
};

// Fishing tournaments, card seasons, the outfit contest.
struct AwardTrophyData : WorldItemBase {
    std::string winnerName;
    std::int64_t awardedTicks = 0;

    std::string GetFormattedWinnerName() const { return AwardTexts::Name(winnerName); }
    std::string GetFormattedTime() const;  // for a card season only the month

protected:
    void Fields(BSONFields& fields) override { fields("winnerName", winnerName)("awardedTicks", awardedTicks); }
};

// The world of the week. Its keys are in lower case, unlike those of the other trophies.
struct ITrophy : WorldItemBase {
    std::string worldname, winnername;
    std::int64_t awardedticks = 0;

    std::string GetFormattedTime() const { return AwardTexts::WeekAndYear(awardedticks); }

protected:
    void Fields(BSONFields& fields) override {
        fields("worldname", worldname)("winnername", winnername)("awardedticks", awardedticks);
    }
};
