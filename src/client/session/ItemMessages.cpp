// Placed items and loose ones: records that somebody has changed, who may use what, items that are dropped and picked
// up, and properties of the whole world.
#include "base/Log.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/RefusalReason.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/options/OptionsMenuUI.h"
#include "client/world/WorldController.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
// ---------------------------------------------------------------------------------------------------- placed items

void HandleWorldItemUpdate(const BSONObject& message) { CurrentWorld().WorldItemUpdate(message); }
void HandlePetDataUpdate(const BSONObject& message) { CurrentWorld().PetDataUpdate(message); }

void HandleItemInUse(const BSONObject& message) { Notify(NotificationType::ItemInUse, MapPoint(message)); }

template <NotificationType type>
void NotifyOverAvatar(const BSONObject&) {
    Notify(type);
}

// The answer to the password for a portal.
void HandlePortalPasswordAttempt(const BSONObject& message) {
    Player* avatar = LocalAvatar();
    if (!avatar) return;
    if (message.ContainsKey(NetStrings::ErrorReason))
        return Notify(NotificationType::Custom, avatar->currentPlayerMapPoint, {RefusalReason(message)});
    if (!Get(message, NetStrings::Success, false)) return Notify(NotificationType::WrongPassword);
    const Vector2i mapPoint = MapPoint(message);
    if (mapPoint != avatar->currentPlayerMapPoint) return;
    if (const std::string text = Get(message, NetStrings::message, std::string()); !text.empty())
        Notify(NotificationType::Custom, mapPoint, {text});
    avatar->GoFromPortal(mapPoint);
}

void HandleCheckPoint(const BSONObject& message) {
    const Vector2i mapPoint = MapPoint(message);
    World& world = CurrentWorld();
    const BlockType type = world.GetBlockType(mapPoint);
    if (!ConfigData::IsBlockCheckPoint(type)) {
        world.ResetSpawnPositionToStartPoint();
        if (type != BlockType::EntrancePortal)
            LogError("Tried to set invalid respawn point at checkpoint update: {}", mapPoint.ToString());
        return;
    }
    if (Player* avatar = LocalAvatar()) avatar->DeactivateCurrentCheckPointSpriteAnimation();
    world.playerSpawnPoint = mapPoint;
    if (const WorldItem item = world.GetWorldItemData(mapPoint)) item->SetAnimationOn();
    Controller().ActivateSpriteAnimation(mapPoint);
}

// ----------------------------------------------------------------------------------------------------- loose items

void HandleNewCollectable(const BSONObject& message) {
    const CollectableData collectable(message);
    if (!CurrentWorld().IsMapPointInWorld(collectable.mapPoint)) throw BSONError("the item lies outside the world");
    Controller().DoCollectableBlock(collectable);
    CurrentWorld().collectables.push_back(collectable);
}

void HandleRemoveCollectable(const BSONObject& message) {
    const int id = message[CollectableData::idKey].int32Value();
    Controller().RemoveCollectable(id, false);
    CurrentWorld().RemoveCollectableIfPossible(id);
}

// ------------------------------------------------------------------------------------------------------- the world

void HandleWorldClan(const BSONObject& message) {
    CurrentWorld().clanID = message[NetStrings::clanID].int32Value();
    Controller().CheckDoorsWhenSomethingIsChanged();
}

void HandleWorldTag(const BSONObject& message) {
    CurrentWorld().currentWorldTag = Known<WorldTag>(message, "TagToSet");
    const RootUI* screens = ControllerHelper::rootUI;
    if (screens && screens->GetTopMostMenuItem() == Screen::OptionsMenuUI)
        screens->GetUIElementOfType<OptionsMenuUI>()->UpdateWorldTag();
}

const MessageTable placed{
    {"WIU", Needs::World, HandleWorldItemUpdate},       {"RpUo", Needs::World, HandleWorldItemUpdate},
    {"PDeU", Needs::World, HandlePetDataUpdate},        {"IInUse", Needs::World, HandleItemInUse},
    {"PPa", Needs::World, HandlePortalPasswordAttempt}, {"CPu", Needs::World, HandleCheckPoint},
    {"SetWorldClanID", Needs::World, HandleWorldClan},  {"SetWorldTag", Needs::World, HandleWorldTag},
};
const MessageTable loose{
    {"nCo", Needs::World, HandleNewCollectable},
    {"RC", Needs::World, HandleRemoveCollectable},
    {"NotifyPlayerCantDrop", Needs::World, NotifyOverAvatar<NotificationType::InvalidDropPosition>},
    {"MaxCW", Needs::World, NotifyOverAvatar<NotificationType::ItemLimitReached>},
    {"MaxCMP", Needs::World, NotifyOverAvatar<NotificationType::ItemLimitReachedInMapPoint>},
};
}  // namespace
