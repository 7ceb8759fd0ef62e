// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "world/view/Bullets.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
float Bullets::GetBulletLifeTime(Vector2 target) const { NotBuilt("Bullets::GetBulletLifeTime"); return {}; }
void Bullets::ResetByPlayerPool() { NotBuilt("Bullets::ResetByPlayerPool"); }
void Bullets::SetBullet(BlockType gun) { NotBuilt("Bullets::SetBullet"); }
void Bullets::SetSortingLayerOrder(int level) { NotBuilt("Bullets::SetSortingLayerOrder"); }
void Bullets::ShootBullet(Vector2 target) { NotBuilt("Bullets::ShootBullet"); }
