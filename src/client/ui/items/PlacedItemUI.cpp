#include "client/ui/items/PlacedItemUI.h"

#include "base/Callback.h"
#include "base/Log.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/world/FindWorld.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "engine/ui/InputField.h"
#include "model/config/rules/PlayerRules.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/ItemRequests.h"
#include "model/requests/NetStrings.h"
#include "model/world/World.h"

namespace {
// Takes the server's answer: whether the player may use the item alone, and the note for a refusal.
Callback<bool, NotificationType> itemIsOurs;

void HandleItemLocked(const BSONObject& message) {
    itemIsOurs.Fire(message[NetStrings::Success].boolValue(), message.ContainsKey(NetStrings::ErrorReason)
                                                                  ? NotificationType::NoRights
                                                                  : NotificationType::ItemInUse);
}
const MessageTable ENTRY{{"TTSWi", Needs::Nothing, HandleItemLocked}};

// The player may have died or moved away before the server answered.
bool CanReach(Vector2i mapPoint) {
    const WorldController* controller = ControllerHelper::worldController;
    const Player* avatar = controller ? controller->player.Get() : nullptr;
    return avatar && StaticPlayer::playerData && !avatar->IsPlayerDead() &&
           World::IsMapPointNearEnough(mapPoint, avatar->GetPlayerMapPoint(),
                                       ConfigData::GetPlayerRange(StaticPlayer::playerData));
}
}  // namespace

// --- In

void PlacedItemUI::Open(Screen screen, Vector2i mapPoint, Use use, std::function<void()> changed) {
    RootUI* root = ControllerHelper::rootUI;
    if (!root || !root->GenerateMenu(screen)) return;
    const Opening wanted{mapPoint, nullptr, use, std::move(changed)};
    if (use == Use::Shared) return void(Begin(screen, wanted));

    // The answer doesn't name a tile, so there is only one request at a time. A lost one mustn't block all others.
    constexpr double patience = 5;
    static double askedAt = 0;
    if (itemIsOurs && Clock::unscaledTime - askedAt < patience) return;
    askedAt = Clock::unscaledTime;
    itemIsOurs = {root, [screen, wanted](bool isOurs, NotificationType refusal) {
                      if (!isOurs) return MessageReading::Notify(refusal, wanted.mapPoint);
                      if (!Begin(screen, wanted)) OutgoingMessages::ReleaseWorldItem();
                  }};
    OutgoingMessages::TryToSecureWorldItemForEditing(mapPoint);
}

// Reads the record now, as it may have changed since the player asked for it.
bool PlacedItemUI::Begin(Screen screen, Opening with) {
    RootUI* root = ControllerHelper::rootUI;
    auto* menu = dynamic_cast<PlacedItemUI*>(root->GenerateMenu(screen));
    const World* world = FindWorld();
    with.item = world ? world->GetWorldItemData(with.mapPoint) : nullptr;
    const bool isInTheWay = with.use == Use::Alone && !RootUI::IsWorldOnTop();
    if (!menu || !menu->Exists(with) || menu->opening || isInTheWay || !CanReach(with.mapPoint)) return false;
    if (menu->tweenState != MenuTweenState::Hidden) menu->HideMenu(true);  // it is still closing
    menu->opening = std::move(with);
    root->Open(screen);
    return true;
}

void PlacedItemUI::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    if (!opening) return;
    try {
        Show();
    } catch (...) {
        LogException("opening a placed item's screen");
        Close();
    }
}

// --- Out

void PlacedItemUI::Accept() {
    const World* world = opening && MayChange() ? FindWorld() : nullptr;
    const WorldItem item = world ? world->GetWorldItemData(opening->mapPoint) : nullptr;
    if (item && opening->item && item->itemId == opening->item->itemId && item->blockType == opening->item->blockType) {
        Write(*item);
        if (opening->changed) opening->changed();
        Send(*item);
    }
    Close();
}

bool PlacedItemUI::MayChange() const {
    return FindWorld()->DoesPlayerHaveRightToModifyItemData(opening->mapPoint, StaticPlayer::playerData);
}
void PlacedItemUI::Send(const WorldItemBase& item) const {
    OutgoingMessages::SendWorldItemUpdateMessage(opening->mapPoint, item, PlayerTool::WrenchTool);
}

void PlacedItemUI::Say(NotificationType note, const Node* over) const {
    if (NotificationController* notes = ControllerHelper::notificationController)
        notes->MakeUINotification(note, over ? over : node);
}

void PlacedItemUI::Update() {
    PopupMenuUI::Update();
    if (!opening || (IsThere() && (StaysWhenFar() || !ShouldCloseMenuByPlayerValues(opening->mapPoint)))) return;
    PopupRequests::Abandon(screen);
}

// Somebody may have dug it up, and put something else there.
bool PlacedItemUI::IsThere() const {
    const World* world = FindWorld();
    const Opening now{opening->mapPoint, world ? world->GetWorldItemData(opening->mapPoint) : nullptr};
    return world && Exists(now) && (!opening->item || (now.item && now.item->itemId == opening->item->itemId));
}

void PlacedItemUI::HideMenu(bool doInstant) {
    if (doInstant || tweenState == MenuTweenState::Visible) End();
    PopupMenuUI::HideMenu(doInstant);
}
void PlacedItemUI::OnDestroy() {
    End();
    PopupMenuUI::OnDestroy();
}

void PlacedItemUI::End() {
    if (!opening) return;
    try {
        // What is being typed counts, even if the avatar has fallen out of reach.
        InputField* field = InputField::Current();
        if (field && field->node->GetComponentInParent<PlacedItemUI>() == this) field->ReleaseKeyboard();
        Ended();
    } catch (...) {
        LogException("closing a placed item's screen");
    }
    if (opening->use == Use::Alone) OutgoingMessages::ReleaseWorldItem();
    opening.reset();
}
