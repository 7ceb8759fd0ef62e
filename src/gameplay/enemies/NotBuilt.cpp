// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "gameplay/enemies/AIEnemies.h"

// clang-format off
bool AIEnemies::HitAIEnemy(float, Vector2, Vector2i, BlockType) { NotBuilt("AIEnemies::HitAIEnemy"); return {}; }
bool AIEnemies::HitAIEnemyByButton(float, PlayerDirection, Vector2, Vector2, Vector2i, Vector2i, BlockType) { NotBuilt("AIEnemies::HitAIEnemyByButton"); return {}; }
