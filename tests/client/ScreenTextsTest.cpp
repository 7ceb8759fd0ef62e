// What every screen says to a player who opens it, a line each: tests/data/screens.txt. Whoever changes that on purpose
// reads the new lines, and keeps them:
//     KEEP_SCREENS=1 build/quick/test-client --gtest_filter='ScreensOfTheGame*'
// Screens remember much, so they are read in a program of their own, which no other test has told anything.
#include <filesystem>
#include <fstream>
#include <regex>
#include <unistd.h>

#include "Folders.h"
#include "app/script/ScreenSample.h"
#include "base/Files.h"
#include "base/Random.h"
#include "base/Text.h"
#include "client/session/NetworkClient.h"
#include "client/ui/framework/Rows.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/HudStage.h"

namespace {
class ScreenTexts : public HudStage {
protected:
    // On a day without events.
    ScreenTexts() { BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 3, 10, 12), 0, 0); }
    ~ScreenTexts() override { BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0); }

    // [Buttons], (sleeping ones, and lists to choose from), {things}; of a list's rows the first ones, and how many
    // there are.
    static void Read(const Node& piece, std::string& all) {
        if (!piece.IsActiveSelf() || !piece.rectangle) return;
        const auto add = [&](const std::string& words) {
            all += (all.empty() || all.back() == ' ' ? "" : " ") + words;
        };
        const Widget* widget = piece.rectangle->widget;
        if (const auto* label = dynamic_cast<const Label*>(widget); label && widget->IsEnabled()) add(label->Text());
        const auto* image = dynamic_cast<const Image*>(widget);
        if (image && image->sprite && widget->IsEnabled() && !image->sprite->name.starts_with("ui/"))
            add("{" + image->sprite->name + "}");
        const auto* button = piece.GetComponent<Button>();
        std::string inside;
        constexpr int most = 3;
        const auto* list = piece.GetComponent<Rows>();
        int rows = 0;
        for (const auto& child : piece.Children())
            if (!list || (child->IsActiveSelf() && ++rows <= most)) Read(*child, inside);
        if (list && rows > most) inside += fmt::format(" ({} rows)", rows);
        const bool isAwake = button && button->interactable && button->clicked.HasListeners();
        if (!inside.empty()) add(!button ? inside : isAwake ? "[" + inside + "]" : "(" + inside + ")");
    }
    static std::string Tidy(std::string text) {
        text = std::regex_replace(text, std::regex("<[^<>]*>"), "");
        text = std::regex_replace(text, std::regex("\\s+"), " ");
        text = std::regex_replace(text, std::regex("(\\{[^{}]*\\})( \\1)+"), "$1");  // with its shadow
        return std::regex_replace(text, std::regex("\\d+ ?(d|h|min|s|days?|hours?|minutes?|seconds?)\\b"), "# $1");
    }
};
}  // namespace

TEST_F(ScreenTexts, DISABLED_AreWritten) {
    me->gems = 1000, me->bc = 100, me->xpLevel = 20;
    for (const BlockType type : {BlockType::SoilBlock, BlockType::Torch, BlockType::HatCapBlue, BlockType::Rose})
        me->AddItemToInventory(InventoryKey(type), 5);
    Enter();
    if (!ControllerHelper::networkClient) Node::Create("NetworkClient")->AddComponent<NetworkClient>();
    std::ofstream file(std::getenv("SCREENS"));
    for (const Screen screen : Screens::BuiltOnes())
        for (const std::string& sample : ScreenSample::NamesOf(screen)) {
            Random::Seed(1);
            if (const auto tell = ScreenSample::Find(screen, sample)) tell();
            std::string line;
            if (Top() != Screen::GameplayUI) {  // the sample has opened it, for a thing in the world
                Run(0.2f);
                Read(*ControllerHelper::rootUI->GetMenufromCache(screen)->node, line);
                ControllerHelper::rootUI->Close(Top());
                Run(0.6f);
            } else {
                BaseMenuUI* menu = Screens::Create(screen, hud->node->Parent(), 1280, 720);
                menu->node->SetActive(true);
                menu->DoVisualRefresh();
                Read(*menu->node, line);
                menu->HideMenu(true);
                DestroyNow(menu->node);
            }
            file << NameOf(screen) << (sample.empty() ? "" : " " + sample) << ": " << Tidy(line) << "\n";
        }
}

TEST(ScreensOfTheGame, SayWhatTheySaid) {
    const std::string kept = TEST_DATA "/screens.txt", program = std::filesystem::read_symlink("/proc/self/exe");
    const std::string written = std::getenv("KEEP_SCREENS") ? kept : "/tmp/brindle-screens-" + std::to_string(getpid());
    const std::string run = "SCREENS=" + written + " " + program +
                            " --gtest_also_run_disabled_tests --gtest_filter=ScreenTexts.* >/dev/null 2>&1";
    ASSERT_EQ(std::system(run.c_str()), 0) << run;
    const std::vector<std::string> now = Split(ReadTextFile(written).value(), '\n'),
                                   before = Split(ReadTextFile(kept).value(), '\n');
    if (written != kept) std::filesystem::remove(written);
    for (std::size_t i = 0; i < std::max(now.size(), before.size()); i++)
        EXPECT_EQ(i < now.size() ? now[i] : "", i < before.size() ? before[i] : "");
}
