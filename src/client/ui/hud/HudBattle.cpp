// The button at the top of the right column: battles in ordinary worlds, runs in the nether, the light in mines. It
// moves the rest of the column down.
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/BattleNotices.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/world/WorldController.h"
#include "model/config/rules/WorldTypes.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

namespace {
constexpr float slideDuration = 0.3f;
const Color battleColor{0.89f, 0.2f, 0.2f, 0.6f}, factionColor{0.55f, 0.3f, 0.9f, 0.6f};

WorldType TypeOfWorld() {
    const WorldController* controller = ControllerHelper::worldController;
    return controller && controller->world ? ConfigData::GetWorldTypeByWorldName(controller->world->worldName)
                                           : WorldType::Default;
}
bool IsInBattle() {
    const WorldController* controller = ControllerHelper::worldController;
    return controller && controller->player && controller->player->battleStateInLastMapPoint != BattleState::Off;
}
}  // namespace

void GameplayUI::SetupSpecialButtonAndNotification() {
    Node* container = specialMenuButton->node->Parent();
    specialMenuTimer = FindGameObject(container, "SpecialMenuTimer")->GetOrAddComponent<GameplayUISpecialTimer>();
    const WorldType world = TypeOfWorld();
    const bool isMine = world == WorldType::GeneratedMine;
    const bool isNether = world == WorldType::NetherWorld || world == WorldType::DeepNether;
    specialMenuTimer->node->SetActive(isMine);
    specialMenuButton->node->SetActive(!isMine);
    if (auto* notice = specialNotification->GetComponent<GameplayUISpecialNotification>()) notice->Setup();
    if (isMine) specialNotification->SetActive(false);
    if (isNether)
        FindComponent<Image>(specialMenuButton->node, "Icon")->SetSprite("ui/misc/MonsterIcon");
    else if (IsInBattle())  // the display was rebuilt for a new window size
        ShowBattleLook();
    if (!isMine && !isNether) return;
    container->SetActive(true);
    SlideRightButtons(true);
}

void GameplayUI::ShowBattleLook() {
    const bool isFaction = StaticPlayer::GetCurrentBattleState() == BattleState::FactionBattle;
    const Color color = isFaction ? factionColor : battleColor;
    FindComponent<Image>(specialMenuButton->node, "Icon")
        ->SetSprite(isFaction ? "ui/icons/Challenge" : "ui/options/Battle");
    for (const auto& side : battleBorder->node->Children())
        if (auto* image = side->GetComponent<Image>()) image->color = color;
    battleBorder->node->SetActive(true);
    specialMenuButton->node->Parent()->SetActive(true);
    SlideRightButtons(true);
}

// Drops a slide that is still running, with its `afterwards`: a player who is back in a battle at once keeps the
// button.
void GameplayUI::SlideRightButtons(bool down, std::function<void()> afterwards) {
    specialMenuButtonTween.Drop();
    const Vector2 place{GetButtonXOffsets(rightRectTransform), down ? rightButtonsBattleOffset : 0};
    specialMenuButtonTween = Tweens::AnchoredPosition(rightRectTransform, place, slideDuration);
    if (afterwards) specialMenuButtonTween.WhenDone(this, std::move(afterwards));
}

void GameplayUI::ActivateBattleMode() {
    ShowBattleLook();
    if (ControllerHelper::worldButtonsUI) ControllerHelper::worldButtonsUI->ForceUpdate();
    AudioManager::Play(SoundType::BattleOn);
    battleOnOffNotification->ShowWhenPossible(true);
    inventoryControl->ForceCurrentFadeState();
}

void GameplayUI::DeactivateBattleMode() {
    if (ControllerHelper::worldButtonsUI) ControllerHelper::worldButtonsUI->ForceUpdate();
    AudioManager::Play(SoundType::BattleOff);
    battleOnOffNotification->ShowWhenPossible(false);
    battleBorder->node->SetActive(false);
    if (auto* notice = specialNotification->GetComponent<GameplayUISpecialNotification>()) notice->Hide(true);
    SlideRightButtons(false, [this] {
        specialMenuButton->node->Parent()->SetActive(false);
        inventoryControl->ForceCurrentFadeState();
    });
}

void GameplayUI::SpecialButtonClicked() {
    if (!TakePress()) return;
    const WorldType world = TypeOfWorld();
    const bool isFaction = StaticPlayer::GetCurrentBattleState() == BattleState::FactionBattle;
    ControllerHelper::rootUI->OnOrOffMenu(world == WorldType::NetherWorld  ? Screen::NetherWorldStatsUI
                                          : world == WorldType::DeepNether ? Screen::DeepNetherStatsUI
                                          : isFaction                      ? Screen::BattleScoreBoardFactionResultsUI
                                                                           : Screen::BattleScoreBoardResultsUI);
}

void GameplayUI::SetSpecialTimerProgress(float value) {
    if (specialMenuTimer) specialMenuTimer->SetProgress(value);
}
void GameplayUI::PlayerSpecialTimerEffect() {
    if (specialMenuTimer) specialMenuTimer->PlayEffect();
}
