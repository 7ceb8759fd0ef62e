// The numbers of the scene's layers: rays ask for them, bodies feel them, cameras show them.
#pragma once

namespace Layers {
inline constexpr int Default = 0;
inline constexpr int UI = 5;
inline constexpr int Block = 8;          // solid tiles
inline constexpr int BlockOneWay = 9;    // one stands on them and comes through from below
inline constexpr int Doors = 10;         // closed for the local avatar alone
inline constexpr int Collectables = 11;  // what is picked up, and what kills by a touch
inline constexpr int AIEnemy = 12;
inline constexpr int Backdrop = 13;     // what stands behind the world, for a camera of its own
inline constexpr int Invisible = 14;    // avatars in menus, and body parts that are hidden
inline constexpr int Projectiles = 15;  // of traps
inline constexpr int Player = 21;
inline constexpr int Curtain = 30;  // the loading screen's picture
}  // namespace Layers
