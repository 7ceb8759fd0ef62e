#include "client/view/Bullets.h"

#include "base/Turn.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "model/config/Geometry.h"
#include "model/config/ItemTypes.h"
#include "model/config/rules/AvatarLook.h"
#include "model/world/BlockSet.h"
#include "model/world/PositionConversions.h"

using enum BlockType;

struct BulletKind {
    BlockSet guns;
    const char* picture;  // points to the right; null for a thrown weapon that comes back
    float speed;          // scene units a second
    bool hasShells = false;
};

namespace {
constexpr BulletKind others{{}, "effects/shots/bullet", 3, true}, thrown{{}, nullptr, 5};
constexpr BulletKind bulletKinds[] = {
    {{WeaponGunLaserScifi, WeaponGunGalacticChampion, WeaponGunSpectral, WeaponLaserGunSmall, GlassesSuperHeroVisorRed},
     "effects/shots/laser",
     4.5f},
    {{WeaponGunTeslapistol, WeaponGunPlasmaBazooka, MaskTentacleshooter}, "effects/shots/plasma", 3},
    {{WeaponHarpoon, WeaponCrossbowMechanical}, "effects/shots/bolt", 3.5f},
    {{WeaponShoutGun}, "effects/shots/shout", 2.5f},
    {{WeaponGunWaterSmall, WeaponGunWaterMedium, WeaponGunWaterLarge}, "effects/shots/water", 2.2f},
    {{WeaponGunSnowball, WeaponGunIceRifle}, "effects/shots/snow", 2.2f},
    {{WeaponGunBunnynator, WeaponGunEasterBazooka, WeaponGunStPatricks, WeaponGunBazookaDubstep},
     "effects/shots/star",
     2.5f}};
}  // namespace

void Bullets::SetBullet(BlockType gun) {
    const auto* found =
        std::ranges::find_if(bulletKinds, [gun](const BulletKind& each) { return each.guns.Contains(gun); });
    const bool isThrown = ConfigData::IsTopArmBlockTypeThrowableWeapon(gun);
    kind = isThrown ? &thrown : found == std::end(bulletKinds) ? &others : found;
    picture = Sprites::Find(isThrown ? fmt::format("avatar/{}.TopArmItem", NameOf(gun)) : kind->picture);
}

void Bullets::ShootBullet(Vector2 muzzle, Vector2 target) {
    constexpr float shortOfTarget = ConfigData::tileSizeX / 2;
    using PositionConversions::ConvertWorldPointToMapPoint;
    if (target == Vector2()) target = lastTarget;
    lastTarget = target;
    if (!kind || ConvertWorldPointToMapPoint(muzzle) == ConvertWorldPointToMapPoint(target)) return;
    const Vector2 end = target + (muzzle - target).Normalized() * shortOfTarget;
    const bool returns = kind == &thrown;
    if (returns) TakeWeaponBack();  // there is only one
    const float way = std::max(0.01f, Distance(muzzle, end)) * (returns ? 2 : 1);
    bullets[next] = {picture, muzzle, end, 0, kind->speed / way, returns};
    const float backward = end.x < muzzle.x ? 1.0f : -1.0f;
    if (kind->hasShells) shells[next] = {node->Position().XY(), {backward * 0.4f, 1}, 0};
    next = (next + 1) % bullets.size();
}

float Bullets::GetBulletLifeTime(Vector2 target) const {
    constexpr float barrel = 0.2f;  // the length of most guns, from the hand
    return std::max(0.0f, Distance(node->Position().XY(), target) - barrel) / (kind ? kind : &others)->speed;
}

void Bullets::ResetByPlayerPool() {
    bullets.fill({});
    shells.fill({});
}

void Bullets::SetSortingLayerOrder(int level) { order = level * ConfigData::playerSortingOrderLevelAdd; }

void Bullets::Update() {
    constexpr float gravity = 5;
    const float seconds = Clock::deltaTime;
    for (Bullet& bullet : bullets) bullet.progress = std::min(1.0f, bullet.progress + seconds * bullet.speed);
    for (Shell& shell : shells) {
        if (shell.age >= shellLife) continue;
        shell.age += seconds;
        shell.velocity.y -= gravity * seconds;
        shell.place = shell.place + shell.velocity * seconds;
    }
}

bool Bullets::IsWeaponAway() const {
    return std::ranges::any_of(bullets, [](const Bullet& each) { return each.returns && each.progress < 1; });
}

void Bullets::TakeWeaponBack() {
    for (Bullet& bullet : bullets)
        if (bullet.returns) bullet.progress = 1;
}

// Turns a picture around its middle, wherever the hand holds it.
static void DrawTurning(DrawList& list, const Sprite& picture, Vector2 middle, float degrees, SortKey key) {
    const Vector2 toGrip = (picture.pivot - picture.size / 2) / picture.pixelsPerUnit;
    list.Add(picture, middle + Turned(toGrip, Toward(degrees)), key, {.rotation = degrees});
}

void Bullets::Draw(DrawList& list, const Camera&) {
    constexpr float turnsPerSecond = 3;
    const SortKey key{int(BlockSortingLayerType::PlayerEffects), order};
    for (const Bullet& bullet : bullets) {
        if (bullet.progress >= 1 || !bullet.picture) continue;
        if (bullet.returns) {
            const float way = 1 - std::abs(2 * bullet.progress - 1);
            DrawTurning(list, *bullet.picture, Lerp(bullet.start, bullet.end, way), bullet.progress * 720, key);
        } else {
            const float angle = AngleOf(bullet.end - bullet.start);
            list.Add(*bullet.picture, Lerp(bullet.start, bullet.end, bullet.progress), key, {.rotation = angle});
        }
    }
    const Sprite* casing = Sprites::Find("effects/shots/shell");
    for (const Shell& shell : shells)
        if (casing && shell.age < shellLife)
            list.Add(*casing, shell.place, key, {.rotation = shell.age * turnsPerSecond * 360});
}
