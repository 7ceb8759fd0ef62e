// A manipulated client sends what the real one never would. Every request in the server's tables is tried, even those
// of future features, as the sources show which fields they read.
#include "base/Time.h"
#include "localserver/Limits.h"
#include "localserver/answers/Containers.h"
#include "model/bson/SimpleBSON.h"
#include "model/bson/Splicing.h"
#include "model/config/Limits.h"
#include "model/items/Containers.h"
#include "model/items/DataFactory.h"
#include "model/items/Locks.h"
#include "model/world/PositionConversions.h"
#include "tests/server/TestClient.h"
#include "tests/support/Items.h"
#include "tests/support/Lowered.h"
#include "tests/support/Requests.h"

using enum BlockType;

namespace {
// Anna's land, where she keeps items. Mallory is a visitor.
class Hostile : public testing::Test {
protected:
    Hostile() { start = World().playerStartPosition; }
    ::World& World() { return server.server->FindRoom("MEADOW")->world; }
    PlayerData& Record(const TestClient& client) { return server.server->OpenAccount(client.identity)->record; }
    template <class Record>
    Record& Put(BlockType type, Vector2i p) {
        World().SetBlock(None, p);
        World().SetBlock(type, p);
        return *As<Record>(World().GetWorldItemData(p));
    }
    // Counts everybody's items, wherever they are: none may appear out of nothing.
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
    TestClient anna{server, "anna", "MEADOW"}, mallory{server, "mallory", "MEADOW"};
    Vector2i start;
};

}  // namespace

TEST_F(Hostile, NoRequestTouchesOthersPropertyOrHoldsUpTheServer) {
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
                EXPECT_LT(MonotonicSeconds() - begin, 2) << "others have to wait for it";  // on a busy machine
            }
            ASSERT_EQ(hers(), before);
            ASSERT_GE(player.gems, 0);
            ASSERT_GE(player.bc, 0);
            for (const auto& slot : player.inventory.Slots())
                ASSERT_THAT(int(slot.amount), testing::AllOf(testing::Ge(1), testing::Le(ConfigData::maxItemsPerSlot)))
                    << slot.key.ToString();
        }
}

// In a world where Mallory may do anything, with impossible amounts, from nearby and from afar.
TEST_F(Hostile, ImpossibleAmountsCreateNothing) {
    const Vector2i p = start + Vector2i{1, 1};
    const auto stack = [](std::int32_t amount) {
        BSONObject document = CollectableData(bricks.blockType, 1, bricks.itemType).GetAsBSON();
        document.Set("Amount", amount);
        return document;
    };
    const auto with = [&](const char* list, const char* keys) {  // the record of the block there, with these amounts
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

// However much a client sends at once, others must only be told what one player can really do.
TEST_F(Hostile, NobodyCanDigFightOrTalkFasterThanAllowed) {
    const Lowered digging{Limits::longestDelayOfDigging, 0.0}, fighting{Limits::longestDelayOfBlows, 0.0};
    const Vector2i p = start + Vector2i{1, 1};
    World().SetBlock(None, p);
    World().SetBlock(SoilBlock, p);
    TestClient loud{server, "loud", "MEADOW"};
    const struct {
        Message request;
        const char* news;
        int most;
    } cases[] = {{Message("HB").Add(p), "HB", 2},
                 {Message("HOP").Add(p).Add("TuID", anna.playerId), "HOP", 2},
                 {Message("WCM").Add("msg", "hello"), "WCM", 21},
                 {Message("PPA").Add("a", std::string(2100, 'x')), "PPA", 0}};
    for (const auto& [request, news, most] : cases) {
        anna.Heard();
        loud.Send(std::vector<Message>(100, request));
        while (!loud.HasReply()) server.Step(1);
        loud.TakeReply();
        const auto heard = anna.Ask({Message("ST")});
        const auto count = std::ranges::count(heard, std::string(news),
                                              [](const BSONObject& each) { return each["ID"].stringValue(); });
        EXPECT_THAT(int(count), testing::AllOf(testing::Ge(std::min(most, 1)), testing::Le(most))) << news;
    }
}

// A document nested as deeply as allowed would be one level deeper in the packets to others.
TEST_F(Hostile, NobodyCanMakeOthersPacketsUnreadable) {
    BSONObject nested;
    for (int level = 1; level < SimpleBSON::deepestNesting; level++) {
        BSONObject outer;
        outer.Set("in", nested);
        nested = outer;
    }
    const ByteArray request = SimpleBSON::Dump(Message("PPA").Add("a", nested)).value();
    const SimpleBSON::Written requests[] = {request};
    ByteArray batch;
    SimpleBSON::AppendJoined(batch, SimpleBSON::Dump(BSONObject()).value(), "m", 0, requests);
    mallory.SendBytes(MakePacket(batch));
    for (const int turn : {1, 2}) EXPECT_NO_THROW(anna.Ask({Message("ST")})) << turn;
}

// The requests refer to a position although the sender isn't in a world.
TEST_F(Hostile, NoRequestFromOutsideAWorldEndsTheServer) {
    for (const Request& request : AllRequests()) {
        if (request.id == "DD" || request.id == "GPd") continue;
        SCOPED_TRACE(request.id);
        const Message message = Hostilely(request, 1, anna.playerId, start, BSONObject());
        mallory.Ask({Message("LW"), message, Message("ST")});
        mallory.Ask(
            {Message("LW"), Message("TTjW").Add("W", "MEADOW"), message, Message("ST")});  // waiting for the world
    }
}
