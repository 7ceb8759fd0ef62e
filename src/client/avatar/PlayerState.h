// The state of an avatar, by topic. Player inherits all of it, so it is used as `player->velocity`. Lengths are scene
// units (a tile is 0.32), speeds are per second, times are seconds unless a line says otherwise.
#pragma once
#include <array>
#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "base/Time.h"
#include "base/Vectors.h"
#include "client/avatar/Effects.h"
#include "client/looks/AvatarFace.h"
#include "engine/scene/Node.h"
#include "model/config/AvatarStates.h"
#include "model/config/AvatarTypes.h"
#include "model/config/ItemTypes.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

class AnimatorBrindle;
class AudioSource;
class CharacterController2D;
class FishingLine;
class HitEffectAnimation;
class ParticleSystem;
class PlayerData;
class SpeechBubble;
class SpriteRenderer;
class ThrowBlock;
enum class SelectedTool : std::int32_t;

// A tile outside every world, so that the next comparison with a real one finds a change.
inline constexpr Vector2i noMapPoint{666, 666};

struct PlayerIdentityState {
    bool isLocalPlayer = false;
    bool isAwakeDone = false, isStartDone = false;  // Awake has run; MyStart has built the avatar
    // The local avatar uses the session's record; those of other players own theirs.
    Ref<PlayerData> myPlayerData;
    std::shared_ptr<PlayerData> ownPlayerData;

    Ref<Node> wrapper;                // everything that shows the body
    Ref<Node> wrapperDirectionScale;  // its x scale is the facing: positive to the right
    Ref<Node> uiWrapper;              // name, bars and bubbles
    Ref<CharacterController2D> playerCharacterController2D;
    Ref<AnimatorBrindle> playerLegsAnimator, playerTorsoAnimator, playerHeadAnimator, playerTopArmAnimator;
};

// Set by the screen's buttons and the keyboard. The fixed steps read them, and each press and release counts for
// exactly one complete step.
struct PlayerButtonState {
    bool leftButton = false, leftButtonDown = false, leftButtonUp = false;
    bool rightButton = false, rightButtonDown = false, rightButtonUp = false;
    bool jumpButton = false, jumpButtonDown = false, jumpButtonUp = false;
    bool useButton = false;
    int useKeyReach = 0;  // how many tiles ahead; 0 if no item was selected when the key was pressed
    bool fishingLeftButton = false, fishingRightButton = false;
    bool shouldActivateJumpButtonFlags = false;  // jump was pressed during a stun: it counts when that ends
    float bananaFarmTimeCounter = 0;             // for how long the use button has been held
};

struct PlayerTouchState {
    // Whether touches reach the world. Those that began on the interface don't, until all fingers are up again.
    bool shouldCheckDoAction = true, shouldCheckDoActionMultiple = false;
    bool shouldCheckDoActionMultipleTouchesFlag = false;
    float doMultitouchActionTimeCounter = 0;
    bool wrenchTouchIsDone = false, wiringTouchIsDone = false;  // these tools act once per touch
    float cooldownToUseFistMultiplier = 1;
};

struct PlayerFacingState {
    PlayerDirection lastPlayerDirection = PlayerDirection::Right;
    Vector2 directionWrapperLocalPosition;  // some shoes lift the body
    Ref<Node> rotatingTopArm;
    float rotatingTopArmAngle = 0;
    bool isForceTopArmRotateDone = false;
    Ref<Node> topArmItem;  // thrown blocks start here
};

// Set anew in every fixed step, from the surrounding blocks and the worn items.
struct PlayerMovementTuning {
    float gravity = 0, runSpeed = 0, groundDamping = 0, inAirDamping = 0, airResistance = 0, maxFallVelocity = 0;
    float jumpNormalHeight = 0, jumpMinHeight = 0;  // the height of a jump from here, and its least height while held
};

struct PlayerMovementState {
    Vector2 velocity;
    float normalizedHorizontalSpeed = 0, lastNormalizedHorizontalSpeed = 0;  // the wanted direction: -1, 0 or 1
    float lastFrameVelocityY = 0;
    float runSpeedPoisonedMultiplier = 1, animationSpeedPoisonedMultiplier = 1;
    bool isFirstStartFallDone = false;  // the short drop after an arrival isn't shown as a fall
    bool doMoveAnimationFlag = true;

    PlayerJumpMode jumpMode = PlayerJumpMode::Normal;
    bool isContinuesJumpingActivated = false;
    float jumpHeight = 0;  // what is left of the current jump while the button is held
    int jumpCounter = 0;
    bool isJumpLanding = true;
    bool isDoubleJumpFirstJumpDone = false, isTripleJumpFirstJumpDone = false, isTripleJumpSecondJumpDone = false;
    float cooldownCounterToForceQuitJumpWhenHeaded = 0;

    bool canUseRocket = false, isRocketActive = false, isRocketDeactivatedByEmptyFuel = false;
    float rocketFuel = 0, rocketFuelRegenerationCooldown = 0, rocketHeightIncreaseSpeed = 0;
    bool canUseMountFlying = false, isMountFlyingActive = false;
    float mountFlyingHeightIncreaseSpeed = 0;

    bool isStunnedBeforeGrounded = false, isStunnedBeforeTime = false;  // until landing; for a number of steps
    int resetStunnedBeforeGroundedFixedStepCounter = 0, resetStunnedBeforeTimeFixedStepCounter = 0;

    // The push of another player's hit grows to its maximum, then ends.
    bool didTakeVelocityChangeFromHit = false;
    PlayerDirection velocityChangeFromHitDirection = PlayerDirection::Right;
    float velocityChangeFromHit = 0, velocityChangeFromHitMax = 0, playerHitOtherPlayerVelocityChangeSpeed = 0;
    Vector2 lastStrikerPosition;
};

// Throws by blocks and enemies wait here until ApplyBounces turns them into a velocity.
struct PlayerBounceState {
    struct Throw {
        bool waits = false;
        Vector2 direction;
        float height = 0;
    };
    Throw bounceSphereFromBlock, bounceSphereFromAIEnemy;
    bool shouldPlayBounceAudio = false;       // with the next press or release of jump
    BlockType bouncedFrom = BlockType::None;  // whose sound it is: the avatar may be elsewhere by then
};

// The tiles around the avatar, as of the last fixed step. Those to its sides and the water above are only kept for the
// local avatar.
struct PlayerSurroundings {
    Vector2i currentPlayerMapPoint, currentPlayerAboveMapPoint, currentPlayerAboveWaterMapPoint;
    Vector2i currentPlayerRightMapPoint, currentPlayerBelowMapPoint, currentPlayerLeftMapPoint;
    BlockType currentPlayerPositionBlockType = BlockType::None, currentPlayerPositionBlockWaterType = BlockType::None;
    BlockType currentPlayerPositionAboveBlockType = BlockType::None;
    BlockType currentPlayerPositionAboveBlockWaterType = BlockType::None;
    BlockType currentPlayerPositionRightBlockType = BlockType::None;
    BlockType currentPlayerPositionBelowBlockType = BlockType::None;
    BlockType currentPlayerPositionLeftBlockType = BlockType::None;
    Vector2i lastPlayerWaterMapPoint, lastPlayerDoorMapPoint;
    BlockType lastPlayerPositionBlockWaterType = BlockType::None, lastPlayerPositionDoorBlockType = BlockType::None;
};

// What the server and the other clients were last told.
struct PlayerReportState {
    Vector2i currentServerPlayerMapPoint, previousServerPlayerMapPoint, previousLocalPlayerMapPoint;
    int lastAnimation = -1, lastDirection = -1;
    bool justWarped = false;  // the next position is a warp, not a movement
    BattleState battleStateInLastMapPoint = BattleState::Off;
};

struct PlayerTileInteractionState {
    float cooldownCounterToActivateBlockInteraction = 0;  // idle time beside a seat or hiding place
    bool doBlocksNeedInputAfterReserved = false;          // a reserved place must be released
    Vector2i reservedMapPointWhenBlocksNeedInput;
    bool isPressurePadActive = false;
    Vector2i pressurePadMapPoint, lastCheckedPressurePadMapPoint;
    std::vector<std::int32_t> nearEnoughProximitySensors;  // item ids of those that fired
    Vector2i lastCheckedProximitySensorMapPointActivate, lastCheckedProximitySensorMapPointDeactivate;
    bool hasStartedRaceLocally = false;
    DateTime raceStartTime = DateTime::MinValue();
};

enum class PortalAnimationType : std::int32_t {
    ParticlesIn,
    ParticlesOut,
    ScaleIn,
    ScaleOut,
    ScaleOutInToCurrentWorld,
    CheckPoint
};

struct PlayerPortalState {
    bool isWarping = false, isPortalAnimationActive = false;
    PortalAnimationType portalAnimationType = PortalAnimationType::ScaleIn;
    float portalAnimationProgress = 0;  // 0 to 1
    Vector2i portalAnimationTargetMapPointScaleOutInToCurrentWorld;
    std::int64_t nextAllowedGoInPortalAudioTicks = std::numeric_limits<std::int64_t>::min();
    Vector2i lastMapPointInVortexPortal{-666, -666};
};

struct PlayerLifeState {
    bool isDead = false, isWaitingDeath = false, waitingRespawn = false;  // isWaitingDeath: unconfirmed by the server
    bool isResetDoneAfterDyingAnimation = false, allowedToResurrect = false;
    float isDeadTimeCounter = 0;
    std::int64_t nextAllowedDieCloudAudioTicks = std::numeric_limits<std::int64_t>::min();
    Vector2i respawnMapPoint;
    RoutineHandle resurrectRoutine;
    float deathByColliderInColliderTimeCounter = 0;  // inside a solid block
    bool shouldDoSpecialDying = false;
    SpecialDyingType specialDyingType = SpecialDyingType::Electrocuted;
    SpecialDyingAnimationNames specialDyingAnimation = SpecialDyingAnimationNames::Stand;
    float specialDyingTimer = 0;
    int specialDyingFrameIndex = 0;
    Ref<SpriteRenderer> specialDyingSpriteRenderer;  // replaces the body; made when it is first needed

    BlockType hitFromBlockBlockType = BlockType::None;  // hurts at the end of this step
    Vector2i hitFromBlockMapPoint;
    bool isTakeHitNotStunned = false;  // flashes after another player's hit
    float cooldownCounterToChangeColorTakeHitNotStunned = 0;
    int takeHitNotStunnedChangeColorCounter = 0;
    bool takeHitHelperSetPlayerAllHueSatBrightToNormalFlag = true;
    std::vector<Ref<HitEffectAnimation>> hitEffectAnimations;
    int hitEffectAnimationsIndex = -1;
};

struct PlayerBreathState {
    bool isSwimming = false, isInFog = false;
    float oxygen = 0, oxygenTakeHitFromWaterCooldown = 0;
    float takeHitFromInstaDamageWaterCooldown = 0, takeHitFromInstaDamageBlockCooldown = 0;
    bool isSubAquaticPerkActive = false;
    Ref<AudioSource> swimAudioSource;
};

struct PlayerBar {  // of health or breath, above the head
    Ref<Node> parent, fill, background;
    float share = 1, fullWidth = 1;  // the filled part; some perks change the width
    RoutineHandle hideRoutine, showFullRoutine;
};
struct PlayerBarState {
    PlayerBar healthBar, oxygenBar;
};

struct PlayerEffectState {
    float playerPoisonedCooldown = 0;
    bool isInvertedControls = false, isSkinColorByWeapon = false;
    DateTime invertedControlsEndTime = DateTime::MinValue(), skinColorByWeaponEndTime = DateTime::MinValue();
    bool shouldDoLevelUpEffects = false;  // as soon as the world can be seen
    int shouldDoLevelUpEffectsNewLevel = 0;
    float shouldDoLevelUpEffectsDelayCounter = 0;
    std::array<Ref<ParticleSystem>, std::size_t(AvatarEffect::Count)> effects;  // those used so far
    std::optional<AvatarEffect> backEffect;                                     // of wings, jet packs and capes
};

struct PlayerToolState {
    Ref<Node> wrench;  // over another player on whom the local one could use it

    std::vector<Ref<ThrowBlock>> throwBlocks;
    int throwBlocksIndex = -1;
    Vector2 throwBlockTargetPosition;
    BlockType throwBlockBlockType = BlockType::None;
    SelectedTool throwBlockSelectedTool{};
};

struct PlayerFishingState {
    FishingState fishingState = FishingState::NoFishing;
    Ref<FishingLine> fishingLine;
};

struct PlayerLooks;  // what only the looks themselves use: tints, eyes, particles, dust (client/looks/PlayerLooks.h)

struct PlayerAppearanceState {
    std::shared_ptr<PlayerLooks> looks;
    bool didTorsoChangeAnimation = false;  // with the last animation of the whole body
    bool skipFirstFallPlayerDust = false;
    AvatarFace wantedFace;

    BlockSortingLayerType currentPlayerSortingLayerType = BlockSortingLayerType::Player;
    int playerRenderOrderLevel = 0;  // avatars that overlap are drawn on different levels

    Ref<SpeechBubble> activeSpeechBubble;
    RoutineHandle speechBubbleTimer;
    Ref<Node> playerOverheadNotification;
    RoutineHandle overheadNotificationTimer;
};
