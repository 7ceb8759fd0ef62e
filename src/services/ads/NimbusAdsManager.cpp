/*
 * Plays a rewarded video once the server has allowed it. Watch stores the wish and sends the
 * request; the answer reaches HandleVideoAllowed through the message table, and the wish moves on
 * into the clip's callback. End then tells analytics how it went and calls one of the wish's two
 * functions, unless the player has lost the record or is back at the title. One wish can wait at a
 * time.
 */
#include "services/ads/NimbusAdsManager.h"

#include <optional>

#include "base/Log.h"
#include "config/text/TextManager.h"
#include "engine/scene/Scene.h"
#include "features/people/People.h"
#include "net/client/ControllerHelper.h"
#include "net/client/MessageTable.h"
#include "net/client/NetworkClient.h"
#include "net/client/SceneLoader.h"
#include "net/requests/ShopRequests.h"
#include "player/record/StaticPlayer.h"
#include "services/ads/VideoClip.h"
#include "services/analytics/NimbusAnalyticsHelper.h"
#include "ui/framework/RootUI.h"
#include "ui/popups/Ask.h"

namespace {
struct Wish {
    AdType type = AdType::NONE;
    std::function<void()> watched, missed;
};
// A second Watch before the answer replaces the first wish, whose functions are then not called.
std::optional<Wish> waiting;  // for the server's permission

// Others in the world see that the player is busy.
void ShowAsBusy(bool isWatching) {
    const RootUI* root = ControllerHelper::rootUI;
    PlayerNamesManager* names = root ? ControllerHelper::playerNamesManager.Get() : nullptr;
    if (!names) return;
    // The end of the video alone doesn't clear the icon: with a menu still open over the game, the
    // player stays busy.
    const bool isBusy = isWatching || root->GetTopMostMenuItem() != Screen::GameplayUI;
    names->UpdateMyStatusIcon(isBusy ? StatusIconType::InMenus : StatusIconType::None);
}

// Who was sent back to the title meanwhile has no session that could be told.
void Discard(const char* why, const char* result) {
    LogInfo("Discard ad watched callback: {}. Timeout?", why);
    NimbusAnalyticsHelper::TrackAdsShowResult(result);
}

void End(const Wish& wish, VideoResult result) {
    // Comes before the early returns below; otherwise the flag would stay set and
    // HandleVideoAllowed would turn down later videos.
    NimbusAdsManager::isWatchingAd = false;
    if (!StaticPlayer::playerData) return Discard("PlayerData is null", "FailedPlayerDataNull");
    if (NetworkClient* network = ControllerHelper::networkClient) network->ResetTimeout();
    // Indexed by the result's number, so the order must match VideoResult.
    constexpr const char* results[] = {"Failed", "Skipped", "Finished"};
    NimbusAnalyticsHelper::TrackAdsShowResult(results[std::size_t(result)]);
    // At the title neither function is called, whatever the result.
    if (Scenes::ActiveName() == SceneLoader::titleScreenSceneName)
        return result == VideoResult::Finished ? Discard("Title screen", "FinishedInTitleScreen") : void();
    ShowAsBusy(false);
    const auto& outcome = result == VideoResult::Finished ? wish.watched : wish.missed;
    if (outcome) outcome();
    if (result == VideoResult::Failed) NimbusAdsManager::ShowAdErrorMessage();
}

void HandleVideoAllowed(const BSONObject&) {
    // An answer that comes during a video is dropped, but the wish goes on waiting.
    if (!waiting || NimbusAdsManager::isWatchingAd) return;
    // Taken out before playing, so a repeated answer finds nothing to start.
    const Wish wish = *std::exchange(waiting, std::nullopt);
    NimbusAdsManager::isWatchingAd = true;
    NimbusAnalyticsHelper::TrackShowRewardedAdsRequest(wish.type, true);
    ShowAsBusy(true);
    VideoClip::Play([wish](VideoResult result) { End(wish, result); });
}
const MessageTable ENTRY{{"AdWRq", Needs::Nothing, HandleVideoAllowed}};
}  // namespace

void NimbusAdsManager::Watch(AdType type, std::function<void()> watched, std::function<void()> missed) {
    waiting = {type, std::move(watched), std::move(missed)};
    OutgoingMessages::SendRequestAdMessage();
}

void NimbusAdsManager::ShowAdErrorMessage() {
    Ask({.topic = Text("OUT_OF_ADS"),
         .body = Text("ADS_NOT_AVAILABLE_LONG"),
         .yes = Text("CLOSE"),
         .mode = PopupMode::JustAction,
         .analyticsKey = "OUT_OF_ADS"});
}
