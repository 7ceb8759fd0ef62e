// Who plays on this device, and where. Only Me() holds outside a world, and only after the login.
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
