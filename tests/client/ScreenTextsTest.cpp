// What every screen says to a player who opens it is kept in tests/data/screens.txt, a line each. After an intended
// change, read the new lines and keep them:
//     KEEP_SCREENS=1 build/quick/test-client --gtest_filter='AllScreens.Say*'
// Screens remember much, so they are read in a separate process, where no other test has told them anything.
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
#include "model/config/rules/Inventory.h"
#include "model/player/InventoryDataFactory.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/HudStage.h"
#include "tests/client/Shown.h"
#include "tests/support/Alone.h"

namespace {
class ScreenTexts : public HudStage {
protected:
    // On a day without events.
    ScreenTexts() { BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 3, 10, 12), 0, 0); }
    ~ScreenTexts() override { BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0); }

    // [Buttons], (disabled ones, and lists to choose from), {items}; of a list the first rows, and how many there are.
    static void Read(const Node& piece, std::string& all) {
        if (!piece.IsActiveSelf() || !piece.rectangle) return;
        const auto add = [&](const std::string& words) {
            all += (all.empty() || all.back() == ' ' ? "" : " ") + words;
        };
        const Widget* widget = piece.rectangle->widget;
        if (const auto* label = dynamic_cast<const Label*>(widget); label && widget->IsEnabled()) add(label->Text());
        const auto* image = dynamic_cast<const Image*>(widget);
        const std::string name = image && image->sprite && widget->IsEnabled() ? image->sprite->name : "";
        const bool isDecoration = name.starts_with("ui/") || name.starts_with("title/");  // passing clouds
        if (!name.empty() && !isDecoration) add("{" + name + "}");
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
    static void Wait() {
        for (int i = 0; i < 4; i++) Engine::RunFrame(0.2f);
    }
    std::string WordsOf(Screen screen, const std::string& sample) const {
        Random::Seed(1);
        if (const auto tell = ScreenSample::Find(screen, sample)) tell();
        std::string words;
        if (Top() != Screen::GameplayUI) {  // the sample has opened it, for an item in the world
            Wait();
            Read(*ControllerHelper::rootUI->GetMenufromCache(screen)->node, words);
            ControllerHelper::rootUI->Close(Top());
            Wait();
            return Tidy(words);
        }
        BaseMenuUI* menu = Screens::Create(screen, hud->node->Parent(), 1280, 720);
        menu->node->SetActive(true);
        menu->DoVisualRefresh();
        Read(*menu->node, words);
        menu->HideMenu(true);
        DestroyNow(menu->node);
        return Tidy(words);
    }
    // With some of everything, a clan, and all levels.
    void BecomeRich() const {
        me->gems = me->bc = 900'000;
        me->GiveExperience(50'000);
        me->inventorySlots = 1000;
        me->IncreaseVipTime(30);
        me->clanId = 1, me->clanName = "Stone Owls", me->clanTag = "OWL";
        me->clanMemberRank = ClanMemberRank::Leader;
        me->clanMemberLevel = me->currentClanLevel = 10;
        for (int i = 1; i < blockTypeCount; i += 13)
            if (const InventoryKey item{BlockType(i)}; ConfigData::IsBlockTradeable(item.blockType))
                me->AddItemToInventory(item, 30, InventoryDataFactory::SpawnDataClassForEnum(item.blockType));
    }
    static std::string Tidy(std::string text) {
        text = std::regex_replace(text, std::regex("<[^<>]*>"), "");
        text = std::regex_replace(text, std::regex("\\s+"), " ");
        text = std::regex_replace(text, std::regex("(\\{[^{}]*\\})( \\1)+"), "$1");  // with its shadow
        text =
            std::regex_replace(text, std::regex("\\d+ ?(d|h|m|min|s|sec|days?|hours?|minutes?|seconds?)\\b"), "# $1");
        return std::regex_replace(text, std::regex("# d # m\\b"), "# d # h");  // depends on the time of day
    }
};
}  // namespace

TEST_F(ScreenTexts, DISABLED_AreWritten) {
    me->gems = 1000, me->bc = 100, me->xpLevel = 20;
    for (const BlockType type : {BlockType::SoilBlock, BlockType::Torch, BlockType::HatCapBlue, BlockType::Rose})
        me->AddItemToInventory(InventoryKey(type), 5);
    Enter(480, 270);  // small pictures are drawn quickly
    if (!ControllerHelper::networkClient) Node::Create("NetworkClient")->AddComponent<NetworkClient>();
    std::ofstream file(std::getenv("SCREENS"));
    std::map<std::string, std::string> usual;
    for (const bool isRich : {false, true}) {
        if (isRich) BecomeRich();
        for (const Screen screen : Screens::All())
            for (const std::string& sample : ScreenSample::NamesOf(screen)) {
                const std::string name = std::string(NameOf(screen)) + (sample.empty() ? "" : " " + sample);
                const std::string words = WordsOf(screen, sample);
                if (!isRich) usual[name] = words;
                if (!isRich || words != usual[name]) file << name << (isRich ? " (rich): " : ": ") << words << "\n";
            }
    }
}

TEST(AllScreens, SayTheSameAsBefore) {
    const std::string kept = TEST_DATA "/screens.txt";
    const std::string written = std::getenv("KEEP_SCREENS") ? kept : "/tmp/brindle-screens-" + std::to_string(getpid());
    RunAlone("ScreenTexts.*", "SCREENS=" + written);
    // "in 2 d 4 h" is "in 2 d 10 m" at another time of the day.
    const auto textOf = [](const std::string& file) {
        const std::regex length("((#|\\d+) ?(d|h|m|min|s|sec|days?|hours?|minutes?|seconds?)\\b ?)+");
        return std::regex_replace(ReadTextFile(file).value(), length, "# ");
    };
    EXPECT_EQ(Difference(textOf(kept), textOf(written)), "");
    if (written != kept) std::filesystem::remove(written);
}
