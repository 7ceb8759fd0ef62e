#include "client/ui/hud/WorldButtonsUI.h"

#include <algorithm>

#include "client/avatar/NameTags.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerFinder.h"
#include "client/session/MessageReading.h"
#include "client/session/NetworkClient.h"
#include "client/session/SceneLoader.h"
#include "client/ui/framework/FloatingUIElementUtility.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/BlockButton.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/hud/TopBar.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/view/FreeSpaceController.h"
#include "client/world/ToolRules.h"
#include "client/world/WorldController.h"
#include "engine/device/Window.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/OutgoingMessages.h"
#include "model/world/World.h"

namespace {
constexpr float experienceBarHeight = 70, faint = 0.15f;
const ControllerFinder ENTRY{"WorldButtonsUI", ControllerHelper::worldButtonsUI};

// Below the heads-up display, but in front of the tails of speech bubbles.
void MakeWorldButtons() {
    Node* node = CreatePiece("WorldButtonsUI", RootUI::GetParentForMenus());
    const float scale = ScreenScale::globalScaleFactorForFloatElements();
    node->SetLocalScale({scale, scale});
    node->tag = "WorldButtonsUI";
    ControllerHelper::worldButtonsUI = node->AddComponent<WorldButtonsUI>();
}
const WorldScreensListener ENTRY{MakeWorldButtons, nullptr, 37};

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
    button->shadedToo = {BaseMenuUI::FindGameObject(node, "Tail")->rectangle};
    Hide(true);
}

void WorldButtonBubble::Show(Vector2i newMapPoint, const BlockButtonKind& kind) {
    mapPoint = newMapPoint;
    const WorldItem item = Controller()->world->GetWorldItemData(mapPoint);
    background->SetSprite(kind.isDark ? "ui/bubbles/ActionNether" : "ui/bubbles/Action");
    picture->SetSprite(std::string("ui/actions/") + (kind.pictureOf ? kind.pictureOf(mapPoint) : kind.picture));
    std::string caption = kind.text ? Text(kind.text) : "";
    if (kind.caption && item) caption = kind.caption(*item);
    message->SetText(caption);
    message->node->Parent()->SetActive(!caption.empty());
    if (!IsShown()) SimpleBubble::Show(true);
    FollowCamera();
}

void WorldButtonBubble::FollowCamera() {
    SetLocalPos(
        FloatingUIElementUtility::GetFloatingUILocalPos(WorldController::ConvertMapPointToWorldPoint(mapPoint)));
    // Near a world's edges it stays within reach: on the screen, and between the display's two columns of buttons.
    Node *whole = bubbleBase->node, *caption = message->node->Parent();
    const Vector2 screen = Window::Size(), place = whole->Position().XY();
    const Rect box = button->node->rectangle->OnScreen(), words = caption->rectangle->OnScreen();
    float left = 0, right = screen.x;
    if (const GameplayUI* hud = ControllerHelper::gameplayUI) {
        const Rect coins = hud->bcButton->node->rectangle->OnScreen(),
                   zoom = hud->zoomButton->node->rectangle->OnScreen();
        if (words.Top() > coins.y) left = coins.Right();
        if (words.Top() > zoom.y) right = zoom.x;
    }
    const auto between = [&](float width) { return std::max(left + width / 2, std::min(place.x, right - width / 2)); };
    whole->SetPosition({between(box.width), place.y - std::max(0.0f, box.Top() - screen.y)});
    caption->SetPosition({between(words.width), caption->Position().y});

    Rect taken = button->node->rectangle->OnScreen();
    if (caption->IsActive()) {
        const Rect over = caption->rectangle->OnScreen();
        const float x = std::min(taken.x, over.x);
        taken = {x, taken.y, std::max(taken.Right(), over.Right()) - x, over.Top() - taken.y};
    }
    hanging.Place(taken);

    // Large texts float behind the bubbles, which turn pale to let them be read.
    const NotificationController* notes = ControllerHelper::notificationController;
    const bool givesWay = notes && notes->IsLargeTextShown();
    const bool isUnderBar =
        words.Top() > screen.y - experienceBarHeight * ScreenScale::globalScaleFactor() || TopBar::Crosses(words);
    whole->rectangle->alpha = givesWay ? faint : 1;
    caption->rectangle->alpha = givesWay || isUnderBar ? 0 : 1;
}

// --- All of them

void WorldButtonsUI::Start() { ForceUpdate(); }

void WorldButtonsUI::ForceUpdate() {
    const WorldController* controller = Controller();
    const FreeSpaceController* tiles = ControllerHelper::freeSpaceController;
    const Player* avatar = controller ? controller->player.Get() : nullptr;
    if (!avatar || !tiles || !StaticPlayer::playerData || !avatar->IsActiveAndEnabled() || avatar->IsFishing())
        return HideAllButtons();
    std::vector<Vector2i> wanted;
    for (const Vector2i tile : tiles->ButtonTiles()) {
        const BlockType block = controller->world->GetBlockType(tile);
        if (!ConfigData::GetShowButtonWhenPlayerIsNearEnough(block))
            continue;  // the block has disappeared since the tiles were found
        const BlockButtonKind& kind = BlockButton::Of(block);
        if ((!kind.isShown || kind.isShown(tile)) && (avatar->CanUseButtons() || kind.isAlwaysUsable))
            wanted.push_back(tile);
    }
    for (const auto& bubble : bubbles)
        if (bubble->IsShown() && std::ranges::find(wanted, bubble->GetMapPoint()) == wanted.end()) bubble->Hide(true);
    for (int i = 0; i < int(wanted.size()); i++) {
        const Vector2i tile = wanted[std::size_t(i)];
        WorldButtonBubble& bubble = BubbleFor(tile);
        bubble.Show(tile, BlockButton::Of(controller->world->GetBlockType(tile)));
        // The bubble of the avatar's own tile is drawn over its neighbours.
        const bool isOwn = tile == avatar->GetPlayerMapPoint();
        bubble.bubbleBase->node->SetSiblingIndex(isOwn ? node->ChildCount() - 1 : i);
    }
}

// A tile keeps its bubble, so that a finger on it stays on the same one.
WorldButtonBubble& WorldButtonsUI::BubbleFor(Vector2i tile) {
    if (WorldButtonBubble* shown = ShownOver(tile)) return *shown;
    const auto free = std::ranges::find_if(bubbles, [](const auto& bubble) { return !bubble->IsShown(); });
    if (free != bubbles.end()) return **free;
    bubbles.push_back(std::make_unique<WorldButtonBubble>(Layouts::Load("ActionBubble", node)));
    WorldButtonBubble* made = bubbles.back().get();
    made->button->clicked.Add(this, [this, made] { WorldButtonClicked(*made); });
    return *made;
}

void WorldButtonsUI::HideAllButtons() {
    for (const auto& bubble : bubbles)
        if (bubble->IsShown()) bubble->Hide(true);
}

WorldButtonBubble* WorldButtonsUI::ShownOver(Vector2i tile) const {
    const auto found = std::ranges::find_if(
        bubbles, [&](const auto& bubble) { return bubble->IsShown() && bubble->GetMapPoint() == tile; });
    return found == bubbles.end() ? nullptr : found->get();
}

const Node* WorldButtonsUI::FindBubble(Vector2i mapPoint) const {
    const WorldButtonBubble* bubble = ShownOver(mapPoint);
    return bubble ? bubble->button->node : nullptr;
}

// A tap hides its bubble. The server may refuse, answer late or never, so the bubble comes back after a while; but not
// while a screen is open, where it would be in the way.
void WorldButtonsUI::LookAgainAfterTap() {
    const double now = Clock::unscaledTime;
    if (nextLook == 0 || now < nextLook || !RootUI::IsWorldOnTop()) return;
    nextLook = now < lastLook ? now + 1 : 0;
    ForceUpdate();
}

void WorldButtonsUI::LateUpdate() {
    LookAgainAfterTap();
    if (visit.screen != Screen::None) EndVisit();
    const WorldController* controller = ControllerHelper::worldController;
    const Player* avatar = controller ? controller->player.Get() : nullptr;
    bool isNameCovered = false;
    for (const auto& bubble : bubbles) {
        if (!bubble->IsShown()) continue;
        bubble->FollowCamera();
        isNameCovered |= avatar && bubble->GetMapPoint() == avatar->GetPlayerMapPoint();
    }
    if (PlayerNamesManager* names = ControllerHelper::playerNamesManager) names->ShowMine(!isNameCovered);
}

void WorldButtonsUI::WorldButtonClicked(WorldButtonBubble& bubble) {
    const WorldController* controller = Controller();
    if (Clock::unscaledTime - lastWorldButtonClickedTime < 0.1) return;
    lastWorldButtonClickedTime = Clock::unscaledTime;
    if (!controller || controller->player->IsFishing()) return HideAllButtons();
    Use(bubble.GetMapPoint());
}

void WorldButtonsUI::Use(Vector2i mapPoint) {
    BaseMenuUI::PlayButtonClick();
    constexpr double patience = 6;
    nextLook = Clock::unscaledTime + 1;
    lastLook = Clock::unscaledTime + patience;
    WorldButtonBubble* bubble = ShownOver(mapPoint);
    if (Process(mapPoint) && bubble) bubble->Hide(true);
}

bool WorldButtonsUI::Address(Vector2i mapPoint) {
    const WorldController* controller = Controller();
    const PlayerData* me = StaticPlayer::playerData;
    if (!controller || !me || !controller->world->IsMapPointInWorld(mapPoint)) return false;
    const World& world = *controller->world;
    const Player& avatar = *controller->player;
    const BlockButtonKind& kind = BlockButton::Of(world.GetBlockType(mapPoint));
    if (!kind.hears || !kind.hears(mapPoint) || !avatar.CanUseButtons() ||
        !World::IsMapPointNearEnough(mapPoint, avatar.GetPlayerMapPoint(), ConfigData::GetPlayerRange(me)))
        return false;
    // Players who may remove the character, or edit its words, use the fist or the wrench for that. The characters in
    // the hub can't be removed.
    const SelectedTool tool = controller->selectedTool;
    const bool livesHere = me->currentWorldType == WorldType::VantoraStation;
    if (tool == SelectedTool::Fist && !livesHere && world.CanHitBlock(mapPoint, LayerType::Block, me)) return false;
    if (tool == SelectedTool::ToolWrench && ToolRules::FindForWrench(world, *me, mapPoint)) return false;
    Use(mapPoint);
    return true;
}

bool WorldButtonsUI::Process(Vector2i mapPoint) {
    const WorldController* controller = Controller();
    if (!controller) return true;
    const BlockButtonKind& kind = BlockButton::Of(controller->world->GetBlockType(mapPoint));
    if (kind.isOnlyForOwners &&
        !controller->world->DoesPlayerHaveRightToModifyItemData(mapPoint, StaticPlayer::playerData)) {
        MessageReading::Notify(NotificationType::NoRights, mapPoint);
        return false;
    }
    const Screen screen = kind.ScreenAt(mapPoint);
    if (kind.tap) {
        const bool isDone = kind.tap(mapPoint);
        const RootUI* root = ControllerHelper::rootUI;
        if (root && root->GetTopMostMenuItem() == screen)
            Visit(screen, mapPoint);  // only if the tap opened it right away, not after a journey
        return isDone;
    }
    if (kind.prepare) kind.prepare(mapPoint);
    if (screen == Screen::None) return true;
    Visit(screen, mapPoint);
    ControllerHelper::rootUI->Open(screen);
    return true;
}

void WorldButtonsUI::Visit(Screen screen, Vector2i mapPoint) {
    const WorldController* controller = Controller();
    if (!controller || !StaticPlayer::playerData) return;
    const Vector2i way = mapPoint - controller->player->GetPlayerMapPoint();
    visit = {.screen = screen,
             .mapPoint = mapPoint,
             .block = controller->world->GetBlockType(mapPoint),
             .reach = std::max({int(ConfigData::GetPlayerRange(StaticPlayer::playerData)), std::abs(way.x),
                                std::abs(way.y)}),  // a player who reached it from further away may stay there
             .begun = Clock::unscaledTime};
}

void WorldButtonsUI::EndVisit() {
    const WorldController* controller = Controller();
    const RootUI* root = ControllerHelper::rootUI;
    if (!controller || !root) return;
    constexpr double untilItOpens = 0.5;  // it may still have to close after the last visit
    if (RootUI::IsWorldOnTop() && Clock::unscaledTime > visit.begun + untilItOpens) return void(visit = {});
    const Player& avatar = *controller->player;
    if (controller->world->GetBlockType(visit.mapPoint) == visit.block && !avatar.IsPlayerDead() &&
        World::IsMapPointNearEnough(visit.mapPoint, avatar.GetPlayerMapPoint(), visit.reach))
        return;
    const PopupRequests* questions = PopupRequests::OfScene();
    const Screen ended = std::exchange(visit, {}).screen;
    if (!questions || !questions->IsOf(ended)) PopupRequests::Abandon(ended);  // but questions at portals stay
}

void WorldButtonsUI::GoToMainMenu(float seconds) {
    OutgoingMessages::QueueWorldMessages();  // the player's last actions count only in this world
    if (NetworkClient* network = ControllerHelper::networkClient)
        network->playerConnectionStatus = PlayerConnectionStatus::InLimbo;
    // The world's controller calls it, as the display may be rebuilt before then.
    ControllerHelper::worldController->CallLater(seconds, [] { SceneLoader::GoFromWorldToMainMenu(); });
}
