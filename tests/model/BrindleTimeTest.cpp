#include <gtest/gtest.h>

#include "model/transport/BrindleTime.h"

// The server's time was right when it sent the answer, half a round trip ago.
TEST(BrindleTime, AgreesWithTheServer) {
    const DateTime written = DateTime::FromDate(2026, 12, 5);
    BrindleTime::SetTimeOffset(written, 300, 0);
    EXPECT_NEAR((BrindleTime::Get() - written).TotalMilliseconds(), 150, 50);
    BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0);
}
