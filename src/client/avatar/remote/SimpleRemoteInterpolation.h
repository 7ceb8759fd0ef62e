// Moves another player's avatar towards the positions that the server relays, with the same collisions as the local
// one, and shows what that player does. A component of the same node as Player.
#pragma once
#include <limits>
#include <memory>
#include <string>

#include "base/Time.h"
#include "base/Vectors.h"
#include "engine/scene/Component.h"
#include "model/config/AvatarStates.h"
#include "model/config/AvatarTypes.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

class CharacterController2D;
class Player;
class PlayerData;
enum class SelectedTool : std::int32_t;
enum class SoundType : std::int32_t;

class SimpleRemoteInterpolation : public Component {
public:
    std::string userID;
    bool isDead = false;

    void Init();
    void Start() override;
    void Update() override;
    void OnDisable() override { skipNextNoneAnimation = false; }  // the next player of this avatar is alive

    // --- Positions: stored as they arrive, applied once after each batch of messages
    void SetValues(Vector2 position, bool interpolate, AnimationNames animation, PlayerDirection direction);
    void SetTransform();
    void Reset(Vector2i mapPoint, float healthBarValue);  // after a respawn or a portal
    void ResetForPlayerPool(Vector2i mapPoint);
    bool IsPlayerDead() const { return isDead; }
    AnimationNames GetWantedAnimation() const { return wantedAnimation; }
    bool CheckDeathByCollider() const;

    // --- What the player does
    PlayerData* DoHitAnimation(Vector2i mapPoint, int randomHitTextIndex);
    void DoTakeHitFromOtherPlayerAnimation(const std::string& strikerUserID, bool doVelocityChange,
                                           BlockType topArmBlockType, int battleDamage, float healthBarValue);
    void DoSrollEffect();
    void DoChangeBackgroundAnimation(LayerBackgroundType type);
    void DoChangeWeatherAnimation(WeatherType type);
    void DoChangeLightingAnimation(LightingType type);
    void DoChangePlayerCostumeAnimation(BlockType costume, DateTime end);
    void DoResetPlayerCostumeAnimation(BlockType costume);
    void DoFireworks(BlockType blockType);
    void ShowFaceAnimation(AnimationNames animation);
    void DoWalkByAnimationToPlayer(AnimationNames animation);
    void DoThrowBlockAnimation(SelectedTool tool, BlockType blockType, Vector2i mapPoint);
    void Recall(BlockType recalled, Vector2i mapPoint);
    void DoDyingAnimation(BlockType cause, Vector2i causeMapPoint);
    void ActivateOutPortal(Vector2i mapPoint);
    void PlayFamiliarAnimation(FamiliarAnimationNames animation);
    void PlayAudio(int soundType, BlockType blockType);
    void ActivateBackParticleSystem();
    void KeepPose(AnimationNames pose);  // until the player does something else

private:
    bool IsReady() const;
    void StandAt(Vector2i mapPoint);
    void SetPace();
    void Face();
    void SetMovementValues();
    bool FallsOn() const;
    float ClimbingSpeed(float height) const;
    float FallingSpeed() const;
    bool IsStuckUnderCeiling() const;
    void HurtLocalPlayerByExplosion();
    void ShowOrb(SoundType sound, BlockType orb);

    AnimationNames AllowedHere(AnimationNames animation) const;
    void Show(AnimationNames animation, PlayerDirection eyes);
    void HandleAnimations();
    void ShowGroundedAnimation();
    void ShowAirborneAnimation();
    void ShowSurroundings();
    void CheckParticles(AnimationNames next);

    Ref<Player> player;
    Ref<CharacterController2D> controller;

    struct Received {
        Vector2 position;
        bool interpolate = false;
        AnimationNames animation = AnimationNames::Idle;
        PlayerDirection direction = PlayerDirection::Right;
    } received;
    bool skipNextNoneAnimation = false;  // the first position after a death was sent before it

    Vector2 wantedPosition;
    AnimationNames wantedAnimation = AnimationNames::None, currentAnimation = AnimationNames::None;
    PlayerDirection wantedDirection = PlayerDirection::Center;
    bool waitsForSetTransform = false;

    float speeds[3] = {}, averageSpeed = 0;  // of the last moves, oldest first
    Vector2 lastPosition;
    double lastTime = 0, lastNewsTime = 0;
    float newsInterval = 0.15f;                                        // seconds between two different positions
    float pace = std::numeric_limits<float>::max(), slowestClimb = 0;  // enough to reach the last position in that time
    bool isSinking = false;                                            // the last position is below the one before
    int stillMessages = 0;
    bool checkWarp = false;  // the target hasn't moved for a while: jump there

    float gravity = 0, runSpeed = 0, airResistance = 0, maxFallVelocity = 0;
    bool wasSwimming = false, isBodyExpressionWithFaceAnimationCalled = false;
    float cooldownToShowHitAnimation = 0;
    Vector2i hitMapPoint;
    std::int64_t nextAllowedOtherPlayerDyingAudioTicks = std::numeric_limits<std::int64_t>::min();
};
