#include <gtest/gtest.h>

#include "model/transport/BrindleTime.h"

// The server's time was right when it sent the answer, half a round trip ago.
TEST(BrindleTime, AgreesWithTheServer) {
    const DateTime written = DateTime::FromDate(2026, 12, 5);
    BrindleTime::SetTimeOffset(written, 300, 0);
    EXPECT_NEAR((BrindleTime::Get() - written).TotalMilliseconds(), 150, 50);
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}

// A reply may be delayed in either direction. That is no reason to change a clock that may be right.
TEST(BrindleTime, ALateReplyCorrectsOnlyAWrongClock) {
    struct Case {
        int there, held, back;  // milliseconds
        double ahead;           // seconds
    };
    constexpr double day = 86400;
    const DateTime now = DateTime::FromDate(2026, 12, 5);
    for (const auto& [there, held, back, ahead] : {Case{200, 0, 700, 0},
                                                   {700, 0, 200, 0},
                                                   {1500, 0, 1500, day},
                                                   {1500, 0, 1500, -day},
                                                   {200, 1000, 200, -0.9}}) {
        BrindleTime::SetTimeOffset(now.AddSeconds(ahead), 0, 0);
        BrindleTime::SetTimeOffset(now.AddSeconds(-(held + back) / 1000.0), there + held + back, held);
        EXPECT_NEAR((BrindleTime::Get() - now).TotalMilliseconds(), 0, 100) << held << " " << back << " " << ahead;
    }
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}
