// The numbers of the scene's layers, for ray casts, collisions and cameras.
#pragma once

namespace Layers {
inline constexpr int Default = 0;
inline constexpr int UI = 5;
inline constexpr int Block = 8;          // solid tiles
inline constexpr int BlockOneWay = 9;    // avatars stand on them, and can jump through them from below
inline constexpr int Doors = 10;         // closed to the local avatar only
inline constexpr int Collectables = 11;  // things to pick up, and things that kill at a touch
inline constexpr int AIEnemy = 12;
inline constexpr int Backdrop = 13;     // the scenery behind the world, which has its own camera
inline constexpr int Invisible = 14;    // avatars in menus, and hidden body parts
inline constexpr int Projectiles = 15;  // of traps
inline constexpr int Player = 21;
inline constexpr int Curtain = 30;  // the loading screen's picture
}  // namespace Layers
