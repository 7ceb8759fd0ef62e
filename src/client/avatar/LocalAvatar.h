#pragma once

class Player;

Player* LocalAvatar();  // the one that this client steers; null outside a world
