// Placed items that take time to work or to recover, and radios. The server decides what they make; the records
// calculate how long it takes. Ticks are those of the server's clock.
#pragma once
#include <limits>

#include "model/items/WorldItemBase.h"

// What a machine makes, and since when.
struct MachineData : WorldItemBase {
    BlockType itemInWork = BlockType::None;  // None while idle
    std::int32_t itemCount = 0;              // only a colour machine makes several
    std::int64_t startTimeInTicks = std::numeric_limits<std::int64_t>::max();

    void SetToWork(BlockType item, int count = 0);  // from now on
    void Clear();
    bool GetIsSomethingIn() const override { return itemInWork != BlockType::None; }
    std::int64_t GetTimeLeftInTicks() const;  // the largest number while idle
    bool HasFinished() const { return GetTimeLeftInTicks() < 1; }
    float GetProgress() const;           // 0 to 1
    std::int32_t GetHurryPrice() const;  // gems, to finish it now
    void SkipTime();                     // finishes the work at once
};

// Makes food for familiars; a cauldron makes potions.
struct IFAMFoodMachine : MachineData {
protected:
    void Fields(BSONFields& fields) override {
        fields("itemBeingCraftedAsBlockType", itemInWork)("craftingStartTimeInTicks", startTimeInTicks);
    }
};

struct IFAMEvolverator : MachineData {
    std::shared_ptr<class InventoryItemBase> inventoryData;  // the familiar's

protected:
    void Fields(BSONFields& fields) override;
};

struct IColorOMat : MachineData {
protected:
    void Fields(BSONFields& fields) override {
        fields("itemBeingCraftedAsBlockType", itemInWork)("itemCount", itemCount);
        fields("craftingStartTimeInTicks", startTimeInTicks);
    }
};

struct IRecycler : WorldItemBase {
    std::int32_t recycledPoints = 0;

protected:
    void Fields(BSONFields& fields) override { fields("recycledPoints", recycledPoints); }
};

struct IAdUnit : WorldItemBase {
    std::int32_t amount = 0;  // the reward that waits for the owner

    bool GetIsSomethingIn() const override { return amount > 0; }

protected:
    void Fields(BSONFields& fields) override { fields("amount", amount); }
};

// Wells and swords that need a pause after each use.
struct IChange : WorldItemBase {
    std::int64_t activatedStartTimeInTicks = 0;

    std::int64_t GetTimeLeftInTicks(std::int64_t currentTicks) const;
    bool IsFree(std::int64_t currentTicks) const { return GetTimeLeftInTicks(currentTicks) < 1; }
    bool Activate(std::int64_t currentTicks);  // false during the pause

protected:
    void Fields(BSONFields& fields) override { fields("activatedStartTimeInTicks", activatedStartTimeInTicks); }
};

// Shows the messages on its frequency, which is in tenths of a megahertz.
struct IFrequencyItem : WorldItemBase {
    static constexpr int minFrequency = 875, maxFrequency = 1080;
    bool isOn = true;
    std::int32_t frequency = 0;  // 0 until somebody tunes it

    void SetFrequency(int value) { frequency = std::clamp(value, minFrequency, maxFrequency); }

protected:
    void Fields(BSONFields& fields) override { fields("isOn", isOn)("frequency", frequency); }
};
