#include "features/fishing/Controls.h"

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/ExperienceBar.h"
#include "client/ui/inventory/InventoryControl.h"
#include "engine/draw/Sprite.h"
#include "features/chat/Chat.h"
#include "features/fishing/Fishing.h"
#include "model/config/Device.h"

namespace {
using FishingControls::Mode;

// Left and right steer; the button on the right strikes and lands; the one next to it is hidden.
struct ModeLook {
    Mode mode;
    const char *steering, *steeringIcon;
    float steeringAlpha;
    const char *action, *actionIcon;
};
constexpr ModeLook modeLooks[] = {
    {Mode::Fishing, "Control", "Steer", 0.6f, "Control", "Hook"},
    {Mode::FishingWithFishOn, "Control", "Steer", 0.6f, "ControlGreen", "HookGreen"},
    {Mode::FishingMinigame, "ControlGreen", "SteerGreen", 1, "Control", "Net"},
    {Mode::FishingMinigameLandState, "Control", "Steer", 1, "ControlGreen", "NetGreen"},
};
constexpr float seconds = 0.15f, idleAlpha = 0.6f, uselessAlpha = 0.35f;

bool isActionAllowed = false;
// Trying to land the fish too early only frightens it.
float ActionAlpha(Mode mode) { return mode == Mode::FishingMinigame ? uselessAlpha : isActionAllowed ? 1 : idleAlpha; }
Ref<GameplayUI> hidden;  // its upper part and the chat

void ShowPicture(Image* image, const std::string& name, float alpha) {
    image->SetSprite("ui/hud/" + name);
    image->SetAlpha(alpha);
}
// The control on the right, and the other one.
std::pair<Image*, Image*> ActionAndOther(const GameplayUI& hud) {
    return ConfigData::useDefaultControlLayout ? std::pair(hud.actionButton.Get(), hud.jumpButton.Get())
                                               : std::pair(hud.jumpButton.Get(), hud.actionButton.Get());
}
Image* IconOf(const Image* control) { return control->node->Find("Icon")->GetComponent<Image>(); }

// The controls that change, with their normal scales. The fight doesn't change the steering.
std::vector<std::pair<Node*, Vector2>> Scales(const GameplayUI& hud, bool withSteering = true) {
    const auto [right, left] = ActionAndOther(hud);
    std::vector<std::pair<Node*, Vector2>> scales{{right->node, {1, 1}}, {left->node, {-1, 1}}};
    if (withSteering)
        for (const Ref<Image>& each : {hud.leftMoveButton, hud.rightMoveButton, hud.exitButton})
            scales.push_back({each->node, {1, 1}});
    return scales;
}

void ShowWalking(GameplayUI& hud) {
    hud.movementButtonsFullAlpha = hud.actionButtonsFullAlpha = 1;
    constexpr const char* icons[] = {"ArrowLeft", "ArrowRight", "Jump", "Action"};
    Image* const controls[] = {hud.leftMoveButton, hud.rightMoveButton, hud.jumpButton, hud.actionButton};
    for (std::size_t i = 0; i < std::size(controls); i++) {
        controls[i]->node->SetActive(true);
        ShowPicture(controls[i], "Control", 1);
        ShowPicture(IconOf(controls[i]), icons[i], 1);
    }
    hud.exitButton->node->SetActive(false);
}
void ShowFishing(GameplayUI& hud, const ModeLook& look) {
    hud.movementButtonsFullAlpha = look.steeringAlpha;
    hud.actionButtonsFullAlpha = 1;
    for (Image* control : {hud.leftMoveButton.Get(), hud.rightMoveButton.Get()}) {
        ShowPicture(control, look.steering, look.steeringAlpha);
        ShowPicture(IconOf(control), look.steeringIcon, look.steeringAlpha);
    }
    IconOf(hud.leftMoveButton)->node->SetLocalScale({-1, 1});  // one picture points both ways
    const auto [action, other] = ActionAndOther(hud);
    other->node->SetActive(false);
    action->node->SetActive(true);
    const float alpha = ActionAlpha(look.mode);
    ShowPicture(action, look.action, alpha);
    ShowPicture(IconOf(action), look.actionIcon, alpha);
    hud.exitButton->node->SetActive(true);
}

void Apply(GameplayUI& hud) {
    const auto look = std::ranges::find(modeLooks, hud.movementAndActionButtonState, &ModeLook::mode);
    if (look != std::end(modeLooks)) {
        ShowFishing(hud, *look);
        hud.inventoryControl->MoveActionButtons(true);
        return;
    }
    IconOf(hud.leftMoveButton)->node->SetLocalScale({1, 1});
    ShowWalking(hud);
    const RootUI* root = ControllerHelper::rootUI;
    const bool isCovered = root && root->IsVeilLayerUsed(0);  // a screen that covers the HUD will restore the rest
    if (!isCovered) hud.inventoryControl->MoveByFullScreen(true);
    if (isCovered) hidden = nullptr;
    ShowExperienceBar(true);
    FishingControls::ShowDisplay();
}

void Settle(GameplayUI& hud) {
    hud.controlScaleOutTweens.Drop();
    hud.controlScaleInTweens.Drop();
    for (const auto& [control, scale] : Scales(hud)) control->SetLocalScale(scale);
    Apply(hud);
}
// The controls shrink, and grow again with their new look.
void Change(GameplayUI& hud, bool withSteering) {
    std::vector<Tween> shrinking;
    for (const auto& [control, scale] : Scales(hud, withSteering))
        shrinking.push_back(
            Tweens::Scale(control, {BaseMenuUI::globalHiddenScale, BaseMenuUI::globalHiddenScale}, seconds));
    hud.controlScaleOutTweens = Tweens::Together(&hud, seconds, shrinking).WhenDone(&hud, [&hud, withSteering] {
        Apply(hud);
        std::vector<Tween> growing;
        for (const auto& [control, scale] : Scales(hud, withSteering))
            growing.push_back(Tweens::Scale(control, scale, seconds));
        hud.controlScaleInTweens = Tweens::Together(&hud, seconds, growing);
    });
}
}  // namespace

void FishingControls::Set(Mode mode, bool instant) {
    GameplayUI* hud = ControllerHelper::gameplayUI;
    if (!hud || hud->movementAndActionButtonState == mode) return;
    if (auto* exit = hud->exitButton->node->GetComponent<Button>(); !exit->clicked.HasListeners())
        exit->clicked.Add(hud, [] { Fishing::ExitButtonClicked(); });
    const auto isWaiting = [](Mode each) { return each == Mode::Fishing || each == Mode::FishingWithFishOn; };
    const auto isFight = [](Mode each) { return each >= Mode::FishingMinigame; };
    const Mode before = std::exchange(hud->movementAndActionButtonState, mode);
    if (before == Mode::Default) hud->inventoryControl->StepAside();
    const bool isHighlight = (isWaiting(mode) && isWaiting(before)) || (isFight(mode) && isFight(before));
    const bool isRunning = hud->controlScaleOutTweens.IsRunning() || hud->controlScaleInTweens.IsRunning();
    instant || isHighlight || isRunning ? Settle(*hud) : Change(*hud, !isFight(mode));
}

void FishingControls::AllowAction(bool isAllowed) {
    isActionAllowed = isAllowed;
    GameplayUI* hud = ControllerHelper::gameplayUI;
    if (!hud || hud->movementAndActionButtonState == Mode::Default) return;
    Image* action = ActionAndOther(*hud).first;
    const float alpha = ActionAlpha(hud->movementAndActionButtonState);
    action->SetAlpha(alpha);
    IconOf(action)->SetAlpha(alpha);
}
bool FishingControls::IsActionAllowed() { return isActionAllowed; }

void FishingControls::HideDisplay(bool alsoControls) {
    GameplayUI* hud = ControllerHelper::gameplayUI;
    if (!hud) return;
    if (!std::exchange(hidden, hud)) {
        for (int row = 0; row < HudFades::rowCount; row++) hud->SetFadeLevelForTopHudButtonsTween(row, 0, false);
        if (hud->chatControl) hud->chatControl->MoveByFullScreen(false);
        ShowExperienceBar(false);
    }
    if (!alsoControls) return;
    hud->SetFadeLevelForActionButtonsTween(0, false);
    hud->exitButton->node->SetActive(false);
}

void FishingControls::ShowDisplay() {
    const Ref<GameplayUI> hud = std::exchange(hidden, nullptr);
    if (!hud) return;
    hud->FadeMainUIButtons(1);
    ShowExperienceBar(true);
    if (hud->chatControl) hud->chatControl->MoveByFullScreen(true);
}

// Called by popups that follow each other quickly, while they fade the HUD.
void Fishing::FinishFishingAnimationBasedOnState() {
    GameplayUI* hud = ControllerHelper::gameplayUI;
    const bool isChanging = hud && (hud->controlScaleOutTweens.IsRunning() || hud->controlScaleInTweens.IsRunning());
    if (isChanging) Settle(*hud);
}
