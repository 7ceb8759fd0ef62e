// Announces gems and VIP time that the player has just received, with pictures that fly to their counter.
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/ui/mainmenu/AccountInfoLabel.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/popups/Announce.h"
#include "client/ui/popups/Purse.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "engine/device/Window.h"
#include "features/rewards/Rewards.h"
#include "model/config/Economy.h"
#include "model/config/rules/Clans.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/IapItems.h"
#include "model/data/RollDailyBonus.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
using TextManager::SeparateThousandsWithSpaces;

struct Prize {
    int gems = 0, pictures = 0;  // the number of flying pictures
    int vipDays = 0;
    bool isBooked = true;  // otherwise the server's answer adds it
};

const Sprite* BadgeOf(int vipDays) {
    return UISpriteStorage::GetStoreImages(UISpriteStorage::GetVIPBadgeTypeFromDays(vipDays));
}

// The counter shows what was there before the prize, and counts it as its pictures arrive.
PrizeFlight FlightOfGems(const Prize& prize) {
    PrizeFlight flight = Purse::Flight(Currency::Gem, std::clamp(prize.pictures, 1, 50));
    if (Label* counter = flight.counter.Get())
        counter->SetText(SeparateThousandsWithSpaces(std::max(0, StaticPlayer::playerData->gems - prize.gems)));
    return flight;
}
// Once they have arrived, a VIP's name gets its colour.
void LetFly(const Prize& prize, const PopupEvent& arrived) {
    std::vector<PrizeFlight> flights;
    if (prize.gems > 0) flights.push_back(FlightOfGems(prize));
    if (prize.vipDays > 0) flights.push_back(Purse::FlightToAccount(BadgeOf(prize.vipDays)));
    Fly(flights, Window::Size() / 2, [arrived] {
        AccountInfoLabel* strip = AccountInfoLabel::Instance();
        if (strip && StaticPlayer::playerData) strip->SetAsVIP(StaticPlayer::playerData->IsPlayerCurrentlyVIP());
        if (arrived) arrived();
    });
}
void Celebrate(Announcement news, const Prize& prize, const PopupEvent& arrived = {}) {
    if (prize.gems > 0 || prize.vipDays > 0) news.onYes = [prize, arrived] { LetFly(prize, arrived); };
    if (prize.gems > 0 && prize.isBooked) FlightOfGems(prize);
    news.isPrize = true;
    Announce(std::move(news));
}
}  // namespace

void SimpleBluePopupPrizeAnimator::StartIAPAnimator(const IapItem& product, PopupEvent ended, PopupEvent arrived) {
    const std::string gems = SeparateThousandsWithSpaces(product.gemAmount),
                      days = SeparateThousandsWithSpaces(product.vipAmount);
    const bool hasGems = product.gemAmount > 0, hasVIP = product.vipAmount > 0;
    const char* key = hasGems && hasVIP ? "GEMS_AND_VIP_X_RECEIVED"
                      : hasVIP          ? "VIP_DAYS_X_RECEIVED"
                                        : "GEMS_X_RECEIVED";
    Celebrate({.topic = Text("THANK_YOU"),
               .body = hasGems && hasVIP ? Text(key, {gems, days}) : Text(key, {hasVIP ? days : gems}),
               .bottom1 = Text("THANK_YOU_FOR_PURCHASE"),
               .pictures = {hasVIP ? BadgeOf(product.vipAmount)->name : "ui/store/Gem"},
               .yes = Text("OK"),
               .onClosed = std::move(ended),
               .analyticsKey = key},
              {.gems = product.gemAmount, .pictures = product.gemAmount / 2500, .vipDays = product.vipAmount}, arrived);
}

void SimpleBluePopupPrizeAnimator::StartFreeGemsAnimator(PopupEvent ended) {
    Celebrate({.topic = Text("THANK_YOU"),
               .body = Text("YOU_RECEIVED_X_GEMS", {std::to_string(ConfigData::shopAdWatchRewardInGems)}),
               .pictures = {"ui/store/Gem"},
               .yes = Text("OK"),
               .onClosed = std::move(ended),
               .analyticsKey = "THANK_YOU"},
              {.gems = ConfigData::shopAdWatchRewardInGems, .pictures = 10, .isBooked = false});
}

// No world can be entered until the player has seen it.
void SimpleBluePopupPrizeAnimator::StartDailyVIPAnimator(PopupEvent ended) {
    PlayerData& player = *StaticPlayer::playerData;
    constexpr int gems = RollDailyBonus::giveAwayGems;
    player.AddGems(gems);
    MetriskAnalytics::TrackGemClaim("VIP", gems);
    MainMenuLogic::allowWorldJoin = false;
    Celebrate({.topic = Text("VIP_LOGIN_BONUS_TITLE"),
               .body = Text("VIP_LOGIN_BONUS_BODY", {Text("X_GEMS", {SeparateThousandsWithSpaces(gems)})}),
               .ribbon = Text("DAYS_LEFT", {std::to_string(player.GetActiveVIPDays())}),
               .pictures = {BadgeOf(player.GetActiveVIPDays())->name, "ui/store/Gem"},
               .yes = Text("CLAIM"),
               .onClosed =
                   [ended] {
                       MainMenuLogic::allowWorldJoin = true;
                       if (ended) ended();
                   },
               .analyticsKey = "VIP_LOGIN_BONUS_TITLE"},
              {.gems = gems, .pictures = 10});
}

void SimpleBluePopupPrizeAnimator::StartDailyClanGemsAnimator(int gems) {
    StaticPlayer::playerData->AddGems(gems);
    MetriskAnalytics::TrackGemClaim("clan", gems);
    Celebrate({.topic = Text("CLAN_DAILY_REWARD"),
               .body = Text("GEMS_X_RECEIVED", {SeparateThousandsWithSpaces(gems)}),
               .pictures = {"ui/store/Gem"},
               .yes = Text("CLAIM"),
               .analyticsKey = "CLAN_DAILY_REWARD"},
              {.gems = gems, .pictures = gems / 10});
}
