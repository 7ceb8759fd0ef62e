#include "base/EnumNames.h"
#include "localserver/Runs.h"
#include "model/config/Process.h"
#include "model/config/rules/WorldTypes.h"
#include "model/items/Containers.h"
#include "model/items/Locks.h"
#include "model/items/NPCs.h"
#include "model/items/Pets.h"
#include "model/items/Portals.h"
#include "model/items/Signs.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/world/BlockSet.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
// A bench that chooses its own place.
void PutBench(World& world, Vector2i entrance) { world.SetBlock(WoodBlock, entrance + Vector2i{3, 4}); }
const Furniture ENTRY{WorldType::VantoraStation, "tested bench", 0, PutBench};
}  // namespace

TEST(Furniture, IsBuiltOnlyOnce) {
    TestServer server;
    const auto hub = [&]() -> Room& { return server.server->OpenRoom("VANTORASTATION", BasicWorldBiome::Alien); };
    const int width = hub().world.worldSizeX;
    const auto standing = hub().furniture;
    server.Restart();
    EXPECT_EQ(hub().world.worldSizeX, width) << "it was built again";
    EXPECT_EQ(hub().furniture, standing);

    hub().furniture.erase("tested bench");
    hub().isChanged = true;
    server.Restart();
    EXPECT_TRUE(hub().isChanged) << "something new was built and has to be saved";
    for (const Furniture* each : Entered<Furniture>::All())
        for (const int column : {-1, 0, each->width - 1, each->width})
            if (each->width > 0) {
                EXPECT_EQ(Furniture::IsPartOf({{each->name, {Vector2i{20, 20}}}}, Vector2i{20 + column, 9}),
                          column >= 0 && column < each->width)
                    << each->name << " " << column;
            }

    TestClient anna{server, "anna", "VANTORASTATION"};
    World& world = hub().world;
    const Vector2i bench = world.playerStartPosition + Vector2i{3, 4};
    ASSERT_EQ(world.GetBlockType(bench), WoodBlock);
    for (int i = 0; i < 30; i++) anna.Ask({Message("HB").Add(bench)});
    EXPECT_EQ(world.GetBlockType(bench), WoodBlock);
    world.SetBlock(None, bench);
    anna.Ask(Message("SB").Add(bench).Add("BlockType", SoilBlock), "RollbackSetBlockNoRightToModify");
}

// Wherever the hills of a new hub leave room for it.
TEST(Furniture, NothingInTheHubIsOverwritten) {
    constexpr BlockSet landscape{
        AlienSoilBlock,   AlienCrackedBlock, AlienRockBlock, AlienStonesBlock,    AlienCraterBlock, SoilBlock,
        AlienBlockRuins1, AlienBlockRuins2,  AlienFlowers,   AlienLightPlant,     AlienSlime,       AlienMushroom,
        Bedrock,          EntrancePortal,    None,           AlienCryptoniteBlock};
    for (int time = 0; time < 5; time++) {
        TestServer server;
        const auto hub = [&]() -> Room& { return server.server->OpenRoom("VANTORASTATION", BasicWorldBiome::Alien); };
        const World& world = hub().world;
        int things = 0;
        for (Vector2i p; p.x < world.worldSizeX; p.x++)
            for (p.y = world.bedrockRows; p.y < world.worldSizeY; p.y++) {
                if (landscape.Contains(world.GetBlockType(p))) continue;
                things++;
                EXPECT_TRUE(Furniture::IsPartOf(hub().furniture, p))
                    << NameOf(world.GetBlockType(p)) << " " << p.ToString();
            }
        EXPECT_GT(things, 100);
        // Anything that is missing in the hub is built again.
        for (const BlockType type : {BonusBoxVIP1, DailyQuestNPC, Portal}) {
            const std::vector<Vector2i> places = world.GetMapPointsOfBlockType(type);
            hub().world.SetBlock(None, places.at(0));
        }
        hub().furniture.erase("a way to the street, on the square");
        hub().isChanged = true;
        server.Restart();
        for (const BlockType type : {BonusBoxVIP1, DailyQuestNPC}) {
            const std::vector<Vector2i> places = hub().world.GetMapPointsOfBlockType(type);
            ASSERT_EQ(places.size(), 1u) << NameOf(type);
            EXPECT_TRUE(Furniture::IsPartOf(hub().furniture, places[0]));
        }
        EXPECT_TRUE(hub().world.GetPortalByEntryPointID("SQUARE"));
    }
}

TEST(Furniture, NobodyCanLockPublicWorlds) {
    TestServer server;
    for (int type = 1; type <= int(WorldType::Lounge); type++) {
        if (RunKind::Of(WorldType(type))) continue;  // it ends with its players
        const std::string name =
            ConfigData::GetWorldNameFromWorldType(WorldType(type)) + (WorldType(type) == WorldType::Lounge ? "EN" : "");
        TestClient ann{server, "ann", name};
        ann.Ask({Message("RtP")});
        const World& world = server.server->FindRoom(name)->world;
        for (const Vector2i p : world.GetMapPointsOfBlockType(SignLocalized))
            EXPECT_NE(As<ISign>(world.GetWorldItemData(p))->text, "WELCOME_SIGN") << name << ": nobody can dig there";
        server.server->FindAccount(ann.playerId)->record.AddItemToInventory(InventoryKey(LockWorld), 1);
        for (int aside = -2; aside <= 2; aside++)
            for (int up = -2; up <= 2; up++) {
                const Vector2i p = world.playerStartPosition + Vector2i{aside, up};
                ann.Ask({Message("SB").Add(p).Add("BlockType", LockWorld)});
            }
        EXPECT_FALSE(world.lockWorldDataHelper && world.lockWorldDataHelper->playerWhoOwnsLockId == ann.playerId)
            << name;
    }
}

TEST(Furniture, SettlersOfPublicWorldsGetTheirThingsBack) {
    TestServer server;
    TestClient ann{server, "ann", "MEADOW"}, ben{server, "ben", "MEADOW"};
    Room& room = server.server->OpenRoom("FISHING-101", BasicWorldBiome::Forest);
    World& world = room.world;
    const Vector2i lock = world.playerStartPosition + Vector2i{10, 1}, chest = lock + Vector2i{0, 1},
                   area = lock + Vector2i{12, 0}, box = area + Vector2i{0, 1}, dog = lock + Vector2i{3, 0},
                   cat = lock + Vector2i{4, 0};
    const struct {
        Vector2i p;
        BlockType type;
        const TestClient& owner;
    } things[] = {{lock, LockWorld, ann}, {chest, SmallChest, ann}, {area, LockSmall, ben},
                  {box, SmallChest, ben}, {dog, PetDog, ben},       {cat, PetCat, ann}};
    for (const Vector2i p : std::vector(world.GetMapPointsOfBlockType(LockWorld))) world.SetBlock(None, p);
    for (const auto& [p, type, owner] : things) {
        world.SetBlock(None, p);
        ASSERT_TRUE(world.SetBlock(type, p, LayerType::Block, {owner.playerId, owner.identity}));
        if (auto* storage = As<IStorage>(world.GetWorldItemData(p))) storage->slots = {{InventoryKey(Marble), 7}};
        if (auto* pet = As<IPet>(world.GetWorldItemData(p))) pet->ownerPlayerID = owner.playerId;
    }
    As<ILockSmall>(world.GetWorldItemData(area))->lockMapPoints = {area, box};
    // She can have only one of each of these, and already does.
    const auto pickaxe = InventoryDataFactory::SpawnDataClassForEnum(WeaponPickaxeEpic);
    As<PickaxeInventoryData>(pickaxe)->durability = 7;
    As<IStorage>(world.GetWorldItemData(chest))->slots.push_back({InventoryKey(WeaponPickaxeEpic), 1, pickaxe});
    As<IPet>(world.GetWorldItemData(cat))->name = "Old Tom";
    for (const BlockType one : {WeaponPickaxeEpic, PetCat})
        server.server->FindAccount(ann.playerId)->Add(InventoryKey(one), 1);
    room.furniture.clear();
    room.isChanged = true;
    // In a world without locks, a chest belonged to nobody.
    Room& square = server.server->OpenRoom("DAILYQUEST", BasicWorldBiome::Forest);
    const Vector2i open = square.world.playerStartPosition + Vector2i{10, 1};
    square.world.SetBlock(None, open);
    ASSERT_TRUE(square.world.SetBlock(SmallChest, open));
    As<IStorage>(square.world.GetWorldItemData(open))->slots = {{InventoryKey(Marble), 7}};
    square.furniture.clear();
    square.isChanged = true;
    const auto count = [&](BlockType type) {
        const auto ofOne = [&](const TestClient& owner) {
            return server.server->FindAccount(owner.playerId)->record.GetCount(InventoryKey(type));
        };
        return std::pair(ofOne(ann), ofOne(ben));
    };
    std::map<BlockType, std::pair<int, int>> wanted;
    for (const auto& [type, anns, bens] : {std::tuple(LockWorld, 1, 0),
                                           {LockSmall, 0, 1},
                                           {SmallChest, 1, 1},
                                           {PetDog, 0, 1},
                                           {Marble, 7, 7},
                                           {WeaponPickaxeEpic, 0, 0},
                                           {PetCat, 0, 0}})
        wanted[type] = {count(type).first + anns, count(type).second + bens};
    server.Restart();
    for (const auto& [type, counts] : wanted) EXPECT_EQ(count(type), counts) << NameOf(type);
    const World& now = server.server->FindRoom("FISHING-101")->world;
    ASSERT_TRUE(now.lockWorldDataHelper);
    EXPECT_EQ(now.lockWorldDataHelper->playerWhoOwnsLockId, ConfigData::lockMasterUserOwnerID);
    EXPECT_TRUE(now.lockSmallDataHelper.empty());
    const std::vector<CollectableData>& lying = server.server->FindRoom("DAILYQUEST")->world.collectables;
    ASSERT_EQ(lying.size(), 1u);
    EXPECT_EQ(lying[0].amount, 7);

    // She gets the old ones once she has no other.
    const auto logIn = [&] {
        server.Restart();
        TestClient(server, "ann").LogIn();
        return server.server->FindAccount(ann.playerId);
    };
    for (const BlockType one : {WeaponPickaxeEpic, PetCat}) logIn()->Remove(InventoryKey(one));
    for (int time = 0; time < 2; time++) {
        const PlayerData& record = logIn()->record;
        EXPECT_EQ(record.GetItemDurability(InventoryKey(WeaponPickaxeEpic)), 7);
        EXPECT_EQ(As<PetInventoryData>(record.GetInventoryData(InventoryKey(PetCat)))->name, "Old Tom");
        EXPECT_EQ(count(WeaponPickaxeEpic).first + count(PetCat).first, 2);
    }
}

TEST(Furniture, PortalsLeadThereAndBack) {
    TestServer server;
    World& world = server.server->OpenRoom("VANTORASTATION", BasicWorldBiome::Alien).world;
    const auto way = [&](const char* from) {
        Vector2i found;
        world.ForEachWorldItem([&](Vector2i p, const WorldItem& item) {
            if (const auto* portal = As<IPortal>(item); portal && portal->entryPointID == from) found = p;
        });
        return found;
    };
    const Vector2i square = way("SQUARE"), street = way("STREET");
    EXPECT_LE(std::abs(square.x - world.playerStartPosition.x), 12);
    EXPECT_EQ(square.y, world.playerStartPosition.y) << "it could be in a cave below";
    EXPECT_GT(street.x, square.x);
    EXPECT_EQ(As<IPortal>(world.GetWorldItemData(square))->targetEntryPointID, "STREET");
    EXPECT_TRUE(world.ValidatePortalEntry(square));
    EXPECT_TRUE(world.ValidatePortalEntry(street));
}

TEST(Furniture, PortalsKeepTheirNames) {
    TestServer server;
    TestClient ann(server, "ann", "VANTORASTATION");
    World& world = server.server->FindRoom("VANTORASTATION")->world;
    const Vector2i p = world.playerStartPosition + Vector2i{0, 1};
    world.SetBlock(Portal, p);
    const auto rename = [&](const char* name) {
        BSONObject portal = world.GetWorldItemData(p)->GetAsBSON();
        portal.Set("entryPointID", name);
        ann.Ask({Message("WIU").Add(p).Add("WiB", portal)});
        return As<IPortal>(world.GetWorldItemData(p))->entryPointID;
    };
    EXPECT_EQ(rename("ANNS"), "ANNS");
    EXPECT_EQ(rename("street"), "ANNS");
}

// A hub that was saved before the square was built.
class OldHub : public testing::Test {
protected:
    OldHub() {
        constexpr BlockSet props{YardLamp, StreetBench, Fountain};
        for (Vector2i p; p.x < Hub().worldSizeX; p.x++)
            for (p.y = entrance.y; p.y < Hub().worldSizeY; p.y++) {
                Hub().SetBlock(None, p, LayerType::Background);
                if (p.y > entrance.y || props.Contains(Hub().GetBlockType(p))) Hub().SetBlock(None, p);
            }
    }
    World& Hub() { return server.server->OpenRoom("VANTORASTATION", BasicWorldBiome::Alien).world; }
    void RaiseHill(int aside, int height) {
        for (Vector2i p = entrance + Vector2i{aside, 0}; p.y < entrance.y + height; p.y++) {
            Hub().SetBlock(AlienPurpleBackground, p, LayerType::Background);
            Hub().SetBlock(AlienSoilBlock, p);
        }
    }
    void BuildSquareAnew() {
        Room& room = server.server->OpenRoom("VANTORASTATION", BasicWorldBiome::Alien);
        room.furniture.erase("a square");
        room.isChanged = true;
        server.Restart();
    }
    int Surface(int aside) {
        Vector2i p = entrance + Vector2i{aside, 12};
        while (Hub().GetBlockType(p) != PavementLight && Hub().GetBlockType(p) != AlienSoilBlock) p.y--;
        return p.y - entrance.y;
    }

    TestServer server;
    const Vector2i entrance = Hub().playerStartPosition;
};

TEST_F(OldHub, LooseThingsOnAHillMoveDownWhenItIsLevelled) {
    const Vector2i hill = entrance + Vector2i{7, 4}, quests = entrance + Vector2i{3, 0};
    RaiseHill(7, 4);
    Hub().SetBlock(Sign, hill);
    As<ISign>(Hub().GetWorldItemData(hill))->text = "Meet me here";
    ASSERT_EQ(Hub().GetBlockType(quests), DailyQuestNPC);
    Hub().SetBlock(VendorNPC, quests);
    As<IVendorNPC>(Hub().GetWorldItemData(quests))->vendorNPCCatalogs = {3};
    Hub().SetBlock(DailyQuestNPC, entrance + Vector2i{16, 0});
    for (const Vector2i altar : std::vector(Hub().GetMapPointsOfBlockType(OldAltar))) Hub().SetBlock(None, altar);
    Hub().SetBlock(OldAltar, entrance + Vector2i{-8, -6});  // in a cave
    Hub().AddCollectable({SoilBlock, 5, InventoryItemType::Block}, hill);

    for (int time = 0; time < 2; time++) {
        BuildSquareAnew();
        const auto* sign = As<ISign>(Hub().GetWorldItemData(entrance + Vector2i{7, 0}));
        ASSERT_TRUE(sign);
        EXPECT_EQ(sign->text, "Meet me here");
        for (int aside = -20; aside <= 20; aside++)
            EXPECT_EQ(Hub().GetBlockType(entrance + Vector2i{aside, -1}), PavementLight) << aside;
        EXPECT_EQ(Hub().GetBlockType(quests), DailyQuestNPC) << "it belongs next to the entrance";
        const auto* vendor = As<IVendorNPC>(Hub().GetWorldItemData(entrance + Vector2i{16, 0}));
        ASSERT_TRUE(vendor);
        EXPECT_EQ(vendor->vendorNPCCatalogs, std::vector{3});
        const std::vector<Vector2i> altars = Hub().GetMapPointsOfBlockType(OldAltar);
        ASSERT_EQ(altars.size(), 1u);
        EXPECT_EQ(altars[0].y, entrance.y) << "nobody could reach the cave";
        ASSERT_EQ(Hub().collectables.size(), 1u);
        EXPECT_EQ(Hub().collectables[0].mapPoint, entrance + Vector2i(7, 0));
    }
}

TEST_F(OldHub, HousesKeepTheirHillAndStepsLeadThere) {
    // There is a wooden hut with wallpaper on one hill, a growing seed on another, and a wire across a third.
    for (int aside = 8; aside <= 14; aside++) RaiseHill(aside, 3);
    for (int aside = 10; aside <= 12; aside++)
        for (int up = 3; up < 6; up++) {
            const Vector2i p = entrance + Vector2i{aside, up};
            Hub().SetBlock(WoodWall, p, LayerType::Background);
            if (up == 5 || aside != 11) Hub().SetBlock(WoodBlock, p);
        }
    RaiseHill(-9, 2);
    const Vector2i seed = entrance + Vector2i{-9, 2}, wire = entrance + Vector2i{-13, 1};
    Hub().SetBlock(Tree, seed);
    Hub().PutOrCrossbreedSeedTo(seed, SoilBlock);
    RaiseHill(-13, 1);
    Hub().SetBlock(WiringInput, wire, LayerType::Wiring);

    const auto house = [&] {
        std::vector<BlockType> tiles;
        for (Vector2i p = entrance + Vector2i{10, 0}; p.x <= entrance.x + 12; p.x++)
            for (p.y = entrance.y; p.y < entrance.y + 8; p.y++)
                for (const LayerType layer : {LayerType::Block, LayerType::Background})
                    tiles.push_back(Hub().GetBlockType(p, layer));
        return tiles;
    };
    const std::vector<BlockType> before = house();
    BuildSquareAnew();
    EXPECT_EQ(house(), before);
    EXPECT_TRUE(Hub().GetSeedDataAt(seed));
    EXPECT_NE(Hub().GetBlockWiringType(wire), None);
    EXPECT_EQ(Surface(-13), 0) << "the hill is still there";
    for (int aside = -20; aside < 20; aside++) EXPECT_LE(std::abs(Surface(aside + 1) - Surface(aside)), 1) << aside;
}
