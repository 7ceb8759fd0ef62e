// The local avatar's name tag, and the icons for building rights.
#include "client/world/NameTag.h"

#include "client/avatar/NameTags.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"
#include "engine/scene/Node.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

namespace {
// Staff may hide who they are, or that they are there at all.
PlayerNamesManager::Entry EntryOf(const PlayerData& record, bool isLate) {
    const bool isDisguised = record.IsAdminOnUndercoverMode() && (isLate || !record.IsAdminOnGhostMode());
    const bool isHidden = record.IsAdminOnUndercoverMode() || record.IsAdminOnGhostMode();
    return {.clanMemberRank = record.clanMemberRank,
            .clanFaction = record.clanFaction,
            .name = isDisguised ? record.GetAdminsNameOnUndercoverMode() : record.GetAdminNameForLocalPlayer(),
            .clanTag = isHidden ? "" : record.clanTag,
            .clanId = record.clanId,
            .countryCode = record.countryCode,
            .isVIP = record.IsPlayerCurrentlyVIP(),
            .isAdmin = record.IsPlayerCurrentlyAdmin() && !isDisguised,
            .isMod = record.IsPlayerCurrentlyMod() && !isDisguised,
            .isInfluencer = record.IsPlayerCurrentlyInfluencer() && !isDisguised};
}

void Write(const PlayerData& record, const PlayerNamesManager::Entry& entry) {
    if (PlayerNamesManager* names = ControllerHelper::playerNamesManager)
        names->UpdatePlayerEntryValues(record.playerId, entry);
}
}  // namespace

void NameTag::Show(const PlayerData& record) { Write(record, EntryOf(record, false)); }

// If the player's record arrives after the avatar, the tag is added then.
void WorldController::AddNameTag(bool isLate) {
    const PlayerData* record = StaticPlayer::playerData;
    if (!record && !isLate) StaticPlayer::dataChanged.Add(this, [this] { AddNameTag(true); });
    PlayerNamesManager* names = ControllerHelper::playerNamesManager;
    if (!record || !names || !player) return;
    names->AddNewPlayerNameEntry(record->playerId, player->node, record->IsPlayerCurrentlyVIP());
    Write(*record, EntryOf(*record, isLate));
}

void WorldController::UpdateRightsIcons() {
    if (PlayerNamesManager* names = ControllerHelper::playerNamesManager)
        names->UpdateRightsIconsOnWorldLockUpdate(world->lockWorldDataHelper.get());
}
