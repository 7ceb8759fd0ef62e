#include "tests/server/Fairness.h"

#include <gtest/gtest.h>

#include "base/Text.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/rules/Inventory.h"
#include "model/items/Locks.h"
#include "model/requests/NetStrings.h"
#include "model/world/CollectableData.h"
#include "model/world/PositionConversions.h"
#include "tests/server/Changes.h"
#include "tests/server/Imagine.h"
#include "tests/support/Describe.h"

namespace {
// These requests take what the player has, even if that is less than they ask for.
constexpr std::string_view takeWhatThereIs[] = {"ClanGemDonate", "MpMG",
                                                "CharC"};  // a donation, a lost stake, the other suit
// These give items even if the inventory is full: necessary ones, and those of the daily wheel. Nobody can return to a
// run for items that didn't fit.
constexpr std::string_view heedNoRoom[] = {"TState", "CharC", "CreateClan", "RDB", "GMExit", "DNE", "JRF"};

// Requests that change something in the world. They need a player nearby who may build there, while nobody else has the
// item open. Visitors may donate, take gifts, sit down and play; pets walk about; boards can be read from afar.
constexpr std::string_view forBuildersNearby =
    " SB SS WIU ASI ADI AGI ADM SetTakeAmount AMI SetMinR Recall CraftFAMFood CollectFAMFood BuySkipCraftTime "
    "StartEvolveFamiliar ColorOCraft ColorOCollect PortalPassChange UpdateDip WiC WirU GModifier ChangeWorldMusic "
    "PullSwordInStone ";
constexpr std::string_view forAllNearby = " WiT Di GGBI AddDon MeBA RpUo DBC ",
                           forBuildersAnywhere =
                               " SEBbR aipF aiPP aIPtr aIpc aIPSA UDc ResetPvpScoreBoard "
                               "ResetFactionPvpScoreBoard RemoveScoreBoardScore ResetScoreBoard ";
constexpr std::string_view forOneAtATime =
    " WIU ASI ADI AGI ADM SetTakeAmount GGBI TakeDon AMI CraftFAMFood CollectFAMFood BuySkipCraftTime "
    "StartEvolveFamiliar CollectFamiliarFromEvolverator ColorOCraft ColorOCollect ";

// Its answer names the item that somebody has bought, not one that the player gets.
constexpr std::string_view paysForThings = "AHCFMsg";

// Counts the checks for each request, as they take too long to repeat every time.
struct Habit {
    int deals = 0, refusals = 0, gains = 0;  // how often they were checked
    int changes = 0, hesitations = 0;        // requests that did and didn't change the world
};
std::map<std::string, Habit> habits;

std::int64_t In(const std::map<std::string, std::int64_t>& purse, const std::string& name) {
    const auto found = purse.find(name);
    return found == purse.end() ? 0 : found->second;
}
BSONObject WorldOf(const Session& session) {
    const Kept* room = session.room;
    return room ? SimpleBSON::Load(*SimpleBSON::Dump(room->Written())) : BSONObject();
}
}  // namespace

Fairness::Purse Fairness::PurseOf(const PlayerData& player) {
    Purse purse{{"gems", player.gems}, {"coins", player.bc}, {"XP", player.xpAmount}};
    for (const Inventory::Slot& slot : player.inventory.Slots())
        purse[std::to_string(InventoryKey::InventoryKeyToInt(slot.key))] = slot.amount;
    return purse;
}
void Fairness::Set(PlayerData& player, const std::string& name, std::int64_t amount) {
    if (name == "gems") {
        player.gems = std::int32_t(amount);
    } else if (name == "coins") {
        player.bc = std::int32_t(amount);
    } else {
        const InventoryKey key = InventoryKey::IntToInventoryKey(std::stoi(name));
        player.inventory.Set(key, std::int16_t(amount));
        if (amount == 0) player.inventory.Remove(key);
    }
}

Fairness::Fairness(Server* server, const std::string& playerId, const BSONObject& request) : request(request) {
    session = server && !playerId.empty() ? server->FindSession(playerId) : nullptr;
    if (!session || session->account->record.IsStaff()) return;  // staff may give themselves anything
    account = session->account;
    before = PurseOf(account->record);
    if (!IsUrgent(request["ID"].stringValue())) CheckDeal();
    CheckRights();
}

void Fairness::Answer() const { ::Answer(*session, request); }

void Fairness::CheckDeal() const {
    const std::string id = request["ID"].stringValue();
    Habit& habit = habits[id];
    if (std::ranges::count(takeWhatThereIs, id) > 0 || habit.deals == 2 || habit.refusals == 4) return;
    const PlayerData& player = account->record;
    const std::string booked = Imagine([&] {
        Answer();
        const Purse after = PurseOf(player);
        Purse all = after;
        all.insert(before.begin(), before.end());
        std::string names;
        for (const auto& [name, amount] : all)
            if (const std::int64_t more = In(after, name) - In(before, name); more != 0)
                names += fmt::format("{} {}\n", name, more);
        return names;
    });
    (booked.empty() ? habit.refusals : habit.deals)++;
    std::istringstream lines(booked);
    Purse things;
    std::string name;
    for (std::int64_t more = 0; lines >> name >> more;) {
        if (more < 0) CheckPrice(name, -more);
        if (more > 0 && std::isdigit(name[0])) things[name] = more;
    }
    if (!things.empty() && std::ranges::count(heedNoRoom, id) == 0) CheckFullBag(things);
}

void Fairness::CheckPrice(const std::string& name, std::int64_t price) const {
    PlayerData& player = account->record;
    for (const std::int64_t held : {price - 1, price})
        EXPECT_EQ(Imagine([&] {
                      Set(player, name, held);
                      const Purse then = PurseOf(player);
                      Answer();
                      const bool isPaid = In(PurseOf(player), name) < held, isUnchanged = PurseOf(player) == then;
                      return std::string(held < price && !isUnchanged ? "one less is enough"
                                         : held == price && !isPaid   ? "exactly as much isn't enough"
                                                                      : "");
                  }),
                  "")
            << price << " of " << name << " for " << Describe(request);
}

void Fairness::CheckFullBag(const Purse& things) const {
    PlayerData& player = account->record;
    const auto most = [](const std::string& name) {
        return ConfigData::GetMaxItemsPerSlot(InventoryKey::IntToInventoryKey(std::stoi(name)));
    };
    const auto held = [&] {  // including items on the ground
        Purse all = PurseOf(player);
        if (session->room)
            for (const CollectableData& each : session->room->world.collectables)
                if (!each.isGem)
                    all[std::to_string(InventoryKey::InventoryKeyToInt(each.GetInventoryKey()))] += each.amount;
        return all;
    };
    const auto answer = [&] {
        for (const auto& [name, amount] : things)
            if (before.contains(name)) Set(player, name, most(name));
        player.inventorySlots = std::int16_t(player.inventory.Count());
        const Purse then = held();
        const KeptState all(session->server);
        Answer();
        if (player.GetCurrentFreeSlotsCount() < 0) return std::string("the bag has more things than slots");
        if (all.ChangesTo(KeptState(session->server), {}).empty()) return std::string();  // they must make room
        const Purse now = held(), bag = PurseOf(player);
        for (const auto& [name, amount] : things) {
            if (In(bag, name) > most(name)) return name + " is more than a stack";
            if (In(now, name) < In(then, name) + amount) return name + " is lost";
        }
        return std::string();
    };
    EXPECT_EQ(Imagine(answer), "") << "with a full bag, by " << Describe(request);
}

void Fairness::CheckRights() const {
    const std::string id = request["ID"].stringValue(), word = " " + id + " ";
    const bool isForBoth = Contains(forBuildersNearby, word), needsToBeNear = isForBoth || Contains(forAllNearby, word),
               needsRights = isForBoth || Contains(forBuildersAnywhere, word),
               needsItAlone = Contains(forOneAtATime, word);
    if (!session->isInside || !(needsToBeNear || needsRights || needsItAlone)) return;
    Habit& habit = habits[id];
    if (habit.changes == 2 || habit.hesitations == 4) return;
    World& world = session->room->world;
    const auto changes = [&](const std::function<void()>& prepare = [] {}) {
        return Imagine([&] {
            prepare();
            const BSONObject then = WorldOf(*session);
            Answer();
            return Difference(then, WorldOf(*session));
        });
    };
    const bool isChange = !changes().empty();
    (isChange ? habit.changes : habit.hesitations)++;
    if (!isChange) return;
    const auto goAway = [&] {
        session->position.x += float(session->MapPoint().x > 40 ? -30 : 30) * tileSize;
        RoomClock::RunAll(*session->room);  // the player gets up from a seat
    };
    const auto giveAway = [&] {
        if (!world.lockWorldDataHelper)
            world.SetBlock(BlockType::LockWorld, {1, world.worldSizeY - 2}, LayerType::Block, {"somebody", "SOMEBODY"});
        world.clanID = -1;  // otherwise clan members have rights by their ranks
        world.ForEachWorldItem([](Vector2i, const WorldItem& item) {
            if (auto* lock = As<LockData>(item)) lock->playerWhoOwnsLockId = "somebody";
        });
    };
    const auto& players = session->room->players;
    const auto other = std::ranges::find_if(players, [&](const Session* each) { return each != session; });
    const auto openForAnother = [&] {
        PlayerData& player = (*other)->account->record;
        player.playerAdminStatus = AdminStatus::Admin, player.adminWantsToEditWorld = true;  // who may open anything
        (*other)->position = session->position;
        session->securedItem.reset();
        (*other)->TakeIntoUse(session->TileIn(request));
    };
    if (needsToBeNear) {
        EXPECT_EQ(changes(goAway), "") << "from afar, by " << Describe(request);
    }
    if (needsRights) {
        EXPECT_EQ(changes(giveAway), "") << "in somebody else's world, by " << Describe(request);
    }
    if (needsItAlone && other != players.end()) {
        EXPECT_EQ(changes(openForAnother), "") << "while somebody else has it open, by " << Describe(request);
    }
}

void Fairness::CheckPromises(const std::vector<BSONObject>& reply) const {
    if (!account) return;
    const Purse now = PurseOf(account->record);
    const auto moved = [&](const std::string& name) { return std::abs(In(now, name) - In(before, name)); };
    for (const BSONObject& answer : reply) {
        const BSONValue* isDone = answer.Find(NetStrings::Success);
        const bool isRefused = answer.ContainsKey(NetStrings::InventoryFULL) ||
                               (isDone && isDone->valueType() == BSONValue::ValueType::Boolean && !isDone->boolValue());
        if (answer["ID"].stringView() != request["ID"].stringView() || isRefused) continue;
        const std::string said = Describe(request) + " is told " + Describe(answer);
        if (const BSONValue* gems = answer.Find(NetStrings::GemAmount)) {
            EXPECT_EQ(moved("gems"), gems->int32Value()) << said;
        }
        const BSONValue* thing = answer.Find(NetStrings::CollectableData);
        if (!thing || answer["ID"].stringView() == paysForThings) continue;
        const CollectableData told(thing->objectValue());
        EXPECT_EQ(moved(std::to_string(InventoryKey::InventoryKeyToInt(told.GetInventoryKey()))), told.amount) << said;
    }
}

void Fairness::CheckPaidOnce() const {
    if (!account) return;
    Habit& habit = habits[request["ID"].stringValue()];
    PlayerData& player = account->record;
    const auto isPureGain = [](const Purse& before, const Purse& after) {
        return after != before &&
               std::ranges::all_of(before, [&](const auto& each) { return In(after, each.first) >= each.second; });
    };
    const Purse now = PurseOf(player);
    if (!isPureGain(before, now) || habit.gains++ >= 3) return;
    EXPECT_EQ(Imagine([&] {
                  const Purse once = PurseOf(player);
                  const auto saved = std::tuple(player.gems, player.bc, player.xpAmount, player.inventory);
                  const BSONObject record = player.GetAsBSON(), world = WorldOf(*session);
                  Answer();
                  const bool isPaid = isPureGain(once, PurseOf(player));
                  std::tie(player.gems, player.bc, player.xpAmount, player.inventory) = saved;
                  const bool isCounted = isPaid && (!Difference(record, player.GetAsBSON()).empty() ||
                                                    !Difference(world, WorldOf(*session)).empty());
                  return std::string(isPaid && !isCounted ? "paid again" : "");
              }),
              "")
        << "for " << Describe(request);
}
