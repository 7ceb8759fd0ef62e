// What is sold for real money.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "model/player/InventoryKey.h"
#include "model/player/LimitedOffer.h"

// clang-format off
enum class iapId : std::uint8_t {
    AdReward01, Gems01, Gems02, Gems03, Gems04, Gems05, Gems06, Vip01, Vip02, Vip03, Vip04, Vip05, StarterPack, VIPPack,
    BFPack01, BFPack02, FlamingPack, XmasPack, StarterWingPack, EarringPack, FlamingWingsPack, SnowballGunPack,
    FrostflamePack, SantaSleighPack, VirtualPetSlime, WeaponSwordAcidFlame, SummerPack01, SummerPack02, VipTriggered,
    VipStarter, EasterJetIngredientPack, SummerM16Bundle, CardBackSpecial01, InfernoSwordPack, FamiliarPhoenixPack,
    HalloweenJetIngredientPack, XmasJetIngredientPack, GoldenSteampunkPack, ContactLensesFrostPack, WingsIceBladePack,
    MaceFrostGiantsPack, RediDore01, RediDore02, RediDore03, RediDore04, Error
};
enum class iapType : std::int32_t {
    Gems, VIP, GemsAndVIP, GemsAndItems, VIPAndItems, Items, Other, GemAd, Unknown
};
enum class iapAvailabilityType : std::int32_t { Unlimited, OnePerYear, Once };
enum class iapTriggerType : std::int32_t { None, VIPEnded, LimitedOffer, SeasonalOffer };
// clang-format on

struct IapItem {
    iapId id = iapId::Error;
    std::string storeID;  // in the store of the platform
    iapType type = iapType::Unknown;
    LimitedOfferType limitedOfferType = LimitedOfferType::None;
    iapAvailabilityType availability = iapAvailabilityType::Unlimited;
    iapTriggerType triggerType = iapTriggerType::None;
    std::int32_t gemAmount = 0, vipAmount = 0, otherAmount = 0;  // gems, days, byte coins
    BlockType itemType = BlockType::None;
    std::int32_t itemAmount = 0;
    std::int32_t starterSpot = 0, rotationSpot = 0;  // among the offers; 0: none
    DateTime seasonStart, seasonEnd;                 // a seasonal offer's
    std::string localizationKey;                     // of the title
    std::int32_t steamCentPrice = INT32_MAX;

    bool IsStarterIAP() const { return limitedOfferType != LimitedOfferType::None && starterSpot > 0; }
};

// If there is no such product, the functions return one with the id Error.
namespace IapItems {
void Clear();
void AddNewItem(IapItem item);

const std::map<iapType, std::vector<IapItem>>& GetFullIAPList();
IapItem GetItemWithProductId(const std::string& storeID);
std::int32_t GetIdWithProductId(const std::string& storeID);  // -1 when there is none
IapItem GetIAPFromCategory(iapType type, const std::string& storeID);
IapItem GetItemWithLimitedOfferType(LimitedOfferType offer);
}  // namespace IapItems
