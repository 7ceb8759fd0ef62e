#pragma once

class Player;

Player* LocalAvatar();     // the one that this client steers; null outside a world
bool IsPlayingMinigame();  // it fishes or puts a fossil together: nobody may call it to anything else
