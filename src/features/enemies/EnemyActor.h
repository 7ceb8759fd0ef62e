// One enemy on the screen. It has its own copy of the server's model, steps it every frame, and shows what has changed:
// position, behaviour and blows. What is special about each kind is in the table of EnemyManners.h.
#pragma once
#include <map>

#include "client/audio/SoundType.h"
#include "client/avatar/actions/Touchable.h"
#include "client/view/CreatureMotion.h"
#include "engine/draw/Drawable.h"
#include "model/config/ItemTypes.h"
#include "model/world/enemies/AIBase.h"

class Body;
struct EnemyManners;

class AIEnemySceneActorBase : public Drawable, public Touchable {
public:
    using Animation = AIEnemyAnimationAnimationNames;

    // --- All of this world, by the server's ids
    inline static std::map<int, Ref<AIEnemySceneActorBase>> all;
    static AIEnemySceneActorBase* Find(int id);  // null if the id is unknown
    static void Spawn(const CreaturePacket& packet);

    AIBase model;
    BlockSortingLayerType layer = BlockSortingLayerType::AIEnemy;
    std::optional<Rect> doorway;  // if set, only what is inside is visible

    void Hear(const CreaturePacket& packet);  // a packet about this enemy
    void Kill();                              // here and now: a shot that has struck
    void Remove();

    // --- What it shows
    void Play(Animation animation);  // goes on if it is already playing; ignored if the enemy lacks it
    Animation GetCurrentAnimation() const { return motion.Current(); }
    int Frame() const { return motion.Frame(); }
    bool HasEnded(Animation animation) const { return motion.Current() == animation && !motion.IsPlaying(); }
    bool IsResting() const;  // idle, walking or flying, and not in an animation that has to end first
    void Hide();             // neither visible nor touchable
    void Reveal();
    bool IsHidden() const { return isHidden; }
    void Pose(Animation animation);  // it does nothing else from now on
    void Face(bool right) { looksLeft = !right; }
    void FaceTo(Vector2 point) { looksLeft = point.x < Middle().x; }
    void FaceAvatar();
    bool LooksLeft() const { return looksLeft; }
    const Sprite* Picture() const { return motion.Picture(); }
    Vector2 Pivot() const { return motion.Pivot(); }
    void PlaySound(SoundType sound) const;
    float turned = 0;       // degrees
    bool hasBurst = false;  // of those that explode when they die

    // --- Where it is
    Vector2 Middle() const;                       // the centre of all its tiles, in the scene
    bool Covers(Vector2i tile, int apart) const;  // within that many tiles of one of its own

    // --- Blows and touches
    bool CanBeHit() const;
    void DoTakeHitEffect(BlockType weapon);
    void ResetTouchDamageTimeCounters() { untilNextTouch = 0; }
    void SetTouchable(bool isTouchable);
    // Hurts the local avatar, if that is possible now.
    void Strike();

    const EnemyManners& Manners() const { return *manners; }
    const AIEnemySceneActorBase* Shooter() const { return Find(model.parentID); }
    AIEnemySceneActorBase* Shooter() { return Find(model.parentID); }

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;
    void OnTouched(Player& avatar) override;

private:
    EnemySurroundings Surroundings() const;
    void Place();
    void ShowChange(AIBehaviorType before);
    void Move(Vector2 before);
    void WaitToFly();
    void Blink();
    void TouchAvatar();
    void Die();

    const EnemyManners* manners = nullptr;
    CreatureMotion<AIEnemyType, Animation> motion;
    const Sprite* shut = nullptr;  // its picture with closed eyes, for a moment
    Ref<Body> body;
    bool isHidden = false, looksLeft = false, hasCuedShooter = false, isDying = false, isPosed = false;
    Vector2 cameFrom;          // its middle a frame ago
    float untilNextTouch = 0;  // seconds
    float sinceHit = 1;        // seconds
    float bob = 0;             // in cycles
};
