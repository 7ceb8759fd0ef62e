#include "client/ui/popups/ActionPopupUI.h"

#include <algorithm>

#include "client/session/TutorialSteps.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/mainmenu/DisplayMetricsUtil.h"
#include "engine/device/Input.h"
#include "engine/device/Window.h"
#include "engine/ui/Layouts.h"

namespace {
const ScreenMaker<ActionPopupUI> ENTRY{Screen::ActionPopupUI};

struct Request {
    Vector2 place;
    std::string topic;
    std::vector<ActionPopupUI::Entry> entries;
    std::function<void()> onClose;
} request;
}  // namespace

void ActionPopupUI::SetActionPopupUI(Vector2 place, std::string topic, std::vector<Entry> entries,
                                     std::function<void()> onClose) {
    if (entries.size() > mostButtons) entries.resize(mostButtons);
    request = {place, std::move(topic), std::move(entries), std::move(onClose)};
}

void ActionPopupUI::FindOwnComponents() {
    window = node->rectangle;
    topicText = FindComponent<Label>("Topic");
    peak = FindGameObject("Peak");
    Node* first = FindGameObject("Button1");
    for (std::size_t i = 0; i < mostButtons; i++) {
        Node* button = i == 0 ? first : first->Copy(node);
        button->name = "Button" + std::to_string(i + 1);
        buttons[i] = button->GetComponent<Button>();
        buttons[i]->clicked.Add(this, [this, i] { ActionPopupButtonClicked(i); });
    }
}

Node* ActionPopupUI::GetButtonTransform(int index) const {
    return index >= 0 && index < int(mostButtons) && buttons[std::size_t(index)] ? buttons[std::size_t(index)]->node
                                                                                 : nullptr;
}

void ActionPopupUI::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    topicText->SetText(request.topic);
    for (std::size_t i = 0; i < mostButtons; i++) {
        Node* button = buttons[i]->node;
        button->SetActive(i < request.entries.size());
        if (i >= request.entries.size()) continue;
        const Entry& entry = request.entries[i];
        buttons[i]->interactable = bool(entry.action);
        FindComponent<Label>(button, "Text")->SetText(entry.text);
        Image* icon = FindComponent<Image>(button, "ButtonIcon");
        icon->sprite = UISpriteStorage::GetButtonIconSprite(entry.icon);
        icon->node->SetActive(icon->sprite != nullptr);
        button->GetComponent<Image>()->sprite =
            UISpriteStorage::GetGenericButtonSprite(entry.action ? entry.look : ButtonSprites::InactiveButtonFloat);
    }
    node->SetActive(true);  // or it could not be measured
    ForceLayout(window);

    StandBeside(request.place);
}

// Moves the window to where there is room, with its peak towards the place: above, below, right or left of it. A window
// that is too large for all four covers the place and has no peak.
void ActionPopupUI::StandBeside(Vector2 place) {
    static constexpr struct {
        Vector2 way;
        float turnOfPeak;
    } sides[] = {{{0, 1}, 180}, {{0, -1}, 0}, {{1, 0}, 90}, {{-1, 0}, -90}};
    const float scale = FittingScale(), lengthOfPeak = 40 * scale, roomForPeak = 56 * scale;
    const Vector2 screen = Window::Size(), half = window->Size() * scale / 2;
    const auto within = [](float at, float least, float most) { return std::clamp(at, least, std::max(least, most)); };
    const float side = half.x + DisplayMetricsUtil::NotchWidth();
    const auto onScreen = [&](Vector2 middle) {
        return Vector2{within(middle.x, side, screen.x - side), within(middle.y, half.y, screen.y - half.y)};
    };

    peak->SetActive(false);
    node->SetPosition(onScreen(place));
    for (const auto& [way, turn] : sides) {
        const Vector2 wanted = place + way * (half + Vector2{lengthOfPeak, lengthOfPeak});
        const Vector2 middle = onScreen(wanted);
        if (way.x != 0 ? middle.x != wanted.x : middle.y != wanted.y) continue;
        node->SetPosition(middle);
        const float x = within(place.x - middle.x, roomForPeak - half.x, half.x - roomForPeak),
                    y = within(place.y - middle.y, roomForPeak - half.y, half.y - roomForPeak);
        const Vector2 edge{way.x != 0 ? -way.x * (half.x + lengthOfPeak / 2) : x,
                           way.y != 0 ? -way.y * (half.y + lengthOfPeak / 2) : y};
        peak->SetActive(true);
        peak->SetLocalPosition(edge / scale);
        peak->SetLocalRotation(turn);
        return;
    }
}

// Whatever it is next to has moved.
void ActionPopupUI::OnWindowResized() {
    if (tweenState == MenuTweenState::Visible) ClosePopup();
}

void ActionPopupUI::Update() {
    const Input::Touch* touch = Input::FindTouch(0);
    if (!touch || touch->phase != Input::Phase::Began || tweenState != MenuTweenState::Visible) return;
    if (!window->Contains(touch->position)) HardwareBackButtonPressed();
}

// During the tutorial, only one of its buttons works.
namespace {
bool IsButtonWanted(std::size_t index) {
    constexpr std::size_t ofTutorial = 2;
    return !Tutorial::IsIn(TutorialState::TutorialPhase3) || index == ofTutorial;
}
}  // namespace

void ActionPopupUI::HardwareBackButtonPressed() {
    if (!ShouldWeHandleButtonPress() || !IsButtonWanted(mostButtons)) return;
    PlayButtonClick();
    ClosePopup();
}

void ActionPopupUI::ActionPopupButtonClicked(std::size_t index) {
    if (!ShouldWeHandleButtonPress() || !IsButtonWanted(index)) return;
    PlayButtonClick();
    const auto action = index < request.entries.size() ? request.entries[index].action : nullptr;
    if (action) action();
    ClosePopup();
}

void ActionPopupUI::ClosePopup() {
    if (const auto onClose = request.onClose) onClose();
    Close();
}
