// The bullets and shells of an avatar's gun, and thrown weapons that come back. They are only visual: hits are decided
// elsewhere.
#pragma once
#include <array>

#include "engine/draw/Drawable.h"
#include "model/world/BlockType.h"

struct BulletKind;

class Bullets : public Drawable {
public:
    void SetBullet(BlockType gun);
    void ShootBullet(Vector2 muzzle, Vector2 target);  // without a target, at the last one
    float GetBulletLifeTime(Vector2 target) const;     // seconds from the muzzle to there
    bool IsWeaponAway() const;                         // the hand is empty then
    void TakeWeaponBack();                             // at once, as the hand takes another
    void ResetByPlayerPool();                          // removes those in the air
    void SetSortingLayerOrder(int level);

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    struct Bullet {
        const Sprite* picture = nullptr;
        Vector2 start, end;
        float progress = 1, speed = 0;  // from 0 to 1; the fraction of the way per second
        bool returns = false;
    };
    static constexpr float shellLife = 0.45f;  // seconds
    struct Shell {
        Vector2 place, velocity;
        float age = shellLife;
    };

    const BulletKind* kind = nullptr;
    const Sprite* picture = nullptr;
    Vector2 lastTarget;
    std::array<Bullet, 6> bullets;  // used in turn
    std::array<Shell, 6> shells;    // each falls from its bullet's gun
    std::size_t next = 0;
    int order = 0;
};
