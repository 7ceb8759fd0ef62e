#include "ui/popups/ActionPopupUI.h"

#include <algorithm>

#include "audio/AudioManager.h"
#include "engine/device/Input.h"
#include "engine/device/Window.h"
#include "engine/ui/Layouts.h"
#include "net/client/ControllerHelper.h"
#include "ui/framework/RootUI.h"

namespace {
const ScreenMaker<ActionPopupUI> maker{Screen::ActionPopupUI};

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

    // Above the place, or below it where there is no room; always wholly on the screen.
    const Vector2 screen = Window::Size(), half = window->Size() * visibleScale / 2;
    const float gap = half.y + 24 * visibleScale;
    const float y = request.place.y + gap + half.y <= screen.y ? request.place.y + gap : request.place.y - gap;
    const auto within = [](float at, float room, float size) {
        return std::clamp(at, size, std::max(size, room - size));
    };
    node->SetPosition({within(request.place.x, screen.x, half.x), within(y, screen.y, half.y)});
}

// What it stands beside moves away.
void ActionPopupUI::OnWindowResized() {
    if (tweenState == MenuTweenState::Visible) ClosePopup();
}

void ActionPopupUI::Update() {
    const Input::Touch* touch = Input::FindTouch(0);
    if (!touch || touch->phase != Input::Phase::Began || tweenState != MenuTweenState::Visible) return;
    if (!window->Contains(touch->position)) HardwareBackButtonPressed();
}

void ActionPopupUI::HardwareBackButtonPressed() {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    ClosePopup();
}

void ActionPopupUI::ActionPopupButtonClicked(std::size_t index) {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    const auto action = index < request.entries.size() ? request.entries[index].action : nullptr;
    if (action) action();
    ClosePopup();
}

void ActionPopupUI::ClosePopup() {
    if (const auto onClose = request.onClose) onClose();
    Close();
}
