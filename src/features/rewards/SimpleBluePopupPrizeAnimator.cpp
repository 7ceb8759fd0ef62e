// Gems and VIP time that have just arrived: the popup that says so, and the pictures that fly to their counter. The
// player has them already.
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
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

// The counter goes back by the prize, and counts it as its pictures arrive.
void LetFly(int gems, int pictures) {
    const PrizeFlight flight = Purse::Flight(Currency::Gem, std::clamp(pictures, 1, 50));
    if (flight.counter)
        flight.counter->SetText(SeparateThousandsWithSpaces(std::max(0, StaticPlayer::playerData->gems - gems)));
    Fly({flight}, Window::Size() / 2);
}
void Celebrate(Announcement news, int gems, int pictures) {
    if (gems > 0) news.onYes = [gems, pictures] { LetFly(gems, pictures); };
    AudioManager::Play(SoundType::ClaimPrizeShow);
    Announce(std::move(news));
}
const std::string& PictureOfVIP(int days) {
    return UISpriteStorage::GetStoreImages(UISpriteStorage::GetVIPBadgeTypeFromDays(days))->name;
}
}  // namespace

void SimpleBluePopupPrizeAnimator::StartIAPAnimator(const IapItem& product, PopupEvent ended) {
    const std::string gems = SeparateThousandsWithSpaces(product.gemAmount),
                      days = SeparateThousandsWithSpaces(product.vipAmount);
    const bool hasGems = product.gemAmount > 0, hasVIP = product.vipAmount > 0;
    const char* key = hasGems && hasVIP ? "GEMS_AND_VIP_X_RECEIVED"
                      : hasVIP          ? "VIP_DAYS_X_RECEIVED"
                                        : "GEMS_X_RECEIVED";
    Celebrate({.topic = Text("THANK_YOU") + "!",
               .body = hasGems && hasVIP ? Text(key, {gems, days}) : Text(key, {hasVIP ? days : gems}),
               .bottom1 = Text("THANK_YOU_FOR_PURCHASE"),
               .pictures = {hasVIP ? PictureOfVIP(product.vipAmount) : "ui/store/Gem"},
               .yes = Text("OK"),
               .onClosed = std::move(ended),
               .analyticsKey = key},
              product.gemAmount, product.gemAmount / 2500);
}

void SimpleBluePopupPrizeAnimator::StartFreeGemsAnimator(PopupEvent ended) {
    Celebrate({.topic = Text("THANK_YOU") + "!",
               .body = Text("YOU_RECEIVED_X_GEMS", {std::to_string(ConfigData::shopAdWatchRewardInGems)}),
               .pictures = {"ui/store/Gem"},
               .yes = Text("OK"),
               .onClosed = std::move(ended),
               .analyticsKey = "THANK_YOU"},
              ConfigData::shopAdWatchRewardInGems, 10);
}

// No world is entered before the player has seen it.
void SimpleBluePopupPrizeAnimator::StartDailyVIPAnimator() {
    PlayerData& player = *StaticPlayer::playerData;
    constexpr int gems = RollDailyBonus::giveAwayGems;
    player.AddGems(gems);
    MetriskAnalytics::TrackGemClaim("VIP", gems);
    MainMenuLogic::allowWorldJoin = false;
    Celebrate({.topic = Text("VIP_LOGIN_BONUS_TITLE"),
               .body = Text("VIP_LOGIN_BONUS_BODY", {Text("X_GEMS", {SeparateThousandsWithSpaces(gems)})}),
               .ribbon = Text("DAYS_LEFT", {std::to_string(player.GetActiveVIPDays())}),
               .pictures = {PictureOfVIP(player.GetActiveVIPDays()), "ui/store/Gem"},
               .yes = Text("CLAIM"),
               .onClosed = [] { MainMenuLogic::allowWorldJoin = true; },
               .analyticsKey = "VIP_LOGIN_BONUS_TITLE"},
              gems, 10);
}

void SimpleBluePopupPrizeAnimator::StartDailyClanGemsAnimator(int gems) {
    StaticPlayer::playerData->AddGems(gems);
    MetriskAnalytics::TrackGemClaim("clan", gems);
    Celebrate({.topic = Text("CLAN_DAILY_REWARD"),
               .body = Text("GEMS_X_RECEIVED", {SeparateThousandsWithSpaces(gems)}),
               .pictures = {"ui/store/Gem"},
               .yes = Text("CLAIM"),
               .analyticsKey = "CLAN_DAILY_REWARD"},
              gems, gems / 10);
}
