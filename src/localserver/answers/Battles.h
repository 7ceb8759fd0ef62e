// Who falls, and where battles are on.
#pragma once
#include <functional>

#include "localserver/Limits.h"
#include "localserver/Pace.h"
#include "localserver/Session.h"
#include "model/config/rules/PlayerRules.h"
#include "model/player/Armor.h"

// The player falls; the others see it, and he comes back to life at his checkpoint or at the entrance.
void TellDeath(Session& session, BlockType cause, Vector2i causeMapPoint);
struct Death {
    bool isTold = false;    // clients wait for it before they bring him back, whole
    bool isComing = false;  // once all that his client tells with it is answered
};

// Does what may begin or end battles: in the areas where it does, the barriers open and close.
void ChangeBattles(Room& room, const std::function<void()>& change);

// The player has so many hit points less, by the rules of where he is. True when none is left.
bool Hurt(Session& victim, int force);

// Nobody strikes faster than an arm can.
struct Arm {
    Pace pace{.seconds = double(ConfigData::GetCooldownToUseFist(1)), .longestDelay = Limits::longestDelayOfBlows};
};

// What a blow with the weapon in his hand does. Every one leaves a scratch.
struct Blow {
    int damage = 0;
    bool isCritical = false;
};
Blow StrikeOf(const PlayerData& striker, const EnemyElements& protection);
