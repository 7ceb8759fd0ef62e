#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/device/Input.h"
#include "engine/device/Window.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/ScaledPiece.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Thumbs.h"

namespace {
class InterfaceTest : public testing::Test {
protected:
    static void SetUpTestSuite() {  // other tests leave a smaller window behind
        Window::Open({.headless = true});
        Window::Close();
    }
    ~InterfaceTest() override {
        Scenes::EndAll();
        Input::Clear();
    }
    Rectangle* Piece(const char* name, Node* parent, Vector2 place, Vector2 size) {
        Node* node = CreatePiece(name, parent, size);
        node->AddComponent<Image>();
        node->SetLocalPosition(place);
        return node->rectangle;
    }
    void Touch(Input::Phase phase, Vector2 point) {
        Input::PutTouch(0, phase, point);
        Engine::RunFrame(0.02f);
    }
    void Tap(Vector2 point) {
        Touch(Input::Phase::Began, point);
        Touch(Input::Phase::Ended, point);
        Engine::RunFrame(0.02f);
    }
    Canvas* canvas = Canvas::Create("Canvas");
    Vector2 middle = Window::Size() / 2;
};

bool isWorldBusy = false;
const Background ENTRY{[](Vector2) { return isWorldBusy; }};
}  // namespace

TEST_F(InterfaceTest, RectanglesFollowTheirParentsEdges) {
    Rectangle* outer = Piece("Outer", canvas->node, {}, {200, 100});
    Rectangle* corner = Piece("Corner", outer->node, {}, {20, 10});
    corner->SetAnchor({1, 1});
    corner->SetAnchoredPosition({-10, -5});
    Rectangle* inner = Piece("Inner", outer->node, {}, {});
    inner->SetAnchors({0, 0}, {1, 1});
    inner->SetOffsets({10, 20}, {-30, -40});
    EXPECT_EQ(inner->Size(), (Vector2{160, 40}));

    outer->SetSize({300, 200});
    EXPECT_EQ(corner->node->LocalPosition().XY(), (Vector2{140, 95}));
    EXPECT_EQ(inner->Size(), (Vector2{260, 140}));
    EXPECT_EQ(inner->OnScreen(), (Rect{middle.x - 140, middle.y - 80, 260, 140}));

    // A copy under another parent keeps its distances from the edges.
    Rectangle* other = Piece("Other", canvas->node, {}, {100, 100});
    EXPECT_EQ(inner->node->Copy(other->node)->rectangle->Size(), (Vector2{60, 40}));
    corner->node->SetParent(other->node, false);
    EXPECT_EQ(corner->node->LocalPosition().XY(), (Vector2{40, 45}));
}

TEST_F(InterfaceTest, OnlyTheTopmostButtonUnderAFingerIsClicked) {
    std::string clicked;
    const auto button = [&](const char* name, Vector2 place) {
        Rectangle* piece = Piece(name, canvas->node, place, {100, 100});
        piece->node->AddComponent<Button>()->clicked.Add(canvas, [&clicked, name] { clicked += name; });
        return piece;
    };
    button("A", {0, 0});
    Rectangle* above = button("B", {50, 0});
    above->widget->color.a = 0;  // invisible, but still there
    Tap(middle + Vector2{20, 0});
    EXPECT_EQ(clicked, "B");
    Tap(middle - Vector2{20, 0});
    EXPECT_EQ(clicked, "BA");
    above->takesTouches = false;
    Tap(middle + Vector2{20, 0});
    EXPECT_EQ(clicked, "BAA");
    above->takesTouches = true;
    above->node->GetComponent<Button>()->interactable = false;
    Tap(middle + Vector2{20, 0});
    Touch(Input::Phase::Began, middle - Vector2{20, 0});  // lifted next to it
    Touch(Input::Phase::Ended, middle + Vector2{0, 200});
    EXPECT_EQ(clicked, "BAA");
}

// On a slow machine a whole swipe can arrive in one frame.
TEST_F(InterfaceTest, AQuickSwipeIsNotATapAtItsEnd) {
    std::string clicked;
    for (const float x : {-100.f, 100.f})
        Piece("Button", canvas->node, {x, 0}, {100, 100})->node->AddComponent<Button>()->clicked.Add(canvas, [&, x] {
            clicked += x < 0 ? "left" : "right";
        });
    Input::PutTouch(0, Input::Phase::Began, middle - Vector2{100, 0});
    Input::PutTouch(0, Input::Phase::Moved, middle + Vector2{90, 0});
    Input::PutTouch(0, Input::Phase::Ended, middle + Vector2{100, 0});
    for (int i = 0; i < 3; i++) Engine::RunFrame(0.2f);
    EXPECT_EQ(clicked, "");
}

// At 96 dots per inch, 7 mm are 26 pixels: a button 10 pixels wide reacts to touches up to 16 pixels beside it.
TEST_F(InterfaceTest, ANearbyTouchPressesASmallButtonUnlessSomethingElseIsThere) {
    std::string clicked;
    const auto button = [&](const char* name, Node* parent, Vector2 place) {
        Rectangle* piece = Piece(name, parent, place, {10, 10});
        piece->node->AddComponent<Button>()->clicked.Add(canvas, [&clicked, name] { clicked += name; });
        return piece->node->GetComponent<Button>();
    };
    button("Below", canvas->node, {-210, 0});
    Node* frame = Piece("Frame", canvas->node, {}, {400, 400})->node;
    button("Cross", frame, {200, 200});
    button("Yes", frame, {0, 100});
    button("Off", frame, {30, 100})->interactable = false;
    Rectangle* list = Piece("List", frame, {0, -100}, {300, 100});
    list->clips = true;
    auto* view = list->node->AddComponent<ScrollView>();
    view->content = Piece("Content", list->node, {0, -50}, {300, 200});
    button("Row", view->content->node, {0, 98});  // half of it is in view
    button("Tab", frame, {-100, -40});

    const struct {
        Vector2 place;
        const char* hears;
        bool isWorldBusy = false;
    } taps[] = {
        {{-20, 100}, "Yes"},          // on the frame
        {{-20, 120}, "Yes"},          //
        {{-24, 100}, ""},             // too far
        {{14, 100}, "Yes"},           // the nearest button gets it,
        {{16, 100}, ""},              // even when it is disabled
        {{215, 215}, "Cross"},        // beside the frame,
        {{215, 215}, "", true},       // unless the world needs the finger
        {{190, 190}, "Cross", true},  //
        {{-198, 0}, ""},              // the frame covers what is below it
        {{-220, 0}, "Below"},         //
        {{0, -65}, "Row"},            // in the list,
        {{0, -45}, ""},               // whose edge cuts off the rest
        {{-100, -55}, "Tab"},         // on the list's background
    };
    for (const auto& [place, hears, isBusy] : taps) {
        clicked.clear();
        isWorldBusy = isBusy;
        Tap(middle + place);
        EXPECT_EQ(clicked, hears) << place.x << " " << place.y;
    }
    isWorldBusy = false;

    clicked.clear();
    const Vector2 ground = middle + Vector2{-100, -55};
    Touch(Input::Phase::Began, ground);
    Touch(Input::Phase::Moved, ground + Vector2{0, 30});
    EXPECT_FLOAT_EQ(view->content->node->LocalPosition().y, -20) << "it still scrolls";
    Touch(Input::Phase::Ended, ground);
    EXPECT_EQ(clicked, "");
}

TEST_F(InterfaceTest, AListScrollsUnderAButtonAndSwingsBack) {
    Rectangle* window = Piece("Window", canvas->node, {}, {100, 100});
    window->clips = true;
    Rectangle* content = Piece("Content", window->node, {0, -50}, {100, 200});
    ScrollView* view = window->node->AddComponent<ScrollView>();
    view->content = content;
    int clicks = 0;
    Rectangle* row = Piece("Row", content->node, {0, 50}, {100, 50});
    row->node->AddComponent<Button>()->clicked.Add(canvas, [&] { clicks++; });

    Tap(middle);
    EXPECT_EQ(clicks, 1);
    Touch(Input::Phase::Began, middle);
    Touch(Input::Phase::Moved, middle + Vector2{0, 40});
    EXPECT_FLOAT_EQ(content->node->LocalPosition().y, -10);
    Touch(Input::Phase::Moved, middle - Vector2{0, 60});  // 60 beyond its upper end, which resists
    EXPECT_LT(content->node->LocalPosition().y, -60);
    EXPECT_GT(content->node->LocalPosition().y, -100);
    Touch(Input::Phase::Ended, middle - Vector2{0, 60});
    for (int frame = 0; frame < 60; frame++) Engine::RunFrame(0.02f);
    EXPECT_FLOAT_EQ(content->node->LocalPosition().y, -50);
    EXPECT_EQ(clicks, 1);
    view->SetNormalizedPosition({0, 0});
    EXPECT_FLOAT_EQ(content->node->LocalPosition().y, 50);
}

TEST_F(InterfaceTest, ListsStopAfterARestingFingerAndATapThatStopsOneClicksNothing) {
    Rectangle* window = Piece("Window", canvas->node, {}, {100, 100});
    ScrollView* view = window->node->AddComponent<ScrollView>();
    view->content = Piece("Content", window->node, {0, -950}, {100, 2000});
    int clicks = 0;
    view->content->node->AddComponent<Button>()->clicked.Add(canvas, [&] { clicks++; });
    const auto speedAfter = [&](int framesOfRest) {
        Touch(Input::Phase::Began, middle);
        Touch(Input::Phase::Moved, middle + Vector2{0, 40});
        while (framesOfRest-- > 0) Engine::RunFrame(0.02f);
        Touch(Input::Phase::Ended, middle + Vector2{0, 40});
        return view->Velocity().y;
    };
    EXPECT_EQ(speedAfter(10), 0);
    EXPECT_GT(speedAfter(0), 100);
    Tap(middle);
    EXPECT_EQ(clicks, 0);
    Tap(middle);
    EXPECT_EQ(clicks, 1);
}

TEST_F(InterfaceTest, LayoutsPlaceTheirChildren) {
    Rectangle* grid = Piece("Grid", canvas->node, {}, {100, 100});
    GridLayout* cells = grid->node->AddComponent<GridLayout>();
    cells->cellSize = {40, 20};
    cells->spacing = {10, 5};
    grid->node->AddComponent<SizeFitter>();
    for (int i = 0; i < 4; i++) Piece("Cell", grid->node, {}, {1, 1});
    grid->node->Child(0)->SetActive(false);
    Engine::RunFrame(0.02f);
    EXPECT_EQ(grid->Size(), (Vector2{100, 45}));
    EXPECT_EQ(grid->node->Child(3)->rectangle->OnScreen(), (Rect{middle.x - 50, middle.y - 22.5f, 40, 20}));

    Rectangle* column = Piece("Column", canvas->node, {}, {100, 100});
    LineLayout* line = column->node->AddComponent<LineLayout>();
    line->vertical = true;
    line->spacing = {0, 10};
    line->spreadWidth = line->spreadHeight = true;
    Rectangle* first = Piece("First", column->node, {}, {5, 10});
    Rectangle* second = Piece("Second", column->node, {}, {5, 20});
    ForceLayout(column);
    EXPECT_EQ(first->Size(), (Vector2{100, 40}));
    EXPECT_EQ(second->OnScreen(), (Rect{middle.x - 50, middle.y - 50, 100, 50}));
}

TEST_F(InterfaceTest, APulsingPieceDoesNotPushItsNeighbours) {
    Rectangle* row = Piece("Row", canvas->node, {}, {100, 40});
    row->node->AddComponent<LineLayout>();
    SizeFitter* fitter = row->node->AddComponent<SizeFitter>();
    fitter->horizontal = true;
    Rectangle* star = Piece("Star", row->node, {}, {20, 20});
    Rectangle* neighbour = Piece("Neighbour", row->node, {}, {20, 20});
    ForceLayout(row);
    const Rect before = star->OnScreen(), beside = neighbour->OnScreen();
    star->node->SetLocalScale({2, 2});
    ForceLayout(row);
    EXPECT_EQ(row->Size().x, 40);
    EXPECT_EQ(star->OnScreen().Center(), before.Center());
    EXPECT_EQ(neighbour->OnScreen(), beside);

    star->node->AddComponent<ScaledPiece>();  // now it is larger for good
    ForceLayout(row);
    EXPECT_EQ(row->Size().x, 60);
    EXPECT_EQ(neighbour->OnScreen().x, star->OnScreen().Right());
}

TEST_F(InterfaceTest, ASliderFollowsTheFingerInWholeSteps) {
    Rectangle* track = Piece("Track", canvas->node, {}, {100, 20});
    Rectangle* handle = Piece("Handle", track->node, {}, {10, 20});
    Slider* slider = track->node->AddComponent<Slider>();
    slider->handle = handle;
    slider->SetRange(0, 4, true);
    std::string told;
    slider->changed.Add(canvas, [&](float value) { told += std::to_string(int(value)); });
    Touch(Input::Phase::Began, middle + Vector2{3, 0});
    Touch(Input::Phase::Moved, middle + Vector2{30, 0});
    Touch(Input::Phase::Moved, middle + Vector2{300, 0});
    Touch(Input::Phase::Ended, middle + Vector2{300, 0});
    EXPECT_EQ(told, "234");
    EXPECT_EQ(handle->node->LocalPosition().XY(), (Vector2{50, 0}));
}
