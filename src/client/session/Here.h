// The local player, and the world that they are in. Outside a world only Me() is valid, and only after the login.
#pragma once

class Player;
class PlayerData;
class World;
class WorldController;

namespace Here {
PlayerData& Me();
Player& Avatar();
World& CurrentWorld();
WorldController& Controller();
}  // namespace Here
