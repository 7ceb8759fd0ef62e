// The world scene without a server: what the player asks for, and what the server's answers do to tiles and colliders.
#include <gtest/gtest.h>

#include "config/Device.h"
#include "config/blocks/BlockTable.h"
#include "engine/Engine.h"
#include "engine/draw/Sprite.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutFile.h"
#include "net/bson/SimpleBSON.h"
#include "net/client/ControllerHelper.h"
#include "net/client/SceneLoader.h"
#include "net/requests/OutgoingMessages.h"
#include "net/transport/SessionState.h"
#include "player/avatar/Player.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "tests/support/Describe.h"
#include "world/controller/WorldController.h"
#include "world/items/Doors.h"
#include "world/items/Locks.h"
#include "world/items/Machines.h"
#include "world/items/Wiring.h"
#include "world/model/World.h"
#include "world/view/SignWorldMessages.h"
#include "world/view/TileView.h"

using enum BlockType;

namespace {
class WorldScene : public testing::Test {
protected:
    WorldScene() {
        if (!Sprites::Find("blocks/SoilBlock")) Sprites::Add("blocks/SoilBlock", Picture(8, 8));
        Layouts::SetFolder(SOURCE_DIR "/assets/ui");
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
    ~WorldScene() override {
        OutgoingMessages::Open(false);
        Scenes::EndAll();
        StaticPlayer::ClearStaticPlayer();
        Physics::Clear();
    }
    static void Run(float seconds) {
        for (float time = 0; time < seconds; time += 1 / 60.f) Engine::RunFrame(1 / 60.f);
    }
    // What goes to the server next; other things may be among it.
    static bool Sends(const std::string& message) {
        const BSONObject batch = SimpleBSON::Load(OutgoingMessages::TurnMessagesToBytesAndConsumeThem());
        return Describe(batch).find(message) != std::string::npos;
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
    EXPECT_FALSE(controller->SetBlockWithTool(SoilBlock, p, 0)) << "it waits already";
    EXPECT_EQ(world->GetBlockType(p), None);
    EXPECT_EQ(Physics::Tile(p).shape, TileCollider::Shape::Box) << "one stands on it at once";

    controller->RemoteSetBlock(SoilBlock, p);
    EXPECT_TRUE(ControllerHelper::tileView->Has(TilePart::Block, p));
    EXPECT_FALSE(world->IsWaitingForBlock(p));
    controller->RemoteSetBlock(BlockType(-5), p);
    controller->RemoteSetBlock(SoilBlock, {-1, 1000});
    EXPECT_EQ(world->GetBlockType(p), SoilBlock);
}

// The model may hold something that came in between.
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
    Sends("");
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

TEST_F(WorldScene, DoorsStopWhoMayNotPass) {
    const Vector2i door = here + Vector2i{2, 0}, lock = here + Vector2i{5, 0};
    struct Case {
        const char* name;
        BlockType type;
        std::function<void()> prepare;
        bool stops, opensForOthers;
    };
    PlayerData other;
    other.playerId = "other";
    other.xpLevel = 9;
    world->SetBlock(LockWorld, lock, LayerType::Block, {"owner", "OWNER"});
    As<LockData>(world->GetWorldItemData(lock))->lastActivatedTime = DateTime::UtcNow();
    const auto record = [&] { return world->GetWorldItemData(door); };
    const std::vector<Case> cases = {
        {"locked", Door, [] {}, true, false},
        {"open to all", Door, [&] { As<IDoor>(record())->isLocked = false; }, false, true},
        {"VIPs'", BonusDoorVIP, [] {}, true, true},
        {"for level 10", DoorLevel, [&] { As<IDoorLevelVIP>(record())->SetMinLevel(10); }, true, false},
        {"for all levels", DoorLevel, [] {}, false, true},
        {"of no clan", DoorClan, [] {}, false, true},
    };
    for (const Case& each : cases) {
        world->SetBlock(None, door);
        world->SetBlock(each.type, door);
        each.prepare();
        controller->ChangeBlock(door);
        EXPECT_EQ(controller->IsDoorColliderOn(door), each.stops) << each.name;
        EXPECT_EQ(controller->DoesPlayerHaveRightToGoDoor(door, &other), each.opensForOthers) << each.name;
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

TEST_F(WorldScene, RadiosShowWhatIsSaidOnTheirFrequency) {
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
}
