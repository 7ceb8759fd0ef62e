// Rewards: daily bonuses, presents, levels, treasure chests.
#pragma once
#include <functional>
#include <string>

#include "base/Vectors.h"
#include "client/ui/popups/PopupEvents.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "model/player/InventoryKey.h"

// The screens for rewards, as other features see them. Popups wait their turn, like questions.

class Figure;
struct IapItem;

enum class RewardClaimType : std::int32_t { Gems, XP, VIP, Item, RediDores };

struct RewardOffer {
    RewardClaimType reward = RewardClaimType::Item;
    InventoryKey item;
    int amount = 1;
    PopupMode mode = PopupMode::JustAction;
    std::string topic, description, positiveText;
    PopupEvent positiveAction, negativeAction;
    bool hasFanfare = false;  // it is won, not only offered
    bool isCut = false;       // for lack of room
    std::string negativeText;
    InventoryKey secondItem;  // next to the first
    int secondAmount = 1;
    int xp = 0;                           // that was given with it
    std::function<void(Figure&)> figure;  // shows the first item alive in place of its picture
};

struct GenericClaimPopupUI {
    static void Show(RewardOffer offer);
};

// A gift to unwrap, which the player already has.
struct FreePrize {
    RewardClaimType reward = RewardClaimType::Item;
    InventoryKey item;
    int amount = 1;
    std::string topic, description;
    MiscSprites wrapping{};  // its left half
    bool isTaken = false;    // already taken: nothing to unwrap
};
struct FreePrizeClaimPopupUI {
    static void Show(FreePrize prize);
};

struct AdOfferPopupUI {
    static void Show(RewardOffer offer);
};

struct LevelUpUI {
    enum class LevelUpType : std::uint8_t { PlayerLevel, ClanLevel, ClanReputationLevel };
    static void SetLevelUpUIValues(LevelUpType type, int blackVeilLayer);
};

struct DailyBonusUI {
    static void SetDailyBonusUIValues(bool showNormal, Vector2i box);  // otherwise the wheel for VIPs
    static void OpenBox(Vector2i box);                                 // in the hub; boxes for VIPs only open for them
};

// Announces gems and VIP time, and lets them fly to their counter.
namespace SimpleBluePopupPrizeAnimator {
void StartDailyClanGemsAnimator(int gems);  // these two also add the day's gems, which the server has granted
void StartDailyVIPAnimator(PopupEvent ended);
void StartFreeGemsAnimator(PopupEvent ended);
// `arrived`: all pictures have reached the counters, which another popup would cover.
void StartIAPAnimator(const IapItem& product, PopupEvent ended, PopupEvent arrived);
}  // namespace SimpleBluePopupPrizeAnimator
