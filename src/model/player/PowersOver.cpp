#include "model/player/PowersOver.h"

#include "model/player/PlayerAuthorityLevelHelper.h"
#include "model/player/PlayerData.h"

namespace {
PlayerAuthorityLevel LevelOf(const PlayerData& player, const ILockWorld* lock, std::int32_t clanOfWorld) {
    return PlayerAuthorityLevelHelper::GetAuthorityLevelForNormalPlayer(
        player.playerId, player.clanId != 0 && player.clanId == clanOfWorld, player.clanMemberRank, lock);
}

// Only staff can remove moderators, and only admins other admins. Undercover staff can be removed like any visitor, or
// the owner would notice.
bool IsProtected(const PlayerData& other, const PlayerData& from) {
    if (other.IsAdminOnUndercoverMode() && !from.IsStaff()) return false;
    if (other.IsPlayerCurrentlyAdmin()) return !from.IsPlayerCurrentlyAdmin();
    return other.IsPlayerCurrentlyMod() && !from.IsStaff();
}
}  // namespace

bool IsOnDuty(const PlayerData& player) {
    return player.IsPlayerCurrentlyMod() && (player.modWantsToGoThroughDoors || player.modUsedTeleportDuringSession);
}

PowersOver::PowersOver(const PlayerData& me, const PlayerData* other, const ILockWorld* lock,
                       std::int32_t clanOfWorld) {
    using enum PlayerAuthorityLevel;
    const PlayerAuthorityLevel mine = LevelOf(me, lock, clanOfWorld);
    canSummon = me.IsStaff() || mine != Basic;
    if (!canSummon || !other || IsProtected(*other, me)) return;
    canRemove = me.IsStaff() || mine == WorldOwner || LevelOf(*other, lock, clanOfWorld) == Basic;
}
