// What every screen says to a player who opens it, a line each: tests/data/screens.txt. Whoever changes that on purpose
// reads the new lines, and keeps them:
//     KEEP_SCREENS=1 build/quick/test-client --gtest_filter='ScreenTexts*'
#include <fstream>
#include <regex>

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

    // [Buttons], (sleeping ones), {things}; of a list's rows the first ones, and how many there are.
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
        if (!inside.empty()) add(!button ? inside : button->interactable ? "[" + inside + "]" : "(" + inside + ")");
    }
    static std::string Tidy(std::string text) {
        text = std::regex_replace(text, std::regex("<[^<>]*>"), "");
        text = std::regex_replace(text, std::regex("\\s+"), " ");
        text = std::regex_replace(text, std::regex("(\\{[^{}]*\\})( \\1)+"), "$1");  // with its shadow
        return std::regex_replace(text, std::regex("\\d+ ?(d|h|min|s|days?|hours?|minutes?|seconds?)\\b"), "# $1");
    }
};
}  // namespace

TEST_F(ScreenTexts, AreAsTheyWereKept) {
    me->gems = 1000, me->bc = 100, me->xpLevel = 20;
    for (const BlockType type : {BlockType::SoilBlock, BlockType::Torch, BlockType::HatCapBlue, BlockType::Rose})
        me->AddItemToInventory(InventoryKey(type), 5);
    Enter();
    if (!ControllerHelper::networkClient) Node::Create("NetworkClient")->AddComponent<NetworkClient>();
    std::string now;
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
            now += fmt::format("{}{}: {}\n", NameOf(screen), sample.empty() ? "" : " " + sample, Tidy(line));
        }
    const char* file = TEST_DATA "/screens.txt";
    if (std::getenv("KEEP_SCREENS")) std::ofstream(file) << now;
    const std::vector<std::string> kept = Split(ReadTextFile(file).value(), '\n'), shown = Split(now, '\n');
    for (std::size_t i = 0; i < std::max(kept.size(), shown.size()); i++)
        EXPECT_EQ(i < shown.size() ? shown[i] : "", i < kept.size() ? kept[i] : "");
}
