// Blocks that give something for watching a video: the cage of a lost soul, and the television, which also earns gems
// for its owner.
#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/services/ads/NimbusAdsManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/hud/BlockUse.h"
#include "client/view/FreeSpaceController.h"
#include "client/view/ParticleManager.h"
#include "client/world/WorldController.h"
#include "features/rewards/Rewards.h"
#include "model/bson/BSONValue.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/config/text/TextFormats.h"
#include "model/data/EventDates.h"
#include "model/items/Machines.h"
#include "model/requests/NetStrings.h"
#include "model/requests/SessionRequests.h"
#include "model/requests/ShopRequests.h"
#include "model/transport/BrindleTime.h"

using namespace BlockUse;

namespace {
// Friends see the player in the shop while a video runs.
void LeaveForVideo() { OutgoingMessages::SendLocationStatusUpdate("#shop"); }
void BackInWorld() { OutgoingMessages::SendLocationStatusUpdate(CurrentWorld().worldName); }

// `watchedToday` is the server's count, which is outdated from midnight until its next message.
bool HasVideosLeft(int watchedToday, int most) {
    return watchedToday < most || Me().nextDailyAdsRefreshTime < BrindleTime::Get();
}

void Tell(const char* key, const std::string& message) {
    Ask({.topic = Text(key),
         .body = message,
         .yes = Text("CLOSE"),
         .mode = PopupMode::JustAction,
         .analyticsKey = key});
}

// --- The spirit cage

bool AreSpiritsAround(Vector2i) {
    return EventDates::IsEventActiveWithRunningEventsCheck(WorldRandomEventType::HalloweenSpirits);
}

void SoulWasFreed(const BSONObject& answer) {
    BackInWorld();
    if (const BSONValue* error = answer.Find(NetStrings::ErrorReason)) LogError("{}", error->stringValue());
    const BSONValue* given = answer.Find(NetStrings::CollectableData);
    if (!given) return Tell("FREE_SOUL", Text("REFUSED_NOW"));
    const CollectableData soul(given->objectValue());
    Me().AddItemToInventory(soul.GetInventoryKey(), soul.amount, soul.inventoryData);
    GenericClaimPopupUI::Show({.item = soul.GetInventoryKey(),
                               .amount = soul.amount,
                               .topic = Text("FREE_SOUL"),
                               .positiveText = Text("CLAIM"),
                               .hasFanfare = true});
}
void FreeSoul(InventoryKey soul) {
    if (Me().CanPlayerPick(soul, 1) != PickUpResult::All) return Tell("INVENTORY_FULL", Text("INVENTORY_FULL_LONG"));
    LeaveForVideo();
    const auto watched = [soul] {
        Me().dailyAdsWatched++;
        OutgoingMessages::AdWatchedForCustomExtraItem(CollectableData(soul.blockType, 1, soul.itemType));
    };
    NimbusAdsManager::Watch(AdType::CUSTOM_EXTRA_ITEM, watched, BackInWorld);
}
bool UseSpiritCage(Vector2i mapPoint) {
    if (!AreSpiritsAround(mapPoint)) return true;
    OutgoingMessages::UpdateFreeItemPackAdTimer();
    const InventoryKey soul(BlockType::CollectableLostSoulHalloween);
    if (HasVideosLeft(Me().dailyAdsWatched, ConfigData::maxDailyAds))
        GenericClaimPopupUI::Show({.item = soul,
                                   .mode = PopupMode::OkAndCancel,
                                   .topic = Text("FREE_SOUL"),
                                   .positiveText = Text("WATCH_AD"),
                                   .positiveAction = [soul] { FreeSoul(soul); },
                                   .negativeAction = BackInWorld});
    else
        GenericClaimPopupUI::Show(
            {.item = soul, .topic = Text("OUT_OF_ADS"), .positiveText = Text("CLOSE"), .negativeAction = BackInWorld});
    return true;
}
const BlockButton spiritCage{
    {BlockType::SpiritCage},
    {.picture = "Video", .isShown = AreSpiritsAround, .tap = UseSpiritCage, .screen = Screen::AdOfferPopupUI}};

// --- The television

constexpr int gemsForAVideo = ConfigData::adTVAdWatchRewardInGems;

bool HasEarnedForMe(Vector2i mapPoint) {
    const auto television = ItemAt<IAdUnit>(mapPoint);
    return television && television->amount > 0 && CurrentWorld().DoesPlayerHaveRightToModifyItemData(mapPoint, &Me());
}
bool HasVideosLeft() { return HasVideosLeft(Me().dailyAdTVAdsWatched, ConfigData::maxDailyAdTVAds); }
const char* PictureOfTelevision(Vector2i mapPoint) { return HasEarnedForMe(mapPoint) ? "Gems" : "Video"; }
Screen ScreenOfTelevision(Vector2i mapPoint) {
    return HasEarnedForMe(mapPoint) ? Screen::None : HasVideosLeft() ? Screen::AdOfferPopupUI : Screen::BluePopupUI;
}

void GemsWereEarned(const BSONObject& answer) {
    BackInWorld();
    if (!MessageReading::Get(answer, NetStrings::Success, true)) return Tell("FREE_GEMS", Text("REFUSED_NOW"));
    Me().AddGems(gemsForAVideo);
    MetriskAnalytics::TrackAddGems("adTVWatch", gemsForAVideo);
    GenericClaimPopupUI::Show({.reward = RewardClaimType::Gems,
                               .amount = gemsForAVideo,
                               .topic = Text("FREE_GEMS"),
                               .positiveText = Text("CLAIM"),
                               .hasFanfare = true});
    FreeSpaceController::ForceUpdate();
}
void WatchForGems(Vector2i mapPoint) {
    if (!ItemAt<IAdUnit>(mapPoint)) return Tell("FREE_GEMS", Text("REFUSED_NOW"));  // gone in the meantime
    LeaveForVideo();
    const auto watched = [mapPoint] {
        Me().dailyAdTVAdsWatched++;
        OutgoingMessages::AdWatchedFromAdUnit(mapPoint);
        OutgoingMessages::UpdateFreeItemPackAdTimer();
    };
    NimbusAdsManager::Watch(AdType::AD_UNIT_GEMS, watched, BackInWorld);
}
// The owner collects what others' videos have earned.
void GemsWereCollected(const BSONObject& message) {
    const int gems = message[NetStrings::GemAmount].int32Value();
    const Vector2i mapPoint = MessageReading::MapPoint(message);
    if (!ItemAt<IAdUnit>(mapPoint) || gems <= 0) return;
    MessageReading::Notify(NotificationType::GemsCollected, mapPoint, {TextManager::SeparateThousandsWithSpaces(gems)});
    constexpr int mostSeen = 25;  // of those that fly out
    ParticleManager::Play("GemBurst", WorldController::ConvertMapPointToWorldPoint(mapPoint), {},
                          std::min(gems, mostSeen));
    AudioManager::Play(SoundType::WishingWellPrize1);
    Me().AddGems(gems);
    MetriskAnalytics::TrackAddGems("adTVClaim", gems);
    FreeSpaceController::ForceUpdate();
}
bool UseTelevision(Vector2i mapPoint) {
    if (HasEarnedForMe(mapPoint)) {
        OutgoingMessages::ClaimAdUnitReward(mapPoint);
        return true;
    }
    OutgoingMessages::UpdateFreeItemPackAdTimer();
    if (!HasVideosLeft()) {
        const std::string most = std::to_string(ConfigData::maxDailyAdTVAds),
                          name = TextManager::GetBlockTypeName(BlockAt(mapPoint));
        Tell("OUT_OF_ADS", Text("AD_UNIT_LIMIT_REACHED", {most, name}));
        return true;
    }
    AdOfferPopupUI::Show({.reward = RewardClaimType::Gems,
                          .mode = PopupMode::OkAndCancel,
                          .topic = Text("FREE_GEMS"),
                          .description = Text("WATCH_AD_GAIN_GEMS", {std::to_string(gemsForAVideo)}),
                          .positiveText = Text("WATCH_AD"),
                          .positiveAction = [mapPoint] { WatchForGems(mapPoint); },
                          .negativeAction = BackInWorld});
    return true;
}
const BlockButton television{
    {BlockType::AdTV},
    {.pictureOf = PictureOfTelevision, .tap = UseTelevision, .screenOf = ScreenOfTelevision, .isAlwaysUsable = true}};

const MessageTable ENTRY{{"AdWForCustomReward", Needs::World, SoulWasFreed},
                         {"AdWFromU", Needs::World, GemsWereEarned},
                         {"AdUC", Needs::World, GemsWereCollected}};
}  // namespace
