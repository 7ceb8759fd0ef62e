// The screens that hand something out, as others see them: what each is told before it opens.
#pragma once
#include <string>

#include "player/record/InventoryKey.h"
#include "ui/popups/PopupEvents.h"
#include "world/items/WorldItemBase.h"

enum class RewardClaimType : std::int32_t { Gems, XP, VIP, Item, RediDores };

struct RewardOffer {
    RewardClaimType reward = RewardClaimType::Item;
    InventoryKey item;
    int amount = 1;
    PopupMode mode = PopupMode::JustAction;
    std::string topic, description, positiveText;
    PopupEvent positiveAction, negativeAction;
    bool hasFanfare = false;  // it is won, not only offered
    int blackVeilLayer = 0;
};
struct GenericClaimPopupUI {
    static void SetPopupValue(RewardOffer offer);
};
struct AdOfferPopupUI {
    static void SetPopupValue(RewardOffer offer);
};

struct LevelUpUI {
    enum class LevelUpType : std::uint8_t { PlayerLevel };
    static void SetLevelUpUIValues(LevelUpType type, int blackVeilLayer);
};
struct DailyBonusUI {
    static void SetDailyBonusUIValues(bool showNormal, Vector2i box);  // else the roll for VIPs
};
struct TheBestSetTrophyUI {
    inline static WorldItem trophyData;
};
struct TheBestSetHallOfFameUI {
    static void SetTheBestSetHallOfFameUIValues();
};
