// What players get for coming back: daily bonuses, presents, levels, treasure chests.
#pragma once
#include <functional>
#include <string>

#include "base/Vectors.h"
#include "client/ui/popups/PopupEvents.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "model/player/InventoryKey.h"

// The screens that hand something out, as others see them. Popups wait until they are free, as questions do.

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
    bool isCut = false;       // for want of room
    std::string negativeText;
    InventoryKey secondItem;  // beside the first
    int secondAmount = 1;
    int xp = 0;                           // that came with it
    std::function<void(Figure&)> figure;  // shows the first one alive, in the place of its picture
};

struct GenericClaimPopupUI {
    static void Show(RewardOffer offer);
};

// A gift to unwrap, that the player has already.
struct FreePrize {
    RewardClaimType reward = RewardClaimType::Item;
    InventoryKey item;
    int amount = 1;
    std::string topic, description;
    MiscSprites wrapping{};  // one half of it, the left one
    bool isTaken = false;    // then nothing is in it, and there is nothing to unwrap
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
    static void SetDailyBonusUIValues(bool showNormal, Vector2i box);  // else the roll for VIPs
    static void OpenBox(Vector2i box);                                 // in the hub; those of VIPs answer to VIPs only
};

// Announces gems and VIP time, and lets them fly to their counter.
namespace SimpleBluePopupPrizeAnimator {
void StartDailyClanGemsAnimator(int gems);  // these two also add the day's gems, which the server has granted
void StartDailyVIPAnimator(PopupEvent ended);
void StartFreeGemsAnimator(PopupEvent ended);
// Another popup would cover the counters before all has arrived there.
void StartIAPAnimator(const IapItem& product, PopupEvent ended, PopupEvent arrived);
}  // namespace SimpleBluePopupPrizeAnimator
