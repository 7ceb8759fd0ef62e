// Many players build in one world at the same time. Each client only follows the server's messages, and in the end all
// must see the same world.
#include <cstdlib>

#include "base/Random.h"
#include "base/Time.h"
#include "model/bson/SimpleBSON.h"
#include "model/items/DataFactory.h"
#include "model/world/MapPoints.h"
#include "model/world/PositionConversions.h"
#include "model/world/WorldLoader.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
// A client without graphics, which changes its world only as the messages say.
class Follower {
public:
    Follower(TestServer& server, int number) : client(server, "player " + std::to_string(number)) {
        for (const BlockType type : {Sign, SmallChest, LockSmall})
            server.server->OpenAccount(client.identity)->Add(InventoryKey(type), 3);
        client.LogIn();
        client.Enter("CROWD");
        world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "CROWD", BasicWorldBiome::Forest);
        WorldLoader(world, client.world).Finish();
        here = world.playerStartPosition;
        client.Send({});
    }

    void Follow() {
        if (!client.HasReply()) return;
        for (const BSONObject& message : client.TakeReply()) Apply(message);
        client.Send(isDone ? std::vector<Message>() : Play());
    }

    World world;
    bool isDone = false;

private:
    void Apply(const BSONObject& message) {
        const std::string id = message["ID"].stringValue();
        const auto placed = std::ranges::find(layerIds, id);
        if (placed != std::end(layerIds)) {
            const auto layer = LayerType(placed - std::begin(layerIds));
            world.SetBlock(BlockType(message["BlockType"].int32Value()), *ReadMapPoint(message), layer);
        } else if (id == "DB") {
            const auto layer = World::GetLayerOf(BlockType(message["DBBT"].int32Value()));
            world.SetBlock(None, *ReadMapPoint(message), layer.value_or(LayerType::Block));
        } else if (id == "SS") {
            world.SetBlock(Tree, *ReadMapPoint(message));
            world.ForceSetPlantedSeed(*ReadMapPoint(message), SeedData(message));
        } else if (id == "WIU") {
            world.SetWorldItemData(*ReadMapPoint(message), DataFactory::SpawnFromBSON(BSONObject(message["WiB"])));
        } else if (id == "nCo") {
            world.collectables.emplace_back(message);
        } else if (id == "RC" || id == "C") {
            world.RemoveCollectableIfPossible(message[CollectableData::idKey].int32Value());
        }
    }

    // Walks about, digs, builds, plants and picks up at random, without checking whether it is allowed.
    std::vector<Message> Play() {
        const Vector2i step(Random::Range(-1, 2), Random::Range(-1, 2)), next = here + step;
        if (world.IsMapPointInWorld(next)) here = next;
        std::vector<Message> requests;
        requests.push_back(Message("mP")
                               .Add("t", std::int64_t(1))
                               .Add("x", double(tileSize * float(here.x)))
                               .Add("y", double(tileSize * (float(here.y) - 0.5f)))
                               .Add("a", 1)
                               .Add("d", 3));
        const Vector2i p = here + Vector2i(Random::Range(-2, 3), Random::Range(-2, 3));
        if (!world.IsMapPointInWorld(p)) return requests;
        constexpr BlockType blocks[] = {GreyBrick, Sign, SmallChest, Door, LockSmall},
                            walls[] = {CaveWall, WindowFrame};
        switch (Random::Range(0, 7)) {
            case 0: requests.push_back(Message("SB").Add(p).Add("BlockType", blocks[Random::Range(0, 5)])); break;
            case 1: requests.push_back(Message("SBB").Add(p).Add("BlockType", walls[Random::Range(0, 2)])); break;
            case 2: requests.push_back(Message("SBW").Add(p).Add("BlockType", Water)); break;
            case 3: requests.push_back(Message("SS").Add(p).Add("BlockType", SoilBlock)); break;
            case 4:
                for (const CollectableData& each : world.collectables)
                    if (World::IsMapPointNearEnough(each.mapPoint, here, 1))
                        requests.push_back(Message("C").Add(CollectableData::idKey, each.id));
                break;
            default:
                for (int i = 0; i < 4; i++) requests.push_back(Message(Random::Range(0, 2) ? "HB" : "HBB").Add(p));
        }
        return requests;
    }

    static constexpr std::string_view layerIds[] = {"SB", "SBB", "SBW", "SBWi"};
    TestClient client;
    Vector2i here;
};

// What players see of the world, by the keys of its document. Damage is left out, as it heals.
std::map<std::string, ByteArray> ViewOf(const World& world) {
    const BSONObject document = world.GetEverythingAsBSON();
    std::map<std::string, ByteArray> view;
    for (const char* key :
         {"BlockLayer", "BackgroundLayer", "WaterLayer", "PlantedSeeds", "WorldItems", "Collectables"}) {
        BSONObject part;
        part.Set(key, document[key]);
        view[key] = SimpleBSON::Dump(part).value();
    }
    return view;
}
}  // namespace

// Set CROWD=50 SECONDS=60 for a longer run.
TEST(Crowd, AllSeeTheSameWorld) {
    const auto setting = [](const char* name, int otherwise) {
        const char* value = std::getenv(name);
        return value ? std::atoi(value) : otherwise;
    };
    Random::Seed(7);
    TestServer server;
    std::vector<std::unique_ptr<Follower>> followers;
    for (int i = 0; i < setting("CROWD", 8); i++) followers.push_back(std::make_unique<Follower>(server, i));

    const auto run = [&](double seconds) {
        for (const double end = MonotonicSeconds() + seconds; MonotonicSeconds() < end;) {
            server.server->Step(1);
            for (const auto& follower : followers) follower->Follow();
        }
    };
    run(setting("SECONDS", 1));
    const World& world = server.server->FindRoom("CROWD")->world;
    for (int i = 0; i < 200 && world.GetBlockCountInWorld(GreyBrick) == 0; i++) run(0.1);  // for busy machines
    for (const auto& follower : followers) follower->isDone = true;
    run(0.3);

    const auto truth = ViewOf(world);
    EXPECT_GT(world.GetBlockCountInWorld(GreyBrick), 0);
    for (const auto& follower : followers)
        for (const auto& [key, part] : ViewOf(follower->world)) EXPECT_TRUE(part == truth.at(key)) << key;
}
