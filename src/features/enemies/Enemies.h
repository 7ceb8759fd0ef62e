// The enemies of the current world. The server runs them; this room shows them, lets the local avatar strike them, and
// tells what their touch does to it.
#pragma once
#include "base/Signal.h"
#include "base/Vectors.h"
#include "engine/draw/Drawable.h"

class AIEnemySceneActorBase;
enum class AIEnemyAnimationAnimationNames : std::int32_t;
enum class AIEnemyType : std::int32_t;

namespace AIEnemies {
// --- The local avatar dies: who is near is hurt, and the server told. From now on each may touch it again.
void PlayerDyingExplosion(Vector2 center, Vector2i mapPoint, float distance);
void ResetDoTouchDamageByTimers();

// --- For the worlds in which they live
Vector2 GetAIEnemyWorldPosition(int id);        // the origin for an unknown one
void DoAIEnemyDyingAnimationOrDestroy(int id);  // it dies now; who is bursting ends when the server says so
inline Signal<> bossComes;                      // out of its hiding place: doors open

// --- For scripts
struct Seen {
    int id;
    AIEnemyType type;
    AIEnemyAnimationAnimationNames animation;
    Vector2 place;  // in the scene, its middle
    int health;
    bool isHidden;
    float astray;  // from where the server has it, in tiles
};
std::vector<Seen> All();
// One that only stands there, and shows an animation.
void Pose(AIEnemyType type, AIEnemyAnimationAnimationNames animation, Vector2i mapPoint);
}  // namespace AIEnemies

// The boss's name and health, at the top of the screen. Its bar shows itself when the fight begins, and goes with the
// boss.
namespace BossHealthBar {
void SetBossHealthBarValues(AIEnemyType boss, int maxValue, int currentValue);
void SetBossHealthBarCurrentValue(int currentValue);
void Show(AIEnemyType boss, int health);  // of its kind's full health, unless other values were set
void Hide();
}  // namespace BossHealthBar

// A mark in the dark, over the place where a hidden enemy comes out.
class AIEnemySpawnEffectAnimation : public Drawable {
public:
    void Activate(AIEnemySceneActorBase* enemy);
    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    float age = -1;  // seconds; below 0 it is over
};
