#include <gtest/gtest.h>

#include "engine/ui/Layouts.h"
#include "features/mining/WheelTurn.h"
#include "model/data/RoulettePrizes.h"
#include "tests/client/Hear.h"
#include "tests/client/HudStage.h"

TEST(WheelTurn, StopsOnItsSectorAtAnyFrameRateAndNeverJumps) {
    for (const float frame : {1 / 15.0f, 1 / 30.0f, 1 / 60.0f})
        for (const float answerAfter : {0.0f, 0.3f, 3.0f, 15.0f})
            for (int sector = 0; sector < WheelTurn::sectors; sector++) {
                WheelTurn turn;
                float now = 0, travel = 0;
                bool isAnswered = false;
                while (!turn.HasStopped(now)) {
                    ASSERT_LT(now, answerAfter + 10) << "it never stops";
                    now += frame;
                    if (!isAnswered && now >= answerAfter) {
                        isAnswered = true;
                        turn.StopOn(sector, now);
                    }
                    const float next = turn.Travel(now);
                    EXPECT_GE(next, travel - 0.01f);
                    EXPECT_LE(next - travel, WheelTurn::fullSpeed * frame + 0.1f);
                    travel = next;
                }
                EXPECT_EQ(WheelTurn::SectorAt(travel), sector);
                EXPECT_NEAR(WheelTurn::Turned(travel - WheelTurn::sectorAngle * float(sector) + 180), 180, 0.1f);
            }
}

namespace {
class MiningWheel : public HudStage {
protected:
    const Node* Piece(std::string_view path) const {
        return Layouts::Find(ControllerHelper::rootUI->GetMenufromCache(Screen::MiningRouletteUI)->node, path);
    }
};
}  // namespace

TEST_F(MiningWheel, StopsOnThePrizeEvenUnderAnotherScreen) {
    Enter();
    const InventoryKey coin(BlockType::ConsumableMiningToken);
    me->AddItemToInventory(coin, 2);
    ControllerHelper::rootUI->Open(Screen::MiningRouletteUI);
    Run(1.5f);
    Tap(Piece("BottomGroup/SpinButton"));
    EXPECT_EQ(me->GetCount(coin), 1);
    ControllerHelper::rootUI->Open(Screen::SettingsUI);
    Run(3);
    BSONObject answer = Message("SMiningR").Document();
    WheelPrize{.level = RewardLevel::FourStar, .type = RewardType::Gem, .amount = 700}.AddTo(answer);
    const int gems = me->gems;
    Hear(answer);
    EXPECT_EQ(me->gems, gems + 700);
    Run(8);
    const float travel = -Piece("Wheel/Sectors")->LocalRotation();
    EXPECT_EQ(WheelTurn::SectorAt(travel) % 8, 5) << "the sectors with four stars";
    EXPECT_EQ(Top(), Screen::GenericClaimPopupUI);
}
