// Trades between two players in the same world. Nothing changes hands before both have confirmed the same deal.
#include "localserver/Happenings.h"
#include "localserver/Portrait.h"
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "localserver/answers/Catches.h"
#include "localserver/answers/Containers.h"
#include "localserver/answers/Lumps.h"
#include "model/config/Limits.h"
#include "model/config/rules/Inventory.h"
#include "model/items/Locks.h"
#include "model/items/Machines.h"
#include "model/player/InventoryDataFactory.h"
#include "model/requests/Message.h"
#include "model/requests/TradeNews.h"
#include "model/world/WorldTrade.h"

namespace {
using Side = TradeStatus::Side;

using Goods = std::unordered_map<InventoryKey, int>;

struct Deal {
    Server* server;
    Side starter, partner;
    bool isWorldTrade = false;
    bool isOpen = false;   // until then the starter waits for an answer
    Goods inWorld{};       // in the world that is sold, when the trade began
    bool isDugUp = false;  // since then, by the seller

    Side* SideOf(const std::string& id) { return starter.id == id ? &starter : partner.id == id ? &partner : nullptr; }
    Side& Other(const Side& side) { return &side == &starter ? partner : starter; }
    Session& SessionOf(const Side& side) const { return *server->FindSession(side.id); }
    const PlayerData& RecordOf(const Side& side) const { return SessionOf(side).account->record; }
};
// All current deals. Both sides of each are in the same world.
struct Deals {
    std::vector<Deal> all;

    Deal* OpenDealOf(const std::string& id) {
        const auto found = std::ranges::find_if(all, [&](Deal& deal) { return deal.isOpen && deal.SideOf(id); });
        return found == all.end() ? nullptr : &*found;
    }
    Deal* RequestOf(const std::string& starter, const std::string& partner) {
        const auto found = std::ranges::find_if(all, [&](const Deal& deal) {
            return !deal.isOpen && deal.starter.id == starter && deal.partner.id == partner;
        });
        return found == all.end() ? nullptr : &*found;
    }
};

// The other client sees by itself that this player has gone.
void Leave(Session& session) {
    std::erase_if(session.server.Of<Deals>().all, [&](Deal& deal) { return deal.SideOf(session.account->id); });
}
void NoteDigging(Session& session, Vector2i, BlockType) {
    Deal* deal = session.server.Of<Deals>().OpenDealOf(session.account->id);
    if (deal && deal->isWorldTrade && deal->starter.id == session.account->id) deal->isDugUp = true;
}
const Happenings ENTRY{.left = Leave, .broke = NoteDigging};

// --- What is told

Message Trade(const char* command) { return Message("Trade").Add(NetStrings::TradeCommand, command); }
void Tell(const Deal& deal, const Side& side, const Message& message) { deal.SessionOf(side).Send(message); }
void TellCancel(Session& to, const std::string& who) {
    to.Send(Trade(NetStrings::CancelTrade).Add(NetStrings::TradePartner, who));
}

Message Status(const char* command, const Deal& deal) {
    return Message(TradeStatus{command, deal.starter, deal.partner, deal.isWorldTrade});
}
void TellBoth(const Deal& deal, const Message& message) {
    Tell(deal, deal.starter, message);
    Tell(deal, deal.partner, message);
}

// --- Whether it can be

// The item must be as it was offered: another one of its kind may be worn out.
bool HoldsRecord(const PlayerData& player, const TradeStack& stack) {
    const InventoryRecord record = player.GetInventoryData(stack.key);
    return record && stack.record ? *record == *stack.record : record == stack.record;
}
bool Holds(const PlayerData& player, const Side& side) {
    const auto& [stacks, coins] = side.offer;
    return coins >= 0 && coins <= player.bc && std::ranges::all_of(stacks, [&](const TradeStack& stack) {
               return player.CanTransfer(stack.key, stack.amount) && HoldsRecord(player, stack) &&
                      !ConfigData::IsBlockUntradeable(stack.key.blockType);
           });
}
// Sellers who keep something in the world could take the rest, too. Beginners' worlds and those of clans can't be sold.
bool MaySellWorld(const Session& session) {
    const PlayerData& owner = session.account->record;
    const World& world = session.room->world;
    const auto& lock = world.lockWorldDataHelper;
    return lock && lock->playerWhoOwnsLockId == owner.playerId && lock->blockType != BlockType::LockWorldNoob &&
           lock->blockType != BlockType::LockClan && !ReasonAgainstWorldTrade(world, owner);
}

// What containers and machines hold goes with the world.
Goods GoodsIn(const World& world) {
    Goods goods;
    world.ForEachWorldItem([&goods](Vector2i, const WorldItem& item) {
        for (const ItemSlot& slot : ContentsOf(item)) goods[slot.key] += slot.amount;
        if (const auto* machine = As<MachineData>(item); machine && machine->GetIsSomethingIn())
            goods[InventoryKey(machine->itemInWork)] += std::max(1, machine->itemCount);
    });
    return goods;
}
// Whether the seller has taken nothing out. Visitors may have given something in the meantime.
bool IsStillWhole(const Deal& deal) {
    const Goods now = GoodsIn(deal.SessionOf(deal.starter).room->world);
    return !deal.isDugUp && std::ranges::all_of(deal.inWorld, [&now](const auto& before) {
        const auto left = now.find(before.first);
        return left != now.end() && left->second >= before.second;
    });
}

struct Lack {              // what a player has no room for
    bool hasSpace = true;  // in inventory and purse
    std::vector<std::int32_t> tooMany;
};
Lack RoomFor(const PlayerData& player, const TradeOffer& gives, const TradeOffer& gets) {
    const auto leftOf = [&](InventoryKey key) {
        int left = player.GetCount(key);
        for (const TradeStack& stack : gives.stacks)
            if (stack.key == key) left -= stack.amount;
        return left;
    };
    Lack result;
    int slots = std::max(0, player.GetCurrentFreeSlotsCount());
    for (const TradeStack& stack : gives.stacks) slots += leftOf(stack.key) == 0;
    for (const TradeStack& stack : gets.stacks) {
        const int left = leftOf(stack.key);
        slots -= left == 0;
        if (left + stack.amount > ConfigData::GetMaxItemsPerSlot(stack.key))
            result.tooMany.push_back(InventoryKey::InventoryKeyToInt(stack.key));
    }
    const std::int64_t coins = std::int64_t(player.bc) - gives.coins + gets.coins;
    result.hasSpace = slots >= 0 && coins <= PlayerData::mostCurrency;
    return result;
}

// Nothing when both have room.
std::optional<Message> ReasonAgainst(const Deal& deal) {
    const Lack starter = RoomFor(deal.RecordOf(deal.starter), deal.starter.offer, deal.partner.offer),
               partner = RoomFor(deal.RecordOf(deal.partner), deal.partner.offer, deal.starter.offer);
    using enum TradeObstacle::Reason;  // of the starter; then the partner, then both
    const auto who = [](bool isStarterFine, bool isPartnerFine) { return isPartnerFine ? 0 : isStarterFine ? 1 : 2; };
    int reason = None;
    if (!starter.hasSpace || !partner.hasSpace)
        reason = StarterHasNotEnoughSpace + who(starter.hasSpace, partner.hasSpace);
    else if (!starter.tooMany.empty() || !partner.tooMany.empty())
        reason = StarterWouldHaveTooMuch + who(starter.tooMany.empty(), partner.tooMany.empty());
    if (reason == None) return std::nullopt;
    return Message(TradeObstacle{TradeObstacle::Reason(reason), deal.starter.id, deal.partner.id, starter.tooMany,
                                 partner.tooMany});
}

// --- The exchange: in one step, which is saved as one

struct Taken {
    InventoryKey key;
    int amount;
    InventoryRecord record;
};
std::vector<Taken> TakeFrom(Account& account, const TradeOffer& offer) {
    std::vector<Taken> taken;
    for (const TradeStack& stack : offer.stacks) {
        taken.push_back({stack.key, stack.amount, account.record.GetInventoryData(stack.key)});
        account.Remove(stack.key, stack.amount);
    }
    account.record.bc -= offer.coins;
    account.isChanged = true;
    return taken;
}
void GiveTo(Account& account, const std::vector<Taken>& goods, int coins) {
    for (const Taken& each : goods) account.Add(each.key, each.amount, each.record);
    account.record.AddRediDores(coins);
}

void HandOverWorld(Room& room, const Account& newOwner) {
    ILockWorld& lock = *room.world.lockWorldDataHelper;
    lock.playerWhoOwnsLockId = newOwner.id;
    lock.playerWhoOwnsLockName = Portrait::NameOf(newOwner);
    if (const auto p = room.world.GetWorldItemDataMapPoint(lock.itemId)) room.TellItem(*p);
}

void Complete(const Deal& deal) {
    Room& room = *deal.SessionOf(deal.starter).room;
    Account &starter = *deal.SessionOf(deal.starter).account, &partner = *deal.SessionOf(deal.partner).account;
    const Message completed = Status(NetStrings::CompletedTrade, deal);
    const auto fromStarter = TakeFrom(starter, deal.starter.offer), fromPartner = TakeFrom(partner, deal.partner.offer);
    GiveTo(starter, fromPartner, deal.partner.offer.coins);
    GiveTo(partner, fromStarter, deal.starter.offer.coins);
    if (deal.isWorldTrade) HandOverWorld(room, partner);
    TellBoth(deal, completed);
    // Each list is named after the player who gets the things.
    const auto goodsOf = [](const Side& side) { return InventoryKey::GetInventoryKeysAsIntList(side.offer.Slots()); };
    room.SendToAll(Message("TVC")
                       .Add("starterId", deal.starter.id)
                       .Add("partnerId", deal.partner.id)
                       .Add("starterItems", goodsOf(deal.partner))
                       .Add("partnerItems", goodsOf(deal.starter)));
}

// --- The steps

template <bool isWorldTrade>
void Ask(Session& session, const BSONObject& request) {
    const std::string own = session.account->id, other = request[NetStrings::TradePartner].stringValue();
    const Session* asked = session.server.FindSession(other);
    Deals& deals = session.server.Of<Deals>();
    // A player who is waiting for an answer doesn't see what others ask.
    const bool isWaiting = std::ranges::any_of(deals.all, [&](const Deal& deal) {
        return !deal.isOpen && deal.starter.id == other && deal.partner.id != own;
    });
    const bool isPossible =
        asked && asked != &session && asked->room == session.room && asked->isInside && asked->IsAwake() &&
        !IsFishing(session) && !IsFishing(*asked) && !isWaiting && !deals.OpenDealOf(own) && !deals.OpenDealOf(other) &&
        (!isWorldTrade || (MaySellWorld(session) && IsOldEnoughForWorldTrade(asked->account->record))) &&
        session.account->wishes.Use();
    if (isPossible) {
        std::erase_if(deals.all, [&](const Deal& deal) { return !deal.isOpen && deal.starter.id == own; });
        deals.all.push_back({&session.server, {.id = own}, {.id = other}, isWorldTrade});
        Tell(deals.all.back(), deals.all.back().partner,
             Trade(isWorldTrade ? NetStrings::AskWorldTrade : NetStrings::AskTrade).Add(NetStrings::TradePartner, own));
    }
    session.Send(Trade(NetStrings::TradeRequestReply)
                     .Add(NetStrings::TradePartner, other)
                     .Add(NetStrings::TradeRequestReplyValue, isPossible));
}

void Accept(Session& session, const BSONObject& request) {
    const std::string own = session.account->id, other = request[NetStrings::TradePartner].stringValue();
    Deals& deals = session.server.Of<Deals>();
    if (Deal* open = deals.OpenDealOf(own); open && open->SideOf(other)) return;  // both had asked, and both accept
    Deal* asked = deals.RequestOf(other, own);
    if (!asked) return TellCancel(session, other);
    Deal deal = *asked;
    deal.isOpen = true;
    if (deal.isWorldTrade) deal.inWorld = GoodsIn(session.room->world);
    std::erase_if(deals.all, [&](Deal& each) {
        return !each.isOpen && (each.starter.id == own || each.starter.id == other || each.partner.id == own ||
                                each.partner.id == other);
    });
    deals.all.push_back(deal);
    TellBoth(deal, Trade(NetStrings::StartTrade)
                       .Add("U", deal.starter.id)
                       .Add(NetStrings::TradePartner, deal.partner.id)
                       .Add(NetStrings::isWorldTrade, deal.isWorldTrade));
}

void Cancel(Session& session, const BSONObject& request) {
    const std::string own = session.account->id;
    const BSONValue* named = request.Find(NetStrings::TradePartner);
    const std::string other = named ? named->stringValue() : "";
    auto& deals = session.server.Of<Deals>().all;
    const auto ended = std::erase_if(deals, [&](Deal& deal) { return deal.SideOf(own) && deal.SideOf(other); });
    if (ended > 0) TellCancel(*session.server.FindSession(other), own);  // or both would answer each other forever
}

// These steps need an open deal.
void Offer(Deal& deal, Side& side, const PlayerData& player, const BSONObject& request) {
    const auto keys = request[NetStrings::MyTradeItems].int32ListValue(),
               amounts = request[NetStrings::Amount].int32ListValue();
    Side offered{.id = side.id, .offer = {.coins = request[NetStrings::MyTradeBC].int32Value()}};
    auto& stacks = offered.offer.stacks;
    for (std::size_t i = 0; i < std::min(keys.size(), amounts.size()) && i < TradeOffer::mostStacks; i++) {
        if (keys[i] == 0) continue;
        const InventoryKey key = InventoryKey::IntToInventoryKey(keys[i]);
        const InventoryRecord record = player.GetInventoryData(key);
        stacks.push_back(
            {key, amounts[i], record ? InventoryDataFactory::SpawnFromBSON(record->GetAsBSON()) : nullptr});
    }
    for (const TradeStack& stack : stacks)
        if (std::ranges::count(stacks, stack.key, &TradeStack::key) > 1) throw BSONError("an item is offered twice");
    if (!Holds(player, offered)) throw BSONError("the player can't offer that");
    const auto isFree = [&](const TradeStack& each) {
        return MayPartWith(deal.SessionOf(side), each.key, each.amount);
    };
    if (!std::ranges::all_of(stacks, isFree)) return;  // the clients see that they don't agree
    side = offered;
    deal.Other(side).state = TraderState::TradeStarted;  // a change unlocks both sides
    Tell(deal, deal.Other(side), Status(NetStrings::TradeStatusUpdate, deal));
}

void Lock(Deal& deal, Side& side, const PlayerData&, const BSONObject&) {
    side.state = TraderState::ItemsLocked;
    Side& other = deal.Other(side);
    Tell(deal, other, Status(NetStrings::TradeStatusUpdate, deal));
    if (other.state == TraderState::TradeStarted) return;
    const std::optional<Message> reason = ReasonAgainst(deal);
    if (reason) side.state = other.state = TraderState::TradeStarted;
    TellBoth(deal, reason ? *reason : Status(NetStrings::TradeItemsAccepted, deal));
}

void Commit(Deal& deal, Side& side, const PlayerData&, const BSONObject&) {
    Side& other = deal.Other(side);
    if (side.state == TraderState::TradeStarted || other.state == TraderState::TradeStarted)
        throw BSONError("the players haven't agreed yet");
    side.state = TraderState::Confirmed;
    Tell(deal, other, Trade(NetStrings::TradeHasFinalizedItems));
    if (other.state != TraderState::Confirmed) return;
    const Deal agreed = deal;
    std::erase_if(deal.server->Of<Deals>().all,
                  [&](Deal& each) { return each.isOpen && each.SideOf(agreed.starter.id); });
    // Things may have left an inventory since they were offered.
    const bool isStillThere =
        Holds(agreed.RecordOf(agreed.starter), agreed.starter) &&
        Holds(agreed.RecordOf(agreed.partner), agreed.partner) && !ReasonAgainst(agreed) &&
        (!agreed.isWorldTrade || (MaySellWorld(agreed.SessionOf(agreed.starter)) && IsStillWhole(agreed)));
    if (isStillThere) return Complete(agreed);
    TellCancel(agreed.SessionOf(agreed.starter), agreed.partner.id);
    TellCancel(agreed.SessionOf(agreed.partner), agreed.starter.id);
}

void AnswerTrade(Session& session, const BSONObject& request) {
    struct Step {
        const char* command;
        void (*ask)(Session&, const BSONObject&);
        void (*trade)(Deal&, Side&, const PlayerData&, const BSONObject&);
    };
    static constexpr Step steps[] = {
        {NetStrings::AskTrade, Ask<false>, nullptr},       {NetStrings::AskWorldTrade, Ask<true>, nullptr},
        {NetStrings::AcceptTradeRequest, Accept, nullptr}, {NetStrings::CancelTrade, Cancel, nullptr},
        {NetStrings::UpdateTradeItems, nullptr, Offer},    {NetStrings::LockTradeItems, nullptr, Lock},
        {NetStrings::CommitTrade, nullptr, Commit}};
    if (!session.isInside) return;
    const std::string command = request[NetStrings::TradeCommand].stringValue();
    const auto step = std::ranges::find(steps, command, &Step::command);
    if (step == std::end(steps)) throw BSONError("unknown step of a trade");
    if (step->ask) return step->ask(session, request);
    const std::string& id = session.account->id;
    if (Deal* deal = session.server.Of<Deals>().OpenDealOf(id))
        step->trade(*deal, *deal->SideOf(id), session.account->record, request);
}

const RequestTable ENTRY{{"Trade", AnswerTrade}};
}  // namespace
