// A bundle that the shop offers to this player for a limited time.
#pragma once
#include <span>

#include "base/Time.h"

class BSONFields;

enum class LimitedOfferType : std::int32_t {
    None,
    StarterPack,
    VIPPack,
    BlackFridayPack1,
    BlackFridayPack2,
    FlamingHeadBundle,
    XmasBundle,
    StarterWingsBundle,
    EarRingGoldspeechBundle,
    SummerPack1,
    SummerPack2,
    FlamingWingsBundle,
    SnowballGunBundle,
    FrostflameHeadBundle,
    SantasSleighBundle,
    TriggeredVIP,
    PlagueSwordItem,
    StarterVIP,
    EasterIngredientPack,
    SummerM16Item,
    InfernoSwordBundle,
    FamiliarPhoenixBundle,
    HalloweenIngredientPack,
    XmasIngredientPack,
    GoldenSteampunkPack,
    ContactLensesFrostPack,
    WingsIceBladePack,
    MaceFrostGiantsPack
};

enum class LimitedOfferStatus : std::int32_t { Unknown, Available, Expired, Bought, Waiting };

struct LimitedOffer {
    LimitedOfferType type = LimitedOfferType::None;
    LimitedOfferStatus status = LimitedOfferStatus::Unknown;
    DateTime reminderTime, endTime;

    void Fields(BSONFields& fields);
    // Hours before the end at which the player is reminded, the earliest reminder first.
    static std::span<const int> GetReminderTimes(LimitedOfferType type);
};
