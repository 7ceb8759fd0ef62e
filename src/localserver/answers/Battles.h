// How players die, and where battles are on.
#pragma once
#include <functional>

#include "localserver/Limits.h"
#include "localserver/Pace.h"
#include "localserver/Session.h"
#include "model/config/rules/PlayerRules.h"
#include "model/player/Armor.h"

// The player dies. The others see it, and the player comes back to life at the checkpoint or the entrance.
void TellDeath(Session& session, BlockType cause, Vector2i causeMapPoint);
struct Death {
    bool isTold = false;    // clients wait for this before they revive the player with full health
    bool isComing = false;  // to be told once the rest of the client's packet is answered
};

// Makes a change that may start or end battles, and opens or closes the barriers in the areas where it does.
void ChangeBattles(Room& room, const std::function<void()>& change);

// For all harm except players' blows. The others in the world see how much health is left.
void Hurt(Session& victim, int force);

// Limits how fast a player can strike.
struct Arm {
    Pace pace{.seconds = double(ConfigData::GetCooldownToUseFist(1)), .longestDelay = Limits::longestDelayOfBlows};
};

// The effect of a blow with the weapon in hand. Each one does at least a little damage.
struct Blow {
    int damage = 0;
    bool isCritical = false;
};
Blow StrikeOf(const PlayerData& striker, const EnemyElements& protection);
