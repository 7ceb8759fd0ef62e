#include <gmock/gmock.h>
#include <regex>

#include "base/Log.h"
#include "config/Device.h"
#include "config/csv/Tables.h"
#include "config/text/TextManager.h"
#include "engine/Engine.h"
#include "engine/device/Window.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "net/client/ControllerHelper.h"
#include "ui/framework/PopupMenuUI.h"
#include "ui/framework/RootUI.h"
#include "ui/hud/GameplayUI.h"
#include "ui/popups/BluePopupUI.h"
#include "ui/popups/PopupUI.h"
#include "ui/popups/SimpleInputUI.h"
#include "ui/popups/SliderUI.h"

namespace {
class ScreenParts : public testing::Test {
protected:
    ScreenParts() {
        Layouts::SetFolder(SOURCE_DIR "/assets/ui");
        EXPECT_TRUE(Window::Open({.width = 1280, .height = 720, .headless = true}));
        canvas = Canvas::Create("CanvasUI");
        ControllerHelper::rootUI = root = canvas->node->AddComponent<RootUI>();
    }
    ~ScreenParts() override {
        Scenes::EndAll();
        Layouts::UseSkeletons(false);
    }
    void Settle() {
        for (int i = 0; i < 60; i++) Engine::RunFrame(0.02f);
    }
    Canvas* canvas;
    RootUI* root;
};

// Screens without anything on them, each with a veil on a layer of its own.
template <int veilLayer>
class EmptyScreen : public PopupMenuUI {
public:
    int GetBlackVeilLayer() const override { return veilLayer; }
};
constexpr Screen low = Screen::TicketBoughtUI, high = Screen::TicketExpiredUI;

class ScreenStack : public ScreenParts {
protected:
    ScreenStack() {
        Layouts::UseSkeletons(true);
        Screens::Register(low, [](Node* node) -> BaseMenuUI* { return node->AddComponent<EmptyScreen<0>>(); });
        Screens::Register(high, [](Node* node) -> BaseMenuUI* { return node->AddComponent<EmptyScreen<1>>(); });
        root->Init();
        Settle();
    }
    ~ScreenStack() override {
        for (const Screen screen : {low, high}) Screens::Register(screen, nullptr);
    }
    // What lies on the screen from the bottom up: the screens, and the veils as "-".
    std::string Shown() {
        std::string shown;
        for (const auto& child : canvas->node->Children()) {
            if (!child->IsActive()) continue;
            const auto* menu = child->GetComponent<BaseMenuUI>();
            if (menu && menu->screen != Screen::GameplayUI) shown += menu->screen == low ? "low " : "high ";
            if (child->name == "BlackVeil") shown += "- ";
        }
        return shown;
    }
    void Toggle(Screen screen) {
        root->OnOrOffMenu(screen);
        Settle();
    }
};
}  // namespace

TEST_F(ScreenParts, AllStandInTheirLayoutsAndHaveTheirPictures) {
    const int errors = LoggedErrorCount();
    std::vector<std::string> missing;
    // No picture is loaded here: each that is asked for has to be there in the folder.
    ListenToLog([&](LogLevel, const std::string& line) {
        const std::size_t from = line.find("there is no picture \"") + 21, to = line.rfind('"');
        if (from >= 21 && !std::filesystem::exists(ASSETS "/pictures/" + line.substr(from, to - from) + ".png"))
            missing.push_back(line);
    });
    for (const Screen screen : Screens::BuiltOnes()) {
        SCOPED_TRACE(NameOf(screen));
        EXPECT_NO_THROW(Screens::Create(screen, canvas->node, 1280, 720)->DoVisualRefresh());
    }
    ListenToLog({});
    EXPECT_THAT(missing, testing::IsEmpty());
    EXPECT_EQ(LoggedErrorCount(), errors) << testing::PrintToString(LoggedErrors());
}

namespace {
Rect OnScreen(const Node& node, const Rect& place) {
    const Vector2 a = node.ToScene().Point({place.x, place.y}), b = node.ToScene().Point({place.Right(), place.Top()});
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}
bool Holds(const Rect& outer, const Rect& inner) {
    constexpr float rounding = 2;
    return inner.x >= outer.x - rounding && inner.Right() <= outer.Right() + rounding &&
           inner.y >= outer.y - rounding && inner.Top() <= outer.Top() + rounding;
}

// What is wrong with the texts that a screen shows.
std::string Complaints(Node& screen) {
    std::string complaints;
    std::vector<std::pair<const Label*, Rect>> seen;
    for (const Label* label : screen.GetComponentsInChildren<Label>(true)) {
        if (label->Text().empty() || !label->node->IsActive() || label->GetRectangle()->Size().x <= 0) continue;
        const Rect letters = OnScreen(*label->node, label->Letters());
        if (std::regex_search(label->Text(), std::regex("[A-Z]{2,}_[A-Z]")))
            complaints += "a key without its text: " + label->Text() + "\n";
        if (!Holds(label->GetRectangle()->OnScreen(), letters)) complaints += "too long: " + label->Text() + "\n";
        // What stands wholly outside, in a closed drawer, isn't seen.
        const Rect window{0, 0, Window::Size().x, Window::Size().y};
        if (!window.Overlaps(letters)) continue;
        if (!Holds(window, letters)) complaints += "beyond the edge: " + label->Text() + "\n";
        for (const auto& [other, covered] : seen)
            if (Rect{letters.x + 2, letters.y + 2, letters.width - 4, letters.height - 4}.Overlaps(covered))
                complaints += "one over the other: " + label->Text() + " / " + other->Text() + "\n";
        seen.emplace_back(label, letters);
    }
    return complaints;
}

// The longest that the game has to say.
void FillPopups() {
    const auto text = [](const char* key) { return TextManager::GetLocalizedText(key); };
    const std::string topic = text("SUPERHERO_INACTIVE"), body = text("INFO_BLUE_PORTAL_ACTIVATE");
    PopupUI::SetPopupValue(PopupMode::OkAndCancelAndClose, topic, body, "", "", {}, {}, 0);
    BluePopupUI::SetPopupValue(PopupMode::OkAndCancel, "", topic, body);
    SliderUI::SetSliderForTrash({BlockType::SoilBlock, InventoryItemType::Block}, 999, {});
    SimpleInputUI::SetSimpleInputUIValues(
        {.header = text("ENTER_PASSWORD"), .bodyTop = text("PORTAL_REQUIRES_PASSWORD"), .initialText = "0123456789"});
}
}  // namespace

TEST_F(ScreenParts, ShowTheirTextsWholeOnEveryScreenInEveryLanguage) {
    ConfigData::InitConfigData();
    for (const auto language : {TextManager::LanguageSelection::English, TextManager::LanguageSelection::Polish})
        for (const Vector2i size : {Vector2i{1280, 720}, {2340, 1080}, {2048, 1536}}) {
            SCOPED_TRACE(fmt::format("language {}, {} x {}", int(language), size.x, size.y));
            ASSERT_TRUE(Window::Open({.width = size.x, .height = size.y, .headless = true}));
            ConfigData::languageSelection = int(language);
            ConfigData::ReloadLocalization();
            Canvas::LayOutAll();
            FillPopups();
            for (const Screen screen : Screens::BuiltOnes()) {
                BaseMenuUI* made = Screens::Create(screen, canvas->node, size.x, size.y);
                made->DoVisualRefresh();
                if (dynamic_cast<PopupMenuUI*>(made)) {
                    const float scale = ScreenScale::globalScaleFactor();
                    made->node->SetLocalScale({scale, scale});
                }
                made->node->SetActive(true);
                Canvas::LayOutAll();
                EXPECT_EQ(Complaints(*made->node), "") << NameOf(screen);
                DestroyNow(made->node);
            }
        }
}

TEST_F(ScreenStack, EachVeilLiesDirectlyUnderItsScreen) {
    Toggle(low);
    EXPECT_EQ(Shown(), "- low ");
    Toggle(high);
    EXPECT_EQ(Shown(), "- low - high ");
    Toggle(high);
    EXPECT_EQ(Shown(), "- low ");
    Toggle(low);
    EXPECT_EQ(Shown(), "");
    EXPECT_EQ(root->GetTopMostMenuItem(), Screen::GameplayUI);
}

TEST_F(ScreenStack, AScreenTakesItsVeilAlongWhenAnotherReplacesIt) {
    Toggle(high);
    root->SwapToMenu(high, low);
    Settle();
    EXPECT_EQ(Shown(), "- low ");
}

TEST_F(ScreenStack, RequestsDuringAnAnimationAreLost) {
    root->OnOrOffMenu(low);
    root->OnOrOffMenu(low);
    Settle();
    EXPECT_EQ(Shown(), "- low ");
}

TEST_F(ScreenStack, WaitingScreensComeOneAfterTheOther) {
    Toggle(low);
    for (int i = 0; i < 2; i++) root->OnOrOffMenuWhenPossible(high);
    EXPECT_EQ(Shown(), "- low ");
    Toggle(low);
    EXPECT_EQ(Shown(), "- high ");
    Toggle(high);
    EXPECT_EQ(Shown(), "");
}

TEST_F(ScreenStack, AnotherWindowSizeLaysAllOutAnew) {
    Toggle(low);
    ASSERT_TRUE(Window::Open({.width = 2048, .height = 1536, .headless = true}));
    Settle();
    EXPECT_EQ(Shown(), "");
    const auto* hud = root->GetUIElementOfType<GameplayUI>();
    ASSERT_NE(hud, nullptr);
    EXPECT_EQ(hud->tweenState, MenuTweenState::Visible);
    EXPECT_EQ(hud->leftRectTransform->node->LocalScale().x, ScreenScale::globalScaleFactorForButtons());
    Toggle(low);
    EXPECT_EQ(Shown(), "- low ");
}

TEST(ScreenScale, FollowsTheScreensHeightAndDensity) {
    ASSERT_TRUE(Window::Open({.width = 1920, .height = 1080, .headless = true}));  // 96 dots an inch
    EXPECT_NEAR(ScreenScale::dpiFactor(), 0.848f, 0.001f);
    EXPECT_NEAR(ScreenScale::globalScaleFactor(), 0.784f, 0.001f);
    EXPECT_NEAR(ScreenScale::globalScaleFactorForMenus(), 0.703f, 0.001f);
    EXPECT_EQ(ScreenScale::GetDefaultSizeOfSlotInPixels(1080), 64);
    EXPECT_THAT(ScreenScale::GetAllowedSlotSizes(1080), testing::ElementsAre(0, 1, 2));
    // 7.5 slots have to fit.
    ASSERT_TRUE(Window::Open({.width = 1600, .height = 1200, .headless = true}));
    EXPECT_TRUE(ScreenScale::SlotSizeCanBeSetTo(96, 160));
    ASSERT_TRUE(Window::Open({.width = 1600, .height = 1100, .headless = true}));
    EXPECT_FALSE(ScreenScale::SlotSizeCanBeSetTo(96, 160));
}
