// A client of somebody's own sends whatever the real one never would. Every request of the server's tables is tried,
// also those of features to come: their sources say which fields they read.
#include <random>

#include "base/Time.h"
#include "localserver/answers/Containers.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/Limits.h"
#include "model/items/Containers.h"
#include "model/items/DataFactory.h"
#include "model/items/Locks.h"
#include "model/player/BankItemData.h"
#include "model/world/PositionConversions.h"
#include "tests/server/TestClient.h"
#include "tests/support/Items.h"
#include "tests/support/Requests.h"

using enum BlockType;

namespace {
// Anna's land, where she keeps things. Mallory visits it.
class Hostile : public testing::Test {
protected:
    Hostile() {
        for (TestClient* client : {&anna, &mallory}) {
            client->LogIn();
            client->Enter("MEADOW");
        }
        start = World().playerStartPosition;
    }
    ::World& World() { return server.server->FindRoom("MEADOW")->world; }
    PlayerData& Record(const TestClient& client) { return server.server->OpenAccount(client.identity)->record; }
    template <class Record>
    Record& Put(BlockType type, Vector2i p) {
        World().SetBlock(None, p);
        World().SetBlock(type, p);
        return *As<Record>(World().GetWorldItemData(p));
    }
    // All that anybody has, wherever it is: nothing may be made of nothing.
    std::map<std::string, int> Everything() {
        std::map<std::string, int> all;
        const auto add = [&](InventoryKey key, int amount) { all[key.ToString()] += amount; };
        for (const TestClient* client : {&anna, &mallory}) {
            for (const auto& slot : Record(*client).inventory.Slots()) add(slot.key, slot.amount);
            all["gems"] += Record(*client).gems;
            all["coins"] += Record(*client).bc;
        }
        for (const CollectableData& each : World().collectables) add(each.GetInventoryKey(), each.amount);
        World().ForEachWorldItem([&](Vector2i, const WorldItem& item) {
            for (const ItemSlot& slot : ContentsOf(item)) add(slot.key, slot.amount);
        });
        std::erase_if(all, [](const auto& entry) { return entry.second == 0; });
        return all;
    }

    TestServer server;
    TestClient anna{server, "anna"}, mallory{server, "mallory"};
    Vector2i start;
};

}  // namespace

TEST_F(Hostile, NoRequestTouchesWhatIsSomebodyElsesOrHoldsUpTheServer) {
    const Vector2i chest = start + Vector2i{1, 1}, box = start + Vector2i{2, 1};
    Put<IStorage>(SmallChest, chest).slots = {{bricks, 50}, {soil, 20}};
    Put<IDonationBox>(DonationBox, box).slots = {{bricks, 5, nullptr, anna.playerId}};
    World().SetBlock(LockWorld, start + Vector2i{0, 3}, LayerType::Block, {anna.playerId, "ANNA"});
    const auto hers = [&] {
        std::string all = fmt::format("{} gems, {} coins", Record(anna).gems, Record(anna).bc);
        for (const auto& slot : Record(anna).inventory.Slots())
            all += fmt::format(", {} {}", slot.amount, slot.key.ToString());
        for (const Vector2i p : {chest, box})
            for (const ItemSlot& slot : ContentsOf(World().GetWorldItemData(p)))
                all += fmt::format(", {} {} in the world", slot.amount, slot.key.ToString());
        return all + World().lockWorldDataHelper->playerWhoOwnsLockId;
    };
    const std::string before = hers();
    const std::vector<Request> requests = AllRequests();
    ASSERT_GT(requests.size(), 250u);
    const PlayerData& player = Record(mallory);
    for (const std::int32_t amount : {0, -1, 65'537, std::numeric_limits<std::int32_t>::max()})
        for (const Request& request : requests) {
            if (request.id == "DD" || request.id == "GPd") continue;
            SCOPED_TRACE(fmt::format("{} with {}", request.id, amount));
            const Session* session = server.server->FindSession(mallory.playerId);
            if (!session || !session->room || session->room->world.worldName != "MEADOW") mallory.Enter("MEADOW");
            for (const Vector2i p : {chest, box}) {
                const BSONObject item = World().GetWorldItemData(p)->GetAsBSON();
                const Message message = Hostilely(request, amount, anna.playerId, p, item);
                const double begin = MonotonicSeconds();
                mallory.Ask({message, message, Message("ST")});
                EXPECT_LT(MonotonicSeconds() - begin, 2) << "others wait for it";  // on a busy machine
            }
            ASSERT_EQ(hers(), before);
            ASSERT_GE(player.gems, 0);
            ASSERT_GE(player.bc, 0);
            for (const auto& slot : player.inventory.Slots())
                ASSERT_THAT(int(slot.amount), testing::AllOf(testing::Ge(1), testing::Le(ConfigData::maxItemsPerSlot)))
                    << slot.key.ToString();
        }
}

// Where she may do all, with amounts that nobody holds, from beside it and from afar.
TEST_F(Hostile, NothingIsMadeOfAmountsThatNobodyHas) {
    const Vector2i p = start + Vector2i{1, 1};
    const auto stack = [](std::int32_t amount) {
        BSONObject document = CollectableData(bricks.blockType, 1, bricks.itemType).GetAsBSON();
        document.Set("Amount", amount);
        return document;
    };
    const auto with = [&](const char* list, const char* keys) {  // the record of what stands there, holding so many
        return [this, p, list, keys](std::int32_t amount) {
            BSONObject record = World().GetWorldItemData(p)->GetAsBSON();
            const std::int32_t key = InventoryKey::InventoryKeyToInt(bricks);
            const bool isList = std::string_view(list).ends_with('s');
            record.Set(keys, isList ? BSONValue(std::vector{key}) : BSONValue(key));
            record.Set(list, isList ? BSONValue(std::vector{amount}) : BSONValue(amount));
            return record;
        };
    };
    const struct {
        const char* id;
        BlockType machine;
        const char* field = "Amt";
        std::function<BSONValue(std::int32_t)> value = [](std::int32_t amount) { return BSONValue(amount); };
    } requests[] = {{"Di", None, "dI", stack},
                    {"RIi", None, "dI", stack},
                    {"ASI", SmallChest, "WiB", with("storageItemsAmounts", "storageItemsAsInventoryKeys")},
                    {"AGI", GiftBox, "WiB", with("itemAmount", "itemInventoryKeyAsInt")},
                    {"WIU", GiftBox, "WiB", with("itemAmount", "itemInventoryKeyAsInt")},
                    {"WIU", SmallChest, "WiB", with("storageItemsAmounts", "storageItemsAsInventoryKeys")},
                    {"AddDon", DonationBox},
                    {"TakeDon", DonationBox},
                    {"ABank", SafeBox},
                    {"MBank", SafeBox},
                    {"TBank", SafeBox},
                    {"RecycleBlock", RecyclerBasic},
                    {"ColorOCraft", ColorOMat},
                    {"RecycleFish", None},
                    {"RecycleMiningGem", None}};
    for (const auto& [id, machine, field, value] : requests)
        for (const bool isFar : {false, true})
            for (const std::int32_t amount : {0, -1, 65'537, 65'586, std::numeric_limits<std::int32_t>::max()}) {
                SCOPED_TRACE(fmt::format("{} with {}{}", id, amount, isFar ? " from afar" : ""));
                World().SetBlock(None, p);
                if (machine != None) World().SetBlock(machine, p);
                mallory.Ask({Message("TTSWi").Add(p)});
                Session& session = *server.server->FindSession(mallory.playerId);
                const Vector2 here = session.position;
                if (isFar) session.position.x += 12 * tileSize;
                const auto before = Everything();
                const Message request = Message(id).Add(p).Add(bricks).Add("Idx", 0).Add(field, value(amount));
                const std::vector<BSONObject> answers = mallory.Ask({request, request, Message("ST")});
                EXPECT_GE(answers.size(), 2u) << "no answer";
                EXPECT_EQ(Everything(), before);
                session.position = here;
            }
}

// Two players store and share while she sends all that she can think of, and the server is killed at any moment.
TEST(HostileDays, WhatOthersOwnIsTheSameToThePiece) {
    TestServer server;
    Room& room = server.server->OpenRoom("MEADOW", BasicWorldBiome::Forest);
    const Vector2i chest = room.world.playerStartPosition + Vector2i{1, 1}, bank = chest + Vector2i{1, 0};
    const std::string annasId = Server::PlayerIdOf("anna"), bensId = Server::PlayerIdOf("ben");
    for (const auto& [p, type] : {std::pair(chest, SmallChest), {bank, SafeBox}}) {
        room.world.SetBlock(None, p);
        room.world.SetBlock(type, p);
    }
    room.world.SetBlock(LockWorld, chest + Vector2i{0, 3}, LayerType::Block, {annasId, "ANNA"});
    room.world.lockWorldDataHelper->playersWhoHaveAccessToLock = {bensId + ";BEN"};
    room.isChanged = true;
    const WorldItem record = DataFactory::SpawnFromBSON(room.world.GetWorldItemData(chest)->GetAsBSON());
    for (const char* name : {"anna", "ben"}) {
        server.server->OpenAccount(name)->Add(bricks, 50);
        server.server->OpenAccount(name)->record.bankSlots = 5;
    }
    const auto total = [&] {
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
        for (const ItemSlot& slot : ContentsOf(world.GetWorldItemData(chest))) sum += slot.amount;
        return sum;
    };
    const int before = total();
    server.server->Save();
    const std::vector<Request> requests = AllRequests();
    std::mt19937 random(1);
    double slowest = 0;
    int moves = 0;
    for (int day = 0; day < 6; day++) {
        server.RunAlone();
        TestClient anna(server, "anna"), ben(server, "ben");
        std::unique_ptr<TestClient> mallory;
        for (TestClient* client : {&anna, &ben}) {
            client->LogIn();
            client->Enter("MEADOW");
        }
        for (unsigned hour = 0; hour < 10 + random() % 10; hour++) {
            if (!mallory || mallory->IsClosed()) {
                mallory = std::make_unique<TestClient>(server, "mallory");
                mallory->Ask({Message("GPd").Add("CoID", "mallory").Add("Run", "hers"),
                              Message("TTjW").Add("W", "MEADOW"), Message("Gw").Add("W", "MEADOW"), Message("rOP"),
                              Message("RtP")});
            }
            std::vector<Message> flood;
            for (int i = 0; i < 300; i++)
                flood.push_back(Hostilely(requests[random() % requests.size()], std::int32_t(random()),
                                          random() % 2 ? annasId : bensId, random() % 2 ? chest : bank,
                                          record->GetAsBSON()));
            mallory->Send(flood);
            TestClient& player = random() % 2 ? anna : ben;
            const double begin = MonotonicSeconds();
            moves += player.Ask(Message("TTSWi").Add(chest), "TTSWi")["S"].boolValue();
            slowest = std::max(slowest, MonotonicSeconds() - begin);
            As<IStorage>(record)->slots = {{bricks, std::int16_t(1 + random() % 40)}};
            player.Ask({Message("ASI").Add(chest).Add(*record), Message("RWI")});
            const auto atBank = [&](const char* id) {
                player.Ask(Message(id).Add(bank).Add(bricks).Add("Amt", int(random() % 9)).Add("Idx", 0), id);
            };
            atBank(random() % 2 ? "ABank" : "MBank");
        }
        server.Kill();
        server.Restart();
        ASSERT_EQ(total(), before) << "after day " << day;
    }
    EXPECT_GT(moves, 40);
    EXPECT_LT(slowest, 1) << "others wait for her";  // on a busy machine
    std::printf("the slowest answer took %.0f ms\n", slowest * 1000);
}
