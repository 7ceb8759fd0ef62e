// An avatar in a world. The local one reads touches and keys, moves by its own physics and reports its position; the
// others are moved by SimpleRemoteInterpolation, another component of the same node.
//
// Implemented by topic: Player.cpp (the avatar's life), Buttons.cpp, Touches.cpp, Facing.cpp, Reports.cpp, and the
// folders movement/, actions/, health/ and remote/ here; its looks are in client/looks/.
#pragma once
#include "client/avatar/PlayerState.h"

class AIBase;
class BSONObject;
class HotSpots;
class WorldItemBase;
struct AvatarColors;
struct CollectableData;
class ParticleSystem;
struct BlockHit;
struct Contact;
struct HueSaturationBrightnessTint;
struct InventoryKey;
enum class AIDamageModelType : std::int32_t;
enum class AIEnemyType : std::int32_t;
enum class SoundType : std::int32_t;
enum class SpeechBubbleVisualLookType : std::int32_t;
enum class UIActionButtonName : std::int32_t;
enum class WorldJoinResult : std::uint8_t;

class Player : public Component,
               public PlayerIdentityState,
               public PlayerButtonState,
               public PlayerTouchState,
               public PlayerFacingState,
               public PlayerMovementTuning,
               public PlayerMovementState,
               public PlayerBounceState,
               public PlayerSurroundings,
               public PlayerReportState,
               public PlayerTileInteractionState,
               public PlayerPortalState,
               public PlayerLifeState,
               public PlayerBreathState,
               public PlayerBarState,
               public PlayerEffectState,
               public PlayerToolState,
               public PlayerFishingState,
               public PlayerAppearanceState {
public:
    using Direction = PlayerDirection;
    using PortalAnimationType = ::PortalAnimationType;

    Player() = default;
    Player(const Player&) = delete;

    void Awake() override;
    void Start() override;
    void FixedStep() override;
    void Update() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnPause(bool paused) override;

    // --- The avatar's life
    void MyStart();             // builds it, or rebuilds it for another player
    void ResetForPlayerPool();  // resets a used one
    void DeactivatePlayerByPlayerPool();
    // Puts the local avatar at a point after a respawn, a portal or a warp. After a portal it keeps its health.
    void ResetFunctionalityLocal(Vector2i respawnPoint, bool fromPortal);
    void NewPlayerDataReceived();
    void SetPlayerData(std::shared_ptr<PlayerData> data);  // another player's

    // --- Buttons and touches of the local player
    void OnButtonDown(UIActionButtonName button);
    void OnButtonUp(UIActionButtonName button);
    void StopPlayer();  // releases all buttons
    bool CanUseButtons() const { return !isPortalAnimationActive && !isDead && !isWaitingDeath; }

    // --- Facing and aiming
    void CheckIfShouldFlipPlayer(Vector2i mapPoint);  // turns toward it
    void FlipToRight();
    void FlipToLeft();
    Direction GetPlayerDirectionByWrapperDirectionScale() const;
    float CountRotatingTopArmAngle(Vector2i mapPoint) const;
    Direction CountPupilsDirection(Vector2i mapPoint) const;
    void RotateTopArm(float angle);
    void ChangeFaceToHitPointIsTooFar(Vector2i mapPoint);
    void ChangeFaceToHitPointIsTooFarWithTimeToKeepOn(Vector2i mapPoint, float seconds);
    void SetDirectionWrapperPositionIfNeeded(AnimationHotSpots hotSpot, BlockType blockType);
    void UpdateDirectionWrapperPositionAnimation(int index, float yOffset);
    // The tile `moreDistance` + 1 ahead; the unsafe one may be outside the world.
    Vector2i GetNextPlayerPositionBasedOnLookDirection(int moreDistance) const;
    Vector2i GetNextUNSAFEPlayerPositionBasedOnLookDirection(int moreDistance) const;
    Vector2 GetPlayerCenterPoint() const;

    // --- Where it is
    Vector2i GetPlayerMapPoint() const;           // half a tile above the feet: for looks and local tests
    Vector2i GetPlayerMapPointForServer() const;  // at the feet: for everything that the server must agree with
    void SendMovementOrPingToServerIfNeeded();
    BSONObject GetMovementAsBSON(bool teleport);
    void CheckMapPointChange();
    void CheckMapPointChangeRemotePlayer();

    // --- The tiles around it
    void SetCurrentPlayerPositions();
    BlockType GetBelowBlockTypeWithCollider() const;  // tries a neighbour if the one below has none
    BlockType GetBackBlockType() const;
    bool IsPlayerInMapPoint(Vector2i mapPoint) const;
    bool IfPlayerIsInMapPointCanBlockBeThere(Vector2i mapPoint, BlockType blockType) const;

    // --- Movement
    bool IsGrounded() const;
    float GetRocketFuel() const;  // always full for other players
    float GetRocketFuelMax() const;
    bool IsRocketActive() const { return isRocketActive; }
    bool IsFlyingMountActive() const;
    void SetPlayerJumpModeIfNeeded(AnimationHotSpots hotSpot, BlockType blockType);

    // --- Springs and bounces; `forceFactor` multiplies the block's own force
    bool IsSpringDirectionAgainstPlayer(Vector2i mapPoint, BlockDirection wanted) const;
    void DoSpringAnimation(BlockType blockType, Vector2i mapPoint);
    void ActivateForcedDirectionBounce(BlockType blockType, float directionX, float directionY, float forceFactor);
    void ActivatePinballTypeBounce(BlockType blockType, Vector2i mapPoint, float forceFactor);
    void ActivateElasticTypeBounce(BlockType blockType, Vector2i mapPoint, Direction side, float forceFactor);
    void ActivateBounceAudio(BlockType blockType);
    void ActivateForcedDirectionBounceByAIEnemy(float directionX, float directionY, float forceFactor);

    // --- What it touches
    void CheckWaterSplash();
    void CheckDoors(PlayerData& data);
    void CheckProximitySensor();
    void CheckPressurePad();
    void StartBlockInteractionCheck();
    void PickUp(const CollectableData& item);                      // asks the server for it
    void ActualCollectedItem(const CollectableData& collectable);  // called when the server agrees
    void InteractionBlockDestroyed(Vector2i mapPoint);
    void SetLocalRacingStatus(bool isRacing);
    void DeactivateCurrentCheckPointSpriteAnimation();

    // --- Portals and warps
    void GoFromPortal(Vector2i mapPoint);
    void GoFromPortalAnotherWorldFailed(WorldJoinResult result);
    void RealGoFromPortal(Vector2i target);  // called when the server agrees
    void WarpPlayer(int x, int y);
    void ResetIsWarping();
    void ActivatePortalInAnimation(BlockType blockType);
    void ActivatePortalOutAnimation(BlockType blockType, bool isToCurrentWorld = false);
    void SetPlayerAlphaForPortalAnimation(float alpha);

    // --- Wrench
    void ToolWrenchAction(Vector2 point, Vector2i mapPoint);
    void ShowWrench();
    void HideWrench();

    // --- Thrown blocks, drops and poses
    void ThrowItem(BlockType item, SelectedTool tool, Vector2 target);  // only shows the throw; it places nothing
    void DoThrownMessage(Vector2i target, InventoryKey key);
    int DropItems(InventoryKey key, std::int16_t amount);   // returns how many are left
    int TrashItems(InventoryKey key, std::int16_t amount);  // returns how many are left
    void DoWalkByAnimationToBlock(Vector2i mapPoint);
    void DoWalkByAnimationToPlayer(Vector2i mapPoint);
    void DoWalkByAnimationToPlayerFaceExpression(AnimationNames animation);
    void DoSitAnimation();
    void DoInvisibleAnimation(bool setPosition);
    void CancelReservedPositionAnimation();

    // --- Harm. Returns true if it killed the avatar.
    bool HitPlayerFromBlock(BlockType blockType, Vector2i mapPoint, bool shouldEndDamageFromTrap);
    bool HitPlayerFromBlock(int hitForce, BlockType blockType, Vector2i mapPoint);
    bool HitPlayerFromAIEnemy(const AIBase& enemy, AIDamageModelType damageModel);
    bool HitPlayerFromAIEnemy(int hitForce, AIEnemyType enemyType);
    bool HitPlayerFromPlayerDyingExplosion(int hitForce, Vector2i mapPoint, Vector2 explosion,
                                           const std::string& damageDealerID);
    bool CanGiveAIEnemyDamage() const;
    void AIEnemyTouchKnockbackHelper(Vector2 source, AIDamageModelType damageModel);
    void AIEnemyTouchStunHelper();
    void TakeHitFromOtherPlayer(const std::string& strikerUserID, bool doVelocityChange, bool doTakeHitEffect,
                                BlockType topArmBlockType, int battleDamage, float healthBarValue);
    void DoTakeHitEffect(BlockType topArmBlockType);
    void DoTakeHitStunnedAnimation(BlockType hitFromBlock);
    void PlayPlayerHitAudio();  // the sound of its own strike

    // --- Death and return
    void KillPlayer(BlockType cause);
    bool IsPlayerDead() const { return isDead; }
    void AllowResurrect(Vector2i newRespawnMapPoint);  // called when the server agrees
    void ResetPlayer();                                // respawns as soon as the server allows it
    void DeathHelper();                                // animates the dying avatar, once a frame
    // The tile that the body is stuck in, if that tile can crush it.
    std::optional<Vector2i> FindCrushingTile() const;
    void WaitRespawn() { waitingRespawn = true; }
    bool IsWaitingRespawn() const { return waitingRespawn; }
    void ShowDeathCounter(int deathCounter);
    void ShowResetDeathCounter();

    // --- Bars of health and breath
    void ShowHealthBar(std::optional<float> share = {});  // `share` of another player's health, as told by the server
    void ShowHealthBarIfDamaged();
    void HideHealthBar();
    void ShowOxygenBar();
    void HideOxygenBar();
    void HideOxygenBarWithDelay();
    void StopAllBarRoutines();

    // --- Status effects (health/StatusEffects.cpp)
    void CheckPoisoned();
    void CausePoisoned(BlockType cause);
    void CausePoisoned(AIEnemyType cause);
    void CausePoisoned(float seconds);
    void EndPoisoned();
    void CheckBadBowels();
    void InitPotionEffects();
    void DoUsePotionEffect(BlockType potion);
    void DoUsePotionExtraEffect();
    void ActivatePotionEffect(BlockType potion);  // the aura of the active potion
    void DeactivatePotionEffect();
    void ActivateInvertedControls();
    void DeactivateInvertedControls();
    void CheckInvertedControls();
    void ActivateSkinColorByWeapon(int skinColorIndex);
    void CheckSkinColorByWeapon();
    void DeactivateSkinColorByWeapon();
    void ResetSkinColorByWeaponWithoutSkinColorChance();
    void ChangeSkinColor(int index);

    // --- Perks and notices (health/Perks.cpp)
    void HandlePerks();
    void WaitToDoLevelUpEffects(int newLevel);
    bool CheckShouldDoLevelUpEffects();
    bool IsWaitingLevelUpEffects() const { return shouldDoLevelUpEffects; }
    void DoLevelUpEffects(int newLevel);
    void DoCardGameWinEffects();
    void CheckShouldDoBattleOnNotification();
    void CheckShouldDoBattleOffNotification();
    void DoBattleOnNotification();
    void DoBattleOffNotification();

    // --- Body and face
    AnimationNames GetCurrentAnimation() const;
    AnimationNames GetCurrentHeadAnimation() const;
    AnimatorBrindle* GetTorsoAnimator() const { return playerTorsoAnimator; }
    AnimatorBrindle* GetTopArmAnimator() const { return playerTopArmAnimator; }
    // Aims at `target` when the animation shoots or throws.
    void PlayMainAnimation(AnimationNames animation, Vector2 target = {}, float rotatingTopArmAngle = 0);
    void PlayMainAnimationHeadHelper(bool didTorsoChangeAnimation, AnimationNames animation);
    void HeadHelperResetCalls();
    void SetFacialExpression(AnimationNames animation, float forceKeepOnTime);
    void ResetAnimationsToIdle();
    bool HoldsParachute() const;  // open, on the way down
    void SetPlayerAlpha(float alpha);
    void PauseWearableAnimations();
    void UnPauseWearableAnimations();
    void ChangeDefaultFaceAnimation(int index);
    void DoFaceExpression(int index);
    void DoFaceExpression(AnimationNames animation);
    void DoBodyExpression(int index);
    void DoBodyExpression(AnimationNames animation);

    void SetPupilsDirection(Direction both) { SetPupilsDirection(both, both); }
    void SetPupilsDirection(Direction left, Direction right);
    void SetPupils();
    void UpdateEyeLids();

    // --- Clothes and weapons. The plain functions change the record and tell the server; the "Remote" ones show what
    // the server says about others. The returned lists contain what had to come off.
    void SetAnimationHotSpot(AnimationHotSpots hotSpot, BlockType blockType, bool playAnimation = true);
    void SetAnimationHotSpots();
    void ResetPlayerClothesToDefault();
    void WearInSlot(AnimationHotSpots slot, BlockType blockType);  // also changes the record
    void LoseSkinOf(BlockType item);                               // undoes the skin colour that some suits bring
    void SetGender(bool resetAnimation);
    BlockType GetTopArmBlockType() const;
    std::vector<BlockType> ChangeWearableOrWeapon(BlockType blockType, bool playAudio);
    std::vector<BlockType> ChangeWearable(BlockType blockType, bool playAudio);
    std::vector<BlockType> ChangeWeapon(BlockType blockType);
    void ChangeWearableOrWeaponToDefault(BlockType originalBlockType);
    void UndressWearableOrWeapon(BlockType originalBlockType, bool playAudio);
    void ChangeWearableToDefault(BlockType originalBlockType, bool playAudio);
    void ChangeWearableOrWeaponRemote(BlockType blockType, int durability);
    void ChangeWearableOrWeaponToDefaultRemote(BlockType originalBlockType);
    void UndressWearableOrWeaponRemote(BlockType originalBlockType);
    void ChangeWearableRemote(AnimationHotSpots hotSpot, BlockType blockType);
    void ChangeWeaponRemote(AnimationHotSpots hotSpot, BlockType blockType, int durability);
    void StripItemOnInventoryRemove(InventoryKey key);
    void WearFlyingMountIfNeeded();
    void UndressFlyingMountIfNeeded();

    // --- Colours
    using Tint = HueSaturationBrightnessTint;
    void SetPlayerSkinHueSatBright(const Tint& tint);
    void SetPlayerEyebrowsHueSatBright(const Tint& tint);
    void SetPlayerEyeballsHueSatBright(const Tint& tint);
    void SetPlayerAllHueSatBright(const Tint& tint);
    void SetPlayerAllHueSatBrightToNormal();
    void SetPlayerSkinAndOtherHueSatBrightToNormal();

    // --- Order of drawing
    BlockSortingLayerType GetCurrentPlayerSortingLayerType() const { return currentPlayerSortingLayerType; }
    void SetPlayerSortingOrderName(BlockSortingLayerType layer);
    void SetPlayerRenderOrder(int level);

    // --- Particles, sounds and light that hang on it
    void ActivateBackParticleSystem(bool skipIsEmmittingCheck);
    void DeactivateBackParticleSystem();
    void ActivateNeckParticleSystem();
    void DeactivateNeckParticleSystem();
    void ActivateEyeParticleSystem();
    void DeactivateEyeParticleSystem();
    void ActivatePoisonedParticleSystem();
    void DeactivatePoisonedParticleSystem();
    void SetWorldLighting(LightingType type, float scale, Color color);
    void UpdateWorldLightingByPlayerWearableOrLightCrystal(float scale);
    void ActivateWorldLightingPlayerLight();
    void DeactivateWorldLightingPlayerLight();

    void PlayDust(Vector2 position, BlockType ground);  // unless the last cloud has just appeared
    void StopDust();
    void PlaySplashEffect(BlockType liquid, Vector2 position);
    void StopSplashEffect();
    void CausePulseAnimationPlayerHead();
    void BurstIntoCloud(BlockType look);  // at its death; None for the usual one

    // --- Bubbles and notices above it
    void ShowSpeechBubble(const std::string& text, SpeechBubbleVisualLookType look);
    void ClearSpeechBubble();
    void ActivatePlayerOverheadNotification();
    void DeactivatePlayerOverheadNotification();
    bool IsActivatePlayerOverheadNotificationActive() const;

    // --- Fishing
    bool IsFishing() const { return fishingState != FishingState::NoFishing; }

    void PlaySound(SoundType type, BlockType blockType = BlockType::None) const;  // quieter at a distance
    float DistanceFromLocalPlayer() const;
    void SayAbove(const std::string& text) const;                           // a line that rises and fades
    void PlayEffect(AvatarEffect effect, std::optional<Color> color = {});  // `color` replaces the effect's own

private:
    friend class SimpleRemoteInterpolation;
    BlockType Worn(AnimationHotSpots slot) const;
    const HotSpots& WornItems() const;
    void TellAndPlaySound(SoundType type, BlockType blockType) const;  // other players hear it, too

    // --- Particles (Effects.cpp)
    ParticleSystem& EffectOf(AvatarEffect effect);
    ParticleSystem* FindEffect(AvatarEffect effect) const;                                   // null if unused so far
    void PlayEffectAt(AvatarEffect effect, Vector2 place, std::optional<Color> color = {});  // `place` in the scene
    void StopEffect(AvatarEffect effect);
    void StopAllEffects();

    // --- The avatar's life (Player.cpp)
    void UseSessionRecord();
    void BeginAnew();
    void ComeToLife();
    void Rest();  // stops it, releases all buttons, and marks the next position as a warp
    void RestoreHealthAndBreath();
    void ComeBack(float healthBarValue);  // another player's avatar
    void UpdateMountSound();

    // --- Buttons.cpp
    void ReadKeys();
    void LetGoOfForgottenButtons();
    void OnFishingButtonDown(UIActionButtonName button);
    UIActionButtonName Swapped(UIActionButtonName button) const;
    bool DoesTutorialAllow(UIActionButtonName button) const;
    bool DoesTutorialAllowHit() const;  // ahead
    bool DoesTutorialAllowHit(Vector2i mapPoint) const;

    // --- Touches.cpp
    void UpdateActions();
    void EndFrame();
    bool IsTrading() const;
    void HandleTouches();
    void ActWithSelectedTool(Vector2 screenPosition);
    void RecallWithTool(BlockType item, Vector2i mapPoint);
    bool CanPlaceHere(BlockType item) const;
    void ThrowPlacedBlock(InventoryKey key, Vector2i mapPoint);
    float ThrowTime(Vector2i mapPoint) const;  // until a thrown block arrives
    float HitTime(Vector2i mapPoint) const;    // until a hit lands, or a bullet arrives
    int Reach() const;
    bool StartHitCooldown();  // false if the last one is still running
    bool HitLayers(BlockHit& hit);
    void HitWithUseButton();
    void TapWithFist(Vector2 point, Vector2i mapPoint);
    void AimAt(Vector2i mapPoint, bool isNear);

    // --- Striking.cpp
    void ShowStrike(Vector2i mapPoint, float armAngle);
    AnimationNames FaceFor(AnimationNames animation) const;  // the expression that goes with it
    bool ShowFaceNow(AnimationNames face);                   // false if it is already shown, or the face can't change

    // --- Stages of a fixed step (movement/)
    enum class Ground { Plain, Spring, Trampoline, Hot, Pinball, Elastic };
    Ground GetGround() const;
    bool DoesGroundThrow() const;
    void SetDamping();
    void SetGravityAndRunSpeed();
    void SetWantedDirection();
    void StandStill();
    void ShowRun();
    void SetHorizontalVelocity();
    void Fall();
    void ShowFall();
    void Move();

    void OfferJumpHeight();
    void Land();
    void Jump();
    bool ShouldStartJump() const;
    void StartJump();
    void HoldJump();
    void ReleaseJump();
    void ShowJump();
    void PlayJumpSound(BlockType ground);
    void ThrustRocket();
    void RunOutOfFuel();
    void RegenerateRocketFuel();
    void ThrustMount();
    void KeepFlyingOrNot();
    void CheckStuns();
    void StunUntilGrounded();

    void BounceOffGround();
    void BounceOffCeilingAndWalls();
    bool BounceOffInAir(BlockType block, Vector2i mapPoint, Direction side, Vector2 offHotBlock, float factor);
    void AskForHit(BlockType block, Vector2i mapPoint);
    void ApplyBounces();

    void SetWaterAndGravity();
    float SwimmingSpeed() const;
    void ShowDepth();
    void LeaveWater();
    void Breathe();
    void RecoverBreath();
    void TakeHitFromWater();
    void SetSwimmingJumpHeight();
    void CapSwimmingSpeed();
    void PlaySwimmingSound();

    void CheckHurtingBlocks();
    void CheckRequestedHit();
    void CheckTraps();
    void ApplyOutsideForces();
    void Lift();
    void Deflect();

    // --- What it touches (actions/)
    void OnContact(const Contact& contact);
    void CheckBlockInteractionLocalPlayer();
    bool ReservePlace();
    void AnnounceReservedPlace();
    void ShowRaceTime() const;
    void CheckPortals();
    void CheckStartAndFinish();
    void CheckCheckPoints();
    void CheckOpenAfterTouchDelay();
    void CollectAwardGate(Vector2i gate, BlockType block);
    void CheckShouldDeactivatePressurePad();
    void CheckShouldDeactivateProximitySensor();
    void CheckJetRaceFinishLine(Vector2i mapPoint);
    void CheckJetRaceAwardGate(Vector2i mapPoint);
    void StepInto(Vector2i mapPoint);  // to the tile's lower edge
    void MoveToMiddle(float aside);    // of the tile that it is in
    void GoInsideThisWorld(Vector2i from, Vector2i target);
    void GoToAnotherWorld(Vector2i from, const std::string& world, const std::string& entryPoint,
                          const std::shared_ptr<WorldItemBase>& customEndPoint);
    void ReturnFromOtherServer();
    void ArriveFromPortal(Vector2i target);
    void RememberWorldOfTheWeek();
    void StartPortalAnimation(PortalAnimationType type);
    void UpdatePortalAnimation();
    void ShowPortalProgress();
    void EndPortalLooks();
    void SetPortalScale(float scale, float degrees);

    // --- Harm (health/)
    bool TakeDamage(int hitForce);
    void StunByHit(BlockType block);
    void BePushedBy(const std::string& strikerUserID, BlockType weapon);
    void TakeHitHelper();
    void UpdateDying();
    Routine ResurrectIfAllowed();
    void ShowEndOfTower();
    void CheckDeathByCollider();
    void BeginSpecialDying(BlockType cause);
    void ShowSpecialDying(float alpha);
    void EndSpecialDying();
    void BuildBars();
    void SetHealthBarWidth(float width);  // times the usual one
    void SetOxygenBarScale();
    bool RegainsHealthHere() const;
    Routine RefillHealthBar();
    void HideHealthBarLater();
    void ShowWrenchesAgain();
    void HideAllWrenches() const;
    void PlayDyingSound();
    void SetBodyLayer(int layer);
    void MakePools();

    // --- Looks (client/looks/)
    void BuildBody();
    void DressAnew();  // body, clothes and colours as the record says

    struct PartTargets {  // for one animation of the whole body
        AnimationNames torso{}, topArm{}, others{}, legs{}, back{};
        bool restart = false;  // even parts that already play it
    };
    PartTargets TargetsFor(AnimationNames asked) const;
    void PlayParts(const PartTargets& targets, AnimationNames asked, Vector2 target, float angle);
    bool StaysAsItIs(AnimationNames shown, bool hasInput);
    void GetUp(AnimationNames shown);
    void Landed(AnimationNames animation, AnimationNames shown);
    void ThrowOrShowItem(bool isThrown);
    void LeaveReservedPlace(AnimationNames animation, AnimationNames shown);
    void FreeReservedPlace(Vector2i mapPoint);
    void ShowFrostInEyes(AnimationNames shown);
    void ShowFaceOf(AnimationNames animation);
    bool CanFaceChange() const;
    AnimationNames FaceUnderMask(AnimationNames wanted) const;
    bool IsExpressionAllowed(AnimationNames animation) const;

    void ShowEyeLids();
    void ShowSparkles(AnimationHotSpots hotSpot, BlockType blockType);
    void LiftLabels(BlockType shoes);
    void WearDefaultInSlotsOf(BlockType originalBlockType);
    std::vector<BlockType> MakeRoomAndWear(BlockType blockType, void (Player::*takeOff)(BlockType));
    void RefreshBody(BlockType changed, bool isPutOn);
    void RefreshLighting();
    void CheckBelt(BlockType blockType);
    template <class Act>
    void ForEachWearableAnimation(Act act) const;
    void KeepDurability(BlockType weapon, int durability);

    void SetColors(const AvatarColors& colors);
    void SetColor(Tint AvatarColors::*group, const Tint& tint);
    void Repaint();

    void ShowDeath(bool explodes);
    bool IsAnimationOver() const;
    void ShowLabels(bool show);                              // the names of avatar and familiar
    void ShowExplosion(BlockType block, Vector2i mapPoint);  // of a mine
    void ShowArrivalByWarp();
    bool IsDyingAnimationOver() const;
    void GetOutOfPose(AnimationNames into);  // when it sits, lies or hides
    bool IsStriking() const;                 // the arm is in the middle of a hit or shot
    void ShowStrikingFace();
    void HoldBreath();
    void ReleaseBreath();
    void MountFlyingResetPlayerHeadAfterHit();
    void ShowBackEffect(BlockType worn);
    void HideSpeechBubble();
    void MoveMouth(float seconds);  // as if speaking
    void ForgetName();
};
