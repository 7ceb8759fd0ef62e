// Wires drawn by taps: what the tool accepts, and what it says otherwise.
#include "client/audio/AudioManager.h"
#include "client/view/WiringWireController.h"
#include "tests/client/HudStage.h"

using enum BlockType;
using testing::HasSubstr;

namespace {
class WiringToolInHand : public HudStage {
protected:
    WiringToolInHand() {
        Enter();
        me->hotSpotsBlockTypes[AnimationHotSpots::TopArmItem] = WeaponWiringTool;
        controller->SelectTool(SelectedTool::ToolWiring);
        for (int x = 1; x <= 4; x++) Put(None, x);
        Put(WiringTriggerLever, 1);
        Put(LavaLamp, 2);
        Put(LavaLamp, 3);
        Sent();
    }
    Vector2i At(int x) const { return here + Vector2i{x, 0}; }
    void Put(BlockType type, int x) { world->SetBlock(type, At(x)); }
    std::string Tap(int x) {
        ControllerHelper::wiringWireController->Tap(At(x));
        return Sent();
    }
    bool IsWired(int from, int to) const {
        const WiringItem* item = world->GetWiringItemData(At(to));
        return item && std::ranges::count(item->inputs, At(from)) == 1;
    }
    bool IsDrawing() const { return ControllerHelper::wiringWireController->Start().has_value(); }
};
}  // namespace

TEST_F(WiringToolInHand, TwoTapsDrawAWireAndTwoMoreCutIt) {
    EXPECT_EQ(Tap(1), Tap(1));  // the same tile again cancels the wire
    EXPECT_FALSE(IsDrawing());
    Tap(1);
    EXPECT_THAT(Tap(2), HasSubstr("ID='WiC'"));
    EXPECT_TRUE(IsWired(1, 2));
    EXPECT_FALSE(IsDrawing());
    Tap(2);  // a lamp sends nothing, but it can lose its wire
    EXPECT_THAT(Tap(1), HasSubstr("ID='WiD'"));
    EXPECT_FALSE(IsWired(1, 2));
}

TEST_F(WiringToolInHand, ARefusalSaysWhyAndKeepsTheWireInHand) {
    Tap(2);
    EXPECT_FALSE(IsDrawing());
    EXPECT_EQ(Notes().size(), 1u);  // a lamp has no outputs
    Tap(1);
    Tap(2);
    Tap(1);
    Run(1);
    const std::size_t before = Notes().size();
    Tap(2);
    EXPECT_TRUE(IsDrawing());
    EXPECT_GT(Notes().size(), before);  // they are wired already
    Tap(3);
    EXPECT_TRUE(IsWired(1, 3));
}

TEST_F(WiringToolInHand, AnotherToolPutsTheWireDown) {
    Tap(1);
    controller->SelectTool(SelectedTool::Fist);
    Run(0.1f);
    EXPECT_FALSE(IsDrawing());
}
