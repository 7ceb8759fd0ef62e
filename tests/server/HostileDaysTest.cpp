// Two players store, trade, sell and donate, while a third sends hostile requests as fast as she can, and the server
// may be killed at any moment. For an hour of it: --gtest_filter='HostileDays*' --gtest_repeat=1000
#include <random>
#include <set>
#include <thread>
#include <unistd.h>

#include "base/Time.h"
#include "localserver/answers/Containers.h"
#include "model/config/rules/Prices.h"
#include "model/items/DataFactory.h"
#include "model/items/Locks.h"
#include "model/player/BankItemData.h"
#include "tests/server/Deals.h"
#include "tests/support/Items.h"
#include "tests/support/ProcessorTime.h"
#include "tests/support/Requests.h"

using enum BlockType;

namespace {
constexpr int price = 100;  // of each sale

class HostileDays : public testing::Test {
protected:
    HostileDays() {
        Room& room = server.server->OpenRoom("MEADOW", BasicWorldBiome::Forest);
        chest = room.world.playerStartPosition + Vector2i{1, 1};
        bank = chest + Vector2i{1, 0};
        box = chest + Vector2i{1, 1};
        const Vector2i lock = chest + Vector2i{0, 1};
        for (const auto& [p, type] : {std::pair(chest, SmallChest), {bank, SafeBox}, {box, DonationBox}}) {
            room.world.SetBlock(None, p);
            room.world.SetBlock(type, p);
        }
        room.world.SetBlock(None, lock);
        room.world.SetBlock(LockSmall, lock, LayerType::Block, {annasId, "ANNA"});
        As<ILockSmall>(room.world.GetWorldItemData(lock))->lockMapPoints = {lock, box};  // Ben is only a visitor there
        room.world.SetBlock(LockWorld, chest + Vector2i{0, 3}, LayerType::Block, {annasId, "ANNA"});
        room.world.lockWorldDataHelper->playersWhoHaveAccessToLock = {bensId + ";BEN"};
        room.isChanged = true;
        chestsRecord = room.world.GetWorldItemData(chest)->GetAsBSON();
        for (const char* name : {"anna", "ben"}) {
            server.server->OpenAccount(name)->Add(bricks, 50);
            server.server->OpenAccount(name)->record.bankSlots = 5;
            server.server->OpenAccount(name)->record.bc = 100'000;
        }
        server.server->Save();
    }

    // --- What both own together, wherever it is

    int Bricks() {
        int sum = 0;
        for (const char* name : {"anna", "ben"}) {
            const auto account = server.server->OpenAccount(name);
            sum += account->record.GetCount(bricks);
            const KeptDocument* kept = server.server->FindDocument("banks", account->id);
            if (!kept || kept->content.Count() == 0) continue;
            bool isRead = true;
            const auto items = BankItemData::ParseRawValueArrayFromBSON(kept->content, isRead);
            for (const BankItemData& item : items.value()) sum += item.amount;
        }
        const World& world = server.server->OpenRoom("MEADOW", BasicWorldBiome::Forest).world;
        for (const Vector2i p : {chest, box})
            for (const ItemSlot& slot : ContentsOf(world.GetWorldItemData(p)))
                if (slot.key == bricks && slot.playerId != hersId) sum += slot.amount;
        for (const BSONObject& sale : Sales())
            if (sale["other"].stringValue().empty()) sum += sale["amount"].int32Value();
        return sum;
    }
    int Coins() {
        int sum = 0;
        for (const char* name : {"anna", "ben"}) sum += server.server->OpenAccount(name)->record.bc;
        for (const BSONObject& sale : Sales())
            sum += sale["paid"].int32Value() + (sale["other"].stringValue().empty() ? 0 : price);
        return sum;
    }
    std::vector<BSONObject> Sales() {
        std::vector<BSONObject> own = Deals::SalesIn(*server.server);
        std::erase_if(own, [&](const BSONObject& sale) { return sale["owner"].stringValue() == hersId; });
        return own;
    }

    // --- What the two players do

    // Measures how long an answer takes, not counting the time that other programs of a busy machine take.
    std::vector<BSONObject> Ask(TestClient& player, std::vector<Message> requests) {
        requests.push_back(Message("ST"));  // this is always answered at once
        const double begin = MonotonicSeconds(), beginOfOthers = SecondsOfOthers(), beginOfWork = SecondsOfWork();
        auto answers = player.Ask(requests);
        const double seconds = MonotonicSeconds() - begin - (SecondsOfOthers() - beginOfOthers);
        mostWork = std::max(mostWork, SecondsOfWork() - beginOfWork);
        if (seconds > slowest) {
            slowest = seconds;
            slowestRequest = requests[0].Document()["ID"].stringValue();
        }
        return answers;
    }
    BSONObject Answer(TestClient& player, const Message& request) {
        const std::string id = request.Document()["ID"].stringValue();
        for (const BSONObject& answer : Ask(player, std::vector{request}))
            if (answer["ID"].stringValue() == id) return answer;
        throw std::runtime_error("no answer to " + id);
    }
    double SecondsOfWork() const { return ProcessorTime(std::to_string(server.Process())).worked; }
    double SecondsOfOthers() const {
        return ProcessorTime("thread-self").waited + ProcessorTime(std::to_string(server.Process())).waited;
    }

    void Store(TestClient& player) {
        stored += Answer(player, Message("TTSWi").Add(chest))["S"].boolValue();
        const WorldItem record = DataFactory::SpawnFromBSON(chestsRecord);
        As<IStorage>(record)->slots = {{bricks, std::int16_t(1 + random() % 20)}};
        Ask(player, {Message("ASI").Add(chest).Add(*record), Message("RWI")});
        for (const char* id : {"ABank", "MBank", "TBank"})
            if (random() % 2)
                Ask(player, {Message(id).Add(bank).Add(bricks).Add("Amt", int(random() % 9)).Add("Idx", 0)});
    }
    void Trade(TestClient& player, TestClient& partner) {
        Ask(player, {Deals::With(NetStrings::AskTrade, partner)});
        Ask(partner, {Deals::With(NetStrings::AcceptTradeRequest, player)});
        Ask(player, {Deals::Offer(bricks, 1 + int(random() % 5), int(random() % 50))});
        Ask(partner, {Deals::Offer(bricks, 1 + int(random() % 5), 0)});
        for (const char* step : {NetStrings::LockTradeItems, NetStrings::CommitTrade})
            for (TestClient* client : {&player, &partner})
                for (const BSONObject& answer : Ask(*client, {Deals::Step(step)}))
                    traded += answer.ContainsKey(NetStrings::TradeCommand) &&
                              answer[NetStrings::TradeCommand].stringValue() == NetStrings::CompletedTrade;
    }
    void Sell(TestClient& player, TestClient& buyer) {
        Ask(player, {Deals::Deal("AHSellMsg", bricks, 1 + int(random() % 5), price)});
        const BSONObject own = Answer(player, Message("AHGetPItems"));
        if (own[NetStrings::auctionHouseItemLongValues].int64ListValue().empty()) return;
        knownSale = own[NetStrings::auctionHouseItemLongValues].int64ListValue()[0];
        Ask(buyer, {Deals::About("AHBuyMsg", bricks, own)});
        sold += Answer(player, Deals::About("AHCFMsg", bricks, own))["S"].boolValue();
    }
    void Give(TestClient& guest, TestClient& owner) {
        const BSONObject given =
            Answer(guest, Message("AddDon").Add(box).Add(bricks).Add("Amt", 1 + int(random() % 5)));
        Ask(owner, {Message("TTSWi").Add(box)});
        if (!given.ContainsKey(NetStrings::WorldItemBase)) return;
        const WorldItem item = DataFactory::SpawnFromBSON(
            BSONObject(BSONObject(given[NetStrings::WorldItemBase])[NetStrings::WorldItemBase]));
        const std::vector<ItemSlot> slots = ContentsOf(item);
        for (std::size_t i = slots.size(); i-- > 0;)
            if (slots[i].playerId == guest.playerId)
                taken += Answer(owner, Message("TakeDon")
                                           .Add(box)
                                           .Add(slots[i].key)
                                           .Add("Amt", int(slots[i].amount))
                                           .Add("Idx", int(i)))["S"]
                             .boolValue();
        Ask(owner, {Message("RWI")});
    }

    // --- What the hostile player does

    std::vector<Message> Flood(std::mt19937& dice) const {
        std::vector<Message> flood;
        const auto victim = [&] { return dice() % 2 ? annasId : bensId; };
        const std::array places{chest, bank, box};
        std::vector<Message> last;
        for (int i = 0; i < 300; i++) {
            const Request& request = requests[dice() % requests.size()];
            const Message message =
                Hostilely(request, std::int32_t(dice()), victim(), places[dice() % places.size()], chestsRecord);
            (leaves.contains(request.id) ? last : flood).push_back(message);
        }
        // Valid requests about the others' property.
        const auto number = std::int32_t(dice() % 40) - 5;
        for (const char* step : {NetStrings::AskTrade, NetStrings::AcceptTradeRequest, NetStrings::CancelTrade})
            flood.push_back(Deals::Step(step).Add(NetStrings::TradePartner, victim()));
        flood.push_back(Deals::Offer(bricks, number, number));
        for (const char* step : {NetStrings::LockTradeItems, NetStrings::CommitTrade})
            flood.push_back(Deals::Step(step));
        for (const char* id : {"AHCFMsg", "AHCEMsg", "AHCancelMsg", "AHFOMsg"})
            flood.push_back(Message(id).Add(bricks).Add(NetStrings::Timestamp, knownSale.load()).Add(Vector2i{1, 1}));
        for (const char* id : {"TTSWi", "TakeDon", "TBank", "MBank", "HB", "GGBI"})
            flood.push_back(Message(id).Add(places[dice() % 3]).Add(bricks).Add("Amt", number).Add("Idx", 0));
        std::ranges::shuffle(flood, dice);
        flood.insert(flood.begin(), arrival.begin(), arrival.end());
        flood.insert(flood.end(), last.begin(), last.end());
        return flood;
    }
    void Play(const std::stop_token& end, unsigned seed) {
        std::mt19937 dice(seed);
        while (!end.stop_requested()) try {
                TestClient mallory(server, "mallory");
                mallory.Ask({Message("GPd").Add("CoID", "mallory").Add("Run", "hers")});
                for (int i = 0; i < 20 && !end.stop_requested(); i++) {
                    visits += std::ranges::any_of(mallory.Ask(Flood(dice)), [](const BSONObject& answer) {
                        return answer["ID"].stringValue() == "rOP";
                    });
                }
            } catch (const std::exception&) {  // the server has disconnected her, or was killed
                usleep(5'000);
            }
    }

    TestServer server;
    const std::string annasId = Server::PlayerIdOf("anna"), bensId = Server::PlayerIdOf("ben"),
                      hersId = Server::PlayerIdOf("mallory");
    Vector2i chest, bank, box;
    BSONObject chestsRecord;
    const std::vector<Request> requests = AllRequests();
    const std::vector<Message> arrival{Message("TTjW").Add("W", "MEADOW"), Message("Gw").Add("W", "MEADOW"),
                                       Message("rOP"), Message("RtP")};
    const std::set<std::string> leaves{"DD", "GPd", "LW", "TTjW", "TTJWC", "TTJWR"};
    std::mt19937 random;
    int stored = 0, traded = 0, sold = 0, taken = 0;
    std::atomic<int> visits = 0;
    std::atomic<std::int64_t> knownSale = 0;
    double slowest = 0, mostWork = 0;  // the server's, while somebody waits
    std::string slowestRequest;
};
}  // namespace

TEST_F(HostileDays, OthersLoseNothingAndNobodyHasToWait) {
    static unsigned run = 0;  // each repetition is different
    random.seed(++run);
    const int allBricks = Bricks(), allCoins = Coins(),
              commission = ConfigData::GetCurrentAuctionCommissionForPrice(price);
    for (int day = 0; day < 4; day++) {
        server.RunAlone();
        {
            std::jthread hers([&, seed = random()](const std::stop_token& end) { Play(end, seed); });
            TestClient anna(server, "anna", "MEADOW"), ben(server, "ben", "MEADOW");
            const double evening = MonotonicSeconds() + 0.7 + 0.001 * (random() % 1000);  // it saves every half second
            for (int rounds = 0; rounds < 2 || MonotonicSeconds() < evening; rounds++) {
                TestClient &one = random() % 2 ? anna : ben, &other = &one == &anna ? ben : anna;
                Store(one);
                Trade(one, other);
                Sell(one, other);
                Give(ben, anna);
            }
            anna.Send({Deals::Deal("AHSellMsg", bricks, 1, price)});
            usleep(random() % 5000);
            server.Kill();
        }
        server.Restart();
        ASSERT_EQ(Bricks(), allBricks) << "after day " << day;
        const int spent = allCoins - Coins();
        ASSERT_THAT(spent, testing::AllOf(testing::Ge(0), testing::Le(commission * sold))) << "after day " << day;
        ASSERT_EQ(spent % commission, 0) << "after day " << day;
    }
    std::printf(
        "%d bricks and %d coins, %d less in commissions; stored %d, traded %d, sold %d, given %d; %d hostile visits; "
        "the slowest answer, to %s, took %.1f ms; the server worked for %.1f ms at most\n",
        Bricks(), Coins(), allCoins - Coins(), stored, traded / 2, sold, taken, visits.load(), slowestRequest.c_str(),
        slowest * 1000, mostWork * 1000);
    EXPECT_GT(std::min({stored, traded, sold, taken, visits.load()}), 5);
    EXPECT_LT(Coins(), allCoins) << "nothing was saved";
    EXPECT_LT(mostWork, 0.25) << "others have to wait because of her";  // without optimisation
}
