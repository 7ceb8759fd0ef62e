#include "client/services/ads/NimbusAdsManager.h"

#include <optional>

#include "base/Log.h"
#include "client/avatar/NameTags.h"
#include "client/services/ads/VideoClip.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ConnectionEnd.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/session/SceneLoader.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/popups/Ask.h"
#include "engine/scene/Scene.h"
#include "model/config/text/TextManager.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/ShopRequests.h"

namespace {
struct Wish {
    AdType type = AdType::NONE;
    std::function<void()> watched, missed;
};
std::optional<Wish> waiting;  // for the server's permission
const ConnectionEnd ENTRY{[] { waiting.reset(); }};

// Others in the world see that the player is busy.
void ShowAsBusy(bool isWatching) {
    const RootUI* root = ControllerHelper::rootUI;
    PlayerNamesManager* names = root ? ControllerHelper::playerNamesManager.Get() : nullptr;
    if (!names) return;
    const bool isBusy = isWatching || !RootUI::IsWorldOnTop();
    names->UpdateMyStatusIcon(isBusy ? StatusIconType::InMenus : StatusIconType::None);
}

// For a player who was sent back to the title during the video: there is no session to ask for the reward.
void Discard(const char* why, const char* result) {
    LogInfo("Discard ad watched callback: {}. Timeout?", why);
    NimbusAnalyticsHelper::TrackAdsShowResult(result);
}

void End(const Wish& wish, VideoResult result) {
    NimbusAdsManager::isWatchingAd = false;
    if (!StaticPlayer::playerData) return Discard("PlayerData is null", "FailedPlayerDataNull");
    if (NetworkClient* network = ControllerHelper::networkClient) network->ResetTimeout();
    constexpr const char* results[] = {"Failed", "Skipped", "Finished"};
    NimbusAnalyticsHelper::TrackAdsShowResult(results[std::size_t(result)]);
    if (Scenes::ActiveName() == SceneLoader::titleScreenSceneName)
        return result == VideoResult::Finished ? Discard("Title screen", "FinishedInTitleScreen") : void();
    ShowAsBusy(false);
    const auto& outcome = result == VideoResult::Finished ? wish.watched : wish.missed;
    if (outcome) outcome();
    if (result == VideoResult::Failed) NimbusAdsManager::ShowAdErrorMessage();
}

void HandleVideoAllowed(const BSONObject&) {
    if (!waiting || NimbusAdsManager::isWatchingAd) return;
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
