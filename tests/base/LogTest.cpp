#include <gmock/gmock.h>

#include "base/Log.h"

TEST(Log, HasTheDateAndCannotFillTheDisk) {
    testing::internal::CaptureStderr();
    for (int i = 0; i < 5000; i++) LogError("the same again");
    LogWarning("something else");
    const std::string log = testing::internal::GetCapturedStderr();
    EXPECT_LT(std::ranges::count(log, '\n'), 2000);
    EXPECT_THAT(log, testing::ContainsRegex("20[0-9-]+ [0-9:.]+ warning: something else\n"));
}
