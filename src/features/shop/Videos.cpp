#include "features/shop/Videos.h"

#include "config/Economy.h"
#include "config/Limits.h"
#include "config/text/TextFormats.h"
#include "config/text/TextManager.h"
#include "features/rewards/Rewards.h"
#include "features/shop/MainMenuShop.h"
#include "features/shop/Purchases.h"
#include "net/client/LoadingScreenController.h"
#include "net/client/MessageReading.h"
#include "net/client/MessageTable.h"
#include "net/requests/ShopRequests.h"
#include "net/transport/BrindleTime.h"
#include "player/record/PlayerData.h"
#include "services/ads/NimbusAdsManager.h"
#include "services/analytics/MetriskAnalytics.h"

using namespace MessageReading;

// The day's count begins anew by itself; the server's own count comes with its next word.
std::string Videos::WaitForNext(Kind kind) {
    PlayerData& player = Me();
    std::int32_t& watched = kind == Kind::Gems ? player.dailyGemAdsWatched : player.dailyAdsWatched;
    const int most = kind == Kind::Gems ? ConfigData::maxDailyGemAds : ConfigData::maxDailyAds;
    const TimeSpan left = player.nextDailyAdsRefreshTime - BrindleTime::Get();
    if (watched >= most && left.ticks < 0) watched = 0;
    return watched < most ? "" : TextManager::ParseTimespan(left, 2, true, true, true, true);
}

void Shop::WatchVideoForGems(std::function<void()> ended) { Videos::WatchForGems(std::move(ended)); }
void Videos::WatchForGems(std::function<void()> ended) {
    if (!WaitForNext(Kind::Gems).empty()) return;
    const auto watched = [ended] {
        OutgoingMessages::AdWatchedFromShop();
        Me().dailyGemAdsWatched++;
        MetriskAnalytics::TrackAddGems("adShopWatch", ConfigData::shopAdWatchRewardInGems);
        SimpleBluePopupPrizeAnimator::StartFreeGemsAnimator(MainMenuShop::ComeBack);
        OutgoingMessages::UpdateFreeItemPackAdTimer();
        MainMenuShop::Refresh();
        if (ended) ended();
    };
    NimbusAdsManager::Watch(AdType::MAINMENU_SHOPGEMS, watched, ended);
}

void Videos::WatchForPack(const std::string& packId) {
    const ItemPack pack = ItemPacks::GetItemPack(packId);
    const Sales::Answer room = Sales::CheckRoom(pack, Me());
    if (room.refusal == Sales::Refusal::TooFewSlots) return Purchases::OfferSlots(room.slots, packId);
    if (pack.adSupportType != AdSupportType::FREE_WITH_AD || !WaitForNext(Kind::Pack).empty()) return;
    NimbusAdsManager::Watch(AdType::FREE_ITEMPACK, [packId] {
        Me().dailyAdsWatched++;
        LoadingScreenController::ShowLoading("", {.fullScreen = false});
        OutgoingMessages::RequestFreeItemPackAfterAd(packId);
        OutgoingMessages::UpdateFreeItemPackAdTimer();
    });
}

namespace {
void HandleVideoCounts(const BSONObject& message) {
    const BSONValue* refresh = message.Find("DT");
    if (!refresh) return;
    Me().nextDailyAdsRefreshTime = refresh->dateTimeValue();
    Me().dailyAdsWatched = Get(message, "DItemAds", Me().dailyAdsWatched);
    Me().dailyGemAdsWatched = Get(message, "DGemAds", Me().dailyGemAdsWatched);
    Me().dailyAdTVAdsWatched = Get(message, "DAdTVAds", Me().dailyAdTVAdsWatched);
}
const MessageTable ENTRY{{"UFIPAT", Needs::Nothing, HandleVideoCounts}};
}  // namespace
