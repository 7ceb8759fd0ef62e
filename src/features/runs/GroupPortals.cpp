// Portals that the server opens and shuts: for a group that starts a run together, for a while, or when a room is
// cleared. An open one sparkles; a shut one forgets where it led.
#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/SceneLoader.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/view/TileView.h"
#include "client/world/WorldController.h"
#include "engine/draw/ParticleLooks.h"
#include "features/runs/Runs.h"
#include "model/config/ItemTypes.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/Portals.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
struct PortalLook {
    BlockType block;
    Color sparks;
    SoundType opening = SoundType::NONE, closing = SoundType::NONE;
};
constexpr PortalLook looks[] = {
    {BlockType::JetRaceGroupPortal,
     {0.35f, 0.9f, 1},
     SoundType::ActivateJetRaceGroupPortal,
     SoundType::DeactivateJetRaceGroupPortal},
    {BlockType::NetherGroupPortal,
     {1, 0.3f, 0.25f},
     SoundType::ActivateNetherGroupPortal,
     SoundType::DeactivateNetherGroupPortal},
    {BlockType::BluePortal, {0.3f, 0.5f, 1}, SoundType::ActivateBluePortal, SoundType::DeactivateBluePortal},
    {BlockType::PortalCryptic, {0.75f, 0.4f, 1}, SoundType::ActivatePortalCryptic, SoundType::DeactivatePortalCryptic},
    {BlockType::LabExitPortal, {0.45f, 1, 0.5f}}};  // the banner has a sound

bool* OpenFlagOf(const WorldItem& item) {
    if (auto* portal = As<IActivatedPortal>(item)) return &portal->isActivated;
    if (auto* portal = As<PortalCrypticData>(item)) return &portal->isActivated;
    return nullptr;
}

void Play(SoundType sound, Vector2i p) {
    if (sound != SoundType::NONE)
        AudioManager::Play(sound, DistanceToAvatar(WorldController::ConvertMapPointToWorldPoint(p)));
}

// A tile has one cloud of sparks, however often it is redrawn.
void ShowPortal(Vector2i p) {
    constexpr const char* name = "OpenPortal";
    const WorldItem item = CurrentWorld().GetWorldItemData(p);
    const bool* isOpen = OpenFlagOf(item);
    const auto* look = std::ranges::find(looks, CurrentWorld().GetBlockType(p), &PortalLook::block);
    if (!isOpen || look == std::end(looks) || !ControllerHelper::tileView) return;
    Node* tile = ControllerHelper::tileView->Attachment(p);
    Node* shown = tile->Find(name);
    if (*isOpen == (shown != nullptr)) return;
    Play(*isOpen ? look->opening : look->closing, p);
    if (shown) return Destroy(shown);
    auto* sparks = Node::Create(name, tile)->AddComponent<ParticleSystem>();
    sparks->sortingLayer = int(BlockSortingLayerType::FrontEffects);
    sparks->look = ParticleLooks::Find("OpenPortal");
    sparks->look.color = look->sparks;
    sparks->look.endColor = look->sparks.WithAlpha(0);
    sparks->Play();
}

template <bool opens>
void HandlePortal(const BSONObject& message) {
    const Vector2i p = MapPoint(message);
    const WorldItem item = CurrentWorld().GetWorldItemData(p);
    bool* isOpen = OpenFlagOf(item);
    if (!isOpen) return;
    *isOpen = opens;
    if (auto* group = As<GroupPortalData>(item); group && !opens) group->openedWorldID.clear();
    if (auto* cryptic = As<PortalCrypticData>(item); cryptic && !opens) cryptic->targetWorldID.clear();
    ShowPortal(p);
    const Player* avatar = LocalAvatar();
    if (avatar && avatar->currentPlayerMapPoint == p && ControllerHelper::worldButtonsUI)
        ControllerHelper::worldButtonsUI->ForceUpdate();
}

// --- The way through a rift or a cryptic portal: the avatar vanishes in it, and comes back if the server refuses.

void ComeBack(Vector2i p) {
    Player* avatar = LocalAvatar();
    if (!avatar) return;
    avatar->GoFromPortalAnotherWorldFailed(WorldJoinResult::WorldUnavailable);
    avatar->lastMapPointInVortexPortal = p;
}

template <class Portal>
void HandleWayThrough(const BSONObject& message) {
    const Vector2i p = message.ContainsKey(NetStrings::PosX) ? MapPoint(message) : LocalAvatar()->currentPlayerMapPoint;
    const WorldItem item = CurrentWorld().GetWorldItemData(p);
    auto* portal = As<Portal>(item);
    const std::int64_t end = Get<std::int64_t>(message, NetStrings::Timestamp, 0);
    if (!Get(message, NetStrings::Success, false) || !portal || BrindleTime::Get().ticks >= end) return ComeBack(p);
    portal->targetWorldID = Get(message, "TWID", portal->targetWorldID);
    Me().worldTimeLimitEndTimestamp = DateTime::FromTicks(end);
    AudioManager::Tell(&AudioManager::FadeOutMusic);
    StaticPlayer::GoingFromPortalToAnotherWorld();
    StaticPlayer::SetLastWorldBeforeTeleport();
    Player* avatar = LocalAvatar();
    SceneLoader::CheckCustomEndPointItemWorldTransition(
        item, "", {avatar, [avatar](WorldJoinResult why) { avatar->GoFromPortalAnotherWorldFailed(why); }});
}

const MessageTable ENTRY{{"JANGP", Needs::World, HandlePortal<true>},
                         {"JDNGP", Needs::World, HandlePortal<false>},
                         {"ANGP", Needs::World, HandlePortal<true>},
                         {"DNGP", Needs::World, HandlePortal<false>},
                         {"ABP", Needs::World, HandlePortal<true>},
                         {"DBP", Needs::World, HandlePortal<false>},
                         {"AcP", Needs::World, HandlePortal<true>},
                         {"DcP", Needs::World, HandlePortal<false>},
                         {"ALEP", Needs::World, HandlePortal<true>},
                         {"RiftReq", Needs::World, HandleWayThrough<RiftPortalData>},
                         {"PortCryptR", Needs::World, HandleWayThrough<PortalCrypticData>}};
}  // namespace

// Called each time such a tile is drawn.
void Runs::ShowGroupPortal(Vector2i mapPoint) { ShowPortal(mapPoint); }
