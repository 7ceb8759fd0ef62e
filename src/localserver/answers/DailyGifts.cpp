// What the menu and the hub give away: the welcome gifts, December's calendar and the prize wheel. Requests that come
// too early are refused, and gifts that don't fit into the inventory are kept for the next time.
#include "localserver/Odds.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/Sources.h"
#include "model/config/Limits.h"
#include "model/config/rules/PlayerRules.h"
#include "model/data/EventDates.h"
#include "model/data/RollDailyBonus.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "model/world/CollectableData.h"

namespace {
using enum BlockType;

CollectableData Collectable(BlockType type, int amount) {
    return {type, std::int16_t(amount), InventoryKey(type).itemType};
}

// Adds the item, or says in the answer why it doesn't fit.
bool Give(Account& account, const CollectableData& item, BSONObject& answer) {
    const PickUpResult result = account.record.CanPlayerPick(item);
    const bool fits = result == PickUpResult::All;
    answer.Set(NetStrings::CollectableData, item.GetAsBSON());
    if (fits)
        account.Take(item);
    else
        answer.Set(result == PickUpResult::NoSpace ? NetStrings::InventoryFULL : NetStrings::InventoryStackFULL, true);
    return fits;
}

// --- One welcome gift a day

constexpr std::pair<BlockType, int> welcomeGifts[] = {
    {Torch, 10},    {GlassBlock, 30}, {PotionHealing, 3},           {RedBrick, 50},
    {LureWorm, 10}, {SofaRed, 2},     {ConsumableGemPouchBronze, 1}};
const Source ENTRY{[] { return Yields{{.things = Types(welcomeGifts, [](const auto& each) { return each.first; })}}; }};
constexpr int giftCount = int(std::size(welcomeGifts));

void AnswerWelcomeGift(Session& session, const BSONObject&) {
    PlayerData& player = session.account->record;
    KeptDocument& progress = session.server.Document("welcome", player.playerId);
    const BSONValue* next = progress.content.Find("next");
    const int index = next ? std::clamp(next->int32Value(), 0, giftCount) : 0;
    if (index == giftCount || !player.CanClaimWelcomeGift()) return session.Send(Message("RqWG"));
    const auto [type, amount] = welcomeGifts[index];
    BSONObject answer = Message("RqWG").Add(NetStrings::IndexKey, std::vector<std::int32_t>{index, giftCount - 1});
    if (Give(*session.account, Collectable(type, amount), answer)) {
        progress.content.Set("next", index + 1);
        progress.isChanged = true;
        player.nextWelcomeGiftClaimTime = index + 1 == giftCount ? DateTime::MinValue() : BrindleTime::Get().AddDays(1);
        session.account->isChanged = true;
    }
    answer.Set(NetStrings::Timestamp, player.nextWelcomeGiftClaimTime.ticks);
    session.Send(answer);
}

// --- December's calendar: 25 windows of a day, each with a present

void AnswerCalendar(Session& session, const BSONObject&) {
    constexpr auto calendar = WorldFakeRandomEventType::XmasCalendar;
    constexpr std::pair<BlockType, int> presents[] = {
        {ConsumableXmasPresent, 1}, {PotionHealing, 2}, {SnowBlock, 50}, {Torch, 10}};
    constexpr int gems = 300, byteCoins = 5, lastDay = 24;
    PlayerData& player = session.account->record;
    const DateTime now = BrindleTime::Get(), start = EventDates::GetEventStartDateTime(calendar);
    const int day = (now - start).Days();
    if (!EventDates::IsEventActive(calendar) || player.lastFreePrizeClaimTime >= start.AddDays(day) ||
        !ConfigData::HasReachedLevel(player, ConfigData::xmasCalendarExperienceLevelLimit))
        return session.Send(Message("RqXMasC"));
    BSONObject answer = Message("RqXMasC");
    bool isGiven = true;
    if (day == lastDay || day % 6 == 5) {
        const int amount = day == lastDay ? gems * 10 : gems;
        player.AddGems(amount);
        answer.Set(NetStrings::GemAmount, amount);
    } else if (day % 6 == 2) {
        player.AddRediDores(byteCoins);
        answer.Set(NetStrings::RediDoreAmount, byteCoins);
    } else {
        const auto [type, amount] = presents[std::size_t(day) % std::size(presents)];
        isGiven = Give(*session.account, Collectable(type, amount), answer);
    }
    if (isGiven) player.lastFreePrizeClaimTime = now;
    session.account->isChanged = true;
    session.Send(answer);
}

// --- The wheel

std::optional<RollDailyBonus::DailyBonusItem> Draw(const std::vector<DailyBonusRollId>& wheel) {
    std::vector<RollDailyBonus::DailyBonusItem> rewards;
    for (const DailyBonusRollId id : wheel)
        if (const auto reward = RollDailyBonus::FindReward(id); reward && reward->odds > 0) rewards.push_back(*reward);
    const auto won = DrawByOdds(rewards, &RollDailyBonus::DailyBonusItem::odds);
    return won == rewards.end() ? std::nullopt : std::optional(*won);
}

void AnswerRoll(Session& session, const BSONObject& request) {
    PlayerData& player = session.account->record;
    const DateTime now = BrindleTime::Get(), midnight = now.Date().AddDays(1);
    const bool isRegular = request[NetStrings::RegularRoll].boolValue(),
               isForVideo = request[NetStrings::AdSponsoredRoll].boolValue();
    const bool isDue = !isRegular   ? player.IsPlayerCurrentlyVIP() && now >= player.nextVIPDailyBonusClaimTime
                       : isForVideo ? player.isReadyToWatchDailyBonusAd && !player.hasClaimedAdditionalAdBasedDailyBonus
                                    : now >= player.nextNormalDailyBonusClaimTime;
    const auto reward =
        isDue ? Draw(isRegular ? RollDailyBonus::GetRegularPrizePool() : RollDailyBonus::GetVIPPrizePool())
              : std::nullopt;
    if (!reward) return session.Send(Message("RDB"));
    if (!isRegular) {
        player.lastVIPDailyBonusClaimTime = now, player.nextVIPDailyBonusClaimTime = midnight;
    } else if (isForVideo) {
        player.hasClaimedAdditionalAdBasedDailyBonus = true, player.isReadyToWatchDailyBonusAd = false;
    } else {
        player.lastNormalDailyBonusClaimTime = now, player.nextNormalDailyBonusClaimTime = midnight;
        player.hasClaimedAdditionalAdBasedDailyBonus = false;
    }
    RollDailyBonus::AddToPlayerInventory(*reward, player);
    session.account->isChanged = true;
    session.Send(Message("RDB").Add(NetStrings::RolledBonus, std::int32_t(reward->id)));
}

void AnswerVideoWatched(Session& session, const BSONObject&) {
    session.account->record.isReadyToWatchDailyBonusAd = true;
}

const RequestTable ENTRY{
    {"RqWG", AnswerWelcomeGift}, {"RqXMasC", AnswerCalendar}, {"RDB", AnswerRoll}, {"AdW", AnswerVideoWatched}};
}  // namespace
