// Records with one or two fields, each for a few kinds of items.
#pragma once
#include "model/items/WorldItemBase.h"

// Animals with eggs, milk or wool, and cash machines with coins.
struct ICollectableState : WorldItemBase {
    bool isCollectableStateOn = false;  // ready to be taken

protected:
    void Fields(BSONFields& fields) override { fields("isCollectableStateOn", isCollectableStateOn); }
};

struct TorchData : WorldItemBase {
    bool isFlameOn = false;

protected:
    void Fields(BSONFields& fields) override { fields("isFlameOn", isFlameOn); }
};

struct MailboxData : WorldItemBase {
    bool isSomethingIn = false;

protected:
    void Fields(BSONFields& fields) override { fields("isSomethingIn", isSomethingIn); }
};

struct SellOMatData : WorldItemBase {
    bool isItemsToSell = false;

protected:
    void Fields(BSONFields& fields) override { fields("isItemsToSell", isItemsToSell); }
};

struct DiceData : WorldItemBase {
    std::int32_t randomDiceNumber = 2;  // the face that shows, from 0

protected:
    void Fields(BSONFields& fields) override { fields("randomDiceNumber", randomDiceNumber); }
};

struct ClanTotemData : WorldItemBase {
    std::int32_t level = 1;

protected:
    void Fields(BSONFields& fields) override { fields("level", level); }
};

// What both exits of the nether share.
struct INetherExit : WorldItemBase {
    bool isOpen = false;

protected:
    void Fields(BSONFields& fields) override { fields("isOpen", isOpen); }
};

struct DeepNetherExitData : INetherExit {};

struct NetherExitData : INetherExit {
    std::int32_t collectedKeysCount = 0;

protected:
    void Fields(BSONFields& fields) override {
        INetherExit::Fields(fields);
        fields("collectedKeysCount", collectedKeysCount);
    }
};

// An achievement on the wall, or none while its type is below 1.
struct DiplomaData : WorldItemBase {
    std::int32_t achievementType = -1;
    std::int32_t stars = 0;
    std::string playerName;

protected:
    void Fields(BSONFields& fields) override {
        fields("achievementType", achievementType)("stars", stars)("playerName", playerName);
    }
};
