// Damaged files and misbehaving clients must not affect anybody else.
#include <arpa/inet.h>
#include <fstream>
#include <random>
#include <sys/socket.h>
#include <unistd.h>

#include "base/Files.h"
#include "base/Text.h"
#include "base/Time.h"
#include "localserver/Allowance.h"
#include "localserver/Limits.h"
#include "localserver/answers/Clans.h"
#include "model/bson/SimpleBSON.h"
#include "model/items/Containers.h"
#include "model/items/Locks.h"
#include "model/items/Signs.h"
#include "model/items/Wiring.h"
#include "tests/server/TestClient.h"
#include "tests/support/Items.h"
#include "tests/support/Lowered.h"

namespace {
std::vector<std::filesystem::path> FilesBelow(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    std::error_code isMissing;  // until the first save
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, isMissing))
        if (entry.is_regular_file()) files.push_back(entry.path());
    std::ranges::sort(files);
    return files;
}

// Flips a bit, truncates the file or deletes it.
void Damage(const std::filesystem::path& path, std::mt19937& random) {
    if (random() % 4 == 0) return void(std::filesystem::remove(path));
    ByteArray bytes = ReadKeptFile(path).value();
    const std::size_t place = random() % bytes.size();
    if (random() % 2)
        bytes.resize(place);
    else
        bytes[place] ^= std::uint8_t(1 << random() % 8);
    std::ofstream(path, std::ios::binary)
        .write(reinterpret_cast<const char*>(bytes.data()), std::ptrdiff_t(bytes.size()));
}

struct Town {
    TestServer server;
    Town() {
        for (const char* name : {"ann", "ben"}) server.server->OpenAccount(name)->Add(soil, 7);
        for (const char* name : {"MEADOW", "HILL"}) server.server->OpenRoom(name, BasicWorldBiome::Forest);
        SaveAll();
        for (const char* name : {"ann", "ben"}) server.server->OpenAccount(name)->Add(soil, 1);
        SaveAll();
    }
    void SaveAll() {
        for (const char* name : {"ann", "ben"}) server.server->OpenAccount(name)->isChanged = true;
        for (const char* name : {"MEADOW", "HILL"}) server.server->FindRoom(name)->isChanged = true;
        server.server->Save();
    }
    int SoilOf(const std::string& name) { return server.server->OpenAccount(name)->record.GetCount(soil); }
};

// A world with Ann in it.
struct Meadow {
    TestServer server;
    TestClient ann{server, "ann", "MEADOW"};
    ::World& World() { return server.server->FindRoom("MEADOW")->world; }
};
}  // namespace

TEST(Safety, ADamagedFileIsReplacedByItsBackup) {
    std::mt19937 random(1);
    Town town;
    const int soilOfAnn = town.SoilOf("ann");
    int damaged = 0;
    for (int round = 0; damaged < 100; round++) {
        for (const auto& file : FilesBelow(town.server.folder))
            if ((file.extension() == ".before") == (round % 3 == 0) &&
                (file.parent_path().filename() == "players" || file.parent_path().filename() == "worlds"))
                damaged++, Damage(file, random);  // one file of each pair, the newer one twice as often
        town.server.Restart();
        EXPECT_EQ(town.server.server->KnownWorlds().size(), 2u);
        EXPECT_THAT(town.SoilOf("ann"), testing::AnyOf(soilOfAnn, soilOfAnn - 1));
        for (const char* name : {"MEADOW", "HILL"})
            EXPECT_GT(town.server.server->OpenRoom(name, BasicWorldBiome::Forest).world.worldSizeX, 0);
        town.server.server->OpenAccount("ann")->Add(soil, soilOfAnn - town.SoilOf("ann"));
        town.SaveAll();  // damaged files don't replace the good copies
    }
}

TEST(Safety, EvenFilesThatAreWrittenOnlyOnceHaveABackup) {
    Town town;
    town.server.server->Document("closed", "worlds").isChanged = true;
    town.server.server->Save();
    town.server.server = nullptr;
    for (const auto& file : FilesBelow(town.server.folder))
        if (file.extension() == ".bson") std::ofstream(file, std::ios::binary) << "nothing";
    town.server.Restart();
    const TestClient ann(town.server, "ann", "MEADOW");
}

TEST(Safety, PlayersWithLostFilesAreRefusedInsteadOfStartingAnew) {
    Town town;
    const std::string nameOfAnn = town.server.server->OpenAccount("ann")->name;
    town.server.server = nullptr;
    const auto files = FilesBelow(town.server.folder);
    for (const auto& file : files)
        if (file.string().find("/players/") != std::string::npos || file.string().find("MEADOW") != std::string::npos)
            std::ofstream(file, std::ios::binary) << "nothing";
    std::filesystem::create_directories(town.server.folder / "bans");
    std::ofstream(town.server.folder / "bans/TOWN.bson") << "nothing";
    EXPECT_NO_THROW(Server({.folder = town.server.folder, .port = 0, .admins = {nameOfAnn}}));
    town.server.Restart();
    TestClient ann(town.server, "ann"), cid(town.server, "cid");
    EXPECT_TRUE(ann.Ask(Message("GPd").Add("CoID", "ann"), "GPd").ContainsKey("ER"));
    cid.LogIn();
    town.server.server->Document("friends", cid.playerId)
        .content.Set("friends", std::vector{Server::PlayerIdOf("ann")});
    EXPECT_THAT(cid.Ask(Message("GFLi"), "GFLi")["Fr"].stringListValue(), testing::ElementsAre("?"));
    Clan clan = Clan::Found(*town.server.server);
    clan.members = {Server::PlayerIdOf("ann")};
    clan.Enter(*town.server.server->OpenAccount("cid"), ClanMemberRank::Leader);
    clan.Keep(*town.server.server);
    EXPECT_THAT(cid.Ask(Message("CML"), "CML")["Cn"].stringListValue(), testing::SizeIs(2)) << "only Cid";
    EXPECT_NE(cid.Ask(Message("TTjW").Add("W", "MEADOW"), "TTjW")["JR"].int32Value(), 0);
    cid.Enter("HILL");
    EXPECT_NE(cid.Ask(Message("TTjW").Add("W", "TOWN"), "TTjW")["JR"].int32Value(), 0);  // its bans can't be read
    int refused = 0;
    for (const auto& file : FilesBelow(town.server.folder)) refused += ReadTextFile(file) == "nothing";
    EXPECT_EQ(refused, 7);  // two players and a world with their backups, and the bans of another world
}

TEST(Safety, StrangersAndFloodsDoNotHoldUpPlayers) {
    TestServer server;
    server.RunAlone();
    TestClient ann(server, "ann", "MEADOW");
    const auto slowest = [&] {
        double slowest = 0;
        for (int i = 0; i < 10; i++) {
            const double start = MonotonicSeconds();
            ann.Ask(Message("ST"), "ST");
            slowest = std::max(slowest, MonotonicSeconds() - start);
        }
        return slowest;
    };

    std::vector<std::unique_ptr<TestClient>> silent;
    for (int i = 0; i < 900; i++) silent.push_back(std::make_unique<TestClient>(server, "nobody"));
    EXPECT_LT(slowest(), 0.5);

    TestClient crowd(server, "crowd");
    std::vector<Message> logins;
    for (int i = 0; i < 200; i++) logins.push_back(Message("GPd").Add("CoID", "crowd" + std::to_string(i)));
    crowd.Send(logins);
    TestClient greedy(server, "greedy");
    greedy.LogIn();
    greedy.Ask(Message("TTjW").Add("W", "MEADOW"), "TTjW");
    greedy.Send(std::vector<Message>(1000, Message("Gw").Add("W", "MEADOW")));
    EXPECT_LT(slowest(), 0.5);
    int players = 0;
    for (const auto& file : FilesBelow(server.folder / "players")) players += file.extension() == ".bson";
    EXPECT_LE(players, 3);
}

TEST(Safety, AClientThatSendsTooMuchOnlyDelaysItself) {
    TestServer server;
    const Lowered share{Limits::longestDelayOfRequests, 8.0};
    TestClient loud{server, "loud", "MEADOW"}, ann{server, "ann", "MEADOW"};
    for (int i = 0; i < 2; i++) {
        while (i > 0 && !loud.HasReply()) server.Step(5);
        if (i > 0) loud.TakeReply();
        loud.Send(std::vector(1900, Message("HA")));
    }
    for (int i = 0; i < 5; i++) {
        const double begin = MonotonicSeconds();
        ann.Ask(Message("ST"), "ST");
        EXPECT_LT(MonotonicSeconds() - begin, 2);  // for busy machines
    }
    EXPECT_FALSE(loud.HasReply());
}

// A small request can cause large messages to others, and arrivals and departures fill their chat.
TEST(Safety, NobodyCanFloodOthersWithMessages) {
    TestServer server;
    const Lowered share{Limits::longestDelayOfRequests, 8.0};
    TestClient ann{server, "ann", "MEADOW"}, loud{server, "loud", "MEADOW"}, restless{server, "restless", "MEADOW"};
    World& world = server.server->FindRoom("MEADOW")->world;
    const Vector2i p = world.playerStartPosition + Vector2i{1, 1};
    world.SetBlock(BlockType::None, p);
    world.SetBlock(BlockType::WiringTriggerPressurePadCustom, p);
    const WorldItem pad = world.GetWorldItemData(p);
    std::vector<Message> steps, visits;
    for (int i = 0; i < 100; i++) {
        pad->isAnimationOn = i % 2 == 0;
        steps.push_back(Message("WiT").Add(*pad).Add(p));
        for (const char* id : {"LW", "TTjW", "Gw", "rOP"}) visits.push_back(Message(id).Add("W", "MEADOW"));
    }
    As<IWiringTriggerCustom>(pad)->conditions1.assign(5000, 1);
    pad->isAnimationOn = false;
    ann.Ask({Message("ST")});
    loud.Send(steps);
    restless.Send(visits);
    std::size_t bytes = 0, arrivals = 0;
    for (int i = 0; i < 40; i++)
        for (const BSONObject& news : ann.Ask({Message("ST")})) {
            bytes += SimpleBSON::Dump(news).value().size();
            arrivals += news["ID"].stringValue() == "AnP";
        }
    EXPECT_THAT(bytes, testing::AllOf(testing::Gt(50'000u), testing::Lt(500'000u)));
    EXPECT_THAT(arrivals, testing::AllOf(testing::Gt(0u), testing::Lt(20u)));
}

// Each trade request is answered automatically if its sender is muted, and the answers count for the one who mutes.
TEST(Safety, NobodyCanFloodOthersWithRequests) {
    TestServer server;
    TestClient ann{server, "ann", "MEADOW"}, loud{server, "loud", "MEADOW"};
    loud.Ask(std::vector(100, Message(Message("Trade").Add("TradeCommand", "ATr").Add("TP", ann.playerId))));
    const auto asked =
        std::ranges::count(ann.Ask(), "Trade", [](const BSONObject& news) { return news["ID"].stringValue(); });
    EXPECT_THAT(asked, testing::AllOf(testing::Gt(5), testing::Lt(20)));
}

TEST(Safety, AnAddressThatUsedUpItsAllowanceRecoversSoon) {
    Allowance newcomers{100, 10};
    int used = 0;
    while (newcomers.Use("10.0.0.1")) used++;
    EXPECT_GE(used, 100);
    EXPECT_TRUE(newcomers.Use("10.0.0.2"));
    std::this_thread::sleep_for(std::chrono::milliseconds(110));
    EXPECT_TRUE(newcomers.Use("10.0.0.1"));
}

// Idle worlds and players are removed from memory, and read again with all their changes when they are needed.
TEST(Safety, UnloadedDataIsReadAgainCompletely) {
    const Lowered worlds{Limits::mostIdleWorlds, std::size_t(1)}, players{Limits::mostAccountsInMemory, std::size_t(1)},
        documents{Limits::mostDocumentsInMemory, std::size_t(1)};
    const Lowered use{Limits::timeInUse, 0.0};
    TestServer server;
    TestClient ann(server, "ann");
    ann.LogIn();
    const std::vector<std::string> names{"HILL", "LAKE", "MEADOW"};
    const auto world = [&](const std::string& name) -> Room& {
        return server.server->OpenRoom(name, BasicWorldBiome::Forest);
    };
    const auto soilOf = [&](const std::string& name) {
        return server.server->OpenAccount(name)->record.GetCount(soil);
    };
    const int soilAtFirst = soilOf("HILL");
    const auto happen = [&](int x) {
        for (const std::string& name : names) {
            world(name).world.SetBlock(BlockType::Granite, Vector2i{x, 40});
            world(name).isChanged = true;
            server.server->OpenAccount(name)->Add(soil, 1);
            KeptDocument& notes = server.server->Document("trials", name);
            notes.content.Set(std::to_string(x), true);
            notes.isChanged = true;
        }
    };
    happen(1);
    const Room* const first = &world("HILL");
    for (int saves = 0; saves < 3; saves++) {
        bool isSaved = false;
        server.server->WhenSaved([&](bool) {
            if (saves == 0) happen(2);  // while they were being written
            isSaved = true;
        });
        while (!isSaved) server.Step(5);
        if (saves == 0) {
            EXPECT_EQ(server.server->FindRoom("HILL"), first) << "its latest changes aren't saved yet";
        }
    }
    EXPECT_EQ(std::ranges::count(names, nullptr, [&](const auto& name) { return server.server->FindRoom(name); }), 2);
    EXPECT_EQ(server.server->OpenAccount("ann"), server.server->FindSession(ann.playerId)->account) << "she is playing";
    for (const std::string& name : names) {
        for (const int x : {1, 2}) EXPECT_EQ(world(name).world.GetBlockType(Vector2i{x, 40}), BlockType::Granite);
        EXPECT_EQ(soilOf(name), soilAtFirst + 2);
        EXPECT_EQ(server.server->Document("trials", name).content.Count(), 2);
    }
}

TEST(Safety, IdleConnectionsMakeWayForPlayers) {
    const Lowered few{Limits::mostConnections, 2};
    TestServer server;
    TestClient ann(server, "ann"), nobody(server, "nobody");
    ann.LogIn();
    nobody.Ask({Message("VChk")});
    TestClient cid(server, "cid");
    cid.LogIn();
    EXPECT_TRUE(nobody.IsClosed());
    TestClient dora(server, "dora");
    EXPECT_TRUE(dora.IsClosed()) << "both others are playing";
    for (TestClient* each : {&ann, &cid}) each->Ask(Message("ST"), "ST");
}

TEST(Safety, ABlockStaysIfThereIsNoRoomForIt) {
    Meadow meadow;
    World& world = meadow.World();
    const Vector2i p = world.playerStartPosition + Vector2i{1, 1};
    PlayerData& player = meadow.server.server->FindAccount(meadow.ann.playerId)->record;
    const InventoryKey statue(BlockType::Snowman);
    player.inventory.Remove(statue);
    player.AddItemToInventory({BlockType::Recall, InventoryItemType::Consumable}, 5);
    player.inventorySlots = std::int16_t(player.inventorySlots - player.GetCurrentFreeSlotsCount());
    ASSERT_TRUE(world.SetBlock(statue.blockType, p));
    while (!world.IsCollectableAmountFull())
        world.AddCollectable(CollectableData(BlockType::Granite, 1, InventoryItemType::Block), p);
    const Message recall =
        Message("Recall").Add(p).Add("BlockType", BlockType::Recall).Add(NetStrings::RecallBlockType, statue.blockType);
    meadow.ann.Ask(recall, "MaxCW");
    EXPECT_EQ(world.GetBlockType(p), statue.blockType);
    world.collectables.pop_back();
    meadow.ann.Ask(recall, "DB");
    EXPECT_EQ(world.collectables.back().GetInventoryKey(), statue);
}

TEST(Safety, NewWorldsAreLimitedPerAddressNotPerPlayer) {
    TestServer server;
    int made = 0;
    const double begin = MonotonicSeconds();
    for (const char* name : {"ann", "ben", "cid"}) {
        TestClient client(server, name);
        client.LogIn();
        for (int i = 0; i < 10; i++) {
            const Message request = Message("TTjW").Add("W", ToUpper(name) + std::to_string(i));
            made += client.Ask(request, "TTjW")["JR"].int32Value() == 0;
        }
    }
    const int regained = int((MonotonicSeconds() - begin) / 3);  // for busy machines
    EXPECT_THAT(made, testing::AllOf(testing::Ge(20), testing::Le(20 + regained)));
}

// Otherwise newcomers would have to wait for it.
TEST(Safety, AWorldThatIsTooLargeTakesNothingMore) {
    for (const bool isFull : {false, true}) {
        Meadow meadow;
        World& world = meadow.World();
        const Vector2i start = world.playerStartPosition, sign = start + Vector2i{0, 1}, lock = start + Vector2i{0, 2},
                       box = start + Vector2i{1, 1}, free = start + Vector2i{-1, 1};
        for (const Vector2i p : {sign, lock, box, free}) world.SetBlock(BlockType::None, p);
        world.SetBlock(BlockType::Sign, sign);
        world.SetBlock(BlockType::DonationBox, box);
        world.SetBlock(BlockType::LockSmall, lock, LayerType::Block, {"somebody", "SOMEBODY"});
        As<ILockSmall>(world.GetWorldItemData(lock))->lockMapPoints = {lock, box};
        if (isFull) As<ISign>(world.GetWorldItemData(sign))->text = std::string(1'250'000, 'a');
        meadow.server.server->OpenAccount("ann")->Add(bricks, 1);
        const PlayerData& ann = meadow.server.server->OpenAccount("ann")->record;
        const InventoryKey chest(BlockType::SmallChest);
        const int chests = ann.GetCount(chest), allBricks = ann.GetCount(bricks);
        meadow.ann.Ask({Message("SB").Add(free).Add("BlockType", BlockType::SmallChest),
                        Message("AddDon").Add(box).Add(bricks).Add("Amt", 1)});
        EXPECT_EQ(ann.GetCount(chest), chests - !isFull);
        EXPECT_EQ(ann.GetCount(bricks), allBricks - !isFull);
        EXPECT_EQ(world.GetBlockType(free) == BlockType::None, isFull);
        EXPECT_EQ(As<IDonationBox>(world.GetWorldItemData(box))->slots.empty(), isFull);
    }
}

TEST(Safety, ChestsCannotBeOpenedFromAfarAndPositionsAreChecked) {
    Meadow meadow;
    TestClient& ann = meadow.ann;
    World& world = meadow.World();
    const Vector2i far = world.playerStartPosition + Vector2i{world.playerStartPosition.x > 40 ? -30 : 30, 0};
    for (int x = std::min(far.x, world.playerStartPosition.x); x <= std::max(far.x, world.playerStartPosition.x); x++)
        if (x != world.playerStartPosition.x) world.SetBlock(BlockType::None, {x, far.y});
    ASSERT_TRUE(world.SetBlock(BlockType::SmallChest, far));
    const auto opens = [&] { return ann.Ask(Message("TTSWi").Add(far), "TTSWi")["S"].boolValue(); };
    EXPECT_FALSE(opens());
    const auto stands = [](Vector2i p) {
        return Message("mP").Add("x", p.x * 0.32).Add("y", p.y * 0.32).Add("a", 1).Add("d", 1);
    };
    ann.Ask({stands(world.playerStartPosition), stands(far)});
    EXPECT_FALSE(opens());
    usleep(700'000);
    ann.Ask({stands(far)});
    EXPECT_TRUE(opens());
}

TEST(Safety, ASignTakesNoLongText) {
    Meadow meadow;
    TestClient& ann = meadow.ann;
    World& world = meadow.World();
    const Vector2i p = world.playerStartPosition + Vector2i{1, 1};
    world.SetBlock(BlockType::None, p);
    ASSERT_TRUE(world.SetBlock(BlockType::Sign, p));
    for (const int length : {100, 100'000}) {
        BSONObject record = world.GetWorldItemData(p)->GetAsBSON();
        record.Set("text", std::string(std::size_t(length), 'a'));
        ann.Ask({Message("WIU").Add(p).Add("WiB", record)});
    }
    EXPECT_LE(As<ISign>(world.GetWorldItemData(p))->text.size(), 100u);
}
