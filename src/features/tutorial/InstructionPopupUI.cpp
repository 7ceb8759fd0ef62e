#include <cmath>

#include "base/Turn.h"
#include "client/audio/AudioManager.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "engine/device/Input.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "features/tutorial/Tutorial.h"

namespace {
class InstructionPopup : public QueuedPopupUI<Instruction> {
public:
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override {
        if (request->allowClose) Press([this] { Answer(request->onClosed); });
    }
    void OnMisclick() override {}
    void Update() override;
    void OnDestroy() override {
        if (shown == this) shown = nullptr;
        QueuedPopupUI::OnDestroy();
    }
    void End() { Answer(request->onClosed); }

    inline static InstructionPopup* shown = nullptr;

private:
    void PointAtTarget();
    float untilTap = 0;  // seconds, so that players who are tapping quickly still see the card
};
const ScreenMaker<InstructionPopup> ENTRY{Screen::InstructionPopupUI};
}  // namespace

void InstructionPopupUI::Show(Instruction instruction) {
    InstructionPopup::Queue(Screen::InstructionPopupUI, std::move(instruction));
}
void InstructionPopupUI::ClosePopup() {
    if (InstructionPopup::shown && InstructionPopup::shown->node->IsActive()) InstructionPopup::shown->End();
}

void InstructionPopup::DoVisualRefresh() {
    QueuedPopupUI::DoVisualRefresh();
    shown = this;
    untilTap = 2;
    SetLabel("HeaderText", request->topic);
    ShowIfAny("BodyText", request->body);
    auto* picture = FindComponent<Image>("Picture");
    picture->node->SetActive(!request->picture.empty());
    if (!request->picture.empty()) picture->SetSprite(request->picture);
    FindGameObject("TapText")->rectangle->alpha = 0;
    FindGameObject("Arrow")->SetActive(false);
    AudioManager::Play(SoundType::ActivateBlock, BlockType::TutorialBot);
    if (!request->analyticsKey.empty()) MetriskAnalytics::TrackPopupShown(request->analyticsKey);
}

void InstructionPopup::Update() {
    if (tweenState != MenuTweenState::Visible) return;
    PointAtTarget();
    if (!request->allowClose || (untilTap -= Clock::deltaTime) > 0) return;
    FindGameObject("TapText")->rectangle->alpha = 1;
    const auto& touches = Input::Touches();
    const bool isTapped = std::ranges::count(touches, Input::Phase::Began, &Input::Touch::phase) > 0;
    if (isTapped || WasEnterPressed()) Press([this] { End(); });
}

// The arrow between the card and what it is about, if that is visible.
void InstructionPopup::PointAtTarget() {
    Node* arrow = FindGameObject("Arrow");
    const Node* target = request->pointsAt.Get();
    arrow->SetActive(target && target->rectangle && target->IsActive());
    if (!arrow->IsActive()) return;
    const Rect place = target->rectangle->OnScreen();
    const Vector2 way = place.Center() - node->rectangle->OnScreen().Center();
    const float length = std::max(1.0f, std::hypot(way.x, way.y));
    const float hop = 12 * float(std::abs(std::sin(Clock::unscaledTime * 5)));
    const float away =
        std::min(place.width, place.height) / 2 + hop + arrow->rectangle->Height() * arrow->Scale().y / 2;
    const Vector2 tip = place.Center() - way * (away / length);
    arrow->SetPosition({tip.x, tip.y});
    arrow->SetRotation(AngleOf(way) - 90);
}
