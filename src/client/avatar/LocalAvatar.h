#pragma once
#include "base/Vectors.h"
#include "model/player/InventoryKey.h"

class Player;

Player* LocalAvatar();                        // the avatar that this client controls; null outside a world
float DistanceToAvatar(Vector2 place);        // to the local avatar, for sounds; 0 without one
void HandOver(InventoryKey key, int amount);  // removes items from the inventory, and the last one from the avatar
bool IsPlayingMinigame();                     // fishing, or restoring a fossil: nothing else may interrupt it
