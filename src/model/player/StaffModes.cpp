// What moderators and administrators want for themselves. Wishes of players without the right to them are ignored.
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

void PlayerData::SetAdminWantsToGoThroughDoors(bool wish) {
    if (IsPlayerCurrentlyAdmin()) adminWantsToGoThroughDoors = wish;
}
void PlayerData::SetModWantsToGoThroughDoors(bool wish) {
    if (IsPlayerCurrentlyMod()) modWantsToGoThroughDoors = wish;
}
void PlayerData::SetAdminWantsToEditWorld(bool wish) {
    if (IsPlayerCurrentlyAdmin()) adminWantsToEditWorld = wish;
}
void PlayerData::SetAdminWantsToBeSummoned(bool wish) {
    if (IsStaff()) adminWantsToBeSummoned = wish;
}
void PlayerData::SetAdminWantsToGoGhostMode(bool wish) {
    if (IsStaff()) adminWantsToGoGhostMode = wish;
}
void PlayerData::SetAdminWantsToGoUndercoverMode(bool wish) {
    if (IsStaff() || !wish) adminWantsToGoUndercoverMode = wish;
}
void PlayerData::SetAdminsNameOnUndercoverMode(const std::string& name) {
    if (IsAdminOnUndercoverMode()) adminsNameOnUndercoverMode = name;
}
void PlayerData::SetAdminWantsToIgnorePortals(bool wish) {
    if (IsStaff()) adminIsIgnoringPortals = wish;
}
void PlayerData::SetAdminWantsToShowKickBanInfo(bool wish) {
    if (IsStaff()) adminIsShowingKickBanInfo = wish;
}
void PlayerData::SetAdminWantsToGoNoobMode(bool wish) {
    if (IsStaff()) adminWantsToGoNoobMode = wish;
}
void PlayerData::SetModUsedTeleportDuringSession(bool used) {
    if (IsPlayerCurrentlyMod()) modUsedTeleportDuringSession = used;
}

std::string PlayerData::GetAdminsNameOnUndercoverMode() const {
    return IsAdminOnUndercoverMode() ? adminsNameOnUndercoverMode : "";
}

std::string PlayerData::GetAdminNameForLocalPlayer() const {
    if (StaticPlayer::IsModOrAdmin()) {
        if (adminWantsToGoGhostMode) return adminWantsToGoUndercoverMode ? "Invisible(UC)" : "Invisible";
        if (adminWantsToGoUndercoverMode) return GetAdminsNameOnUndercoverMode();
    }
    return StaticPlayer::theRealPlayername;
}
