// What players get for watching videos, so many times a day.
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Shop.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/data/EventDates.h"
#include "model/data/RollDailyBonus.h"
#include "model/items/Machines.h"
#include "model/transport/BrindleTime.h"

namespace {
// The counts start again every day.
PlayerData& Viewer(Session& session) {
    PlayerData& player = session.account->record;
    if (player.nextDailyAdsRefreshTime <= BrindleTime::Get()) {
        player.nextDailyAdsRefreshTime = BrindleTime::Get().AddDays(1);
        player.dailyAdsWatched = player.dailyGemAdsWatched = player.dailyAdTVAdsWatched = 0;
        session.account->isChanged = true;
    }
    return player;
}
// Counts one more; false if the day's limit is reached.
bool Count(Session& session, std::int32_t PlayerData::*watched, int most) {
    if (Viewer(session).*watched >= most) return false;
    (session.account->record.*watched)++;
    return session.account->isChanged = true;
}

void TellCounts(Session& session, const BSONObject&) {
    const PlayerData& player = Viewer(session);
    session.Send(Message("UFIPAT")
                     .Add("DT", player.nextDailyAdsRefreshTime)
                     .Add("DItemAds", player.dailyAdsWatched)
                     .Add("DGemAds", player.dailyGemAdsWatched)
                     .Add("DAdTVAds", player.dailyAdTVAdsWatched));
}
void AllowVideo(Session& session, const BSONObject&) { session.Send(Message("AdWRq")); }

void GiveGems(Session& session, const BSONObject&) {
    if (!Count(session, &PlayerData::dailyGemAdsWatched, ConfigData::maxDailyGemAds)) return;
    session.account->record.AddGems(ConfigData::shopAdWatchRewardInGems);
    session.Send(Message("GG").Add(NetStrings::Amount, ConfigData::shopAdWatchRewardInGems));
}

void GivePack(Session& session, const BSONObject& request) {
    constexpr const char* id = "RequestFreeItemPackAfterAd";
    const ItemPack pack = ItemPacks::GetItemPack(request[NetStrings::ItemPackId].stringValue());
    const Sales::Answer room = Sales::CheckRoom(pack, session.account->record);
    const bool isFree = pack.adSupportType == AdSupportType::FREE_WITH_AD && Sales::IsInSeason(pack);
    if (!isFree) return LocalShop::Refuse(session, id, {Sales::Refusal::NotOnSale});
    if (room.refusal != Sales::Refusal::None) return LocalShop::Refuse(session, id, room);
    if (!Count(session, &PlayerData::dailyAdsWatched, ConfigData::maxDailyAds))
        return LocalShop::Refuse(session, id, {Sales::Refusal::NotOnSale});
    session.Send(LocalShop::Deliver(session, id, pack));
}

// --- The television pays those who watch it, and its owner, who collects the gems there.

IAdUnit* TelevisionAt(const Session& session, Vector2i p) {
    return As<IAdUnit>(session.room->world.GetWorldItemData(p));
}
void WatchTelevision(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    IAdUnit* television = TelevisionAt(session, p);
    if (!television || !Count(session, &PlayerData::dailyAdTVAdsWatched, ConfigData::maxDailyAdTVAds))
        return session.Refuse(request, "REFUSED_NOW");
    session.account->record.AddGems(ConfigData::adTVAdWatchRewardInGems);
    television->amount = std::min(television->amount, 1'000'000) + ConfigData::adTVAdWatchRewardInGems;
    session.room->TellItem(p);
    session.Send(Message("AdWFromU").Add(p));
}
void EmptyTelevision(Session& session, const BSONObject& request) {
    const Vector2i p = session.TileIn(request);
    IAdUnit* television = TelevisionAt(session, p);
    if (!television || television->amount <= 0 ||
        !session.room->world.DoesPlayerHaveRightToModifyItemData(p, &session.account->record))
        return;
    const int gems = std::exchange(television->amount, 0);
    session.account->record.AddGems(gems);
    session.account->isChanged = true;
    session.room->TellItem(p);
    session.Send(Message("AdUC").Add(p).Add(NetStrings::GemAmount, gems));
}

// --- A caged soul, and no other thing that a request may name

void FreeSoul(Session& session, const BSONObject& request) {
    const InventoryKey soul(BlockType::CollectableLostSoulHalloween);
    if (!session.isInside) return session.Refuse(request, "REFUSED_NOW");
    const auto& cages = session.room->world.GetMapPointsOfBlockType(BlockType::SpiritCage);
    const bool isThere =
        EventDates::IsEventActiveWithRunningEventsCheck(WorldRandomEventType::HalloweenSpirits) &&
        std::ranges::any_of(cages, [&](Vector2i p) { return session.Reaches(p, ConfigData::worldItemUpdateMaxRange); });
    if (!isThere || session.account->record.CanPlayerPick(soul, 1) != PickUpResult::All ||
        !Count(session, &PlayerData::dailyAdsWatched, ConfigData::maxDailyAds))
        return session.Refuse(request, "REFUSED_NOW");
    session.account->Add(soul, 1);
    const CollectableData freed(soul.blockType, 1, soul.itemType);
    session.Send(Message("AdWForCustomReward").Add(NetStrings::CollectableData, freed.GetAsBSON()));
}

// --- VIPs get gems on each day that they play

void GiveDailyGems(Session& session, const BSONObject& request) {
    PlayerData& player = session.account->record;
    const bool isDue = player.IsPlayerCurrentlyVIP() && player.nextDailyBonusGiveAwayClaimTime <= BrindleTime::Get();
    if (isDue) {
        player.nextDailyBonusGiveAwayClaimTime = BrindleTime::Get().AddDays(1);
        player.AddGems(RollDailyBonus::giveAwayGems);
        session.account->isChanged = true;
    }
    session.Send(Message(request["ID"].stringValue()).AddIf(!isDue, NetStrings::ErrorReason, "late"));
}

const Gifts ENTRY{{BlockType::AdTV, 1}};
const RequestTable ENTRY{{"UFIPAT", TellCounts},           {"AdWRq", AllowVideo},
                         {"AdWFromShop", GiveGems},        {"RequestFreeItemPackAfterAd", GivePack},
                         {"AdWForCustomReward", FreeSoul}, {"AdWFromU", WatchTelevision},
                         {"AdUC", EmptyTelevision},        {"DailyBonusGiveAway", GiveDailyGems}};
}  // namespace
