#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include "base/Files.h"
#include "base/Settings.h"

namespace {
std::filesystem::path FreshFolder() {
    const auto folder = std::filesystem::temp_directory_path() / ("brindle-settings-" + std::to_string(getpid()));
    std::filesystem::remove_all(folder);
    return folder;
}
}  // namespace

TEST(Settings, SurviveARestart) {
    const auto file = FreshFolder() / "settings";
    Settings written;
    written.Open(file);
    written.SetInt("volume", -3);
    written.SetFloat("zoom", 0.1f);
    written.SetString("tab\tname", "two\nlines \\ and a slash");
    ASSERT_TRUE(written.Save());

    Settings read;
    read.Open(file);
    EXPECT_EQ(read.GetInt("volume"), -3);
    EXPECT_EQ(read.GetFloat("zoom"), 0.1f);
    EXPECT_EQ(read.GetString("tab\tname"), "two\nlines \\ and a slash");
    EXPECT_EQ(read.GetInt("zoom", 7), 7);  // a value of another type counts as missing
    std::filesystem::remove_all(file.parent_path());
}

TEST(Settings, AKilledWriterLosesNothing) {
    const auto file = FreshFolder() / "settings";
    const std::string lastGood(200'000, 'x');
    Settings settings;
    settings.Open(file);
    settings.SetString("text", lastGood);
    ASSERT_TRUE(settings.Save());
    for (int i = 0; i < 20; i++) {
        const pid_t child = fork();
        if (child == 0) {
            for (char c = 'a';; c = c == 'z' ? 'a' : char(c + 1)) {
                settings.SetString("text", std::string(200'000, c));
                settings.Save();
            }
        }
        usleep(useconds_t(500 + i * 700));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        Settings read;
        read.Open(file);
        const std::string text = read.GetString("text");
        ASSERT_EQ(text.size(), 200'000u);
        ASSERT_EQ(text, std::string(200'000, text[0]));
    }
    std::filesystem::remove_all(file.parent_path());
}
