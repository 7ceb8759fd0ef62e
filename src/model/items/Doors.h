// Placed items that block the way under conditions.
#pragma once
#include "model/items/WorldItemBase.h"

struct IDoor : WorldItemBase {
    bool isLocked = true;

protected:
    void Fields(BSONFields& fields) override { fields("isLocked", isLocked); }
};

// Lets through by level, by VIP time, or by both.
struct IDoorLevelVIP : WorldItemBase {
    bool isVIPOnly = false;
    std::int32_t minLevel = 0, maxLevel = 0;  // 0: no limit; below 0: none can be set

    bool SetMinLevel(int level);  // false when it doesn't fit
    bool SetMaxLevel(int level);
    bool CanPlayerPass(int playerLevel, bool isPlayerVIP) const;

protected:
    void Fields(BSONFields& fields) override {
        fields("isVIPOnly", isVIPOnly)("minLevel", minLevel)("maxLevel", maxLevel);
    }
};

// Lets the clan through that owns the world, and everybody where none does.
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
