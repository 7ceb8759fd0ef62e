// Which placed items the wrench opens, and for whom.
#include "client/ui/hud/NotificationController.h"
#include "client/world/Wrench.h"
#include "model/config/blocks/BlockTable.h"
#include "model/items/Locks.h"
#include "tests/client/HudStage.h"

using enum BlockType;

namespace {
class WrenchInHand : public HudStage {};
}  // namespace

TEST_F(WrenchInHand, OpensOnlyWhatTakesIt) {
    constexpr BlockSet withoutScreens{Mailbox, PetDog, PetCat, PetSlime};
    std::vector<std::string> wrong;
    for (int number = 1; number < int(END_OF_THE_ENUM); number++) {
        const auto type = BlockType(number);
        const bool takesWrench = ConfigData::GetToolUsableForBlock(type) == PlayerTool::WrenchTool;
        if ((Wrench::ScreenOf(type) != Screen::None) != (takesWrench && !withoutScreens.Contains(type)))
            wrong.emplace_back(NameOf(type));
    }
    EXPECT_THAT(wrong, testing::IsEmpty());
}

TEST_F(WrenchInHand, ANoteSaysWhoseLandItIs) {
    Enter();
    const Vector2i sign = here + Vector2i{1, 0}, lock = here + Vector2i{2, 0}, far = here + Vector2i{9, 0};
    for (const Vector2i p : {sign, lock, far}) world->SetBlock(None, p);
    world->SetBlock(Sign, sign);
    world->SetBlock(Sign, far);
    Wrench::UseOn(here + Vector2i{0, 1});  // nothing is there
    Wrench::UseOn(sign);                   // unlocked land is everybody's
    EXPECT_THAT(Notes(), testing::IsEmpty());
    Run(1);
    ControllerHelper::rootUI->Close(Top());
    Run(1);
    world->SetBlock(LockWorld, lock, LayerType::Block, {"ben", "BEN"});
    Wrench::UseOn(far);
    EXPECT_THAT(Notes(), testing::IsEmpty());
    Wrench::UseOn(sign);
    EXPECT_THAT(Notes(), testing::ElementsAre(testing::HasSubstr("BEN")));
}
