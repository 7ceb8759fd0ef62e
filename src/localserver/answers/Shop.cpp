// The shop's purchases. Each is checked whole before anything is paid, and price and goods are kept in one file: after
// a failure the player has both or neither.
#include "localserver/answers/Shop.h"

#include "base/Text.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Deeds.h"
#include "model/data/InventorySlotUpgrades.h"
#include "model/data/RediDoreShopItem.h"
#include "model/data/Sales.h"
#include "model/requests/Message.h"
#include "model/requests/ShopNews.h"
#include "model/transport/BrindleTime.h"

using Sales::Refusal;

// --- Packs

Message LocalShop::Deliver(Session& session, const char* id, const ItemPack& pack) {
    Account& account = *session.account;
    const Sales::Rolls rolls = Sales::Roll(pack, account.record);
    for (const PackDrop& drop : Sales::Unpack(pack, rolls)) {
        const int amount = std::min<int>(drop.amount, account.record.HowMuchCanPlayerPick(drop.item));
        if (amount > 0) account.Add(drop.item, amount);
    }
    Sales::Book(pack, account.record);
    account.isChanged = true;
    Message answer(id);
    answer.Add(NetStrings::Success, true).Add(NetStrings::ItemPackId, pack.id);
    answer.Add(NetStrings::ItemPackRolls, rolls.bucket1).Add(NetStrings::ItemPackRolls2, rolls.bucket2);
    return answer;
}
void LocalShop::Refuse(Session& session, const char* id, const Sales::Answer& answer) {
    const bool isFull = answer.refusal == Refusal::TooFewSlots;
    session.Send(Message(id)
                     .Add(NetStrings::ErrorReason, isFull                                 ? "InFULL"
                                                   : answer.refusal == Refusal::NotOnSale ? "NA"
                                                                                          : "NP")
                     .AddIf(isFull, NetStrings::Count, answer.slots)
                     .Document());
}

namespace {
void Charge(Session& session, const char* id, int amount) {
    if (amount > 0) session.Send(Message(id).Add(NetStrings::Amount, amount).Document());
}

void AnswerPack(Session& session, const BSONObject& request) {
    PlayerData& player = session.account->record;
    const std::string id = request[NetStrings::ItemPackId].stringValue();
    const IapItem coins = IapItems::GetIAPFromCategory(iapType::Other, id);
    if (coins.id != iapId::Error) {
        if (player.UseGemsIfPossible(coins.steamCentPrice) != UseResult::Success)
            return LocalShop::Refuse(session, "BIPack", {Refusal::TooFewGems});
        player.AddRediDores(coins.otherAmount);
        session.account->isChanged = true;
        Charge(session, "RG", coins.steamCentPrice);
        return session.Send(
            Message("BIPack").Add(NetStrings::Success, true).Add(NetStrings::ItemPackId, id).Document());
    }
    const ItemPack pack = ItemPacks::GetItemPack(id);
    if (const Sales::Answer answer = Sales::Check(pack, player); answer.refusal != Refusal::None)
        return LocalShop::Refuse(session, "BIPack", answer);
    const int price = Sales::PriceFor(pack, player);
    player.UseGemsIfPossible(price);
    const Message answer = LocalShop::Deliver(session, "BIPack", pack);
    Charge(session, "RG", price);
    session.Send(answer.Document());
    CountForAchievements(session, {ExtraArgsType::Buy, price});
}

// --- For byte coins

constexpr std::int64_t aDay = TimeSpan::ticksPerDay;

// Some stay, one changes each day.
std::vector<RediDoreShopItem> CoinOffers() {
    using enum BlockType;
    std::vector<RediDoreShopItem> offers = {{1, None, "WorldLock", 1, 120}, {2, None, "Shardbooster", 1, 45},
                                            {3, Fertilizer, "", 20, 15},    {4, ConsumableRedScroll, "", 5, 20},
                                            {5, DiscoBall, "", 1, 30},      {6, OrbNightBackground, "", 1, 60}};
    constexpr BlockType daily[] = {GardenGnome, LavaLamp, Fountain, FishBowl, WingsPixie, HatAdventurer, Armchair};
    const std::int64_t today = DateTime::UtcNow().ticks / aDay;
    offers.push_back({7, daily[std::size_t(today) % std::size(daily)], "", 1, 25, today * aDay, (today + 1) * aDay});
    return offers;
}

void AnswerCoinOffers(Session& session, const BSONObject&) {
    const std::vector<RediDoreShopItem> offers = CoinOffers();
    Message answer("BcsU");
    answer.Add(NetStrings::Count, std::int32_t(offers.size()));
    for (std::size_t i = 0; i < offers.size(); i++) answer.Add(std::to_string(i), offers[i].GetBSON());
    session.Send(answer.Document());
}

void AnswerCoinPurchase(Session& session, const BSONObject& request) {
    using enum CoinPurchaseAnswer::Result;
    PlayerData& player = session.account->record;
    const auto refuse = [&](auto reason) { session.Send(Message(CoinPurchaseAnswer{reason}).Document()); };
    const auto wanted = RediDoreShopItem::FromBSON(request[NetStrings::Item].objectValue());
    const std::vector<RediDoreShopItem> offers = CoinOffers();
    if (std::ranges::count(offers, wanted) == 0) return refuse(NotFound);
    const ItemPack pack = wanted.IsItemPack() ? ItemPacks::GetItemPack(wanted.itemPackID) : ItemPack();
    if (pack.isVIPOnly && !player.IsPlayerCurrentlyVIP()) return refuse(VIPOnly);
    if (pack.isOneTimeOnly && player.HasPlayerAlreadyBoughtOneTimeItem(pack.id)) return refuse(OneTimeOnly);
    const InventoryKey item(wanted.item);
    const Refusal room = wanted.IsItemPack() ? Sales::CheckRoom(pack, player).refusal
                                             : Sales::CheckRoom(item, wanted.itemAmount, player).refusal;
    if (room != Refusal::None) return refuse(room == Refusal::StackIsFull ? StackFull : InventoryFull);
    if (player.UseRediDoresIfPossible(wanted.rediDorePrice) != UseResult::Success) return refuse(CantAfford);

    Message answer(CoinPurchaseAnswer::id);
    if (wanted.IsItemPack()) {
        answer = LocalShop::Deliver(session, CoinPurchaseAnswer::id, pack);
    } else {
        session.account->Add(item, wanted.itemAmount);
        answer.Add(NetStrings::Item, wanted.GetBSON());
    }
    Charge(session, "RBC", wanted.rediDorePrice);
    session.Send(answer.Add(NetStrings::ErrorReason, Success).Document());
}

// --- Slots

void AnswerSlots(Session& session, const BSONObject&) {
    PlayerData& player = session.account->record;
    const int slots = InventorySlotUpgrades::GetNextSlotCount(player.inventorySlots),
              price = InventorySlotUpgrades::GetUpgradePriceInGems(player.inventorySlots);
    const auto refuse = [&](const char* reason) {
        session.Send(Message("BuyInventorySlots").Add(NetStrings::ErrorReason, reason).Document());
    };
    if (slots < 0) return refuse("IAmt");
    if (price > 0 && player.UseGemsIfPossible(price) != UseResult::Success) return refuse("NEm");
    player.inventorySlots = std::int16_t(slots);
    session.account->isChanged = true;
    session.Send(Message("BuyInventorySlots")
                     .Add(NetStrings::Success, "PS")
                     .Add(NetStrings::Amount, slots)
                     .Add("RG", price)
                     .Document());
}

// --- For real money, which nobody takes here

// What each player is about to buy.
std::map<std::string, std::string> opened;

void OpenPurchase(Session& session, const BSONObject& request) {
    const std::string id = request[NetStrings::ProductIDKey].stringValue();
    const IapItem product = IapItems::GetItemWithProductId(id);
    if (product.id == iapId::Error || product.type == iapType::Other || product.type == iapType::GemAd)
        return session.Send(Message("IAPError").Document());
    opened[session.account->record.playerId] = id;
    session.Send(Message("TransactionStarted").Document());
}
void EndPurchase(Session& session, const BSONObject& request) {
    const auto purchase = opened.extract(session.account->record.playerId);
    if (!purchase || !request[NetStrings::Success].boolValue()) return;
    Sales::Grant(IapItems::GetItemWithProductId(purchase.mapped()), session.account->record);
    session.account->isChanged = true;
}

void AnswerOffer(Session& session, const BSONObject& request) {
    const auto offer = LimitedOfferType(request[NetStrings::LimitedTimeOfferType].int32Value());
    session.Send(Message("CBlO")
                     .Add(NetStrings::LimitedTimeOfferType, std::int32_t(offer))
                     .Add(NetStrings::Success, session.account->record.IsLimitedTimeOfferAvailable(offer))
                     .Document());
}
void NoteReminder(Session& session, const BSONObject& request) {
    session.account->record.ShouldRemindOfLimitedOffer(
        LimitedOfferType(request[NetStrings::LimitedTimeOfferType].int32Value()));
    session.account->isChanged = true;
}

const RequestTable ENTRY{{"BIPack", AnswerPack},
                         {"BcsU", AnswerCoinOffers},
                         {"BBCItem", AnswerCoinPurchase},
                         {"BuyInventorySlots", AnswerSlots},
                         {"CBlO", AnswerOffer},
                         {"ClOS", NoteReminder},
                         {"TransactionStarted", OpenPurchase},
                         {"TransactionEnded", EndPurchase}};
}  // namespace
