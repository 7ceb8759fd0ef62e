// The shop's purchases. Each is checked completely before anything is paid, and price and goods are saved in one file:
// after a failure the player has both or neither.
#include "localserver/answers/Shop.h"

#include "localserver/Options.h"
#include "localserver/RequestTable.h"
#include "localserver/Sources.h"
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
                     .AddIf(isFull, NetStrings::Count, answer.slots));
}

namespace {
void Charge(Session& session, const char* id, int amount) {
    if (amount > 0) session.Send(Message(id).Add(NetStrings::Amount, amount));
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
        session.Send(Message("BIPack").Add(NetStrings::Success, true).Add(NetStrings::ItemPackId, id));
        return CountForAchievements(session, {ExtraArgsType::Buy, coins.steamCentPrice});
    }
    const ItemPack pack = ItemPacks::GetItemPack(id);
    if (const Sales::Answer answer = Sales::Check(pack, player); answer.refusal != Refusal::None)
        return LocalShop::Refuse(session, "BIPack", answer);
    const int price = Sales::PriceFor(pack, player);
    player.UseGemsIfPossible(price);
    const Message answer = LocalShop::Deliver(session, "BIPack", pack);
    Charge(session, "RG", price);
    session.Send(answer);
    CountForAchievements(session, {ExtraArgsType::Buy, price});
}

// --- For byte coins

using enum BlockType;
constexpr std::int64_t aDay = TimeSpan::ticksPerDay;

// Each day of the week has its own things, most of which make an outfit together.
struct DailyOffer {
    BlockType item;
    int coins;
};
constexpr int offersADay = 7;
// clang-format off
constexpr DailyOffer week[][offersADay] = {
    // Winter
    {{HatCapWoolWhite, 25}, {ShirtWoolWhite, 25}, {GlovesMittensWoolWhite, 25}, {HatHoodWinterCoatYellow, 25},
     {ShirtWintercoatYellow, 25}, {ShoesWinterbootsYellow, 25}, {FishBowl, 25}},
    // Street and stadium
    {{ShirtSoccer, 45}, {PantsSoccer, 45}, {ShirtGopnik, 15}, {PantsGopnik, 15}, {ShirtHoodieWhite, 15},
     {ShirtHoodieBlue, 25}, {GardenGnome, 25}},
    // A ball
    {{HatTophatDecoBlack, 180}, {HairClassyBlack, 45}, {ContactLensesPinkLove, 90}, {ShirtTuxedoRed, 90},
     {PantsTuxedoRed, 90}, {ShirtSmokingJacketBlue, 45}, {Armchair, 25}},
    // The city
    {{HairSpikyJPopBlack, 45}, {GlassesScifiRed, 180}, {ShirtHoodieOrange, 90}, {ShirtDozaz, 45},
     {PantsDozaz, 45}, {ShoesDozaz, 45}, {LavaLamp, 25}},
    // Fancy dress
    {{GloveClown, 25}, {ShoesClown, 25}, {HatHoodLight, 90}, {RobesLight, 90}, {WeaponGunRevolver, 90},
     {WeaponSwordSabreGolden, 180}, {HatAdventurer, 25}},
    // Coats for friends
    {{HatHoodWinterCoatBlue, 25}, {ShirtWintercoatBlue, 25}, {HatHoodWinterCoatPink, 25},
     {ShirtWintercoatPink, 25}, {HatHoodWinterCoatGreen, 25}, {ShirtWintercoatGreen, 25}, {WingsPixie, 90}},
    // The country
    {{HairCasualBrown, 45}, {HairSpikyBrown, 45}, {DressEasterYellow, 45}, {SkirtFarmDenim, 25},
     {SuitSleevlesRed, 45}, {ShoesOnepiece, 15}, {Fountain, 25}}};
// clang-format on

const Source ENTRY{[] {
    Yield way;
    for (const auto& day : week)
        for (const DailyOffer& offer : day) way.things.push_back(offer.item);
    return Yields{way};
}};

std::vector<RediDoreShopItem> CoinOffers() {
    std::vector<RediDoreShopItem> offers = {{1, None, "WorldLock", 1, 120}, {2, None, "Shardbooster", 1, 45},
                                            {3, Fertilizer, "", 20, 15},    {4, ConsumableRedScroll, "", 5, 20},
                                            {5, DiscoBall, "", 1, 30},      {6, OrbNightBackground, "", 1, 60}};
    const std::int64_t today = BrindleTime::Get().ticks / aDay;  // day 0 was a Monday
    for (const auto& [item, coins] : week[std::size_t(today) % std::size(week)])
        offers.push_back({std::int32_t(offers.size()) + 1, item, "", 1, coins, today * aDay, (today + 1) * aDay});
    return offers;
}

void AnswerCoinOffers(Session& session, const BSONObject&) {
    const std::vector<RediDoreShopItem> offers = CoinOffers();
    Message answer("BcsU");
    answer.Add(NetStrings::Count, std::int32_t(offers.size()));
    for (std::size_t i = 0; i < offers.size(); i++) answer.Add(std::to_string(i), offers[i].GetBSON());
    session.Send(answer);
}

void AnswerCoinPurchase(Session& session, const BSONObject& request) {
    using enum CoinPurchaseAnswer::Result;
    PlayerData& player = session.account->record;
    const auto refuse = [&](auto reason) { session.Send(Message(CoinPurchaseAnswer{reason})); };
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
    session.Send(answer.Add(NetStrings::ErrorReason, Success));
}

// --- Slots

void AnswerSlots(Session& session, const BSONObject&) {
    PlayerData& player = session.account->record;
    const int slots = InventorySlotUpgrades::GetNextSlotCount(player.inventorySlots),
              price = InventorySlotUpgrades::GetUpgradePriceInGems(player.inventorySlots);
    const auto refuse = [&](const char* reason) {
        session.Send(Message("BuyInventorySlots").Add(NetStrings::ErrorReason, reason));
    };
    if (slots < 0) return refuse("IAmt");
    if (price > 0 && player.UseGemsIfPossible(price) != UseResult::Success) return refuse("NEm");
    player.inventorySlots = std::int16_t(slots);
    session.account->isChanged = true;
    session.Send(
        Message("BuyInventorySlots").Add(NetStrings::Success, "PS").Add(NetStrings::Amount, slots).Add("RG", price));
}

// --- For real money, which nobody takes here

// Otherwise players could get any number of gems.
bool isOnceADay = true;
const ServerOption ENTRY{"store always", "products can be bought more than once a day",
                         [](const std::string& value) { return isOnceADay = value != "always", !isOnceADay; }};

// What each player is about to buy.
std::map<std::string, std::string> opened;

bool IsOffered(const IapItem& product, const PlayerData& player) {
    if (product.id == iapId::Error || product.type == iapType::Other || product.type == iapType::GemAd) return false;
    return product.limitedOfferType == LimitedOfferType::None ||
           player.IsLimitedTimeOfferAvailable(product.limitedOfferType);
}

void OpenPurchase(Session& session, const BSONObject& request) {
    const std::string id = request[NetStrings::ProductIDKey].stringValue();
    if (!IsOffered(IapItems::GetItemWithProductId(id), session.account->record))
        return session.Send(Message("IAPError"));
    session.account->LookAtTheDate();
    if (isOnceADay && std::ranges::count(session.account->boughtToday, id) > 0)
        return session.Send(Message("IAPError").Add(NetStrings::message, "STORE_ONCE_A_DAY"));
    opened[session.account->id] = id;
    session.Send(Message("TransactionStarted"));
}
void EndPurchase(Session& session, const BSONObject& request) {
    const auto purchase = opened.extract(session.account->id);
    if (!purchase || !request[NetStrings::Success].boolValue()) return;
    Sales::Grant(IapItems::GetItemWithProductId(purchase.mapped()), session.account->record);
    session.account->boughtToday.push_back(purchase.mapped());
    session.account->isChanged = true;
}

void AnswerOffer(Session& session, const BSONObject& request) {
    const auto offer = LimitedOfferType(request[NetStrings::LimitedTimeOfferType].int32Value());
    session.Send(Message("CBlO")
                     .Add(NetStrings::LimitedTimeOfferType, std::int32_t(offer))
                     .Add(NetStrings::Success, session.account->record.IsLimitedTimeOfferAvailable(offer)));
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
