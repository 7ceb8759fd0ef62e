#pragma once
#include "model/player/InventoryKey.h"

class Player;

Player* LocalAvatar();                        // the one that this client steers; null outside a world
void HandOver(InventoryKey key, int amount);  // out of the inventory; who gives the last one takes it off
bool IsPlayingMinigame();  // it fishes or puts a fossil together: nobody may call it to anything else
