// The world scene without a server: what the player asks for, and what the server's answers do to tiles and colliders.
#include <gmock/gmock.h>

#include "base/Text.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/SceneLoader.h"
#include "client/view/SignWorldMessages.h"
#include "client/view/TileView.h"
#include "client/world/LooseItems.h"
#include "client/world/WorldController.h"
#include "engine/Engine.h"
#include "engine/device/Input.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Label.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/Device.h"
#include "model/config/Layers.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/DataFactory.h"
#include "model/items/Doors.h"
#include "model/items/Locks.h"
#include "model/items/Machines.h"
#include "model/items/Wiring.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/Message.h"
#include "model/requests/OutgoingMessages.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"
#include "tests/client/Hear.h"
#include "tests/client/SceneFixture.h"
#include "tests/support/Sent.h"

using enum BlockType;

namespace {
class WorldScene : public SceneFixture {
protected:
    WorldScene() {
        record->playerId = "me";
        record->tutorialState = TutorialState::TutorialCompleted;
        StaticPlayer::SetPlayerData(record);
        Scenes::Load(SceneLoader::worldSceneName);
        Run(0.1f);
        controller = ControllerHelper::worldController;
        world = controller->world.get();
        here = controller->player->GetPlayerMapPointForServer();
        OutgoingMessages::Open();
        OutgoingMessages::ClearMessages();
    }
    static bool Sends(const std::string& message) { return Sent().find(message) != std::string::npos; }

    // The name of the tile's picture, or nothing if there is none.
    static std::string Shown(Vector2i p, TilePart part = TilePart::Block) {
        const Sprite* sprite = ControllerHelper::tileView->At(part, p).sprite;
        return sprite ? sprite->name : "";
    }
    void Put(BlockType type, Vector2i p) const { controller->RemoteSetBlock(type, p, *World::GetLayerOf(type)); }
    void Break(BlockType type, Vector2i p) const { controller->DestroyBlock(p, type, None, false); }
    void LockWorldFor(const std::string& owner) const {
        const Vector2i lock = here + Vector2i{9, 0};
        world->SetBlock(LockWorld, lock, LayerType::Block, {owner, "OWNER"});
        As<LockData>(world->GetWorldItemData(lock))->lastActivatedTime = DateTime::UtcNow();
    }

    std::shared_ptr<PlayerData> record = std::make_shared<PlayerData>();
    Ref<WorldController> controller;
    World* world = nullptr;
    Vector2i here;
};
}  // namespace

TEST_F(WorldScene, APlacedBlockWaitsForTheServer) {
    const Vector2i p = here + Vector2i{1, 0}, far = here + Vector2i{20, 0};
    EXPECT_FALSE(controller->SetBlockWithTool(SoilBlock, far, 0));
    EXPECT_TRUE(controller->SetBlockWithTool(SoilBlock, p, 0));
    EXPECT_TRUE(Sends(fmt::format("ID='SB' x={} y={} BlockType={}", p.x, p.y, int(SoilBlock))));
    EXPECT_FALSE(controller->SetBlockWithTool(SoilBlock, p, 0)) << "it is waiting already";
    EXPECT_EQ(world->GetBlockType(p), None);
    EXPECT_EQ(Physics::Tile(p).shape, TileCollider::Shape::Box) << "it carries players at once";

    controller->RemoteSetBlock(SoilBlock, p);
    EXPECT_TRUE(ControllerHelper::tileView->Has(TilePart::Block, p));
    EXPECT_FALSE(world->IsWaitingForBlock(p));
    controller->RemoteSetBlock(BlockType(-5), p);
    controller->RemoteSetBlock(SoilBlock, {-1, 1000});
    EXPECT_EQ(world->GetBlockType(p), SoilBlock);
}

TEST_F(WorldScene, SeedsNeedGroundAndBreedOnce) {
    struct Case {
        const char* name;
        BlockType ground, planted;
        bool isCrossBred;
        BlockType thrown;
        bool isSent;
    };
    const Vector2i p = here + Vector2i{1, 0}, below = p - Vector2i{0, 1};
    for (const Case& each : {Case{"on soil", SoilBlock, None, false, Grass, true},
                             {"in the air", None, None, false, Grass, false},
                             {"fertilizer alone", SoilBlock, None, false, Fertilizer, false},
                             {"a pair that breeds", SoilBlock, SoilBlock, false, CaveWall, true},
                             {"a pair that doesn't", SoilBlock, Grass, false, Grass, false},
                             {"a third seed", SoilBlock, SoilBlock, true, CaveWall, false},
                             {"fertilizer on a breed", SoilBlock, WoodBlock, true, Fertilizer, true}}) {
        controller->RemoteSetBlock(None, p);
        controller->RemoteSetBlock(each.ground, below);
        if (each.planted != None) {
            SeedData seed;
            seed.blockType = each.planted;
            seed.isAlreadyCrossBred = each.isCrossBred;
            controller->RemoteSetBlock(Tree, p);
            world->ForceSetPlantedSeed(p, seed);
        }
        const InventoryKey key{each.thrown, InventoryItemType::Seed};
        record->AddItemToInventory(key);
        const int held = record->GetCount(key);
        controller->SetSeedWithTool(each.thrown, p, 0);
        EXPECT_EQ(Sends("ID='SS'"), each.isSent) << each.name;
        EXPECT_EQ(record->GetCount(key), held - each.isSent) << each.name;
    }
}

// Something else may have been placed there meanwhile.
TEST_F(WorldScene, ARefusedAnswerLeavesNothingWaiting) {
    const Vector2i p = here + Vector2i{1, 0};
    ASSERT_TRUE(controller->SetBlockWithTool(SoilBlock, p, 0));
    world->SetBlock(Water, p, LayerType::Water);
    world->SetIsWaitingForBlock(true, p, 0);
    const bool wasInited = std::exchange(ConfigData::blocksAreInited, true);
    const bool before = std::exchange(ConfigData::canBlockBeBehindWater.rows[std::size_t(SoilBlock)], false);
    controller->RemoteSetBlock(SoilBlock, p);
    ConfigData::canBlockBeBehindWater.rows[std::size_t(SoilBlock)] = before;
    ConfigData::blocksAreInited = wasInited;
    EXPECT_FALSE(world->IsWaitingForBlock(p));
    EXPECT_FALSE(ControllerHelper::tileView->Has(TilePart::Block, p));
}

TEST_F(WorldScene, ABrokenBlockStaysUntilTheServerAgrees) {
    const Vector2i p = here + Vector2i{1, 0};
    controller->RemoteSetBlock(SoilBlock, p);
    Sent();
    BlockHit hit{p};
    EXPECT_TRUE(controller->MineBlockWithTool(hit));
    EXPECT_TRUE(Sends(fmt::format("ID='HB' x={} y={}", p.x, p.y)));
    for (int i = 0; i < 50; i++) controller->MineBlockWithTool(hit);
    Run(0.1f);
    EXPECT_LT(world->GetTileState(p).hitsRequired, 1);
    EXPECT_EQ(Physics::Tile(p).shape, TileCollider::Shape::Box);

    controller->DestroyBlock(p, SoilBlock, None, true);
    EXPECT_EQ(Physics::Tile(p).shape, TileCollider::Shape::None);
    EXPECT_FALSE(ControllerHelper::tileView->Has(TilePart::Block, p));
    EXPECT_FALSE(controller->MineBlockWithTool(hit)) << "nothing is left to hit";
    EXPECT_FALSE(controller->MineBlockWithTool({here + Vector2i{30, 0}}));
}

TEST_F(WorldScene, AHitIsSentAtOnceAndLandsWithTheSwing) {
    const Vector2i p = here + Vector2i{1, 0};
    Put(Granite, p);
    const int whole = world->GetTileState(p).hitsRequired;
    controller->MineBlockWithTool({.mapPoint = p, .timeToWait = 0.2f});
    EXPECT_TRUE(Sends("ID='HB'"));
    Run(0.15f);
    EXPECT_EQ(world->GetTileState(p).hitsRequired, whole);
    Run(0.06f);
    EXPECT_LT(world->GetTileState(p).hitsRequired, whole);
}

TEST_F(WorldScene, BlocksThatBreakDuringAnAnimationLeaveNoPicture) {
    const Vector2i p = here + Vector2i{2, 0};
    Put(Door, p);
    controller->CheckDoorAnimationActivate(p, true, record.get());
    Break(Door, p);
    Run(0.5f);
    EXPECT_EQ(Shown(p), "");
}

TEST_F(WorldScene, GroundAndWaterShowTheirTopWhileNothingCoversThem) {
    const Vector2i below = here + Vector2i{2, 0}, above = below + Vector2i{0, 1};
    struct Case {
        BlockType ground, cover;
        bool covers;
    };
    for (const Case& each : {Case{SoilBlock, Granite, true},
                             {SoilBlock, Sunflower, false},
                             {SoilBlock, Water, true},
                             {SoilBlock, Fog, false},
                             {Water, Water, true},
                             {Water, Granite, true},
                             {Water, WoodenPlatform, false}}) {
        SCOPED_TRACE(fmt::format("{} on {}", NameOf(each.cover), NameOf(each.ground)));
        const auto showsTop = [&] {
            return Contains(Shown(below, each.ground == Water ? TilePart::Water : TilePart::Block), ".top");
        };
        Put(each.ground, below);
        Put(each.cover, above);
        EXPECT_EQ(showsTop(), !each.covers);
        Break(each.cover, above);
        EXPECT_TRUE(showsTop());
        Break(each.ground, below);
    }
}

// The table recognises families by the beginnings of their names, and once took hatches for hats.
TEST_F(WorldScene, ItemsWithRecordsCanBePlaced) {
    std::vector<std::string_view> unplaceable;
    for (int i = 1; i < blockTypeCount; i++)
        if (DataFactory::DoesEnumNeedDataClass(BlockType(i)) && World::GetLayerOf(BlockType(i)) != LayerType::Block)
            unplaceable.push_back(NameOf(BlockType(i)));
    EXPECT_EQ(fmt::format("{}", fmt::join(unplaceable, " ")), "");
}

TEST_F(WorldScene, ShadowsFallOnWallsOnly) {
    const Vector2i block = here + Vector2i{2, 2};
    Put(Granite, block);
    for (const auto& [piece, fallsOn] : {std::pair{TilePart::ShadowCenter, Vector2i{0, 0}},
                                         {TilePart::ShadowRight, {1, 0}},
                                         {TilePart::ShadowBottom, {0, -1}},
                                         {TilePart::ShadowCorner, {1, -1}}}) {
        EXPECT_FALSE(ControllerHelper::tileView->Has(piece, block));
        Put(CaveWall, block + fallsOn);
        EXPECT_TRUE(ControllerHelper::tileView->Has(piece, block));
        Break(CaveWall, block + fallsOn);
        EXPECT_FALSE(ControllerHelper::tileView->Has(piece, block));
    }
}

TEST_F(WorldScene, AdditionalPicturesOfATileAppearOnce) {
    const Vector2i p = here + Vector2i{2, 0};
    for (const int rating : {4, 5}) world->worldRatings.emplace_back().rating = rating;
    const std::pair<BlockType, const char*> cases[] = {{RatingBoard, "ratings/4 ratings/5"},
                                                       {EntrancePortal, "effects/portal-backdrop"}};
    for (const auto& [type, expected] : cases) {
        Put(type, p);
        controller->ChangeBlock(p);
        controller->UpdateRatingsAverageBlocks();
        std::vector<std::string> parts;
        for (const auto* part : ControllerHelper::tileView->Attachment(p)->GetComponentsInChildren<SpriteRenderer>())
            parts.push_back(part->sprite ? part->sprite->name : "nothing");
        EXPECT_EQ(Join(parts, " "), expected);
        Break(type, p);
        EXPECT_EQ(ControllerHelper::tileView->FindAttachment(p), nullptr);
    }
}

TEST_F(WorldScene, WiringIsShownWithTheToolWherePlayersMayWork) {
    const Vector2i lever = here + Vector2i{2, 0}, door = here + Vector2i{3, 0};
    Put(WiringTriggerLever, lever);
    Put(Door, door);
    EXPECT_EQ(Shown(lever, TilePart::Wiring), "blocks/WiringOutput");
    EXPECT_TRUE(Contains(Shown(door, TilePart::Wiring), "blocks/WiringInput"));
    EXPECT_FALSE(controller->IsWiringBlockActive(lever));
    record->hotSpotsBlockTypes[AnimationHotSpots::TopArmItem] = WeaponWiringTool;
    controller->ActivateWiringLayer();
    EXPECT_TRUE(controller->IsWiringBlockActive(lever));
    Break(WiringTriggerLever, lever);
    EXPECT_FALSE(controller->IsWiringBlockActive(lever));
    LockWorldFor("owner");
    controller->ActivateWiringLayer();
    EXPECT_FALSE(controller->IsWiringBlockActive(door));
    // The world's owner sees it on the land of others, too.
    world->SetBlock(LockSmall, door + Vector2i{1, 0}, LayerType::Block, {"owner", "OWNER"});
    world->lockSmallDataHelper.at(0)->lockMapPoints = {door};
    world->lockWorldDataHelper->playerWhoOwnsLockId = record->playerId;
    controller->ActivateWiringLayer();
    EXPECT_TRUE(controller->IsWiringBlockActive(door));
}

TEST_F(WorldScene, ANewWorldLeavesNothingOfTheLast) {
    Put(EntrancePortal, here);
    world->InitWorld("1", WorldLayoutType::Basic, "TEST", BasicWorldBiome::Forest);
    world->SetBlock(None, here);
    const CollectableData dropped = world->AddCollectable({SoilBlock, 1, InventoryItemType::Block}, {5, 50});
    controller->DoCollectableBlock(dropped);  // while it loads
    controller->ReInit();
    Run(0.1f);
    EXPECT_EQ(Shown(here), "");
    EXPECT_EQ(ControllerHelper::tileView->FindAttachment(here), nullptr);
    const LooseItems& items = *controller->node->GetComponentsInChildren<LooseItems>().at(0);
    EXPECT_TRUE(items.Shows(dropped.id));
    controller->RemoveCollectable(dropped.id, false);
    EXPECT_FALSE(items.Shows(dropped.id));

    EXPECT_THAT(Sent(), testing::ContainsRegex("ID='ULS'.*ID='rOP'.*ID='rAIp'.*ID='rAI'"));
    EXPECT_EQ(SessionState::connectionStatus, PlayerConnectionStatus::JoiningRoom);
    EXPECT_EQ(controller->player->GetPlayerMapPoint(), world->playerStartPosition);
}

TEST_F(WorldScene, AWorldForMeasuringFillsWithAvatarsOnce) {
    const auto avatars = [] {
        std::size_t count = 0;
        Scenes::ForEachRoot([&](Node& root) { count += root.GetComponentsInChildren<Player>().size(); });
        return count;
    };
    const std::size_t before = avatars();
    world->worldLayoutType = WorldLayoutType::BasicWithBots;
    for (int time = 0; time < 2; time++) {
        controller->ReInit();
        Run(0.1f);
        EXPECT_EQ(avatars(), before + 49);
    }
}

TEST_F(WorldScene, IdlePlayersFallAsleepAndAreSentHome) {
    struct Case {
        double idle;
        bool pressesKey, sleeps, isSentHome;
    };
    for (const Case& each : {Case{100, false, false, false},
                             {130, false, true, false},
                             {700, true, false, false},
                             {-30, false, false, false},
                             {610, false, false, true},
                             {-61, false, false, true}}) {  // the device's clock was turned back
        controller->shouldCheckPlayerActivity = true;
        controller->lastPlayerActivityDateTime = DateTime::UtcNow().AddSeconds(-each.idle);
        Input::Clear();
        if (each.pressesKey) Input::PutKey(Key::Z, true);
        Input::NextFrame();
        controller->Update();
        EXPECT_EQ(controller->player->GetCurrentAnimation() == AnimationNames::Sleep, each.sleeps) << each.idle;
        EXPECT_EQ(!controller->shouldCheckPlayerActivity, each.isSentHome) << each.idle;
    }
}

TEST_F(WorldScene, DoorsStopPlayersWhoMayNotPass) {
    const Vector2i door = here + Vector2i{2, 0};
    struct Case {
        const char* name;
        BlockType type;
        std::function<void()> prepare;
        bool stops, opensForOthers;
    };
    PlayerData other;
    other.playerId = "other";
    other.xpLevel = 9;
    LockWorldFor("owner");
    const auto record = [&] { return world->GetWorldItemData(door); };
    const std::vector<Case> cases = {
        {"locked", Door, [] {}, true, false},
        {"open to all", Door, [&] { As<IDoor>(record())->isLocked = false; }, false, true},
        {"VIPs'", BonusDoorVIP, [] {}, true, true},
        {"for level 10", DoorLevel, [&] { As<IDoorLevelVIP>(record())->SetMinLevel(10); }, true, false},
        {"for all levels", DoorLevel, [] {}, false, true},
        {"of no clan", DoorClan, [] {}, false, true},
        {"of a faction", DoorFactionDark, [] {}, true, false},
        {"a locked hatch", HatchWooden, [] {}, true, false},
    };
    for (const Case& each : cases) {
        world->SetBlock(None, door);
        world->SetBlock(each.type, door);
        each.prepare();
        controller->ChangeBlock(door);
        EXPECT_EQ(controller->IsDoorColliderOn(door), each.stops) << each.name;
        EXPECT_EQ(controller->DoesPlayerHaveRightToGoDoor(door, &other), each.opensForOthers) << each.name;
        EXPECT_EQ(Physics::Tile(door).layer, Layers::Doors) << each.name;
    }
}

TEST_F(WorldScene, EveryDoorVisiblyOpensAndCloses) {
    const Vector2i door = here + Vector2i{2, 0};
    const auto look = [&] { return Shown(door) + (Shown(door, TilePart::Effect).empty() ? "" : " with a field"); };
    for (int i = 0; i < blockTypeCount; i++) {
        const auto type = BlockType(i);
        if (!ConfigData::IsAnyDoor(type)) continue;
        Put(type, door);
        const std::string shut = look();
        controller->CheckDoorAnimationActivate(door, true, record.get());
        Run(0.4f);
        EXPECT_NE(look(), shut);
        controller->CheckDoorAnimationDeactivate(door, true, record.get());
        Run(0.4f);
        EXPECT_EQ(look(), shut);
        Break(type, door);
    }
}

TEST_F(WorldScene, AVIPDoorClosesWhenTheVIPTimeIsOver) {
    const Vector2i door = here + Vector2i{2, 0};
    LockWorldFor("owner");
    record->vipEndTime = DateTime::UtcNow().AddDays(1);
    Put(BonusDoorVIP, door);
    Run(0.5f);
    controller->CheckDoorCollider(door);  // must not start a second watch, which would check a second from now
    EXPECT_FALSE(controller->IsDoorColliderOn(door));
    Run(0.7f);
    record->vipEndTime = {};
    Run(0.5f);
    EXPECT_FALSE(controller->IsDoorColliderOn(door));
    Run(0.5f);
    EXPECT_TRUE(controller->IsDoorColliderOn(door));
}

TEST_F(WorldScene, ALevelDoorOpensAsSoonAsTheLevelIsReached) {
    const Vector2i door = here + Vector2i{2, 0}, hatch = here + Vector2i{2, 2};
    LockWorldFor("owner");
    record->xpLevel = 4;
    record->vipEndTime = DateTime::UtcNow().AddDays(1);
    Put(DoorLevel, door);
    As<IDoorLevelVIP>(world->GetWorldItemData(door))->SetMinLevel(5);
    controller->CheckDoorCollider(door);
    Put(HatchVIP, hatch);
    EXPECT_TRUE(controller->IsDoorColliderOn(door));
    EXPECT_FALSE(controller->IsDoorColliderOn(hatch));
    record->xpLevel = 5;
    record->vipEndTime = {};
    Run(1.1f);
    EXPECT_FALSE(controller->IsDoorColliderOn(door));
    EXPECT_TRUE(controller->IsDoorColliderOn(hatch));
}

TEST_F(WorldScene, PlatformsGiveWayAndCarryAgain) {
    const Vector2i p = here + Vector2i{2, 0};
    for (const auto& [type, patience] : {std::pair{CloudPlatform, 0.f},
                                         {CottonCandyPlatform, 0.f},
                                         {TrapdoorMetalPlatform, 0.5f},
                                         {TrapdoorWoodenPlatform, 0.5f}}) {
        SCOPED_TRACE(NameOf(type));
        Put(type, p);
        if (patience > 0) controller->CheckOpenAfterTouchDelayAnimationActivate(p, patience - 0.05f);
        EXPECT_FALSE(Sends("ID='WIU'"));
        controller->CheckOpenAfterTouchDelayAnimationActivate(p, 0.1f);
        EXPECT_TRUE(Sends("ID='WIU'"));
        int framesOpen = 0;
        for (int frame = 0; frame < 150; frame++) {
            Engine::RunFrame(1 / 60.f);
            framesOpen += !Physics::Tile(p).enabled;
        }
        EXPECT_GT(framesOpen, 15) << "long enough to fall through";
        EXPECT_TRUE(Physics::Tile(p).enabled);
        EXPECT_EQ(Shown(p), "blocks/" + std::string(NameOf(type)));
        Break(type, p);
    }
}

TEST_F(WorldScene, TrapsKeepTheirPlaceInTheCommonCycle) {
    const Vector2i trap = here + Vector2i{2, 0};
    controller->RemoteSetBlock(SpikeTrap, trap);
    const FPSSetting before = ConfigData::fpsSetting;
    auto& settings = *As<ITrap>(world->GetWorldItemData(trap));
    struct Case {
        FPSSetting rate;
        TrapFrequencyType frequency;
        int index, cycle, offset;
    };
    for (const Case& each : {Case{FPSSetting::FPS60, TrapFrequencyType::Normal, 2, 240, 96},
                             {FPSSetting::FPS30, TrapFrequencyType::Normal, 2, 120, 48},
                             {FPSSetting::FPS30, TrapFrequencyType::ExtraSlow, 4, 360, 288},
                             {FPSSetting::FPS60, TrapFrequencyType::ExtraFast, 0, 60, 0}}) {
        ConfigData::fpsSetting = each.rate;
        settings.trapFrequencyType = each.frequency, settings.trapSyncIndex = each.index;
        EXPECT_EQ(controller->GetTrapFrequencyFixedStepCount(trap), each.cycle);
        EXPECT_EQ(controller->GetTrapSyncFixedStepCountFromZeroToThis(trap), each.offset);
    }
    ConfigData::fpsSetting = before;
}

TEST_F(WorldScene, RadiosShowMessagesOnTheirFrequency) {
    const Vector2i tuned = here + Vector2i{2, 0}, elsewhere = here + Vector2i{4, 0}, untuned = here + Vector2i{6, 0};
    for (const Vector2i p : {tuned, elsewhere, untuned}) world->SetBlock(AmateurRadio, p);
    As<IFrequencyItem>(world->GetWorldItemData(tuned))->SetFrequency(900);
    As<IFrequencyItem>(world->GetWorldItemData(elsewhere))->SetFrequency(901);
    const auto shown = [] {
        std::vector<std::string> texts;
        for (const Label* label : SignWorldMessages::GetSignMessageParent()->GetComponentsInChildren<Label>())
            texts.push_back(label->Text());
        return texts;
    };
    for (const char* nobodys : {"0", "LOCAL", "902"}) world->ShowRadioSignMessages(nobodys, "Anybody there?");
    Run(0.1f);
    EXPECT_EQ(shown(), std::vector<std::string>{});
    world->ShowRadioSignMessages("900", "Good evening");  // for three seconds
    Run(2.5f);
    EXPECT_EQ(shown(), std::vector<std::string>{"Good evening"});
    Run(1.5f);
    EXPECT_EQ(shown(), std::vector<std::string>{});
    world->ShowRadioSignMessages("901", "Good night");
    Run(0.5f);
    EXPECT_EQ(shown(), std::vector<std::string>{"Good night"});
    world->SetBlock(None, elsewhere);
    Run(0.5f);
    EXPECT_EQ(shown(), std::vector<std::string>{}) << "said by a radio that is broken";
}

TEST_F(WorldScene, ChangesOfAnItemsRecordAreReported) {
    const auto update = [&](const WorldItem& item, Vector2i p) {
        BSONObject message;
        message.Set("x", p.x);
        message.Set("y", p.y);
        message.Set("WiB", item->GetAsBSON());
        world->WorldItemUpdate(message);
    };
    std::vector<BlockType> heard;
    World::itemChanged.Add(controller, [&](const ItemChange& change) {
        EXPECT_EQ(change.mapPoint, here);
        EXPECT_NE(change.before, change.now);
        EXPECT_EQ(change.now, world->GetWorldItemData(here));
        heard.push_back(change.now->blockType);
    });
    // Including those with special handling, and what the player has touched.
    const std::vector<BlockType> kinds{LockSmall, LockWorld, SmallChest, GiftBox, Sign, PunchingBag};
    for (const BlockType type : kinds) {
        world->SetBlock(type, here);
        update(DataFactory::SpawnDataClassForEnum(type, 7), here);
        world->SetBlock(None, here);
    }
    EXPECT_EQ(heard, kinds);
    World::itemChanged.Remove(controller);
}

TEST_F(WorldScene, ARefusalFreesItsTile) {
    const Vector2i p = here + Vector2i{1, 0};
    controller->RemoteSetBlock(SoilBlock, p - Vector2i{0, 1});
    const InventoryKey seed{Grass, InventoryItemType::Seed};
    record->AddItemToInventory(seed);
    controller->SetSeedWithTool(Grass, p, 0);
    ASSERT_TRUE(world->IsWaitingForBlock(p));
    Hear(Message("RollbackSetSeedNoRightToModify").Add(p).Add("BlockType", Grass));
    EXPECT_FALSE(world->IsWaitingForBlock(p));
    EXPECT_EQ(record->GetCount(seed), 1);
    ASSERT_TRUE(controller->SetBlockWithTool(SoilBlock, p, 0));
    Hear(Message("RollbackSetBlockNoRightToModify").Add(p).Add(InventoryKey(SoilBlock)));
    EXPECT_FALSE(world->IsWaitingForBlock(p));
}

TEST_F(WorldScene, ItemsWithoutRoomArePickedUpOnTheNextVisit) {
    SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
    CollectableData stone(Granite, 1, InventoryItemType::Block);
    stone.id = 5, stone.mapPoint = here, stone.posX = float(here.x), stone.posY = float(here.y);
    const auto visit = [&](int slots) {
        record->inventorySlots = slots;
        controller->player->ResetFunctionalityLocal(here + Vector2i{6, 0}, false);
        Run(0.3f);
        Sent();
        controller->player->ResetFunctionalityLocal(here, false);
        Run(0.3f);
        return Sends("CollectableID=5");
    };
    controller->DoCollectableBlock(stone);
    EXPECT_FALSE(visit(0));
    EXPECT_TRUE(visit(20));
}

TEST_F(WorldScene, ATrapThatIsSwitchedOffHurtsNobody) {
    const Vector2i p = here + Vector2i{3, 0};
    controller->RemoteSetBlock(FireTrap, p);
    controller->ActivateSpriteAnimation(p);
    const WorldItem trap = world->GetWorldItemData(p);
    trap->SetAnimationOn();
    for (int i = 0; i < 400 && !trap->doDamageNow; i++) Run(0.02f);
    EXPECT_TRUE(trap->doDamageNow);
    controller->DeactivateSpriteAnimation(p);
    EXPECT_FALSE(trap->doDamageNow);
}
