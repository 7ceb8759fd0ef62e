#include "features/tutorial/Guides.h"

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/widgets/TapAndHoldGestureTutorial.h"
#include "client/world/WorldController.h"
#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "features/tutorial/Tutorial.h"

using Guides::Gesture;

Node* Guides::Pane() {
    constexpr const char* name = "TutorialCanvas";
    constexpr int aboveScreens = 5;
    Node* found = Scenes::FindByName(name);
    return found ? found : Canvas::Create(name, aboveScreens)->node;
}

// ------------------------------------------------------------------------------------------------------------ the hand

namespace {
constexpr float glide = 0.4f, released = 1.2f, pressed = 0.3f;  // seconds
constexpr float firstRelease = 0.96f;                           // of the first release, already over at the start

class TutorialHand : public Component {
public:
    static TutorialHand* Get() {
        static Ref<TutorialHand> hand;
        if (!hand) {
            Node* made = Layouts::Load("TutorialHand", Guides::Pane());
            const float scale = ScreenScale::globalScaleFactorForFloatElements();
            made->SetLocalScale({scale, scale});
            hand = made->AddComponent<TutorialHand>();
            hand->Hide();
        }
        return hand;
    }

    void Begin(Node* newPiece, Vector2i newMapPoint, Gesture newGesture, float newDelay) {
        piece = newPiece;
        mapPoint = newMapPoint;
        pointsAtWorld = !newPiece;
        gesture = newGesture;
        delay = newDelay;
        way = isShown ? 0 : 1;  // glides from where it is, or appears at once
        from = node->Position().XY();
        time = gesture == Gesture::Tap ? firstRelease : 0;
        ringTime = 3;
        StopRing();
        isWanted = true;
        if (delay > 0) Show(false);
    }
    void Hide() {
        isWanted = false;
        Show(false);
        StopRing();
    }
    void Update() override;

private:
    void Show(bool shown) {
        isShown = shown;
        node->rectangle->alpha = shown ? 1 : 0;
    }
    std::optional<Vector2> Target() const;
    void Press(bool isPressed);
    void ShowRipples();
    void Fill(bool isPressed);
    void StopRing() {
        if (fillingRing) fillingRing->StopAnimationForTutorial();
    }

    Ref<Node> piece;
    Vector2i mapPoint;
    bool pointsAtWorld = false, isWanted = false, isShown = false, isPressed = false;
    Gesture gesture{};
    float delay = 0, way = 1, time = 0, ringTime = 3;
    Vector2 from;
    Ref<TapAndHoldGestureTutorial> fillingRing;
};

std::optional<Vector2> TutorialHand::Target() const {
    if (!pointsAtWorld) {
        if (!piece || !piece->IsActive() || !piece->rectangle) return std::nullopt;
        return piece->rectangle->OnScreen().Center();
    }
    const Camera* eye = Camera::Main();
    if (!eye) return std::nullopt;
    return eye->SceneToScreen(WorldController::ConvertMapPointToWorldPoint(mapPoint));
}

void TutorialHand::Update() {
    if (!isWanted || (delay -= Clock::deltaTime) > 0) return;
    const std::optional<Vector2> target = Target();
    if (!target) return Show(false);
    Show(true);
    node->SetSiblingIndex(node->Parent()->ChildCount() - 1);
    if (way < 1) {
        way = std::min(1.0f, way + Clock::deltaTime / glide);
        node->SetPosition(from + (*target - from) * way);
        return Press(false);
    }
    time += Clock::deltaTime;
    Vector2 place = *target;
    if (gesture == Gesture::Tap) {
        time = std::fmod(time, released + pressed);
        Press(time > released);
    } else if (gesture == Gesture::Hold) {
        time = std::fmod(time, 6 * pressed);
        Press(time > pressed);
        Fill(isPressed);
    } else {
        // Presses, waits a moment, drags up for a second, and lets go.
        constexpr float slide = 1, share = 0.3f;  // of the screen's height
        time = std::fmod(time, 2 * released + 2 * pressed + slide);
        const float slid = std::clamp((time - released - pressed) / slide, 0.0f, 1.0f);
        place.y += slid * share * node->Parent()->rectangle->Height();
        Press(time > released && time < released + 2 * pressed + slide);
    }
    node->SetPosition(place);
    ShowRipples();
}

void TutorialHand::Press(bool now) {
    if (now && !isPressed) ringTime = 0;
    if (now != std::exchange(isPressed, now))
        BaseMenuUI::FindComponent<Image>(node, "Hand")->SetSprite(now ? "ui/tutorial/HandPressed" : "ui/tutorial/Hand");
}

// Three rings, one after the other.
void TutorialHand::ShowRipples() {
    ringTime += Clock::deltaTime;
    for (int i = 0; i < 3; i++) {
        auto* ring = BaseMenuUI::FindComponent<Image>(node, "Ring" + std::to_string(i + 1));
        const float phase = 0.9f * ringTime - 0.2f * float(i), size = 50 * (1 + 2 * phase);
        const bool isSeen = phase >= 0 && phase <= 1 && gesture != Gesture::Hold;
        ring->SetAlpha(isSeen ? (1 - phase) * (1 - 0.25f * float(i)) : 0);
        if (isSeen) ring->GetRectangle()->SetSize({size, size});
    }
}

// A real finger on the screen has its own ring.
void TutorialHand::Fill(bool now) {
    if (!fillingRing && ControllerHelper::rootUI) fillingRing = ControllerHelper::rootUI->GetTapAndHoldObjectTutorial();
    if (!fillingRing) return;
    if (!now || !Input::Touches().empty()) return StopRing();
    if (!fillingRing->IsActive()) fillingRing->AnimateForTutorial(node->Position().XY());
}
}  // namespace

void Guides::PointAt(Node* piece, Gesture gesture, float delay) {
    if (piece) TutorialHand::Get()->Begin(piece, {}, gesture, delay);
}
void Guides::PointAt(Vector2i mapPoint) { TutorialHand::Get()->Begin(nullptr, mapPoint, Gesture::Tap, 0); }
void Guides::HideHand() { TutorialHand::Get()->Hide(); }
void Tutorial::PointAt(Node* piece, float delay) { Guides::PointAt(piece, Gesture::Tap, delay); }

// ---------------------------------------------------------------------------------------------------------- the lights

namespace {
constexpr const char* glowName = "TutorialGlow";

Image* MakeGlow(Node* parent, Vector2 size) {
    auto* glow = CreatePiece(glowName, parent, size)->AddComponent<Image>();
    glow->SetSprite("ui/tutorial/Glow");
    glow->mode = ImageMode::Sliced;
    glow->isTouchTarget = false;
    return glow;
}

// Fades and comes back once a second, until a finger comes down on its control.
class Glow : public Component {
public:
    void Update() override {
        time += Clock::deltaTime;
        GetComponent<Image>()->SetAlpha(std::abs(1 - std::fmod(2 * time, 2.0f)));
        for (const Input::Touch& touch : Input::Touches())
            if (touch.phase == Input::Phase::Began && node->Parent()->rectangle->Contains(touch.position))
                return node->SetActive(false);
    }
    void OnEnable() override { time = 0; }

private:
    float time = 0;
};

// Two frames grow out of the bubble and fade, one after the other.
class BubbleLight : public Component {
public:
    Ref<Node> bubble;
    void Update() override {
        if (!bubble || !bubble->IsActive()) return node->SetActive(false);
        const Rect place = bubble->rectangle->OnScreen();
        time += Clock::deltaTime / 1.2f;
        for (int i = 0; i < node->ChildCount(); i++) {
            const float phase = std::fmod(time + 0.5f * float(i), 1.0f);
            auto* frame = node->Child(i)->GetComponent<Image>();
            frame->node->SetPosition(place.Center());
            frame->GetRectangle()->SetSize(Vector2{place.width, place.height} * (1 + 1.3f * phase));
            frame->SetAlpha(1 - phase);
        }
    }

private:
    float time = 0;
};
}  // namespace

void Guides::Light(Node* control) {
    if (!control) return;
    Node* glow = control->Find(glowName);
    if (!glow) {
        glow = MakeGlow(control, control->rectangle->Size() * 1.15f)->node;
        glow->SetSiblingIndex(0);
        glow->AddComponent<Glow>();
    }
    glow->SetActive(true);
}
void Guides::PutOut(Node* control) {
    if (Node* glow = control ? control->Find(glowName) : nullptr) glow->SetActive(false);
}

void Guides::LightBubble(Node* bubble) {
    constexpr const char* name = "BubbleLight";
    Node* light = Pane()->Find(name);
    if (!bubble && !light) return;
    if (!light) {
        light = CreatePiece(name, Pane());
        for (int i = 0; i < 2; i++) MakeGlow(light, {100, 100});
        light->AddComponent<BubbleLight>();
    }
    light->GetComponent<BubbleLight>()->bubble = bubble;
    light->SetActive(bubble != nullptr);
}
