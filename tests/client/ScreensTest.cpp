#include <gmock/gmock.h>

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
#include "ui/framework/Proofreading.h"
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

TEST_F(ScreenParts, AreProofreadForWhatAPlayerCouldNotRead) {
    const std::string word = "  Word | box 0 0 300 40 | text 32 | says Meadow\n";
    const struct {
        std::string layout, flaw;
    } cases[] = {
        {word, ""},
        {"  A | box 0 0 30 40 | text 32 line | says Meadow", "too long"},
        {"  A | box 0 0 60 40 | text 32 line short | says \"Meadow lands\"", "too long"},
        {"  A | box 0 0 50 400 | text 32 | says Meadow", "inside a word"},
        {"  A | box 640 0 300 40 | text 32 | says Meadow", "cut off"},
        {"  A | box 900 0 300 40 | text 32 | says Meadow", ""},
        {"  A | box 0 0 40 40 | clip\n  " + word, "cut off"},
        {"  A | box 0 0 40 40 | clip | scroll\n  " + word, ""},
        {"  A | box 0 0 400 40 | text 32 | says NO_SUCH_TEXT", "a key"},
        {word + word, "lies under"},
        {word + "  A | alpha 0\n  " + word, ""},
        {word + "  Veil | box 0 0 900 900 | image plain\n" + word, ""},
    };
    for (const auto& [layout, flaw] : cases) {
        Node* made = Layouts::Parse("Page\n" + layout, "Page", canvas->node);
        Canvas::LayOutAll();
        if (flaw.empty())
            EXPECT_THAT(Proofread(), testing::IsEmpty()) << layout;
        else
            EXPECT_THAT(Proofread(), testing::ElementsAre(testing::HasSubstr(flaw))) << layout;
        DestroyNow(made);
    }
}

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
                EXPECT_THAT(Proofread(made->node), testing::IsEmpty()) << NameOf(screen);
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
