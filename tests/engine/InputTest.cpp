#include <SDL2/SDL.h>
#include <gmock/gmock.h>

#include "engine/device/Input.h"
#include "engine/device/Window.h"

using Input::Phase;

namespace {
class InputTest : public testing::Test {
protected:
    ~InputTest() override { Input::Clear(); }
    std::vector<std::pair<int, Phase>> NextFrame() {
        Input::NextFrame();
        std::vector<std::pair<int, Phase>> seen;
        for (const Input::Touch& touch : Input::Touches()) seen.emplace_back(touch.finger, touch.phase);
        return seen;
    }
};
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
}  // namespace

TEST_F(InputTest, AQuickDoubleTapIsSeenWhole) {
    for (int i = 0; i < 2; i++) {
        Input::PutTouch(0, Phase::Began, {10, 10});
        Input::PutTouch(0, Phase::Moved, {12, 10});
        Input::PutTouch(0, Phase::Ended, {12, 10});
    }
    for (int i = 0; i < 2; i++) {
        EXPECT_THAT(NextFrame(), ElementsAre(Pair(0, Phase::Began)));
        EXPECT_THAT(NextFrame(), ElementsAre(Pair(0, Phase::Ended)));
    }
    EXPECT_THAT(NextFrame(), IsEmpty());
}

// Its end is lost, for example, when the player switches to another app.
TEST_F(InputTest, AFingerWhoseEndWasLostCanTouchAgain) {
    Input::PutTouch(0, Phase::Began, {10, 10});
    NextFrame();
    Input::PutTouch(0, Phase::Began, {50, 50});
    EXPECT_THAT(NextFrame(), ElementsAre(Pair(0, Phase::Ended)));
    EXPECT_THAT(NextFrame(), ElementsAre(Pair(0, Phase::Began)));
}

TEST_F(InputTest, FingersKeepTheirNumbersAndFreeOnesAreUsedAgain) {
    Input::PutTouch(7, Phase::Began, {1, 1});
    Input::PutTouch(9, Phase::Began, {50, 1});
    NextFrame();
    Input::PutTouch(9, Phase::Moved, {40, 3});
    Input::PutTouch(7, Phase::Ended, {1, 1});
    EXPECT_THAT(NextFrame(), ElementsAre(Pair(0, Phase::Ended), Pair(1, Phase::Moved)));
    EXPECT_EQ(Input::FindTouch(1)->moved, (Vector2{-10, 2}));
    Input::PutTouch(3, Phase::Began, {5, 5});
    EXPECT_THAT(NextFrame(), ElementsAre(Pair(1, Phase::Stationary), Pair(0, Phase::Began)));
}

TEST_F(InputTest, KeysReportTheirEdgesOnce) {
    Input::PutKey(Key::Space, true);
    NextFrame();
    EXPECT_TRUE(Input::WasPressed(Key::Space) && Input::IsHeld(Key::Space));
    NextFrame();
    EXPECT_TRUE(!Input::WasPressed(Key::Space) && Input::IsHeld(Key::Space));
    Input::PutKey(Key::Space, false);
    NextFrame();
    EXPECT_TRUE(Input::WasReleased(Key::Space) && !Input::IsHeld(Key::Space));
}

// Code that asks whether a key is held sees it for one frame. The second press comes as soon as possible.
TEST_F(InputTest, ShortPressesInLongFramesAreSeenWithTheirStrokes) {
    for (int press = 0; press < 2; press++) {
        Input::PutKey(Key::Enter, true);
        Input::PutKey(Key::Enter, false);
        NextFrame();
        EXPECT_TRUE(Input::WasPressed(Key::Enter) && Input::IsHeld(Key::Enter));
        EXPECT_EQ(Input::Strokes().size(), 1u);
    }
    NextFrame();
    EXPECT_TRUE(Input::WasReleased(Key::Enter) && !Input::WasPressed(Key::Enter) && !Input::IsHeld(Key::Enter));
}

// On a slow machine a whole sentence and the tap on the next field can arrive in one frame.
TEST_F(InputTest, TextAndTapsAreReportedInOrder) {
    const auto type = [](const char* text) { Input::PutStroke({Key::None, text}); };
    type("Ann");
    Input::PutTouch(0, Input::Phase::Began, {10, 10});
    type("secret");
    std::vector<std::string> told;
    for (int i = 0; i < 3; i++) {
        Input::NextFrame();
        std::string& frame = told.emplace_back();
        for (const Input::Touch& touch : Input::Touches()) frame += touch.phase == Input::Phase::Began ? "tap" : "";
        for (const Input::Stroke& stroke : Input::Strokes()) frame += stroke.text;
    }
    EXPECT_EQ(told, (std::vector<std::string>{"Ann", "tap", "secret"}));
}

TEST_F(InputTest, TheMouseIsAFingerWithYPointingUp) {
    ASSERT_TRUE(Window::Open({.width = 200, .height = 100, .headless = true}) && Window::IsReadyToDraw());
    SDL_Event event{};
    const Uint32 window = SDL_GetWindowID(SDL_GL_GetCurrentWindow());
    event.button = {SDL_MOUSEBUTTONDOWN, 0, window, 0, SDL_BUTTON_LEFT, SDL_PRESSED, 1, 0, 150, 10};
    SDL_PushEvent(&event);
    EXPECT_THAT(NextFrame(), ElementsAre(Pair(0, Phase::Began)));
    EXPECT_EQ(Input::FindTouch(0)->position, (Vector2{150, 90}));
    Window::Close();
}
