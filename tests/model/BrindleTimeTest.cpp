#include <gtest/gtest.h>

#include "model/transport/BrindleTime.h"

// What the server wrote into its answer was true when that began its way back.
TEST(BrindleTime, AgreesWithTheServer) {
    const DateTime written = DateTime::FromDate(2026, 12, 5);
    BrindleTime::SetTimeOffset(written, 300, 0);
    EXPECT_NEAR((BrindleTime::Get() - written).TotalMilliseconds(), 150, 50);
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}
