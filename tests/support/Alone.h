// Tests that visit every screen leave a lot behind, and are disturbed by what others leave. They are disabled in their
// own suite, and a test of another suite runs them in a separate process:
//     TEST(AllScreens, AskOnce) { RunAlone("AskedOnce.*"); }
#pragma once
#include <array>
#include <cstdio>
#include <filesystem>
#include <gtest/gtest.h>

inline void RunAlone(const std::string& tests, const std::string& environment = "") {
    const std::string program = std::filesystem::read_symlink("/proc/self/exe"),
                      run = "env -u GTEST_TOTAL_SHARDS -u GTEST_SHARD_INDEX " + environment + " '" + program +
                            "' --gtest_brief=1 --gtest_also_run_disabled_tests --gtest_filter=" + tests + " 2>&1";
    std::FILE* const output = popen(run.c_str(), "r");
    ASSERT_TRUE(output);
    std::string said;
    for (std::array<char, 4096> part; const std::size_t count = std::fread(part.data(), 1, part.size(), output);)
        said.append(part.data(), count);
    EXPECT_EQ(pclose(output), 0) << said;
}
