#include <gtest/gtest.h>

#include "features/mining/WheelTurn.h"

TEST(WheelTurn, StopsOnItsSectorAtAnyFrameRateAndNeverJumps) {
    for (const float frame : {1 / 15.0f, 1 / 30.0f, 1 / 60.0f})
        for (const float answerAfter : {0.0f, 0.3f, 3.0f, 15.0f})
            for (int sector = 0; sector < WheelTurn::sectors; sector++) {
                WheelTurn turn;
                float now = 0, travel = 0;
                bool isAnswered = false;
                while (!turn.HasStopped(now)) {
                    ASSERT_LT(now, answerAfter + 10) << "it turns for ever";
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
