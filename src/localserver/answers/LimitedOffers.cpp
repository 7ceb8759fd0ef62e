// Which of the store's bundles a player is offered for a while: first those for newcomers, one after the other, later
// one a week in turn. There are also seasonal offers, and a cheap month after the player's VIP time has ended.
#include "localserver/Happenings.h"
#include "localserver/Server.h"
#include "model/data/IapItems.h"
#include "model/transport/BrindleTime.h"

namespace {
const TimeSpan usualTime = TimeSpan::FromHours(72);

using Offers = std::vector<LimitedOffer>;
const LimitedOffer* Find(const Offers& offers, const IapItem& item) {
    const auto found = std::ranges::find(offers, item.limitedOfferType, &LimitedOffer::type);
    return found == offers.end() ? nullptr : &*found;
}

// Expired offers are remembered, so that they don't come again at once.
void EndOld(PlayerData& player, DateTime now) {
    for (LimitedOffer& offer : player.limitedOffersAvailable) {
        if (offer.endTime >= now) continue;
        offer.status = LimitedOfferStatus::Expired;
        std::erase_if(player.limitedOffersUsed, [&](const LimitedOffer& old) { return old.type == offer.type; });
        player.limitedOffersUsed.push_back(offer);
    }
    std::erase_if(player.limitedOffersAvailable, [&](const LimitedOffer& offer) { return offer.endTime < now; });
}

void Begin(PlayerData& player, const IapItem& item, DateTime now, DateTime end) {
    std::erase_if(player.limitedOffersUsed, [&](const LimitedOffer& old) { return old.type == item.limitedOfferType; });
    const bool isRemindedOf = !LimitedOffer::GetReminderTimes(item.limitedOfferType).empty();
    player.limitedOffersAvailable.push_back(
        {item.limitedOfferType, LimitedOfferStatus::Available, isRemindedOf ? now : DateTime::MaxValue(), end});
}
// Unless the player has the offer, or has had it since then.
void BeginOnce(PlayerData& player, const IapItem& item, DateTime now, DateTime since, DateTime end) {
    const LimitedOffer* used = Find(player.limitedOffersUsed, item);
    if (!Find(player.limitedOffersAvailable, item) && (!used || used->endTime < since)) Begin(player, item, now, end);
}

std::vector<IapItem> InOrder(std::int32_t IapItem::*spot) {
    std::vector<IapItem> list;
    for (const auto& [type, items] : IapItems::GetFullIAPList())
        std::ranges::copy_if(items, std::back_inserter(list), [&](const IapItem& item) {
            return item.limitedOfferType != LimitedOfferType::None && item.*spot > 0;
        });
    std::ranges::sort(list, {}, spot);
    return list;
}

// True if the player now has one of them.
bool OfferToNewcomer(PlayerData& player, DateTime now) {
    const std::vector<IapItem> all = InOrder(&IapItem::starterSpot);
    const auto runs = [&](const IapItem& item) { return Find(player.limitedOffersAvailable, item) != nullptr; };
    if (std::ranges::any_of(all, runs)) return true;
    const auto next =
        std::ranges::find_if(all, [&](const IapItem& item) { return !Find(player.limitedOffersUsed, item); });
    if (next == all.end()) return false;
    Begin(player, *next, now, now + usualTime);
    return true;
}

void OfferOneOfTheWeek(PlayerData& player, DateTime now) {
    const std::vector<IapItem> all = InOrder(&IapItem::rotationSpot);
    const std::int64_t day = now.ticks / TimeSpan::ticksPerDay, week = day / 7;  // day 0 was a Monday
    const DateTime monday = DateTime::FromTicks(week * 7 * TimeSpan::ticksPerDay);
    const auto cameThisWeek = [&](const IapItem& item) {
        const LimitedOffer* used = Find(player.limitedOffersUsed, item);
        return Find(player.limitedOffersAvailable, item) || (used && used->endTime >= monday + usualTime);
    };
    if (std::ranges::any_of(all, cameThisWeek)) return;
    for (std::size_t i = 0; i < all.size(); i++) {
        const IapItem& item = all[(std::size_t(week) + i) % all.size()];
        const LimitedOffer* used = Find(player.limitedOffersUsed, item);
        if (!used || used->status != LimitedOfferStatus::Bought) return Begin(player, item, now, now + usualTime);
    }
}

// The table's days are those of one year, but apply to every year.
void OfferInSeason(PlayerData& player, const IapItem& item, DateTime now) {
    const auto thisYear = [&](DateTime day) {
        return DateTime::FromDate(now.Year(), day.Month(), day.Day()) + day.TimeOfDay();
    };
    const DateTime start = thisYear(item.seasonStart), end = thisYear(item.seasonEnd);
    if (now >= start && now < end) BeginOnce(player, item, now, start, end);
}

void Renew(Session& session) {
    if (!session.server.Newcomers().hasOffers) return;
    constexpr int daysAfterVIP = 7;
    PlayerData& player = session.account->record;
    const DateTime now = BrindleTime::Get();
    EndOld(player, now);
    if (!OfferToNewcomer(player, now)) OfferOneOfTheWeek(player, now);
    const bool wasVIP = player.vipEndTime < now && player.vipEndTime > now.AddDays(-daysAfterVIP);
    for (const auto& [type, items] : IapItems::GetFullIAPList())
        for (const IapItem& item : items) {
            if (item.triggerType == iapTriggerType::SeasonalOffer) OfferInSeason(player, item, now);
            if (item.triggerType == iapTriggerType::VIPEnded && wasVIP)
                BeginOnce(player, item, now, player.vipEndTime, now + usualTime);
        }
    session.account->isChanged = true;
}
const Happenings ENTRY{.loggedIn = Renew};
}  // namespace
