#include <gmock/gmock.h>
#include <regex>

#include "Folders.h"
#include "app/script/ScreenSample.h"
#include "base/Files.h"
#include "base/Log.h"
#include "base/Text.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/FloatingUIElementUtility.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Proofreading.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/mainmenu/DisplayMetricsUtil.h"
#include "engine/Engine.h"
#include "engine/device/Window.h"
#include "engine/draw/Picture.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Thumbs.h"
#include "model/config/Device.h"
#include "model/config/csv/Tables.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "tests/client/StandIn.h"

namespace {
class ScreenParts : public testing::Test {
protected:
    ScreenParts() {
        StaticPlayer::SetPlayerData(std::make_shared<PlayerData>());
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
    BaseMenuUI* Show(Screen screen, const std::string& sample) const {
        if (const auto tell = ScreenSample::Find(screen, sample)) tell();
        BaseMenuUI* made = Screens::Create(screen, canvas->node, int(Window::Size().x), int(Window::Size().y));
        if (made->DoesMenuNeedBlackVeil() || dynamic_cast<PopupMenuUI*>(made)) {
            made->ShowMenu(false);
            for (int i = 0; i < 3; i++) Engine::RunFrame(0.2f);
        } else {
            made->DoVisualRefresh();
            made->node->SetActive(true);
        }
        Canvas::LayOutAll();
        return made;
    }
    Canvas* canvas;
    RootUI* root;
};

// Empty screens, each with a veil on a layer of its own.
template <int veilLayer>
class EmptyScreen : public PopupMenuUI {
public:
    int GetBlackVeilLayer() const override { return veilLayer; }
};
constexpr Screen low = Screen::TicketExpiredUI, high = Screen::AIEnemySpawnerUI, middle = Screen::CountrySelectionUI;

class ScreenStack : public ScreenParts {
protected:
    ScreenStack() {
        Layouts::UseSkeletons(true);
        root->Init();
        Settle();
    }
    const StandIn<EmptyScreen<0>> lowOne{low}, middleOne{middle};
    const StandIn<EmptyScreen<1>> highOne{high};

    // What is shown from the bottom up: the screens, and the veils as "-".
    std::string Shown() {
        std::string shown;
        for (const auto& child : canvas->node->Children()) {
            if (!child->IsActive()) continue;
            const auto* menu = child->GetComponent<BaseMenuUI>();
            if (menu && menu->screen != Screen::GameplayUI && menu->IsPartOfMenuStack())
                shown += menu->screen == low ? "low " : "high ";
            if (child->name == "BlackVeil") shown += "- ";
        }
        return shown;
    }
    void Toggle(Screen screen) {
        root->OnOrOffMenu(screen);
        Settle();
    }
};

std::vector<std::pair<Screen, std::string>> WithSamples() {
    std::vector<std::pair<Screen, std::string>> all;
    for (const Screen screen : Screens::All())
        for (const std::string& sample : ScreenSample::NamesOf(screen)) all.emplace_back(screen, sample);
    return all;
}

// Everything between the borders looks like the pixels in the middle, as only those are shown.
bool MayStretchBetweenItsBorders(const Picture& picture) {
    const int width = picture.width, height = picture.height;
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            const bool isBetweenSides = x >= width / 3 && x < width - width / 3;
            const bool isBetweenEnds = y >= height / 3 && y < height - height / 3;
            const auto *here = picture.Pixel(x, y),
                       *shown = picture.Pixel(isBetweenSides ? width / 2 : x, isBetweenEnds ? height / 2 : y);
            if (!std::equal(here, here + 4, shown)) return false;
        }
    return true;
}
}  // namespace

TEST_F(ScreenParts, FindAllTheirPiecesInTheirLayouts) {
    std::vector<std::string> complaints;
    ListenToLog([&](LogLevel level, const std::string& line) {
        if (level == LogLevel::Error || Contains(line, ".ui:")) complaints.push_back(line);
    });
    for (const auto& [screen, sample] : WithSamples()) {
        SCOPED_TRACE(fmt::format("{} {}", NameOf(screen), sample));
        if (const auto tell = ScreenSample::Find(screen, sample)) tell();
        EXPECT_NO_THROW(Screens::Create(screen, canvas->node, 1280, 720)->DoVisualRefresh());
    }
    ListenToLog({});
    EXPECT_THAT(complaints, testing::IsEmpty());
}

TEST(LayoutFiles, NameOnlyExistingPictures) {
    const std::regex picture(R"(\| (image|icon|themed) (\w+/\S+)( sliced)?)");
    for (const auto& file : std::filesystem::directory_iterator(SOURCE_DIR "/assets/ui")) {
        const std::string text = ReadTextFile(file).value();
        for (std::sregex_iterator at(text.begin(), text.end(), picture), end; at != end; ++at) {
            const auto drawn = LoadPng(ASSETS "/pictures/" + at->str(2) + ".png");
            EXPECT_TRUE(drawn) << file << ": " << at->str(2);
            EXPECT_TRUE(!drawn || !at->length(3) || MayStretchBetweenItsBorders(*drawn)) << file << ": " << at->str(2);
        }
    }
}

TEST_F(ScreenParts, ProofreadingFindsIllegibleTexts) {
    const std::string word = "  Word | box 0 0 300 40 | text 32 | says Meadow\n";
    const struct {
        std::string layout, flaw;
    } cases[] = {
        {word, ""},
        {"  A | box 0 0 120 80 | rotate 20 | text 32 shrink line | says \"Meadow lands\"", ""},
        {"  A | box 0 0 30 40 | text 32 line | says Meadow", "too long"},
        {"  A | box 0 0 60 40 | text 32 line short | says \"Meadow lands\"", "too long"},
        {"  A | box 0 0 50 400 | text 32 | says Meadow", "inside a word"},
        {"  A | box 640 0 300 40 | text 32 | says Meadow", "cut off"},
        {"  A | box 0 0 300 40 | text 8 | says Meadow", "too small"},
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
    using enum TextManager::LanguageSelection;
    for (auto language = English; language != Debug; language = TextManager::LanguageSelection(int(language) + 1))
        for (const Vector2i size : {Vector2i{1280, 720}, {2340, 1080}, {2048, 1536}}) {
            if (language != English && language != Polish && size.x != 2340) continue;  // where letters are largest
            SCOPED_TRACE(fmt::format("language {}, {} x {}", int(language), size.x, size.y));
            ASSERT_TRUE(Window::Resize(size.x, size.y));
            ConfigData::languageSelection = int(language);
            ConfigData::ReloadLocalization();
            Canvas::LayOutAll();
            for (const auto& [screen, sample] : WithSamples()) {
                BaseMenuUI* made = Show(screen, sample);
                EXPECT_THAT(Proofread(made->node), testing::IsEmpty()) << NameOf(screen) << " " << sample;
                made->HideMenu(true);  // so that nothing goes on
                DestroyNow(made->node);
            }
        }
}

// In a world, black bars at a phone's notch hide whatever is there.
TEST_F(ScreenParts, KeepTheirButtonsClearOfANotch) {
    ASSERT_TRUE(Window::Resize(2340, 1080));
    ConfigData::useGameplayUIOffset = true;
    const float notch = DisplayMetricsUtil::NotchWidth(), right = Window::Size().x - notch;
    for (const auto& [screen, sample] : WithSamples()) {
        BaseMenuUI* made = Show(screen, sample);
        for (const Button* button : made->node->GetComponentsInChildren<Button>()) {
            const Rect at = button->node->rectangle->OnScreen();
            const bool isVeil = at.width > right - notch;
            if (!button->node->IsActive() || isVeil || button->node->GetComponentInParent<ScrollView>()) continue;
            EXPECT_TRUE(at.x > notch - 4 && at.Right() < right + 4) << NameOf(screen) << " " << button->node->name;
        }
        made->HideMenu(true);
        DestroyNow(made->node);
    }
    ConfigData::useGameplayUIOffset = false;
}

TEST_F(ScreenParts, StayOnTheScreenWhenTheyGrow) {
    BaseMenuUI* popup = Show(Screen::PopupUI, "");
    std::string text;
    for (int line = 0; line < 40; line++) text += "line\n";
    for (const bool isOpening : {false, true}) {  // which is when many server replies arrive
        if (isOpening) {
            popup->HideMenu(false);
            Settle();
            popup->ShowMenu(false);
            Engine::RunFrame(0.02f);
        }
        popup->FindComponent<Label>("BodyText")->SetText(text);
        Engine::RunFrame(0.02f);
        if (isOpening) Settle();
        const Rect seen = popup->node->rectangle->OnScreen();
        EXPECT_GT(seen.height, 500);
        EXPECT_TRUE(seen.y >= 0 && seen.Top() <= Window::Size().y) << seen.y << " to " << seen.Top();
    }
}

// At 400 dots per inch. Buttons that are smaller than a thumb react within 7 mm, unless another one is as near.
TEST_F(ScreenParts, ReactToABroadThumb) {
    constexpr float thumb = 110, step = 4;
    ASSERT_TRUE(Window::Resize(2340, 1080, 400));
    const Rect window{0, 0, 2340, 1080};
    const auto drawnAt = [](Vector2 point) -> const Button* {
        const std::vector<Node*> under = Pointers::WhatLiesUnder(point);
        const Button* button = under.empty() ? nullptr : under[0]->GetComponent<Button>();
        return button && button->IsEnabled() ? button : nullptr;
    };
    int enlarged = 0;
    for (const auto& [screen, sample] : WithSamples()) {
        BaseMenuUI* made = Show(screen, sample);
        for (const Button* button : made->node->GetComponentsInChildren<Button>()) {
            const Rect place = button->node->rectangle->OnScreen();
            const Vector2 middle = place.Center();
            if (!button->node->IsActive() || std::min(place.width, place.height) < 20 || drawnAt(middle) != button)
                continue;
            for (const Vector2 way : {Vector2{1, 0}, {0, 1}}) {
                SCOPED_TRACE(fmt::format("{} {} {}", NameOf(screen), sample, button->node->name));
                float heard = 0, drawn = 0;
                bool hasNeighbour = false;
                for (float at = -1.5f * thumb; at <= 1.5f * thumb; at += step) {
                    const Vector2 point = middle + way * at;
                    const TouchArea* hears = Pointers::WhoHears(point);
                    const Button* own = drawnAt(point);
                    ASSERT_TRUE(!own || hears == own) << own->node->name << " loses its own area";
                    heard += hears == button ? step : 0;
                    drawn += own == button ? step : 0;
                    hasNeighbour |= !window.Contains(point) || (hears && hears != button);
                }
                EXPECT_TRUE(heard >= thumb - step || hasNeighbour) << heard;
                enlarged += drawn < thumb - step && heard >= thumb - step;
            }
        }
        made->HideMenu(true);
        DestroyNow(made->node);
    }
    EXPECT_GT(enlarged, 500);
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

TEST_F(ScreenStack, OpenAndCloseWaitForAnAnimationAndNeverDoTheOpposite) {
    const auto wish = [&](std::initializer_list<bool> wishes) {
        for (const bool open : wishes) open ? root->Open(low) : root->Close(low);
        Settle();
        return Shown();
    };
    EXPECT_EQ(wish({true, true}), "- low ");
    EXPECT_EQ(wish({true}), "- low ");
    EXPECT_EQ(wish({false, true}), "- low ");
    EXPECT_EQ(wish({false, false}), "");
    EXPECT_EQ(wish({true, false}), "");
}

TEST_F(ScreenStack, WaitingScreensAppearOneAfterTheOther) {
    Toggle(low);
    for (int i = 0; i < 2; i++) root->OnOrOffMenuWhenPossible(high);
    EXPECT_EQ(Shown(), "- low ");
    Toggle(low);
    EXPECT_EQ(Shown(), "- high ");
    Toggle(high);
    EXPECT_EQ(Shown(), "");
}

// Three screens on one layer: after the first has closed, the veil counts as "showing" for good.
TEST_F(ScreenStack, AVeilMovesDownWithTheStack) {
    const StandIn<EmptyScreen<0>> other{high};
    for (const Screen screen : {low, middle, high, high, middle}) Toggle(screen);
    EXPECT_EQ(Shown(), "- low ");
}

TEST_F(ScreenStack, AnInstantHideEndsAShowThatIsUnderWay) {
    root->OnOrOffMenu(low);
    for (int i = 0; i < 4; i++) Engine::RunFrame(0.02f);
    BaseMenuUI* menu = root->GetMenufromCache(low);
    menu->HideMenu(true);
    Settle();
    EXPECT_EQ(menu->tweenState, MenuTweenState::Hidden);
    EXPECT_EQ(Shown(), "");
}

TEST_F(ScreenStack, ANewWindowSizeRebuildsAllAndLosesNoScreen) {
    Toggle(Screen::MaintenanceBreakUI);
    Toggle(low);
    ASSERT_TRUE(Window::Resize(2048, 1536));
    Settle();
    EXPECT_EQ(Shown(), "- low ");
    EXPECT_EQ(root->GetMenufromCache(low)->node->LocalScale().x, 1);
    Toggle(low);
    const auto* hud = root->GetUIElementOfType<GameplayUI>();
    ASSERT_NE(hud, nullptr);
    EXPECT_EQ(hud->tweenState, MenuTweenState::Visible);
    EXPECT_EQ(hud->leftRectTransform->node->LocalScale().x, ScreenScale::globalScaleFactorForButtons());
    EXPECT_NE(Scenes::FindByName("CanvasUI/MaintenanceBreakUI"), nullptr);
}

TEST(FloatingTexts, FollowTheZoomAndNeedNoCamera) {
    using namespace FloatingUIElementUtility;
    const float screen = ScreenScale::globalScaleFactorForFloatElements() * ScreenScale::dpiFactor();
    SetTextZoomScale(0, 0, 0, 1);
    EXPECT_FLOAT_EQ(GetTextZoomScale(FloatTextTypes::Trees), 1.25f * screen);
    for (const auto& [zoom, factor] : {std::pair{1.f, 0.5f}, {1.5f, 0.75f}, {2.f, 1.f}, {4.f, 1.5f}}) {
        SetTextZoomScale(1, 2, 4, zoom);
        EXPECT_FLOAT_EQ(GetTextZoomScale(FloatTextTypes::FishStrikes), factor * screen) << zoom;
    }
    SetTextZoomScale(0, 0, 0, 1);
}

TEST(ScreenScale, FollowsTheScreensHeightAndDensity) {
    ASSERT_TRUE(Window::Resize(1920, 1080));  // 96 dots per inch
    EXPECT_NEAR(ScreenScale::dpiFactor(), 0.848f, 0.001f);
    EXPECT_NEAR(ScreenScale::globalScaleFactor(), 0.784f, 0.001f);
    EXPECT_NEAR(ScreenScale::globalScaleFactorForMenus(), 0.703f, 0.001f);
    EXPECT_EQ(ScreenScale::GetDefaultSizeOfSlotInPixels(1080), 64);
    EXPECT_THAT(ScreenScale::GetAllowedSlotSizes(1080), testing::ElementsAre(0, 1, 2));
    // 7.5 slots have to fit.
    ASSERT_TRUE(Window::Resize(1600, 1200));
    EXPECT_TRUE(ScreenScale::SlotSizeCanBeSetTo(96, 160));
    ASSERT_TRUE(Window::Resize(1600, 1100));
    EXPECT_FALSE(ScreenScale::SlotSizeCanBeSetTo(96, 160));
}
