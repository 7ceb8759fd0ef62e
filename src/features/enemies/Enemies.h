// The enemies of the current world. The server controls them; this feature shows them, lets the local avatar strike
// them, and tells the server when they touch it.
#pragma once
#include "base/Signal.h"
#include "base/Vectors.h"
#include "engine/draw/Drawable.h"

class AIEnemySceneActorBase;
enum class AIEnemyAnimationAnimationNames : std::int32_t;
enum class AIEnemyType : std::int32_t;

namespace AIEnemies {
// --- When the local avatar dies: its explosion hurts enemies nearby, and each of them may touch it again
void PlayerDyingExplosion(Vector2 center, Vector2i mapPoint, float distance);
void ResetDoTouchDamageByTimers();

// --- For special worlds
Vector2 GetAIEnemyWorldPosition(int id);        // the origin if the id is unknown
void DoAIEnemyDyingAnimationOrDestroy(int id);  // unless it is exploding: the server ends that
inline Signal<> bossComes;                      // out of its hiding place, so that doors open

// --- For scripts
struct Seen {
    int id;
    AIEnemyType type;
    AIEnemyAnimationAnimationNames animation;
    Vector2 place;  // in the scene, its middle
    int health;
    bool isHidden;
    float astray;  // distance from the server's position, in tiles
};
std::vector<Seen> All();
// An enemy that does nothing but play an animation.
void Pose(AIEnemyType type, AIEnemyAnimationAnimationNames animation, Vector2i mapPoint);
}  // namespace AIEnemies

// The boss's name and health at the top of the screen. The bar appears when the fight begins, and disappears with the
// boss.
namespace BossHealthBar {
void SetBossHealthBarValues(AIEnemyType boss, int maxValue, int currentValue);
void SetBossHealthBarCurrentValue(int currentValue);
void Show(AIEnemyType boss, int health);  // of its kind's full health, unless other values were set
void Hide();
}  // namespace BossHealthBar

// A mark in the dark, above the place where a hidden enemy appears.
class AIEnemySpawnEffectAnimation : public Drawable {
public:
    void Activate(AIEnemySceneActorBase* enemy);
    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    float age = -1;  // seconds; below 0 it is over
};
