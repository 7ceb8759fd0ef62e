// Which faces and gestures a player may show: those of the own level, bought ones, and those of the own clan's level.
#pragma once
#include "model/config/AvatarTypes.h"

class PlayerData;

bool HasExpression(const PlayerData& player, AnimationNames expression);
