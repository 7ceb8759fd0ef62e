#include "client/ui/framework/BaseMenuUI.h"

#include <stdexcept>

#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/NameTags.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/SceneLoader.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/world/WorldController.h"
#include "engine/device/Input.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Thumbs.h"
#include "features/cards/Cards.h"
#include "model/config/rules/PlayerRules.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

void BaseMenuUI::Init(Node* menuParent, int width, int height) {
    if (node->Parent() != menuParent) node->SetParent(menuParent, false);
    FindOwnComponents();
    SetLocalizedTexts();
    RegisterListeners();
    SetupMenu(width, height);
    isMenuSetupDone = true;
}

// --- Showing and hiding

void BaseMenuUI::ShowMenu(bool doInstant) {
    if (tweenState != MenuTweenState::Hidden) return;
    tweenState = MenuTweenState::Tweening;
    shownAt = Pointers::SeenTime();
    DoVisualRefresh();
    node->SetActive(true);
    StartRoutine(DoShowAnimation(doInstant));
}
Routine BaseMenuUI::DoShowAnimation(bool) {
    tweenState = MenuTweenState::Visible;
    co_await Wait::NextFrame();
}

void BaseMenuUI::HideMenu(bool doInstant) {
    if (doInstant && DoesMenuNeedBlackVeil()) {
        if (RootUI* root = ControllerHelper::rootUI)
            root->HideBlackVeil(true, GetBlackVeilLayer());
        else if (MainMenuLogic* mainMenu = MainMenuLogic::GetInstance())
            mainMenu->HideBlackVeil(true);
    }
    if (tweenState == MenuTweenState::Visible && node->IsActive()) {
        tweenState = MenuTweenState::Tweening;
        StartRoutine(DoHideAnimation(doInstant));
    } else if (tweenState == MenuTweenState::Visible || doInstant) {
        menuTween.Drop();  // a show animation still under way would make it visible again
        tweenState = MenuTweenState::Hidden;
        node->SetActive(false);
    }
}
Routine BaseMenuUI::DoHideAnimation(bool) {
    tweenState = MenuTweenState::Hidden;
    node->SetActive(false);
    co_await Wait::NextFrame();
}

void BaseMenuUI::SetPlayerMenuStatusIcon(bool iconOn) {
    PlayerNamesManager* names = ControllerHelper::playerNamesManager;
    if (!names) return;
    if (!iconOn) return names->UpdateMyStatusIcon(StatusIconType::None);
    if (InventoryControl::IsTradeOpen()) return names->UpdateMyStatusIcon(StatusIconType::Trading);
    const bool playsCards = MultiplayerMinigameUtility::DoesLocalPlayerRequireCardGameIcon();
    names->UpdateMyStatusIcon(playsCards ? StatusIconType::CardGame : StatusIconType::InMenus);
}

// --- Questions

bool BaseMenuUI::ShouldWeHandleButtonPress() const {
    const bool anotherSceneLoads =
        LoadingScreenController::IsLoading() && Scenes::ActiveName() != SceneLoader::titleScreenSceneName;
    if (tweenState != MenuTweenState::Visible || anotherSceneLoads) {
        LogWarning("ShouldWeHandleButtonPress returned false.");
        return false;
    }
    // The screen may have opened under the finger. If a press could cost something, the second tap of a double tap
    // doesn't count. Players who were already tapping there get more time to notice the screen, but not forever, as
    // they may mean it.
    constexpr double doubleTap = 0.4, timeToNotice = 1;
    const bool wasTapping = Pointers::TappingSince() < shownAt;
    if (Pointers::SeenTime() - shownAt < (wasTapping ? timeToNotice : doubleTap)) {
        const Node* yes = node->Find("PositiveButton");
        if (!DoesEnterConfirm() || (yes && yes->tag != "Confirms")) return false;
    }
    const GameplayUI* hud = ControllerHelper::gameplayUI;
    if (hud && hud->inventoryControl && hud->inventoryControl->IsBeltTweening()) {
        LogWarning("ShouldWeHandleButtonPress returned false: Belt is tweening");
        return false;
    }
    return true;
}

void BaseMenuUI::PlayButtonClick() { AudioManager::Play(SoundType::ButtonClick); }

bool BaseMenuUI::ShouldCloseMenuByPlayerValues(Vector2i mapPoint) const {
    return StaticPlayer::playerData &&
           ShouldCloseMenuByPlayerValues(mapPoint, ConfigData::GetPlayerRange(StaticPlayer::playerData));
}
bool BaseMenuUI::ShouldCloseMenuByPlayerValues(Vector2i mapPoint, int range) const {
    const WorldController* world = ControllerHelper::worldController;
    if (tweenState != MenuTweenState::Visible || !world || !world->player) return false;
    return world->player->IsPlayerDead() ||
           !World::IsMapPointNearEnough(mapPoint, world->player->GetPlayerMapPoint(), range);
}

// A tap beside the screen, on its veil.
void BaseMenuUI::CheckForMisclick() {
    const Input::Touch* touch = Input::FindTouch(0);
    if (!touch || touch->phase != Input::Phase::Began || tweenState != MenuTweenState::Visible) return;
    if (InputField::IsTyping()) return;
    const RootUI* root = ControllerHelper::rootUI;
    MainMenuLogic* mainMenu = root ? nullptr : MainMenuLogic::GetInstance();
    if (root ? root->IsAnyBlackVeilTweening() || root->GetTopMostMenuItem() != screen
             : !mainMenu || mainMenu->IsBlackVeilTweening() || mainMenu->ScreenForKeys() != this)
        return;
    const Node* hit = Pointers::TargetOf(touch->finger);
    if (mainMenu) {
        const Image* veil = mainMenu->GetBlackVeil();
        if (veil && hit == veil->node) OnMisclick();
        return;
    }
    for (const Node* veil : root->GetCurrentBlackVeils())
        if (hit == veil && veil->SiblingIndex() < node->SiblingIndex()) return OnMisclick();
}
void BaseMenuUI::OnMisclick() {
    for (const InputField* field : node->GetComponentsInChildren<InputField>())
        if (field->severalLines && field->wasTyped) return;
    HardwareBackButtonPressed();
}

bool BaseMenuUI::WasEnterPressed() const {
    if (!Input::WasPressed(Key::Enter) || InputField::IsTyping() || tweenState != MenuTweenState::Visible) return false;
    const RootUI* root = ControllerHelper::rootUI;
    const MainMenuLogic* mainMenu = MainMenuLogic::GetInstance();
    // Outside a world, only one popup is open at a time.
    if (root ? root->GetTopMostMenuItem() != screen : mainMenu && mainMenu->ScreenForKeys() != this) return false;
    // A press counts for one screen only: when that closes, the next one is on top within the same frame.
    static std::int64_t pressedIn = -1;
    static const BaseMenuUI* pressed = nullptr;
    if (std::exchange(pressedIn, Clock::frameCount) != Clock::frameCount) pressed = this;
    return pressed == this;
}

void BaseMenuUI::Update() {
    CheckForMisclick();
    if (!WasEnterPressed() || !DoesEnterConfirm()) return;
    for (const Button* button : node->GetComponentsInChildren<Button>())
        if (button->node->tag == "Confirms" && button->interactable) return button->clicked.Call();
}

// --- Parts

Node* BaseMenuUI::FindGameObject(Node* parent, std::string_view path) {
    Node* found = Layouts::Find(parent, path);
    if (!found) throw std::runtime_error(fmt::format("\"{}\" has no part \"{}\"", parent->name, path));
    return found;
}

Button* BaseMenuUI::OnClick(std::string_view path, std::function<void()> handler) {
    Button* button = FindGameObject(path)->GetOrAddComponent<Button>();
    button->clicked.Add(this, std::move(handler));
    return button;
}

Label* BaseMenuUI::SetLabel(std::string_view path, const std::string& text) {
    Label* label = FindComponent<Label>(path);
    if (label) label->SetText(text);
    return label;
}

void BaseMenuUI::DisableFollowingChildren(Node* parent, const std::vector<std::string>& names) {
    for (const std::string& name : names)
        if (Node* child = parent->Find(name)) child->SetActive(false);
}
