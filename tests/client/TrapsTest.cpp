// Traps hit the player for as long as they are on and nothing is in their way; and the darkness of special worlds
// clears where somebody has been.
#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/scene/Clock.h"
#include "features/traps/Traps.h"
#include "model/items/Wiring.h"
#include "model/world/Directions.h"
#include "tests/client/RoomStage.h"

using enum BlockType;

namespace {
class TrapsOnStage : public RoomStage {
protected:
    TrapsOnStage() {
        Clock::fixedDeltaTime = 1 / 30.f;
        ConfigData::fpsSetting = FPSSetting::FPS30;
        EnterRoom(480, 270);
        SessionState::connectionStatus = PlayerConnectionStatus::InRoom;  // though no server is there
        here.x += 10;                                                     // on open ground
        for (int x = -5; x <= 5; x++)
            for (int y = -1; y <= 3; y++) Set(y < 0 ? SoilBlock : None, here + Vector2i{x, y});
    }
    ~TrapsOnStage() override {
        Clock::fixedDeltaTime = usualStep;
        ConfigData::fpsSetting = usualRate;
    }
    const float usualStep = Clock::fixedDeltaTime;
    const FPSSetting usualRate = ConfigData::fpsSetting;

    void Set(BlockType type, Vector2i p) const {
        world->SetBlock(type, p);
        controller->ChangeBlock(p);
    }
    void Switch(Vector2i p, bool isOn) const {
        const WorldItem trap = world->GetWorldItemData(p);
        isOn ? trap->SetAnimationOn() : trap->SetAnimationOff();
        isOn ? controller->ActivateSpriteAnimation(p) : controller->DeactivateSpriteAnimation(p);
    }
    // How often the avatar is hit in that many seconds. It stays in its place, and is healed all the time.
    int Strokes(float seconds) {
        constexpr float frame = 1 / 15.f, pause = 0.7f;  // between two hits
        Player& avatar = *controller->player;
        int strokes = 0;
        float since = pause;
        for (float time = 0; time < seconds; time += frame, since += frame) {
            if (avatar.IsPlayerDead()) avatar.ResetFunctionalityLocal(here, false);
            avatar.node->SetPosition(WorldController::ConvertPlayerMapPointToWorldPoint(here));
            me->health = me->GetMaxHitPoints();
            Engine::RunFrame(frame);
            if (me->health == me->GetMaxHitPoints()) continue;
            strokes += since >= pause;
            since = 0;
        }
        return strokes;
    }
    // 1 where nothing can be seen.
    float DarknessAt(Vector2i p) const {
        float darkness = 0;
        for (const auto& child : controller->node->Children())
            if (auto* fog = child->name == "FogOfWar" ? child->GetComponent<Drawable>() : nullptr) {
                DrawList list;
                fog->Draw(list, *Camera::Main());
                const Vector2 place = WorldController::ConvertMapPointToWorldPoint(p);
                for (int i = 0; i < list.Count(); i++)
                    if (const Quad& quad = list[i];
                        Rect{quad.corner.x, quad.corner.y, quad.right.x, quad.up.y}.Contains(place))
                        darkness += quad.tint.a;
            }
        return darkness;
    }
    void EnterDark(WorldType type) const {
        me->currentWorldType = type;
        Traps::InstantiateFogOfWar();
        Run(0.1f);
    }
};
}  // namespace

TEST_F(TrapsOnStage, StrikeRegularlyUntilOffOrBlocked) {
    const struct {
        BlockType type;
        Vector2i place;
        BlockDirection facing;
    } cases[] = {{FireTrap, {0, -1}, BlockDirection::Up},
                 {LaserBeamTrap, {-3, 0}, BlockDirection::Right},
                 {FireBallShooterTrap, {-3, 0}, BlockDirection::Right},
                 {LaserShooterTrap, {3, 0}, BlockDirection::Left}};
    constexpr float severalTurns = 8;
    for (const auto& [type, place, facing] : cases) {
        SCOPED_TRACE(NameOf(type));
        const Vector2i p = here + place;
        Set(type, p);
        const WorldItem trap = world->GetWorldItemData(p);
        trap->blockDirection = facing;
        controller->ChangeBlock(p);
        As<ITrap>(trap)->trapFrequencyType = TrapFrequencyType::Fast;  // every two seconds
        EXPECT_EQ(Strokes(1), 0);
        for (const char* time : {"at first", "again"}) {
            Switch(p, true);
            EXPECT_THAT(Strokes(severalTurns), testing::AllOf(testing::Ge(3), testing::Le(5))) << time;
            Switch(p, false);
            Strokes(1);  // a shot may be on its way
            EXPECT_EQ(Strokes(3), 0) << time;
        }
        As<ITrap>(trap)->trapFrequencyType = TrapFrequencyType::Slow;  // every six
        Switch(p, true);
        EXPECT_LE(Strokes(severalTurns), 2);
        As<ITrap>(trap)->trapFrequencyType = TrapFrequencyType::Fast;
        if (place.y == 0) {
            const Vector2i front = p + StepTo(facing);
            Set(SoilBlock, front);
            Strokes(7);  // until the trap notices
            EXPECT_EQ(Strokes(severalTurns), 0) << "the way is closed";
            Set(None, front);
            Switch(p, true);
            EXPECT_GE(Strokes(severalTurns), 3) << "and open again";
        }
        Set(place.y < 0 ? SoilBlock : None, p);
        Strokes(1);
        EXPECT_EQ(Strokes(3), 0) << "it was removed";
    }
}

TEST_F(TrapsOnStage, StrikeNewcomersOnceTheirWayIsFree) {
    const Vector2i p = here + Vector2i{1, 0};
    Set(FlameConstantTrap, p);
    world->GetWorldItemData(p)->blockDirection = BlockDirection::Left;
    Switch(p, true);
    world->SetBlock(SoilBlock, here);
    controller->ChangeBlock(p);  // as a newcomer sees it
    Set(None, here);
    EXPECT_GE(Strokes(3), 1);
}

TEST_F(TrapsOnStage, TheDarkClearsWhereSomebodyHasBeen) {
    const Vector2i start = controller->player->GetPlayerMapPoint(), farther = start + Vector2i{-6, 0};
    const struct {
        WorldType type;
        bool isDark, staysClear;
    } cases[] = {{WorldType::NetherWorld, true, true},
                 {WorldType::DeepNether, true, true},
                 {WorldType::GeneratedMine, true, true},
                 {WorldType::LoreWorld, true, false},
                 {WorldType::Default, false, false}};
    for (const auto& [type, isDark, staysClear] : cases) {
        SCOPED_TRACE(int(type));
        EnterDark(type);
        Traps::UpdateFogOfWarByPlayerMapPoint(start);
        EXPECT_LT(DarknessAt(start), 0.1f);
        EXPECT_EQ(DarknessAt(farther) > 0.5f, isDark);
        Traps::UpdateFogOfWarByPlayerMapPoint(farther);
        EXPECT_LT(DarknessAt(start), 0.1f);
        EXPECT_EQ(DarknessAt(farther) > 0.5f, isDark && !staysClear);
    }
}
