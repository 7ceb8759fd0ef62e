#include "client/avatar/Strike.h"

#include <algorithm>

#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Locks.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

float Strike::WayAheadTo(Vector2 place) const {
    return facing == PlayerDirection::Right ? place.x - from.x : from.x - place.x;
}

bool StrikeSomebody(const Strike& strike) {
    if (!IsInReachToStrike(strike.aimed, strike.weapon)) return false;
    static const std::vector<const StrikeTarget*> targets = [] {
        auto all = Entered<StrikeTarget>::All();
        std::ranges::sort(all, {}, &StrikeTarget::rank);
        return all;
    }();
    for (const StrikeTarget* each : targets)
        if (const auto answer = each->take(strike); answer != StrikeTarget::Answer::Passes)
            return answer == StrikeTarget::Answer::Struck;
    return false;
}

bool IsInReachToStrike(Vector2i mapPoint, BlockType weapon) {
    const World* world = SessionState::world;
    const Player* avatar = LocalAvatar();
    return world && avatar && world->IsMapPointInWorld(mapPoint) &&
           World::IsMapPointNearEnough(mapPoint, avatar->GetPlayerMapPoint(),
                                       ConfigData::GetBlockRange(weapon, world->ruleWeaponAllowedRange));
}

bool MayStrikePlayerAt(Vector2i mapPoint, BlockType weapon) {
    const World* world = SessionState::world;
    if (!world || !IsInReachToStrike(mapPoint, weapon)) return false;
    // A world lock can forbid punching, except where a battle is on.
    return !world->lockWorldDataHelper || world->lockWorldDataHelper->punchingAllowed || world->IsBattleOn(mapPoint);
}

bool MayFight(const Player& striker, const Player& victim) {
    const World* world = SessionState::world;
    if (!world || !striker.myPlayerData || !victim.myPlayerData) return true;
    BlockType strikersLock = BlockType::None, victimsLock = BlockType::None;
    if (world->GetBattleState(striker.currentPlayerMapPoint, &strikersLock) == BattleState::Off ||
        world->GetBattleState(victim.currentPlayerMapPoint, &victimsLock) == BattleState::Off)
        return true;

    const ClanFaction strikers = striker.myPlayerData->clanFaction, victims = victim.myPlayerData->clanFaction;
    if (!ConfigData::CanFactionUseBlock(strikersLock, strikers) ||
        !ConfigData::CanFactionUseBlock(victimsLock, victims))
        return false;
    return !ConfigData::IsBlockFactionLock(strikersLock) ||
           (ConfigData::IsBlockFactionLock(victimsLock) && ConfigData::AreEnemies(strikers, victims));
}
