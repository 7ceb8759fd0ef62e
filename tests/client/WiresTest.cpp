// Traps that are on, and the settings of items that wires can lead to.
#include "client/ui/items/PlacedItemUI.h"
#include "client/view/GenericStorage.h"
#include "model/items/Wiring.h"
#include "tests/client/RoomStage.h"

using enum BlockType;

namespace {
class TrapsAndWires : public RoomStage {
protected:
    TrapsAndWires() {
        GenericStorage::MakeOnce();  // shots need their pictures
        EnterRoom();
        SessionState::connectionStatus = PlayerConnectionStatus::InRoom;  // otherwise the avatar feels nothing
        Run(0.5f);
    }
    void Clear(Vector2i p) const {
        world->SetBlock(None, p);
        controller->ChangeBlock(p);
    }
    WorldItem Put(BlockType type, Vector2i p) const {
        world->SetBlock(None, p);
        world->SetBlock(type, p, LayerType::Block, {"me", "ANN"});
        controller->ChangeBlock(p);
        return world->GetWorldItemData(p);
    }
    void Switch(WorldItemBase& trap, Vector2i p, bool isOn) const {
        trap.isAnimationOn = isOn;
        isOn ? controller->ActivateSpriteAnimation(p) : controller->DeactivateSpriteAnimation(p);
    }
    // The damage that the player takes by standing there for some seconds.
    int Harm(float seconds = 9) const {
        controller->player->ResetFunctionalityLocal(here, false);
        me->health = me->GetMaxHitPoints();
        int harm = 0;
        for (float time = 0; time < seconds; time += 0.5f) {
            Run(0.5f);
            harm += me->GetMaxHitPoints() - me->health;
            me->health = me->GetMaxHitPoints();
        }
        return harm;
    }
};
}  // namespace

TEST_F(TrapsAndWires, ATrapHurtsAsLongAsItIsOnAndItsWayIsFree) {
    const struct {
        BlockType type;
        Vector2i place;
        BlockDirection direction;
        bool strikesFar;
    } cases[] = {{SpikeTrap, {0, -1}, BlockDirection::Up, false},
                 {FireBallShooterTrap, {-3, 0}, BlockDirection::Right, true},
                 {LaserBeamTrap, {3, 0}, BlockDirection::Left, true}};
    for (const auto& [type, place, direction, strikesFar] : cases) {
        SCOPED_TRACE(NameOf(type));
        for (int x = -3; x <= 3; x++) Clear(here + Vector2i{x, 0});
        const Vector2i p = here + place;
        const BlockType before = world->GetBlockType(p);
        WorldItemBase& trap = *Put(type, p);
        trap.blockDirection = direction;
        controller->ChangeBlock(p);
        EXPECT_EQ(Harm(5), 0);
        Switch(trap, p, true);
        EXPECT_GT(Harm(), 0);
        EXPECT_GT(Harm(), 0) << "again and again";
        if (strikesFar) {
            const Vector2i between = here + Vector2i{place.x / 3, 0};
            Put(GreyBrick, between);
            Harm(5);  // what is on its way
            EXPECT_EQ(Harm(), 0) << "a wall keeps it off";
            Clear(between);
        }
        Switch(trap, p, false);
        Harm(3);
        EXPECT_EQ(Harm(5), 0) << "it is off again";
        before == None ? Clear(p) : void(Put(before, p));
    }
}

TEST_F(TrapsAndWires, SettingsAreKeptByAcceptAndShownAtTheNextOpening) {
    const Vector2i p = here + Vector2i{1, 0};
    const struct {
        Screen screen;
        BlockType type;
        const char* row;
        int picture = 0;  // from 1, among several
    } cases[] = {{Screen::ItemWiringTriggerUI, WiringTriggerLever, "ANYONE_CAN_USE/Value"},
                 {Screen::ItemTrapUI, SpikeTrap, "LAUNCH_TIME_STEP/Value/More"},
                 {Screen::ItemTrapUI, FireBallShooterTrap, "ITEM_DIRECTION/Value", 3},
                 {Screen::ItemMetalFanUI, HugeMetalFan, "ITEM_DIRECTION/Value", 1},
                 {Screen::ItemDisappearingBlockUI, DisappearingBlock, "TOGGLEABLE_HITTING/Value"},
                 {Screen::ItemWiringTriggerPuzzleUI, WiringTriggerPuzzleLoreDark, "CORRECT_STATE/Value", 2}};
    for (const auto& [screen, type, row, picture] : cases) {
        SCOPED_TRACE(NameOf(type));
        const WorldItemBase& item = *Put(type, p);
        const std::string before = Describe(item.GetAsBSON());
        std::string kept = before;
        for (const bool isAccepted : {false, true, false}) {
            PlacedItemUI::Open(screen, p);
            Run(0.7f);
            ASSERT_EQ(Top(), screen);
            Sent();
            Node* choice = Piece(std::string("Form/") + row);
            if (isAccepted) Tap(picture ? choice->Child(picture) : choice);
            isAccepted ? TapOn("PositiveButton") : Press(Key::Escape);
            Run(0.5f);
            EXPECT_EQ(Sent().find("ID='WIU'") != std::string::npos, isAccepted);
            EXPECT_EQ(Describe(item.GetAsBSON()) != kept, isAccepted);
            kept = Describe(item.GetAsBSON());
        }
        EXPECT_NE(kept, before);
    }
}

// A button whose settings were changed is released, and a trap that was turned strikes elsewhere.
TEST_F(TrapsAndWires, ChangedSettingsTakeEffectAtOnce) {
    const Vector2i p = here + Vector2i{3, 0};
    for (int x = -3; x <= 4; x++) Clear(here + Vector2i{x, 0});
    const auto change = [&](Screen screen, const char* row, int picture) {
        controller->player->ResetFunctionalityLocal(p + Vector2i{1, 0}, false);  // behind the beam
        Run(0.3f);
        PlacedItemUI::Open(screen, p);
        Run(0.7f);
        Node* choice = Piece(std::string("Form/") + row);
        Tap(picture ? choice->Child(picture) : choice);
        TapOn("PositiveButton");
    };
    WorldItemBase& beam = *Put(LaserBeamTrap, p);
    beam.blockDirection = BlockDirection::Left;
    controller->ChangeBlock(p);
    Switch(beam, p, true);
    EXPECT_GT(Harm(), 0);
    change(Screen::ItemTrapUI, "ITEM_DIRECTION/Value", 2);
    Harm(3);
    EXPECT_EQ(Harm(), 0) << "it strikes upwards now";
    WorldItemBase& button = *Put(WiringTriggerButton, p);
    button.isAnimationOn = true;
    change(Screen::ItemWiringTriggerUI, "ANYONE_CAN_USE/Value", 0);
    EXPECT_FALSE(button.isAnimationOn);
}
