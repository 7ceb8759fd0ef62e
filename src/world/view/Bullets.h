// The bullets that an avatar's gun shoots: only to be seen, hits are decided elsewhere.
#pragma once
#include "base/Vectors.h"
#include "engine/scene/Component.h"
#include "world/model/BlockType.h"

class Bullets : public Component {
public:
    void SetBullet(BlockType gun);
    void ShootBullet(Vector2 target);
    float GetBulletLifeTime(Vector2 target) const;  // seconds from the muzzle to there
    void ResetByPlayerPool();                       // none is in the air
    void SetSortingLayerOrder(int level);
};
