// Placed items that can block the way.
#pragma once
#include "model/items/WorldItemBase.h"

struct IDoor : WorldItemBase {
    bool isLocked = true;

protected:
    void Fields(BSONFields& fields) override { fields("isLocked", isLocked); }
};

// Lets players pass by level, by VIP time, or by both.
struct IDoorLevelVIP : WorldItemBase {
    bool isVIPOnly = false;
    std::int32_t minLevel = 0, maxLevel = 0;  // 0: no limit; below 0: no limit can be set

    bool SetMinLevel(int level);  // false for an invalid limit
    bool SetMaxLevel(int level);
    bool CanPlayerPass(int playerLevel, bool isPlayerVIP) const;

protected:
    void Fields(BSONFields& fields) override {
        fields("isVIPOnly", isVIPOnly)("minLevel", minLevel)("maxLevel", maxLevel);
    }
};

// Lets members of the clan that owns the world pass, or everybody if there is none.
struct IDoorClan : WorldItemBase {
    static bool CanPlayerPass(int worldClanID, int playerClanID) {
        return worldClanID == 0 || worldClanID == playerClanID;
    }
};

struct IBattleBarrier : WorldItemBase {
    bool isOpen = false;

protected:
    void Fields(BSONFields& fields) override { fields("isOpen", isOpen); }
};

// Solid while it is closed. Hits open and close it, or damage it like any block.
struct IDisappearingBlock : WorldItemBase {
    bool isOpen = false, controlByFist = true;

protected:
    void Fields(BSONFields& fields) override { fields("isOpen", isOpen)("controlByFist", controlByFist); }
};
