#pragma once
#include "base/Vectors.h"
#include "model/player/InventoryKey.h"

class Player;

Player* LocalAvatar();                        // the one that this client steers; null outside a world
float DistanceToAvatar(Vector2 place);        // that one, who hears what happens there; 0 without one
void HandOver(InventoryKey key, int amount);  // out of the inventory; who gives the last one takes it off
bool IsPlayingMinigame();  // it fishes or puts a fossil together: nobody may call it to anything else
