#include "client/ui/widgets/Banner.h"

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"

namespace {
Ref<Banner> current;
}  // namespace

Banner* Banner::Current() { return current; }

Banner* Banner::Show(BannerView view, float seconds) {
    const GameplayUI* display = ControllerHelper::gameplayUI;
    if (!display) return nullptr;
    if (!current) {
        Node* place = Layouts::Load("Banner", display->node->Parent());
        place->SetSiblingIndex(display->node->SiblingIndex() + 1);  // screens that open later cover it
        current = place->AddComponent<Banner>();
        BaseMenuUI::FindGameObject(place, "Plate")->SetActive(false);
    }
    if (!current->IsShown()) {
        current->Change(std::move(view), seconds);
        current->SlideIn();
    } else {
        current->next = std::move(view);
        current->nextSeconds = seconds;
        current->SlideOut();
    }
    return current;
}

void Banner::Change(BannerView newView, float seconds) {
    if (next) {
        next = std::move(newView);
        nextSeconds = seconds;
        return;
    }
    view = std::move(newView);
    secondsLeft = seconds;
    frame = 0;
    frameTime = 0;
    auto* picture = BaseMenuUI::FindComponent<Image>(node, "Plate/Picture");
    picture->sprite = view.frames.empty() ? nullptr : view.frames.front();
    picture->node->SetActive(picture->sprite != nullptr);
    SetText(view.text);
    auto* plate = BaseMenuUI::FindComponent<Image>(node, "Plate");
    plate->SetAlpha(view.isBoardless ? 0 : 1);
    constexpr float onBoard = 60, alone = 110;
    BaseMenuUI::FindComponent<Label>(node, "Plate/Text")->SetFontSize(view.isBoardless ? alone : onBoard);
    if (state == MenuTweenState::Visible) plate->GetRectangle()->SetAnchoredPosition({0, -view.fromTop});
}

void Banner::SetText(const std::string& text) {
    if (next) next->text = text;
    if (next) return;
    BaseMenuUI::FindComponent<Label>(node, "Plate/Text")->SetText(text);
    BaseMenuUI::FindGameObject(node, "Plate/Text")->SetActive(!text.empty());
}

void Banner::Hide() {
    next.reset();
    if (IsShown()) SlideOut();
}

// --- Sliding

float Banner::HiddenY() const { return BaseMenuUI::FindGameObject(node, "Plate")->rectangle->Height() * 1.2f; }

Tween Banner::Slide(float toY, float toAlpha) {
    Rectangle* plate = BaseMenuUI::FindGameObject(node, "Plate")->rectangle;
    const float seconds = view.fades ? BaseMenuUI::slowScaleSpeed : BaseMenuUI::defaultNotificationTweenSpeed;
    state = MenuTweenState::Tweening;
    slide.Drop();
    fade.Drop();
    if (view.fades) fade = Tweens::Alpha(plate, toAlpha, seconds);
    return slide = Tweens::AnchoredPosition(plate, {0, toY}, seconds);
}

void Banner::SlideIn() {
    auto* plate = BaseMenuUI::FindGameObject(node, "Plate");
    if (state == MenuTweenState::Hidden) {
        plate->rectangle->SetAnchoredPosition({0, HiddenY()});
        plate->rectangle->alpha = view.fades ? 0 : 1;
    }
    plate->SetActive(true);
    Slide(-view.fromTop, 1).WhenDone(this, [this] { state = MenuTweenState::Visible; });
}

void Banner::SlideOut() {
    Slide(HiddenY(), 0).WhenDone(this, [this] {
        state = MenuTweenState::Hidden;
        BaseMenuUI::FindGameObject(node, "Plate")->SetActive(false);
        if (!next) return;
        const BannerView newView = *std::exchange(next, std::nullopt);
        Change(newView, nextSeconds);
        SlideIn();
    });
}

void Banner::Update() {
    if (state != MenuTweenState::Visible) return;
    if ((secondsLeft -= Clock::deltaTime) < 0) return Hide();
    if (view.frames.size() < 2 || (frameTime += Clock::deltaTime) < view.secondsPerFrame) return;
    frameTime = 0;
    frame = (frame + 1) % view.frames.size();
    BaseMenuUI::FindComponent<Image>(node, "Plate/Picture")->sprite = view.frames[frame];
}
