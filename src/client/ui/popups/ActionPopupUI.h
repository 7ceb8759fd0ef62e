// The floating menu beside what the player touched: a topic and up to nine buttons.
//     ActionPopupUI::SetActionPopupUI(place, name, {{"Trash", ButtonIconSprites::Trash, action}, ...});
//     rootUI->Open(Screen::ActionPopupUI);
#pragma once
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/sprites/UISpriteStorage.h"

class ActionPopupUI : public PopupMenuUI {
public:
    struct Entry {
        std::string text;
        ButtonIconSprites icon = ButtonIconSprites::None;
        std::function<void()> action;  // without it, the button is inactive
        ButtonSprites look = ButtonSprites::OrangeButtonFloat;
    };
    static constexpr std::size_t mostButtons = 9;
    // Only fills it; the caller opens it. The place is a point of the screen.
    static void SetActionPopupUI(Vector2 place, std::string topic, std::vector<Entry> entries,
                                 std::function<void()> onClose = {});
    Node* GetButtonTransform(int index) const;  // null for none

    void FindOwnComponents() override;
    bool DoesMenuNeedBlackVeil() const override { return false; }
    void SetPlayerMenuStatusIcon(bool) override {}
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override;
    void OnMisclick() override {}
    void Update() override;  // a touch beside it closes it

private:
    void OnWindowResized() override;
    void ActionPopupButtonClicked(std::size_t index);
    void StandBeside(Vector2 place);
    void ClosePopup();
    Ref<Rectangle> window;
    Ref<Label> topicText;
    Ref<Node> peak;
    std::array<Ref<Button>, mostButtons> buttons;
};
