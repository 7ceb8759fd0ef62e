// The flash of a weapon: pictures and a glow over the hand that holds it, and the bullet that leaves it.
#pragma once
#include "client/looks/AnimatorBrindle.h"
#include "client/looks/WearableAnimationStorage.h"
#include "model/config/ItemTypes.h"

class Bullets;

class EffectAnimatorBrindle {
public:
    explicit EffectAnimatorBrindle(AnimatorBrindle& master);

    void SetEffect();  // of the weapon that is now in hand
    void Play(bool shootBullet, Vector2 target = {});
    void ShootBullet(float timeToWait, Vector2 target);
    void Stop();
    void Update();
    void ResetByPlayerPool();         // also drops bullets that still wait
    void ShowFrame(int frameNumber);  // shows one picture and stops there
    bool IsPlaying() const { return isPlaying; }
    int CountWaitingBullets() const { return int(waitingBullets.size()); }

    void MasterAnimationStarts(AnimationNames animation, float tick, Vector2 target);
    void MasterSwings(AnimationNames animation, int frameNumber);

    Ref<Bullets> bullets;

    const PartSprite& Picture() const { return effect; }
    const PartSprite& Glow() const { return glow; }

private:
    void Tick();
    void Show();
    void Place();
    bool IsGiant() const;
    Vector2 Muzzle(Vector2 target) const;
    float TimeToStayInOneFrame() const;

    AnimatorBrindle& master;
    PartSprite effect, glow;
    BlockType blockType = BlockType::None;
    const WearableAnimationStorage::Effect* record = nullptr;
    bool isPlaying = false;
    int currentFrameNumber = 0;
    float animationTime = 0;
    struct WaitingBullet {
        float timeToWait;
        Vector2 target;
    };
    std::vector<WaitingBullet> waitingBullets;
};
