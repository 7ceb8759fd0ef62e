/*
 * Puts bubbles that can be tapped over blocks, on the tiles that FreeSpaceController lists.
 * ForceUpdate matches each tile's block with its BlockButtonKind and hands it to a bubble from a
 * pool that grows on demand, and LateUpdate keeps the shown ones over their blocks as the view
 * moves. A tap goes through WorldButtonClicked, which drops quick repeats, to Process, which
 * checks the rights and then runs the kind's own tap or opens its screen. The result of Process
 * decides whether the bubble is hidden.
 */
#include "ui/hud/WorldButtonsUI.h"

#include "config/text/TextManager.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "net/client/ControllerFinder.h"
#include "net/client/NetworkClient.h"
#include "net/client/SceneLoader.h"
#include "player/avatar/Player.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "ui/framework/FloatingUIElementUtility.h"
#include "ui/framework/RootUI.h"
#include "ui/hud/BlockButton.h"
#include "ui/hud/NotificationController.h"
#include "world/controller/WorldController.h"
#include "world/model/World.h"
#include "world/view/FreeSpaceController.h"

namespace {
const ControllerFinder finder{"WorldButtonsUI", ControllerHelper::worldButtonsUI};

// Below the heads-up display.
void Make() {
    Node* node = CreatePiece("WorldButtonsUI", RootUI::GetParentForMenus());
    const float scale = ScreenScale::globalScaleFactorForFloatElements();
    node->SetLocalScale({scale, scale});
    node->tag = "WorldButtonsUI";
    ControllerHelper::worldButtonsUI = node->AddComponent<WorldButtonsUI>();
}
const WorldScreensListener listener{Make, nullptr};

// Gives null unless the controller has both a world and a player, so callers test one pointer and
// may then use all three.
const WorldController* Controller() {
    const WorldController* controller = ControllerHelper::worldController;
    return controller && controller->world && controller->player ? controller : nullptr;
}
}  // namespace

// --- One bubble

WorldButtonBubble::WorldButtonBubble(Node* node)
    : SimpleBubble(node->rectangle, 0.1f),
      button(BaseMenuUI::FindComponent<Button>(node, "Bubble")),
      background(BaseMenuUI::FindComponent<Image>(node, "Bubble")),
      picture(BaseMenuUI::FindComponent<Image>(node, "Bubble/Icon")),
      message(BaseMenuUI::FindComponent<Label>(node, "MessageBG/MessageText")) {
    // Bubbles start hidden, so the first Show finds IsShown false and brings them up.
    Hide(true);
}

void WorldButtonBubble::Show(Vector2i newMapPoint, BlockType block) {
    mapPoint = newMapPoint;
    // Neither Find nor Controller is tested here: ForceUpdate calls this only with a controller at
    // hand and for a block whose kind it has just found.
    const BlockButtonKind& kind = *BlockButton::Find(block);
    const WorldItem item = Controller()->world->GetWorldItemData(mapPoint);
    background->SetSprite(kind.isDark ? "ui/bubbles/ActionNether" : "ui/bubbles/Action");
    picture->SetSprite(std::string("ui/actions/") + (kind.pictureOf ? kind.pictureOf(mapPoint) : kind.picture));
    std::string caption = kind.text ? TextManager::GetLocalizedText(kind.text) : "";
    // A caption made from the item replaces the fixed text, but only if the tile has an item. If
    // both leave the caption empty, the message's background is hidden with it.
    if (kind.caption && item) caption = kind.caption(*item);
    message->SetText(caption);
    message->node->Parent()->SetActive(!caption.empty());
    // Placed before it is shown, or a reused bubble would come up over its former block. One that
    // is already up just moves and changes its content.
    FollowCamera();
    if (!IsShown()) SimpleBubble::Show(true);
}

void WorldButtonBubble::FollowCamera() {
    SetLocalPos(
        FloatingUIElementUtility::GetFloatingUILocalPos(WorldController::ConvertMapPointToWorldPoint(mapPoint)));
}

// --- All of them

void WorldButtonsUI::ForceUpdate() {
    const WorldController* controller = Controller();
    const FreeSpaceController* tiles = ControllerHelper::freeSpaceController;
    const PlayerData* player = StaticPlayer::playerData;
    // Counts the bubbles handed out in this pass; those beyond it are hidden at the end. With five
    // bubbles and two usable tiles, 0 and 1 are shown and 2 to 4 hidden. If the player can't use
    // buttons it stays 0, which hides them all.
    std::size_t used = 0;
    const bool canUse = controller && tiles && player && controller->player->IsActiveAndEnabled() &&
                        controller->player->CanUseButtons() && !controller->player->IsFishing();
    if (canUse) {
        for (const Vector2i tile : tiles->ButtonTiles()) {
            const BlockType block = controller->world->GetBlockType(tile);
            const BlockButtonKind* kind = BlockButton::Find(block);
            // Passes over a block with no kind, one that has neither a tap nor a screen that is
            // built, and one whose own condition says no for this tile.
            if (!kind || (!kind->tap && !Screens::IsBuilt(kind->screen)) || (kind->isShown && !kind->isShown(tile)))
                continue;
            if (used == bubbles.size()) {
                bubbles.push_back(std::make_unique<WorldButtonBubble>(Layouts::Load("ActionBubble", node)));
                // Points at the bubble itself and not at its place in the vector, so it stays
                // valid when the vector grows and moves its elements.
                WorldButtonBubble* made = bubbles.back().get();
                made->button->clicked.Add(this, [this, made] { WorldButtonClicked(*made); });
            }
            bubbles[used++]->Show(tile, block);
        }
    }
    for (; used < bubbles.size(); used++)
        if (bubbles[used]->IsShown()) bubbles[used]->Hide(true);
}

void WorldButtonsUI::HideAllButtons() {
    for (const auto& bubble : bubbles)
        if (bubble->IsShown()) bubble->Hide(true);
}

void WorldButtonsUI::LateUpdate() {
    for (const auto& bubble : bubbles)
        if (bubble->IsShown()) bubble->FollowCamera();
}

void WorldButtonsUI::WorldButtonClicked(WorldButtonBubble& bubble) {
    const WorldController* controller = Controller();
    // One time is shared by all the bubbles, so a second tap within a tenth of a second is dropped
    // even on another bubble. Unscaled time keeps this independent of the game's time scale.
    if (Clock::unscaledTime - lastWorldButtonClickedTime < 0.1) return;
    lastWorldButtonClickedTime = Clock::unscaledTime;
    if (!controller || controller->player->IsFishing()) return HideAllButtons();
    BaseMenuUI::PlayButtonClick();
    if (Process(bubble.GetMapPoint())) bubble.Hide(true);
}

bool WorldButtonsUI::Process(Vector2i mapPoint) {
    const WorldController* controller = Controller();
    // The block is looked up again, since it may have changed after the bubble was shown. If it
    // has no kind now, true gets rid of the outdated bubble.
    const BlockButtonKind* kind = controller ? BlockButton::Find(controller->world->GetBlockType(mapPoint)) : nullptr;
    if (!kind) return true;
    if (kind->isOnlyForOwners &&
        !controller->world->DoesPlayerHaveRightToModifyItemData(mapPoint, StaticPlayer::playerData)) {
        if (NotificationController* notes = ControllerHelper::notificationController)
            notes->MakeNotification(NotificationType::NoRights, mapPoint);
        return false;
    }
    // A tap function takes precedence, so a kind that has both a tap and a screen never opens the
    // screen from here.
    if (kind->tap) return kind->tap(mapPoint);
    if (kind->screen != Screen::None) ControllerHelper::rootUI->OnOrOffMenu(kind->screen);
    return true;
}

void WorldButtonsUI::GoToMainMenu(float seconds) {
    // The status changes at once, while the change of scene waits for the given seconds.
    if (NetworkClient* network = ControllerHelper::networkClient)
        network->playerConnectionStatus = PlayerConnectionStatus::InLimbo;
    CallLater(seconds, [] { SceneLoader::GoFromWorldToMainMenu(); });
}
