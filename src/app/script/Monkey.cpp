// A player who reads nothing: taps, drags and presses keys all over the screen. There must always be a way back.
#include <random>

#include "app/script/Script.h"
#include "base/EnumNames.h"
#include "base/Time.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/ui/framework/BrindleInputField.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/world/WorldController.h"
#include "engine/device/Input.h"
#include "engine/device/Window.h"
#include "engine/scene/Scene.h"
#include "engine/ui/InputField.h"
#include "engine/ui/TouchArea.h"

namespace {
void Press(Key key) {
    Input::PutKey(key, true);
    Input::PutKey(key, false);
}

// Something that keeps the player from playing. `isClosedByBackKey` if waiting doesn't help.
struct Obstacle {
    std::string what;
    bool isClosedByBackKey = false;
};
Obstacle ObstacleInMenu(const MainMenuLogic& menu) {
    if (!menu.OpenPopups().empty()) return {"the popup " + menu.OpenPopups().back()->node->name, true};
    if (menu.GetBlackVeil()->IsActiveAndEnabled()) return {"the menu's veil"};
    if (menu.menuAnimating) return {"a page that never stops moving"};
    if (!MainMenuLogic::allowWorldJoin) return {"a menu that doesn't allow entering a world"};
    return {};
}
// Whether the belt marks the tool that is in the hand.
bool IsHandAsShown(const WorldController& controller, const BeltControl& belt) {
    const SelectedTool tool = controller.selectedTool;
    for (int i = 0; i < belt.GetActiveSlotCount(); i++) {
        const bool isInHand =
            tool != SelectedTool::None && int(BeltControl::GetBeltToolSelectionFromToolType(tool)) == i;
        if (belt.GetBeltSlot(i)->Find("Selected")->IsActiveSelf() != isInHand) return false;
    }
    return true;
}
Obstacle ObstacleInWorld(const RootUI& screens, const GameplayUI& hud, const Player& avatar) {
    if (const Screen top = screens.GetTopMostMenuItem(); top != Screen::GameplayUI)
        return {fmt::format("the screen {}", NameOf(top)), true};
    for (const Image* veil : screens.blackVeilGraphics)
        if (veil && veil->IsActiveAndEnabled()) return {"a veil"};
    if (screens.isGamePlayUIHidden) return {"a hidden display"};
    if (!hud.ShouldWeHandleButtonPress()) return {"a display that ignores taps"};
    if (!avatar.CanUseButtons()) return {"an avatar that ignores buttons"};
    if (!IsHandAsShown(*ControllerHelper::worldController, *ControllerHelper::beltControl))
        return {"a belt that shows a different tool from the one in the hand"};
    return {};
}
Obstacle FindObstacle() {
    if (LoadingScreenController::IsLoading()) return {"the loading screen"};
    if (InputField::Current() || BrindleInputField::IsOpen()) return {"a text field", true};
    if (const MainMenuLogic* menu = MainMenuLogic::GetInstance()) return ObstacleInMenu(*menu);
    const WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->player || !ControllerHelper::gameplayUI) return {"neither menu nor world"};
    return ObstacleInWorld(*ControllerHelper::rootUI, *ControllerHelper::gameplayUI, *controller->player);
}

class Monkey {
public:
    explicit Monkey(unsigned seed) : chance(seed) {}

    void Play() {
        for (int finger = 0; finger < int(fingers.size()); finger++) Move(finger);
        if (held != Key::None && Roll(20) == 0) Input::PutKey(std::exchange(held, Key::None), false);
        if (Roll(5) > 0) return;
        const int whim = Roll(20);
        if (whim < 14) return PutDown(whim == 0 ? 1 : 0, whim < 4);
        if (whim < 17) return Hold(keys[Roll(int(std::size(keys)))]);
        if (whim == 17) return Input::PutWheel(float(Roll(7) - 3));
        if (InputField::Current()) Input::PutStroke({Key::None, words[Roll(int(std::size(words)))]});
    }
    void LetGo() {
        for (Finger& finger : fingers) finger.framesLeft = std::min(finger.framesLeft, 1);
        for (int finger = 0; finger < int(fingers.size()); finger++) Move(finger);
        if (held != Key::None) Input::PutKey(std::exchange(held, Key::None), false);
    }

private:
    static constexpr Key keys[] = {Key::Left,  Key::Right,  Key::Up,     Key::Down,      Key::Space,  Key::Control,
                                   Key::Enter, Key::Escape, Key::Tab,    Key::Backspace, Key::I,      Key::X,
                                   Key::Z,     Key::Digit1, Key::Digit2, Key::Digit3,    Key::Digit4, Key::Shift};
    static constexpr const char* words[] = {"A", "7", "0", "-", " ", "ż", "<b>", "{0}", "99999999999"};
    struct Finger {
        Vector2 place, step;
        int framesLeft = 0;
    };

    int Roll(int below) { return int(chance() % unsigned(below)); }
    Vector2 Anywhere() { return {float(Roll(int(Window::Size().x))), float(Roll(int(Window::Size().y)))}; }
    // Mostly something that reacts to touches, as small buttons would seldom be hit by chance.
    Vector2 Somewhere() {
        std::vector<Vector2> targets;
        if (const Node* canvas = Scenes::FindByName(MainMenuLogic::GetInstance() ? "MainMenuCanvas" : "CanvasUI"))
            for (const TouchArea* area : canvas->GetComponentsInChildren<TouchArea>())
                if (area->IsActiveAndEnabled() && area->node->rectangle) {
                    const Vector2 middle = area->node->rectangle->OnScreen().Center();
                    const std::vector<Node*> under = Pointers::WhatLiesUnder(middle);
                    if (!under.empty() && under[0]->GetComponentInParent<TouchArea>() == area)
                        targets.push_back(middle);
                }
        return targets.empty() || Roll(3) == 0 ? Anywhere() : targets[std::size_t(Roll(int(targets.size())))];
    }

    void PutDown(int number, bool drags) {
        Finger& finger = fingers[std::size_t(number)];
        if (finger.framesLeft > 0) return;
        finger.place = Somewhere();
        finger.framesLeft = 1 + (Roll(8) == 0 ? Roll(60) : Roll(drags ? 20 : 4));
        finger.step = drags ? (Anywhere() - finger.place) / float(finger.framesLeft) : Vector2{};
        Input::PutTouch(number, Input::Phase::Began, finger.place);
    }
    void Move(int number) {
        Finger& finger = fingers[std::size_t(number)];
        if (finger.framesLeft == 0) return;
        finger.place += finger.step;
        if (--finger.framesLeft == 0)
            Input::PutTouch(number, Input::Phase::Ended, finger.place);
        else if (finger.step != Vector2{})
            Input::PutTouch(number, Input::Phase::Moved, finger.place);
    }
    void Hold(Key key) {
        const bool wouldEndGame =
            key == Key::Escape && MainMenuLogic::GetInstance() && !FindObstacle().isClosedByBackKey;
        if (held != Key::None || wouldEndGame) return;
        Input::PutKey(held = key, true);
    }

    std::mt19937 chance;
    std::array<Finger, 2> fingers;
    Key held = Key::None;
};

// "monkey 60 7": for a minute; the same second number gives the same moves. Then the back key and some patience must
// lead back to the game, or the script fails.
bool PlayMonkey(ScriptStep& step) {
    constexpr double patience = 20, secondsBetweenKeys = 1;
    static std::optional<Monkey> monkey;
    static double stoppedAtReal = 0, nextLookAt = 0;
    if (step.frame == 0) monkey.emplace(step.words.size() > 2 ? unsigned(step.Number(2)) : std::random_device()());
    if (step.Elapsed() < step.Number(1)) return monkey->Play(), false;
    if (monkey) {
        monkey->LetGo();
        monkey.reset();
        stoppedAtReal = MonotonicSeconds();
        nextLookAt = step.Elapsed() + secondsBetweenKeys;
    }
    if (step.Elapsed() < nextLookAt) return false;
    nextLookAt = step.Elapsed() + secondsBetweenKeys;
    const Obstacle obstacle = FindObstacle();
    if (obstacle.what.empty()) return true;
    if (MonotonicSeconds() - stoppedAtReal > patience) throw ScriptFailure("the player is stuck with " + obstacle.what);
    if (obstacle.isClosedByBackKey) Press(Key::Escape);
    return false;
}

const ScriptVerb ENTRY{"monkey",
                       "monkey 60, monkey 60 7 | a minute of random taps, drags and keys all over the screen; then the "
                       "back key must lead to a usable menu or world. The same second number gives the same moves",
                       PlayMonkey};
}  // namespace
