// The auction house: items for sale, and orders for items that others can deliver. Both are listings; an order is paid
// in advance, and the goods of a sale are handed over in advance. Each handler's comment says whether client or server
// updates the inventory.
#include "base/Log.h"
#include "base/Numbers.h"
#include "localserver/Newcomers.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/ServerClock.h"
#include "localserver/ServerStart.h"
#include "localserver/answers/Deeds.h"
#include "localserver/answers/Lumps.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/config/rules/Categories.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/Prices.h"
#include "model/data/AuctionGoods.h"
#include "model/player/InventoryDataFactory.h"
#include "model/requests/Message.h"
#include "model/requests/TradeRequests.h"
#include "model/transport/BrindleTime.h"

namespace {
constexpr int pageSize = ConfigData::auctionPageSize;

struct Listing {
    int number = 0;  // in the book
    std::int64_t creationTimestamp = 0, endTimestamp = 0;
    std::string owner, other;  // who has bought or delivered it
    InventoryKey key;
    InventoryRecord record;
    int amount = 0, price = 0;
    int paid = 0;  // the deposit of a sale; all that an order holds

    bool IsLive() const { return other.empty() && endTimestamp > BrindleTime::Get().ticks; }
    void Fields(BSONFields& fields) {
        int keyNumber = InventoryKey::InventoryKeyToInt(key);
        fields("made", creationTimestamp)("ends", endTimestamp)("owner", owner)("other", other)("key", keyNumber);
        fields("amount", amount)("price", price)("paid", paid);
        key = InventoryKey::IntToInventoryKey(keyNumber);
    }
};

// All listings of one kind, in the order of their numbers. There may be a hundred thousand: they are read once, a new
// one doesn't move the others, and a deal writes only one of many documents. A list with a damaged document stays
// closed until the server restarts.
struct KnownListings {
    std::deque<Listing> lists[2];  // sales and orders
    bool areRead[2]{}, areOpen[2]{};
};
class Book {
public:
    Book(Server& server, bool areOrders)
        : areOrders(areOrders), all(server.Of<KnownListings>().lists[areOrders]), server(server) {
        bool& isOpen = server.Of<KnownListings>().areOpen[areOrders];
        if (!std::exchange(server.Of<KnownListings>().areRead[areOrders], true)) {
            Read();
            isOpen = true;
        }
        if (!isOpen) throw BSONError("this list of the auction house is damaged and stays closed");
    }
    static bool IsOpen(Server& server, bool areOrders) { return server.Of<KnownListings>().areOpen[areOrders]; }

    const bool areOrders;
    std::deque<Listing>& all;

    Listing& Find(const BSONObject& request) const {
        const auto found = std::ranges::find_if(all, [&](const Listing& each) {
            return each.creationTimestamp == request[NetStrings::Timestamp].int64Value() &&
                   InventoryKey::InventoryKeyToInt(each.key) == request[NetStrings::InventoryKey].int32Value();
        });
        if (found == all.end()) throw BSONError("the listing is gone");
        DocumentOf(found->number);  // throws if it can't be read, before anything changes hands
        return *found;
    }
    void Add(Listing listing) {
        listing.number = all.empty() ? 0 : all.back().number + 1;
        Keep(listing);
        all.push_back(std::move(listing));
    }
    void Keep(Listing& changed) {
        BSONObject entry;
        BSONFields fields = BSONFields::Writing(entry);
        changed.Fields(fields);
        if (changed.record) entry.Set("record", changed.record->GetAsBSON());
        KeptDocument& document = DocumentOf(changed.number);
        document.content.Set(std::to_string(changed.number), entry);
        document.isChanged = true;
    }
    void Remove(const Listing& listing) {
        KeptDocument& document = DocumentOf(listing.number);
        const std::string name = std::to_string(listing.number);
        BSONObject others;
        for (int i = 0; i < document.content.Count(); i++)
            if (document.content.Key(i) != name) others.Add(document.content.Key(i), document.content.At(i));
        document.content = others;
        document.isChanged = true;
        all.erase(std::ranges::lower_bound(all, listing.number, {}, &Listing::number));
    }

private:
    static constexpr int documents = 256;
    static std::string IdOf(int number) { return fmt::format("{:02X}", number % documents); }
    const char* Kind() const { return areOrders ? "orders" : "sales"; }
    KeptDocument& DocumentOf(int number) const { return server.Document(Kind(), IdOf(number)); }

    void Read() {
        MoveOver();
        std::vector<Listing> found;
        for (int id = 0; id < documents; id++) {
            const KeptDocument* document = server.FindDocument(Kind(), IdOf(id));
            for (int i = 0; document && i < document->content.Count(); i++)
                found.push_back(ReadOne(document->content.Key(i), BSONObject(document->content.At(i))));
        }
        std::ranges::sort(found, {}, &Listing::number);
        all.assign(found.begin(), found.end());  // copied in their order, which makes each search faster
    }
    Listing ReadOne(const std::string& name, const BSONObject& entry) const {
        Listing listing{.number = ParseInt32(name).value_or(0)};
        BSONFields fields = BSONFields::Reading(entry);
        listing.Fields(fields);
        // Also for familiars from older versions: those once hatched without their record, and couldn't eat.
        const bool isOpenOrder = areOrders && listing.other.empty();
        if (!isOpenOrder) listing.record = InventoryDataFactory::SpawnFor(listing.key);
        if (const BSONValue* record = entry.Find("record"); record && listing.record)
            listing.record->SetViaBSON(BSONObject(*record));
        return listing;
    }
    // Earlier versions kept everything in one document, which stays as it was. The new documents are saved in one step:
    // if the first one exists, so do the others.
    void MoveOver() {
        if (server.FindDocument(Kind(), IdOf(0))) return;
        const KeptDocument* earlier = server.FindDocument("auctions", Kind());
        if (!earlier) return;
        DocumentOf(0).isChanged = true;
        for (int i = 0; i < earlier->content.Count(); i++) {
            KeptDocument& document = DocumentOf(ParseInt32(earlier->content.Key(i)).value_or(0));
            document.content.Set(earlier->content.Key(i), earlier->content.At(i));
            document.isChanged = true;
        }
        server.Save();  // now: later it would hold up the first players
    }

    Server& server;
};

// --- What is told

Message Answer(const BSONObject& request) {
    return Message(request["ID"].stringValue()).Add(NetStrings::Success, true);
}

BSONObject Goods(const Listing& listing) {
    return CollectableData(listing.key.blockType, std::int16_t(listing.amount), listing.key.itemType, listing.record)
        .GetAsBSON();
}

void AddListings(Message& answer, const std::vector<const Listing*>& listings, bool areOrders) {
    std::vector<std::int64_t> times;
    std::vector<std::string> players;
    std::vector<std::int32_t> numbers;
    ByteArray records;
    for (const Listing* each : listings) {
        times.insert(times.end(), {each->creationTimestamp, each->endTimestamp});
        players.insert(players.end(), {each->owner, each->other});
        const ByteArray record =
            each->record ? SimpleBSON::Dump(each->record->GetAsBSON()).value_or(ByteArray()) : ByteArray();
        records.insert(records.end(), record.begin(), record.end());
        numbers.insert(numbers.end(), {each->amount, each->price});
        if (areOrders) numbers.push_back(each->paid);
        numbers.insert(numbers.end(), {int(record.size()), InventoryKey::InventoryKeyToInt(each->key)});
    }
    answer.Add(NetStrings::auctionHouseItemLongValues, times)
        .Add(NetStrings::auctionHouseItemStringValues, players)
        .Add(NetStrings::auctionHouseItemIntValues, numbers)
        .AddIf(!records.empty(), NetStrings::auctionHouseItemBinaryValues, records);
}

// --- Lists

struct Page {
    int first, end, pages;
};
// The page that the client asks for, or the last one if there are fewer by now.
Page PageOf(const BSONObject& request, std::size_t entries) {
    const int count = int(entries), pages = (count + pageSize - 1) / pageSize,
              page = std::clamp(request[NetStrings::IndexKey].int32Value(), 0, std::max(0, pages - 1));
    return {page * pageSize, std::min(count, (page + 1) * pageSize), pages};
}

std::int64_t RankOf(const Listing& listing, AuctionHouseSortingType sorting) {
    switch (sorting) {
        using enum AuctionHouseSortingType;
        case PriceAscending: return listing.price;
        case AmountAscending: return listing.amount;
        case AmountDescending: return -listing.amount;
        case TimeAscending: return listing.endTimestamp;
        case TimeDescending: return -listing.endTimestamp;
        default: return -listing.price;
    }
}

template <bool areOrders>
void AnswerOwn(Session& session, const BSONObject& request) {
    const Book book(session.server, areOrders);
    std::vector<const Listing*> own;
    for (const Listing& each : book.all)
        if (each.owner == session.account->id) own.push_back(&each);
    Message answer = Answer(request);
    answer.Add(NetStrings::auctionHouseCommissionValue, double(ConfigData::auctionCurrentCommission));
    AddListings(answer, own, areOrders);
    session.Send(answer);
}

template <bool areOrders>
void AnswerListings(Session& session, const BSONObject& request) {
    const Book book(session.server, areOrders);
    const InventoryKey key = InventoryKey::IntToInventoryKey(request[NetStrings::InventoryKey].int32Value());
    std::vector<const Listing*> found;
    for (const Listing& each : book.all)
        if (each.key == key && each.IsLive()) found.push_back(&each);
    const auto sorting = AuctionHouseSortingType(request[NetStrings::SortKey].int32Value());
    std::ranges::stable_sort(found, {}, [=](const Listing* each) { return RankOf(*each, sorting); });
    const Page page = PageOf(request, found.size());
    Message answer = Answer(request);
    AddListings(answer, {found.begin() + page.first, found.begin() + page.end}, areOrders);
    session.Send(answer.Add(NetStrings::IndexKey, page.pages));
}

// How many of each kind: items on sale, or orders.
std::vector<std::int32_t> CountsOf(const Book& book, const std::function<bool(InventoryKey)>& isWanted) {
    std::unordered_map<std::int32_t, int> counts;  // of all kinds: counting is faster than isWanted
    for (const Listing& each : book.all)
        if (each.IsLive()) counts[InventoryKey::InventoryKeyToInt(each.key)] += book.areOrders ? 1 : each.amount;
    std::vector<std::int32_t> pairs;
    for (const auto& [key, count] : std::map(counts.begin(), counts.end()))
        if (isWanted(InventoryKey::IntToInventoryKey(key))) pairs.insert(pairs.end(), {key, count});
    return pairs;
}

// The answer about a whole category looks like the one about a part of it.
template <bool areOrders, bool isWhole>
void AnswerCategory(Session& session, const BSONObject& request) {
    const auto wanted = request[NetStrings::auctionHouseItemIntValues].int32ListValue();
    if (wanted.size() != (isWhole ? 2 : 3)) throw BSONError("wrong number of values for a category");
    const AuctionGoods::Category category{InventoryMainCategoryType(wanted.front()),
                                          isWhole ? InventorySubCategoryType::All : InventorySubCategoryType(wanted[1]),
                                          ItemRollValuation(wanted.back())};
    const auto pairs = CountsOf(Book(session.server, areOrders), [&](InventoryKey key) { return category.Holds(key); });
    const Page page = PageOf(request, pairs.size() / 2);
    const std::vector<std::int32_t> shown(pairs.begin() + 2 * page.first, pairs.begin() + 2 * page.end);
    session.Send(Message(areOrders ? "AHGetOCgy" : "AHGetCgy")
                     .Add(NetStrings::Success, true)
                     .Add(NetStrings::auctionHouseItemIntValues, shown)
                     .Add(NetStrings::IndexKey, page.pages));
}

template <bool areOrders>
void AnswerNamed(Session& session, const BSONObject& request) {
    const auto values = request[NetStrings::auctionHouseItemIntValues].int32ListValue();
    const std::set<std::int32_t> wanted(values.begin() + std::min<std::ptrdiff_t>(2, std::ssize(values)), values.end());
    session.Send(Answer(request).Add(NetStrings::auctionHouseItemIntValues,
                                     CountsOf(Book(session.server, areOrders), [&](InventoryKey key) {
                                         return wanted.contains(InventoryKey::InventoryKeyToInt(key));
                                     })));
}

void AnswerPending(Session& session, const BSONObject&) {
    const auto count = [&](bool areOrders) {
        if (!Book::IsOpen(session.server, areOrders)) return 0;
        const Book book(session.server, areOrders);
        return int(std::ranges::count_if(
            book.all, [&](const Listing& each) { return each.owner == session.account->id && !each.IsLive(); }));
    };
    session.Send(Message("AHQPItems").Add(NetStrings::Amount, count(false)).Add(NetStrings::Amount2, count(true)));
}

// The owner may be looking at the list.
void TellOwner(Server& server, const Listing& done) {
    if (Session* owner = server.FindSession(done.owner)) AnswerPending(*owner, {});
}

// --- Prices

// If the file of prices is damaged, deals go on without it.
void NotePrice(Server& server, const Listing& listing) try {
    KeptDocument& prices = server.Document("auctions", "prices");
    const std::string name = std::to_string(InventoryKey::InventoryKeyToInt(listing.key));
    BSONArray kept;
    if (const BSONValue* before = prices.content.Find(name)) {
        const BSONArray old = before->arrayValue();
        for (int i = std::max(0, old.Count() - ConfigData::rememberedPrices + 1); i < old.Count(); i++)
            kept.Add(old[i]);
    }
    kept.Add(double(listing.price) / listing.amount);
    prices.content.Set(name, kept);
    prices.isChanged = true;
} catch (const std::exception&) {
    LogException("saving the last prices");
}

void AnswerPrices(Session& session, const BSONObject& request) {
    const int key = request[NetStrings::InventoryKey].int32Value();
    const bool areOrders = request.ContainsKey("BewF") && request["BewF"].boolValue();
    Message answer(request["ID"].stringValue());
    answer.Add(NetStrings::InventoryKey, key);
    if (const BSONValue* prices = session.server.Document("auctions", "prices").content.Find(std::to_string(key))) {
        const BSONArray list = prices->arrayValue();
        for (int i = 0; i < list.Count(); i++)
            answer.Add(NetStrings::auctionHouseItemDoubleValues + std::to_string(i), list[i]);
    }
    int amount = 0;
    double best = 0;
    for (const Listing& each : Book(session.server, areOrders).all) {
        if (!each.IsLive() || InventoryKey::InventoryKeyToInt(each.key) != key) continue;
        const double price = double(each.price) / each.amount;
        best = amount == 0 ? price : areOrders ? std::max(best, price) : std::min(best, price);
        amount += areOrders ? 1 : each.amount;
    }
    session.Send(answer.Add(NetStrings::Amount, amount).Add(NetStrings::RediDoreAmount, best));
}

// --- Deals

struct Offer {
    InventoryKey key;
    int amount, price;
    std::int64_t minutes;

    Offer(const Session& session, const BSONObject& request)
        : key(InventoryKey::IntToInventoryKey(request[NetStrings::InventoryKey].int32Value())),
          amount(request[NetStrings::Amount].int32Value()),
          price(request[NetStrings::RediDoreAmount].int32Value()),
          minutes(request[NetStrings::TimeInMinutes].int32Value()) {
        session.TileIn(request);
        if (session.room->IsRun() || !AuctionGoods::Contains(key) || amount < 1 ||
            amount > ConfigData::GetMaxItemsPerSlot(key) || price < 1 || minutes < 1 ||
            minutes > ConfigData::auctionMaxMinutes)
            throw BSONError("the item can't be offered on these terms");
    }
    Listing Made(const Server& server, const std::string& owner) const {
        const std::int64_t now = BrindleTime::Get().ticks;
        const double seconds = server.AuctionSeconds() > 0 ? server.AuctionSeconds() : double(minutes) * 60;
        return {.creationTimestamp = now,
                .endTimestamp = now + std::int64_t(seconds * double(TimeSpan::ticksPerSecond)),
                .owner = owner,
                .key = key,
                .amount = amount,
                .price = price};
    }
};

bool HasFreeSlot(const Book& book, const PlayerData& player) {
    const int videos = book.areOrders ? player.vaeOrderAdSlotsUnlocked : player.vaeAdSlotsUnlocked;
    return std::ranges::count(book.all, player.playerId, &Listing::owner) < AuctionGoods::SlotsOf(player) + videos;
}

void SendCoins(Session& session, const char* id, int amount) {
    if (amount > 0) session.Send(Message(id).Add(NetStrings::Amount, amount));
}
void TakeCoins(Session& session, int amount) {
    session.account->record.bc -= amount;
    session.account->isChanged = true;
    SendCoins(session, "RBC", amount);
}
void GiveCoins(Session& session, int amount) {
    session.account->record.AddRediDores(amount);
    session.account->isChanged = true;
    SendCoins(session, "GBC", amount);
}

// The client removes the goods on "RIi" and the deposit on "RBC".
void AnswerSell(Session& session, const BSONObject& request) {
    const Offer offer(session, request);
    Account& account = *session.account;
    Book book(session.server, false);
    const int deposit =
        ConfigData::GetDefaultAuctionDepositForPrice(offer.price, account.record.GetCurrentDepositDiscountPercentage());
    if (!MayPartWith(session, offer.key, offer.amount) || account.record.bc < deposit ||
        offer.price < ConfigData::GetMinimumAuctionPrice() || !HasFreeSlot(book, account.record))
        return session.Refuse(request, "REFUSED_NOW");
    Listing listing = offer.Made(session.server, account.id);
    listing.record = account.record.GetInventoryData(offer.key);
    listing.paid = deposit;
    book.Add(listing);
    account.Remove(offer.key, offer.amount);
    session.Send(Message("RIi").Add(NetStrings::removeItem, Goods(listing)));
    TakeCoins(session, deposit);
    session.Send(Answer(request)
                     .Add(NetStrings::TimeInMinutes, std::int32_t(offer.minutes))
                     .Add(NetStrings::auctionHouseAdSlotCount, account.record.vaeAdSlotsUnlocked));
}

// The client adds the goods itself, and removes the price on "RBC". A purchase ends the listing.
void AnswerBuy(Session& session, const BSONObject& request) {
    Account& account = *session.account;
    Book book(session.server, false);
    Listing& listing = book.Find(request);
    if (!listing.IsLive() || listing.owner == account.id || account.record.bc < listing.price ||
        account.record.CanPlayerPick(listing.key, listing.amount) != PickUpResult::All)
        return session.Refuse(request, "REFUSED_GONE");
    account.Add(listing.key, listing.amount, listing.record);
    TakeCoins(session, listing.price);
    CountDeed(session, {ExtraArgsType::VAEBuy, listing.amount});
    listing.other = account.id;
    listing.endTimestamp = BrindleTime::Get().ticks - 1;
    NotePrice(session.server, listing);
    session.Send(Answer(request)
                     .Add(NetStrings::CollectableData, Goods(listing))
                     .Add(NetStrings::Timestamp, listing.creationTimestamp));
    book.Keep(listing);
    TellOwner(session.server, listing);
}

// The client removes the whole price, with the commission, on "RBC".
void AnswerOrder(Session& session, const BSONObject& request) {
    const Offer offer(session, request);
    Account& account = *session.account;
    Book book(session.server, true);
    const std::int64_t total =
        std::int64_t(offer.price) + ConfigData::GetCurrentAuctionCommissionForPriceWithDiscount(
                                        offer.price, account.record.GetCurrentCommissionDiscountPercentage());
    if (account.record.bc < total || total < ConfigData::GetMinimumAuctionPrice() || !HasFreeSlot(book, account.record))
        return session.Refuse(request, "REFUSED_NOW");
    Listing listing = offer.Made(session.server, account.id);
    listing.paid = int(total);
    book.Add(listing);
    TakeCoins(session, listing.paid);
    session.Send(Answer(request)
                     .Add(NetStrings::TimeInMinutes, std::int32_t(offer.minutes))
                     .Add(NetStrings::auctionHouseAdSlotCount, account.record.vaeOrderAdSlotsUnlocked));
}

// The client removes the goods itself, and adds the price on "GBC".
void AnswerFulfil(Session& session, const BSONObject& request) {
    Account& account = *session.account;
    Book book(session.server, true);
    Listing& order = book.Find(request);
    const InventoryRecord record = account.record.GetInventoryData(order.key);
    if (!order.IsLive() || order.owner == account.id || !MayPartWith(session, order.key, order.amount) ||
        !ConfigData::CanItemInventoryBaseFulfillVAEOrder(record.get()))
        return session.Refuse(request, "REFUSED_GONE");
    account.Remove(order.key, order.amount);
    GiveCoins(session, order.price);
    CountDeed(session, {ExtraArgsType::VAEFulfillOrder});
    order.other = account.id;
    order.record = record;
    order.endTimestamp = BrindleTime::Get().ticks - 1;
    session.Send(Answer(request)
                     .Add(NetStrings::CollectableData, Goods(order))
                     .Add(NetStrings::Timestamp, order.creationTimestamp));
    book.Keep(order);
    TellOwner(session.server, order);
}

Listing* Own(Session& session, Book& book, const BSONObject& request, bool isDone) {
    Listing& listing = book.Find(request);
    return listing.owner == session.account->id && listing.other.empty() != isDone ? &listing : nullptr;
}

int PercentageFor(const PlayerData& seller) {
    return int(
        std::lround((ConfigData::auctionCurrentCommission - seller.GetCurrentCommissionDiscountPercentage()) * 100));
}
int CommissionOn(const Listing& sold, const PlayerData& seller) {
    return ConfigData::GetAuctionCommission(sold.price, float(PercentageFor(seller)) / 100);
}

// The client only shows the goods; it adds the money on "GBC".
void AnswerClaimFunds(Session& session, const BSONObject& request) {
    Book book(session.server, false);
    const Listing* sold = Own(session, book, request, true);
    if (!sold) return session.Refuse(request, "REFUSED_NOW");
    const PlayerData& player = session.account->record;
    const bool hasPerk = player.GetCurrentDepositDiscountPercentage() > 0;
    session.Send(Answer(request)
                     .Add(NetStrings::CollectableData, Goods(*sold))
                     .Add(NetStrings::auctionHouseItemIntValues,
                          std::vector<std::int32_t>{sold->price, sold->paid, PercentageFor(player),
                                                    hasPerk + 2 * player.IsPlayerCurrentlyVIP()}));
    GiveCoins(session, sold->price + sold->paid - CommissionOn(*sold, player));
    CountDeed(session, {ExtraArgsType::VAESell, sold->amount});
    book.Remove(*sold);
}

// The client adds the goods itself: those delivered for an order, or those that nobody bought.
template <bool areOrders>
void AnswerTakeGoods(Session& session, const BSONObject& request) {
    Book book(session.server, areOrders);
    const Listing* listing = Own(session, book, request, areOrders);
    Account& account = *session.account;
    if (!listing || account.record.CanPlayerPick(listing->key, listing->amount) != PickUpResult::All)
        return session.Refuse(request, "REFUSED_NOW");
    account.Add(listing->key, listing->amount, listing->record);
    session.Send(Answer(request).Add(NetStrings::CollectableData, Goods(*listing)));
    book.Remove(*listing);
}

// The client adds the coins itself.
void AnswerRefund(Session& session, const BSONObject& request) {
    Book book(session.server, true);
    const Listing* order = Own(session, book, request, false);
    if (!order) return session.Refuse(request, "ERROR_ORDER_ALREADY_FULFILLED");
    session.account->record.AddRediDores(order->paid);
    session.account->isChanged = true;
    session.Send(Answer(request).Add(NetStrings::RediDoreAmount, order->paid));
    book.Remove(*order);
}

// What nobody collects goes to its owner after the time shown in their list. One listing at a time, as the owner's
// record may have to be read. If there is no room, or the record can't be read, it waits for that time again.
void BringHome(Server& server, double) {
    const std::int64_t now = BrindleTime::Get().ticks,
                       oldest = now - ConfigData::auctionDaysToCollect * TimeSpan::ticksPerDay;
    for (const bool areOrders : {false, true}) {
        if (!Book::IsOpen(server, areOrders)) continue;
        Book book(server, areOrders);
        const auto old =
            std::ranges::find_if(book.all, [=](const Listing& each) { return each.endTimestamp < oldest; });
        if (old == book.all.end()) continue;
        old->endTimestamp = now;
        book.Keep(*old);
        const bool holdsGoods = old->other.empty() != areOrders;
        if (const auto owner = server.FindAccount(old->owner)) {
            if (holdsGoods && owner->record.CanPlayerPick(old->key, old->amount) != PickUpResult::All) return;
            const int coins = holdsGoods  ? 0
                              : areOrders ? old->paid
                                          : old->price + old->paid - CommissionOn(*old, owner->record);
            if (holdsGoods) owner->Add(old->key, old->amount, old->record);
            owner->record.AddRediDores(coins);
            owner->isChanged = true;
            if (Session* session = server.FindSession(old->owner)) {
                session->SendInventory();
                SendCoins(*session, "GBC", coins);
            }
        }
        return book.Remove(*old);
    }
}

// The player has watched a video for it.
void AnswerSlot(Session& session, const BSONObject& request) {
    const bool isForOrders = request.ContainsKey("BewF") && request["BewF"].boolValue();
    PlayerData& player = session.account->record;
    int& slots = isForOrders ? player.vaeOrderAdSlotsUnlocked : player.vaeAdSlotsUnlocked;
    slots = 1;
    session.account->isChanged = true;
    session.Send(Message("AdVAE").Add("BewF", isForOrders).Add(NetStrings::auctionHouseAdSlotCount, slots));
}

const RequestTable ENTRY{{"AHGetPItems", AnswerOwn<false>},
                         {"AHGetPOrders", AnswerOwn<true>},
                         {"AHGetItems", AnswerListings<false>},
                         {"AHGetOI", AnswerListings<true>},
                         {"AHGetMCgy", AnswerCategory<false, true>},
                         {"AHGetOMCgy", AnswerCategory<true, true>},
                         {"AHGetCgy", AnswerCategory<false, false>},
                         {"AHGetOCgy", AnswerCategory<true, false>},
                         {"AHGetCCgy", AnswerNamed<false>},
                         {"AHGetOCCgy", AnswerNamed<true>},
                         {"AHQPItems", AnswerPending},
                         {"AHh", AnswerPrices},
                         {"AHhE", AnswerPrices},
                         {"AHSellMsg", AnswerSell},
                         {"AHBuyMsg", AnswerBuy},
                         {"AHCOMsg", AnswerOrder},
                         {"AHFOMsg", AnswerFulfil},
                         {"AHCFMsg", AnswerClaimFunds},
                         {"AHCEMsg", AnswerTakeGoods<false>},
                         {"AHCancelMsg", AnswerTakeGoods<false>},
                         {"AHClOMsg", AnswerTakeGoods<true>},
                         {"AHCEOMsg", AnswerRefund},
                         {"AHCancelOMsg", AnswerRefund},
                         {"AdVAE", AnswerSlot}};
const ServerClock ENTRY{BringHome};
const ServerStart ENTRY{[](Server& server) {
    AuctionGoods::Contains({});  // finds out what can be sold
    for (const bool areOrders : {false, true}) try {
            const Book book(server, areOrders);
        } catch (const std::exception&) {
            LogException("reading a list of the auction house, which stays closed");
        }
}};
}  // namespace
