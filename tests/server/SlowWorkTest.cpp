// Work that would hold up the server is done in another thread.
#include <gtest/gtest.h>
#include <unistd.h>

#include "localserver/SlowWork.h"

TEST(SlowWork, EachTaskIsDoneOnceAndInOrder) {
    SlowWork work;
    std::string done;
    for (const char* round : {"abc", "de"}) {
        work.Do([] { throw std::runtime_error("it can't be done"); }, [&done] { done += '!'; });
        for (const char* task = round; *task; task++)
            work.Do([] { usleep(20'000); }, [&done, name = *task] { done += name; });
        work.FinishAll();
    }
    EXPECT_EQ(done, "!abc!de");
}
