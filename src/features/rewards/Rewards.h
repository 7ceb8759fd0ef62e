#pragma once
#include <string>

#include "base/Vectors.h"
#include "player/record/InventoryKey.h"
#include "ui/framework/PopupMenuUI.h"
#include "ui/popups/PopupEvents.h"

struct FreePrize;  // what it is, and how the popup presents it

// A gift in the main menu, which the player opens with a tap.
class FreePrizeClaimPopupUI : public PopupMenuUI {
public:
    static void SetPopupValue(const FreePrize& prize, PopupEvent positiveButtonAction, PopupEvent negativeButtonAction);
};

// The screens that hand something out, as others see them: what each is told before it opens.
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

// Announces gems that the server has granted, lets them fly to their counter, and adds them to the player's.
namespace SimpleBluePopupPrizeAnimator {
void StartDailyClanGemsAnimator();
void StartDailyVIPAnimator();
}  // namespace SimpleBluePopupPrizeAnimator
