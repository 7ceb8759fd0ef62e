// Which faces and gestures a player can use: those of their level, bought ones, and those of their level in the clan.
#pragma once
#include "model/config/AvatarTypes.h"

class PlayerData;

bool HasExpression(const PlayerData& player, AnimationNames expression);
