// Placed items that send signals, and traps.
#pragma once
#include "model/items/WorldItemBase.h"

struct IWiringTrigger : WorldItemBase {
    bool canEveryoneUse = true;  // even players who can't change the tile

protected:
    void Fields(BSONFields& fields) override { fields("canEveryoneUse", canEveryoneUse); }
};

struct IWiringTriggerCustom : IWiringTrigger {
    std::vector<std::int32_t> conditions1, conditions2, conditions3;

protected:
    void Fields(BSONFields& fields) override {
        IWiringTrigger::Fields(fields);
        fields("conditions1", conditions1)("conditions2", conditions2)("conditions3", conditions3);
    }
};

// Turned by hits; its direction is its state.
struct IWiringTriggerPuzzle : IWiringTrigger {
    std::int32_t correctState = 0, maxStates = 6;

    void SetCorrectState(int state) {
        if (state >= 0 && state < maxStates) correctState = state;
    }

protected:
    void Fields(BSONFields& fields) override {
        IWiringTrigger::Fields(fields);
        fields("correctState", correctState)("maxStates", maxStates);
    }
};

enum class TrapFrequencyType : std::int32_t { ExtraFast, Fast, Normal, Slow, ExtraSlow };

struct ITrap : WorldItemBase {
    TrapFrequencyType trapFrequencyType = TrapFrequencyType::Normal;  // may be any number: documents set it
    std::int64_t activatedTicks = 0;
    std::int32_t trapSyncIndex = 0;  // its phase in the world's trap cycle, 0 to 4

protected:
    void Fields(BSONFields& fields) override {
        fields("trapFrequencyType", trapFrequencyType)("activatedTicks", activatedTicks);
        fields("trapSyncIndex", trapSyncIndex);
    }
};
