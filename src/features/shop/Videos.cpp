#include "features/shop/Videos.h"

#include "client/services/ads/NimbusAdsManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "features/rewards/Rewards.h"
#include "features/shop/MainMenuShop.h"
#include "features/shop/Purchases.h"
#include "model/config/Economy.h"
#include "model/config/Functions.h"
#include "model/config/Limits.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/ShopRequests.h"
#include "model/transport/BrindleTime.h"

using namespace MessageReading;

// The daily count is reset here; the server's own count arrives with its next message.
std::string Videos::WaitForNext(Kind kind) {
    PlayerData& player = Me();
    std::int32_t& watched = kind == Kind::Gems ? player.dailyGemAdsWatched : player.dailyAdsWatched;
    const int most = kind == Kind::Gems ? ConfigData::maxDailyGemAds : ConfigData::maxDailyAds;
    const TimeSpan left = player.nextDailyAdsRefreshTime - BrindleTime::Get();
    if (watched >= most && left.ticks < 0) watched = 0;
    if (watched < most) return "";
    return kind == Kind::Gems ? TextManager::ParseTimespan(left) : Functions::GetStringFromTimeSpan(left, 2);
}

bool Shop::HasVideoForGems() {
    const PlayerData* me = StaticPlayer::playerData;
    return me && me->HasCompletedIntroTutorial() && Videos::WaitForNext(Videos::Kind::Gems).empty();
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
    const ShopNode shop = ShopTree::Build();
    const ShopNode* product = ShopTree::Find(shop, packId);
    if (product && room.refusal != Sales::Refusal::None) return Purchases::Refuse(room, *product);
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
