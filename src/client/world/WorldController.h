// The world scene's controller: it owns the client's copy of the world and the local avatar, shows what the model says,
// and applies the selected tool. The model changes first, then the pictures; routines that have waited read the model
// again.
//
// Implemented by topic, in the order of this header: Entry, Build, EveryFrame, Tiles, BlockAnimations, Doors, Hits,
// Placing, HitEffects, Collectables, Tools, and the sources named below.
#pragma once
#include <array>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/Time.h"
#include "base/Vectors.h"
#include "engine/scene/Component.h"
#include "model/player/InventoryKey.h"
#include "model/player/SelectedTool.h"
#include "model/world/WorldEnums.h"

struct CollectableData;
class HitEffectAnimation;
class InventoryItemBase;
class Player;
class PlayerData;
class Debris;
class LooseItems;
class SeedData;
class SeededTreeView;
class World;
enum class BlockMaterialClass : std::int32_t;
enum class SoundType : std::int32_t;
enum class UIActionButtonName : std::int32_t;
enum class WorldJoinResult : std::uint8_t;

// The selected tool and item.
struct WorldToolState {
    SelectedTool selectedTool = SelectedTool::Fist;
    BlockType currentSelectedBlockType = BlockType::Sand;
    InventoryItemType currentInventoryItemType = InventoryItemType::Block;
    std::optional<Vector2i> seededTile;  // where the latest touch has planted something
};

// When the player was last active, and the clock that keeps all traps in step.
struct WorldActivityState {
    bool shouldCheckPlayerActivity = false;
    DateTime lastPlayerActivityDateTime;  // by the device's clock
    std::uint64_t worldFixedStepCounterForTraps = 0;
};

struct WorldTileState {
    std::unordered_map<Vector2i, Ref<SeededTreeView>> trees;
    std::unordered_map<Vector2i, float> openAfterTouchDelays;  // seconds until a touched platform opens
    std::unordered_map<Vector2i, RoutineHandle> doorChecks;    // one for each door that requires VIP time or a level
    std::unordered_map<Vector2i, RoutineHandle> fakeAnimationOnRoutines;  // items that only seem to be on or off
};

// A hit on its way to a tile.
struct BlockHit {
    Vector2i mapPoint;
    BlockType toolBlockType = BlockType::None;  // None for the bare hand
    float timeToWait = 0;                       // until it lands
    bool isTouchingBlock = false;
    bool doNotDestroy = false;  // only uses the block
};

class WorldController : public Component, public WorldToolState, public WorldActivityState, public WorldTileState {
public:
    std::unique_ptr<World> world;
    Ref<Player> player;  // the local avatar

    WorldController();
    ~WorldController() override;
    void Start() override;
    void Update() override;
    void FixedStep() override;
    void OnDestroy() override;

    // --- Entry: Entry.cpp, Build.cpp
    void ReInit();                  // called when the model has the world: shows it within the next frames
    void LocalPlayerReadyToPlay();  // called when the server has sent everything
    void SetPlayer();
    void SetPlayerPosition();  // at the entrance, or the portal that the player came through
    static Vector2 ConvertMapPointToWorldPoint(Vector2i mapPoint);        // a tile's centre
    static Vector2 ConvertPlayerMapPointToWorldPoint(Vector2i mapPoint);  // where an avatar's feet are
    static Vector2i ConvertWorldPointToMapPoint(Vector2 point);
    void PlayAmbient(const std::vector<int>& ambientIndex);
    void PlayMusic(int musicIndex);  // 0 for none
    void UpdateRightsIcons();        // next to the names of players who may build here
    void FollowMountRule();          // everybody gets the mount that the world lends, or loses it
    void ActivateEntrancePortalAnimation(Vector2i mapPoint);

    // --- Idle players, traps' time: EveryFrame.cpp
    void KickPlayerByInactivity();
    std::uint64_t GetWorldFixedStepCounterForTraps() const { return worldFixedStepCounterForTraps; }
    int GetTrapFrequencyFixedStepCount(Vector2i mapPoint) const;
    int GetTrapSyncFixedStepCountFromZeroToThis(Vector2i mapPoint) const;

    // --- Tiles: Tiles.cpp, BlockTiles.cpp, WiringTiles.cpp, Displays.cpp, Shadows.cpp, Trees.cpp
    // Shows what the model has there now.
    void ChangeBlock(Vector2i mapPoint, LayerType layer = LayerType::Block);
    // The same for a block that somebody has placed: after `timeToWait`, and with its sound.
    void ChangePlacedBlock(Vector2i mapPoint, LayerType layer, bool isLocalPlayer, float timeToWait = 0);
    void ShowShadows(Vector2i mapPoint);  // those that the block casts
    void DoDisplayBlock(Vector2i mapPoint);
    bool ChangeBackground(LayerBackgroundType type);
    void SetBackground(LayerBackgroundType type);
    void RemoveEntrancePortal(Vector2i mapPoint);
    void UpdateRatingsAverageBlocks();

    void SetupOrResetupVisualTree(Vector2i mapPoint, const SeedData& seed, bool showTreeLeafsAnimation,
                                  bool wasFertilized = false);
    void RemoveTreeVisualization(Vector2i mapPoint);
    SeededTreeView* GetTreeVisualization(Vector2i mapPoint) const;

    // --- Animations of placed items: BlockAnimations.cpp, ItemAnimations.cpp
    void ActivateSpriteAnimation(Vector2i mapPoint);
    void DeactivateSpriteAnimation(Vector2i mapPoint);
    void ActivateSpriteAnimationWithUserInput(Vector2i mapPoint);
    void DeactivateSpriteAnimationWithUserInput(Vector2i mapPoint);
    void DeactivateAnimalAnimationFullState(Vector2i mapPoint);
    void DoFakeAnimationOnAtMapPoint(Vector2i mapPoint, bool isOn, float seconds);
    void ClearFakeAnimationOnAtMapPoint(Vector2i mapPoint);
    void ClearFakeAnimationOnAtMapPoint(Vector2i mapPoint, bool trueState);
    void SetOuijaBoardText(Vector2i mapPoint, int textIndex);

    // --- Doors, barriers, platforms: Doors.cpp
    bool DoesPlayerHaveRightToGoDoor(Vector2i mapPoint, const PlayerData* playerData) const;  // as others see it
    void CheckDoorCollider(Vector2i mapPoint);
    bool IsDoorColliderOn(Vector2i mapPoint) const;
    void CheckDoorsWhenSomethingIsChanged();
    void CheckDoorsByLock(Vector2i mapPoint);
    void CheckDoorsByLockSmallDestroy(const std::vector<Vector2i>& mapPoints);
    void CheckDoorAnimationActivate(Vector2i mapPoint, bool isLocalPlayer, const PlayerData* playerData);
    void CheckDoorAnimationDeactivate(Vector2i mapPoint, bool isLocalPlayer, const PlayerData* playerData);
    void CheckDoorAnimationDeactivateByWiring(Vector2i mapPoint);
    void CheckOpenAfterTouchDelayAnimationActivate(Vector2i mapPoint, float deltaTime);
    void CheckOpenAfterTouchDelayAnimationDeactivate(Vector2i mapPoint);
    void ResetOpenAfterTouchDelayTime(Vector2i mapPoint);
    void ActivateCollider2D(Vector2i mapPoint);
    void DeactivateCollider2D(Vector2i mapPoint);
    void CheckBattleBarrierCollider(Vector2i mapPoint, bool playAudio);
    void CheckDisappearingBlockCollider(Vector2i mapPoint, bool playAudio);

    // --- Hits: Hits.cpp, Destroying.cpp. Returns true if the target took the hit.
    bool MineBlockWithTool(const BlockHit& hit, LayerType layer = LayerType::Block);
    void RemoteMineBlock(Vector2i mapPoint, BlockType topArmBlockType, PlayerData* hitter,
                         LayerType layer = LayerType::Block, bool doNotDestroy = false);
    bool IsWiringBlockActive(Vector2i mapPoint) const;  // the player sees the wires there
    // Called when the server says that a block is gone.
    void DestroyBlock(Vector2i mapPoint, BlockType type, BlockType topArmBlockType, bool isLocalPlayer);

    // --- Placing: Placing.cpp. Returns true if the request was sent; the block appears with the server's answer.
    bool SetBlockWithTool(BlockType type, Vector2i mapPoint, float timeToWait, LayerType layer = LayerType::Block);
    void SetSeedWithTool(BlockType type, Vector2i mapPoint, float timeToWait);
    void RemoteSetBlock(BlockType type, Vector2i mapPoint, LayerType layer = LayerType::Block);
    bool CanSetCheckByLocks(Vector2i mapPoint, BlockType type, bool checkLimit) const;
    // Whether the tile and its surroundings allow the block; reach, rights and limits are separate.
    bool DoesTileTake(BlockType type, Vector2i mapPoint, LayerType layer) const;

    // --- Looks and sounds of hits: HitEffects.cpp
    // Quieter at a distance; what the local player does is heard at full volume.
    void PlayAt(Vector2i mapPoint, SoundType sound, BlockType key, bool isLocalPlayer = false) const;
    void PlayAt(Vector2i mapPoint, SoundType sound, BlockMaterialClass key, bool isLocalPlayer = false) const;
    float DistanceFromPlayer(Vector2i mapPoint) const;
    void DoBlockAppearEffect(Vector2i mapPoint, BlockType type);
    void DoBlockDestroyEffect(Vector2i mapPoint, BlockType destroyed);
    void DoNoobLockUpgradeEffect(Vector2i mapPoint);
    void MakeDamage(Vector2i mapPoint, LayerType layer);
    void MakeReviveDamage(Vector2i mapPoint, LayerType layer);
    void ShakeWithoutDamage(Vector2i mapPoint, LayerType layer);
    void DoGemBurstParticleSystemForAIEnemy(Vector2 position);
    void ShowRemoteTimedSignMessage(Vector2i mapPoint, float seconds, const std::string& message);

    // --- Loose items: Collectables.cpp
    void DoCollectableBlock(const CollectableData& collectable);
    void DoCollectableBlocks(const std::vector<CollectableData>& collectables);
    void RemoveCollectable(int id, bool isCalledByLocalPlayer);

    // --- What the player holds: Tools.cpp
    void SelectTool(SelectedTool selection);
    void SelectActiveBlock(InventoryKey key);
    void OnButtonDown(UIActionButtonName button);
    void OnButtonUp(UIActionButtonName button);
    void DropStuffFromInventory(Vector2i mapPoint, InventoryKey key, std::int16_t amount,
                                const std::shared_ptr<InventoryItemBase>& inventoryData);

    // --- Who sees the wiring layer: WiringTiles.cpp
    void ActivateWiringLayer();
    void DeactivateWiringLayer();

    // --- Warps: Warps.cpp
    // Checks whether it is allowed, remembers the current world, and joins the other one; `method` is for analytics.
    void WarpToWorld(const std::string& name, const std::string& method);
    void WarpToWorldFailed(WorldJoinResult result);

    // --- Blocks that come back into the inventory: Recalls.cpp
    bool SetRecallWithTool(BlockType recallItem, BlockType recallBlockType, Vector2i mapPoint, LayerType layer);
    void MakeRecallAnimation(BlockType recallBlockType, Vector2i mapPoint, Player& target);

    // --- Weather and light: Weather.cpp
    void ChangeWeather(WeatherType type);
    void ChangeLighting(LightingType type);

private:
    // Entry
    Routine WaitForConnection();
    Routine WaitForPlayer();
    void MakeEffects();
    void RestoreZoom();
    void MarkStartTile();
    void AddNameTag(bool isLate);
    void ShowTimeLimit(PlayerData& record);

    // Build
    Routine ReInitWorld();
    void EnterWorldType();
    void ClearTiles();
    void BuildColumn(int x);
    void ShowTrophies();
    void StartSound();
    void InstantiatePerformanceTestBots();
    void PlaceCamera();
    void PlaceDrawers();
    void AskWhoIsThere();
    void FurnishWorld();

    // Every frame
    void CheckIdlePlayer();

    // Tiles: each shows what the model holds there
    Routine WaitToChangeBlock(Vector2i mapPoint, LayerType layer, bool isLocalPlayer, float timeToWait);
    void ShowBlock(Vector2i mapPoint);        // with everything that belongs to it
    void ShowBlockSprite(Vector2i mapPoint);  // only its picture
    void ShowBackground(Vector2i mapPoint);
    void ShowWater(Vector2i mapPoint);
    void ShowWiring(Vector2i mapPoint);
    void ShowShadowsAround(Vector2i mapPoint);  // all shadows that fall on the tile
    void ShowRatingsAverage(Vector2i mapPoint);
    void ShowEntrancePortalBackground(Vector2i mapPoint);
    void SetTileCollider(Vector2i mapPoint);
    void ShakeTree(Vector2i mapPoint, float seconds);

    void BeginTileAnimation(Vector2i mapPoint);
    void FollowTileAnimations();

    // Doors
    bool DoesPlayerHaveRightToGoDoorForCollider(Vector2i mapPoint) const;
    Routine WatchDoor(Vector2i mapPoint);
    void SetBarrier(Vector2i mapPoint, bool isOpen, bool playsOpening, bool playsClosing);
    void ShutDoor(Vector2i mapPoint, bool isLocalPlayer);
    void CloseDoor(Vector2i mapPoint);

    // Hits
    struct HitInProgress : BlockHit {
        LayerType layer;
        BlockType blockType;        // when it was aimed
        BlockType topArmBlockType;  // the weapon
        Ref<PlayerData> hitter;
        bool isLocalPlayer;
    };
    enum class HitSound { Material, Indestructible, BrokenWeapon };
    void DoGenericBlockHit(const HitInProgress& hit);
    bool LandHit(const HitInProgress& hit);  // true if the block broke
    void NameOwner(Vector2i mapPoint, BlockType blockType, const PlayerData& record);
    void HitBlockEffect(const HitInProgress& hit, HitSound sound, bool hasDebris);
    void ShowHitAt(const HitInProgress& hit, bool broke);  // the flash of the weapon
    void DoEntrancePortalEffect(Vector2i mapPoint);
    void DestroyBlockEffect(Vector2i mapPoint, BlockType type, BlockType debrisOf, BlockType topArmBlockType,
                            bool isLocalPlayer);

    // Placing
    bool IsInBuildingReach(Vector2i mapPoint) const;
    bool HasRoomFor(BlockType type, Vector2i mapPoint) const;  // otherwise tells why
    bool DoesSeedTake(BlockType type, Vector2i mapPoint) const;

    // Effects that are used in turn: if all are busy, the oldest one is restarted.
    template <class Effect, std::size_t count>
    struct Pool {
        std::array<Ref<Effect>, count> effects;
        std::size_t next = 0;
        Effect& Take() { return *effects[next++ % count]; }
    };

    RoutineHandle building;
    bool isPerformanceTestBotsInstantiated = false;
    Ref<LooseItems> looseItems;
    Ref<Debris> debris;
    Pool<HitEffectAnimation, 20> hitEffectAnimations;
    Pool<HitEffectAnimation, 8> destroyEffectAnimations;
    Ref<Node> weatherParticle;
};
