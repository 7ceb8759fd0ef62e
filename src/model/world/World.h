// The world that a player is in: four layers of tiles, the records of placed items, and the properties of the whole
// world. The server decides; a client follows its messages. Each topic below has its own source next to this header.
#pragma once
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/Signal.h"
#include "model/items/WorldItemBase.h"
#include "model/world/BlockSet.h"
#include "model/world/CollectableData.h"
#include "model/world/SeedData.h"
#include "model/world/TileGrid.h"
#include "model/world/WiringItem.h"
#include "model/world/WorldEnums.h"
#include "model/world/WorldRecords.h"

class PlayerData;
class WorldPresenter;
struct ILockSmall;
struct ILockWorld;
struct IPortal;
struct IRule;
struct IRuleMount;
struct IRulePotion;
struct IRuleWeapon;
struct LockData;
enum class PlayerTool : std::uint8_t;

// What a layer stores for a tile besides its block.
struct TileState {
    std::int32_t hitsRequired = 0;  // until the block breaks
    std::int32_t hitBuffer = 0;     // hits that it absorbs before that
    DateTime lastHitTime;
    std::int32_t waitingBlockIndex = -1;  // the placeholder shown until the server answers
    bool isWaitingForBlock = false;
    bool isWaitingBlockTree = false;
};

struct WorldIdentity {
    std::string worldID = "-";
    std::string worldName;  // upper case
    WorldType worldType = WorldType::Default;
    WorldLayoutType worldLayoutType = WorldLayoutType::Basic;
    WorldTag currentWorldTag = WorldTag::None;
    std::int32_t clanID = 0;  // of the clan that owns it

    std::int32_t worldSizeX = 100, worldSizeY = 70;
    std::int32_t bedrockRows = 3;
    Vector2i playerStartPosition;  // the entrance
    Vector2i playerSpawnPoint;     // the entrance, or the last checkpoint
};

struct WorldAppearance {
    LayerBackgroundType worldBackground = LayerBackgroundType::ForestBackground;
    WeatherType worldWeatherType = WeatherType::None;
    LightingType worldLightingType = LightingType::None;
    GravityMode gravityMode = GravityMode::Normal;
    std::int32_t musicIndex = 0;  // 0 for none
    std::vector<std::int32_t> ambientIndex;
};

struct WorldLists {
    std::vector<CollectableData> collectables;  // in the order in which they were added
    std::vector<WorldRandomEventData> worldRandomEventData;
    std::vector<RatingPair> worldRatings;
    std::vector<ScorePair> worldRaceScores;
    DateTime ratingBoardPlacementTime;
    std::int32_t amountOfRatingBoardsInWorld = 0;
    std::int32_t amountOfQuestStarterItemSummersInWorld = 0;
    std::int32_t playerMaxDeathsCount = 0;
    bool isBlockBackgroundAndCollectableInsideBedrockCheckDone = false;
    bool isBlockWaterCleanupDone = false;
    AIEnemyActionState aiEnemyState = AIEnemyActionState::None;
    AIPetActionState aiPetState = AIPetActionState::None;
    WorldRandomEventType currentActiveEvent = WorldRandomEventType::None;
};

// The records of the locks and rule bots in force, found among the placed items.
struct WorldRules {
    std::shared_ptr<ILockWorld> lockWorldDataHelper;
    std::vector<std::shared_ptr<ILockSmall>> lockSmallDataHelper;
    std::shared_ptr<IRule> ruleDataHelper;
    std::shared_ptr<IRuleWeapon> ruleWeaponDataHelper;
    std::shared_ptr<IRulePotion> rulePotionDataHelper;
    std::shared_ptr<IRuleMount> ruleMountDataHelper;
    std::int32_t ruleWeaponAllowedRange = 2;
};

// A message has replaced the record of a placed item.
struct ItemChange {
    Vector2i mapPoint;
    WorldItem before, now;  // before: null if the tile had none
};

class World : public Object, public WorldIdentity, public WorldAppearance, public WorldLists, public WorldRules {
public:
    World();  // one that isn't shown
    explicit World(WorldPresenter& presenter);
    ~World() override;

    // --- Making: Initialisation.cpp ---
    void InitWorld(std::string_view worldId, WorldLayoutType layout, std::string_view name, BasicWorldBiome biome);
    Vector2i Widen(int columns);     // adds level ground on the right; returns the free tile above its left end
    void InitEmpty(WorldType type);  // with the size of such worlds
    Vector2i GetWorldOriginalStartPosition() const;
    void ResetSpawnPositionToStartPoint();
    Vector2 GetBackgroundPosition() const;  // in the scene
    Rect GetWorldBounds() const;            // in the scene

    // --- The world's document: Document.cpp. WorldLoader.h reads it. ---
    BSONObject GetEverythingAsBSON() const;
    void GenerateRatingListFromBson(const BSONObject& ratings);
    void GenerateWorldRaceScoresFromBson(const BSONObject& scores);

    // --- Tiles: Tiles.cpp. Outside the world there is nothing. ---
    bool IsMapPointInWorld(Vector2i p) const { return worldItemsData.Contains(p); }
    BlockType GetBlockType(Vector2i p, LayerType layer = LayerType::Block) const {
        return BlockType(Layer(layer).types.At(p));
    }
    BlockType GetBlockBackgroundType(Vector2i p) const { return GetBlockType(p, LayerType::Background); }
    BlockType GetBlockWaterType(Vector2i p) const { return GetBlockType(p, LayerType::Water); }
    BlockType GetBlockWiringType(Vector2i p) const { return GetBlockType(p, LayerType::Wiring); }
    BlockType GetBlockTypeForWiring(Vector2i p) const;  // or, if that is empty, of the block layer
    const TileState& GetTileState(Vector2i p, LayerType layer = LayerType::Block) const {
        return Layer(layer).states.At(p);
    }
    const TileGrid<std::uint16_t>& GetTiles(LayerType layer) const { return Layer(layer).types; }

    // The tiles with this kind of block, column by column. Copy the list before you change blocks.
    const std::vector<Vector2i>& GetMapPointsOfBlockType(BlockType type, LayerType layer = LayerType::Block) const;
    std::vector<Vector2i> GetMapPointsOfBlockTypes(const BlockSet& types, LayerType layer = LayerType::Block) const;
    std::optional<Vector2i> GetFirstMapPointOfBlockType(BlockType type, LayerType layer = LayerType::Block) const;
    bool ContainsBlock(BlockType type) const { return !GetMapPointsOfBlockType(type).empty(); }
    int GetBlockCountInWorld(BlockType type, LayerType layer = LayerType::Block) const;
    static std::optional<LayerType> GetLayerOf(BlockType type);  // where such items are placed; none for seeds
    int GetBlockCountInWorldFromAnyLayer(BlockType type) const;

    // --- Changing tiles: SettingBlocks.cpp ---
    struct Owner {
        std::string id, name;
    };
    // False if the block can't be placed there. The owner only matters for locks.
    bool SetBlock(BlockType type, Vector2i p, LayerType layer = LayerType::Block, const Owner& owner = {});
    bool IsWaitingForBlock(Vector2i p, LayerType layer = LayerType::Block) const;
    void SetIsWaitingForBlock(bool isWaiting, Vector2i p, int waitingBlockIndex, LayerType layer = LayerType::Block,
                              bool isWaitingBlockTree = false);
    void ResetAllWaitingBlocks();

    // --- Hitting and healing: HittingBlocks.cpp, Interactions.cpp ---
    bool CanHitBlock(Vector2i p, LayerType layer, const PlayerData* player) const;
    // True if the block is broken, or a ripe tree. With `doNotDestroy` it only uses the item there.
    bool HitBlock(Vector2i p, LayerType layer, BlockType topArmBlockType, const PlayerData* player,
                  bool isTouchingBlock = false, bool doNotDestroy = false);
    // Switches an item on or off after a player's hit or step: first its whole record, then what is shown.
    void SwitchItem(Vector2i p, bool turnOn);
    bool IsBlockReviving(Vector2i p, LayerType layer = LayerType::Block) const;
    bool ReviveObjects();  // called every frame; true if some damage has healed

    // --- Placed items: PlacedItems.cpp ---
    WorldItem GetWorldItemData(Vector2i p) const { return worldItemsData.At(p); }
    WorldItem GetWorldItemData(int itemId) const;
    std::optional<Vector2i> GetWorldItemDataMapPoint(int itemId) const;
    // Replaces the record, and updates locks and rules.
    void SetWorldItemData(Vector2i p, WorldItem item);
    void SetGravityMode(GravityMode mode);  // all gravity modifiers show it, whichever of them was used
    template <class F>
    void ForEachWorldItem(F visit) const {  // visit(Vector2i, const WorldItem&), column by column
        for (std::size_t i = 0; i < worldItemsData.Cells().size(); i++)
            if (const WorldItem& item = worldItemsData.Cells()[i]) visit(worldItemsData.PointOf(i), item);
    }
    void ProcessWorldItemBaseItem(WorldItemBase& item) const;  // fits its picture to its contents
    void UpdatePortalWOTWData(const std::string& targetWorldID);
    bool DoesWorldContainsOtherMusicPlayers(Vector2i p) const;
    // For everything that shows an item's record, even before there is a world. It is called last: by then locks,
    // colliders and pictures match the new record.
    inline static Signal<const ItemChange&> itemChanged;
    // Only for the client: take a new record from a server's message, and update the screen.
    void WorldItemUpdate(const BSONObject& message);
    void PetDataUpdate(const BSONObject& message);
    void ShowRadioSignMessages(const std::string& channel, const std::string& text);

    // --- Seeds: PlantedSeeds.cpp. Null where nothing is planted or can be planted. ---
    const SeedData* GetSeedDataAt(Vector2i p) const { return plantedSeeds.At(p).get(); }
    void ForceSetPlantedSeed(Vector2i p, const SeedData& seed);
    void RemovePlantedSeed(Vector2i p);
    const SeedData* PutOrCrossbreedSeedTo(Vector2i p, BlockType seedOrFertilizer, float blockExtraDropMultiplier = 1,
                                          float treeGrowthTimeMultiplier = 1);

    // --- Collectables: Collectables.cpp ---
    const CollectableData& AddCollectable(CollectableData collectable, Vector2i p);  // gets an id and a place near p
    std::vector<CollectableData> AddCollectableGems(int gemAmount, Vector2i p);
    int GetCollectablesCount() const { return int(collectables.size()); }
    bool IsCollectableAmountFull() const;
    bool IsCollectableAmountFullInMapPoint(Vector2i p) const;
    void RemoveCollectableIfPossible(int id);
    bool AreCollectablesBlockedByColliderBlocks() const;  // all of them

    // --- Checks of tiles: TileChecks.cpp ---
    bool IsBlockBackgroundMapPointInSuitableArea(Vector2i p) const {
        return IsMapPointInWorld(p) && p.y >= bedrockRows;
    }
    bool IsBlockWiringMapPointInSuitableArea(Vector2i p) const { return IsMapPointInWorld(p) && p.y >= 1; }
    static bool IsMapPointNearEnough(Vector2i mapPoint, Vector2i playerMapPoint, int range);
    bool IsValidItemDropPoint(Vector2i p) const;
    bool IsWorldScreenshotAllowed(Vector2i playerMapPoint, const PlayerData& player) const;
    bool IsPlayerBelowMapPointValidForFishingStart(Vector2i playerMapPoint) const;
    bool AreMapPointsValidForFishing(Vector2i playerMapPoint, Vector2i target) const;
    bool ShouldBLockUseAlternativeSprite(Vector2i p, LayerType layer = LayerType::Block) const;
    WaterFallAnimationType GetWaterFallAnimation(Vector2i p) const;
    bool IsReservedBlockFree(Vector2i p) const;                  // client only: a seat
    void ReserveBlock(Vector2i p, const std::string& playerId);  // also updates its look; an empty id frees it

    // --- Rights: AccessRights.cpp, DataRights.cpp. False without a player. ---
    bool DoesPlayerHaveRightToModifyMapPoint(Vector2i p, const PlayerData* player, LayerType layer = LayerType::Block,
                                             BlockType newBlockType = BlockType::None, bool checkLimit = true) const;
    bool DoesPlayerHaveRightToModifyItemData(Vector2i p, const PlayerData* player,
                                             bool doNotCareShouldSkip = false) const;
    bool DoesPlayerHaveRightToModifyItemDataByMinorRightsLockSmall(const ILockSmall& lock, Vector2i p,
                                                                   const PlayerData& player) const;
    bool DoesPlayerHaveRightToModifyItemDataByMinorRightsLockWorld(Vector2i p, const PlayerData& player) const;
    bool CanPlayerSetBlockByPlayerPointAndTargetPoint(Vector2i playerMapPoint, Vector2i target, BlockType type,
                                                      const PlayerData* player) const;
    bool DoesPlayerHaveRightToAccessDoor(Vector2i p, const PlayerData* player) const;
    bool DoesPlayerHaveRightToSetPet(const PlayerData* player) const;
    bool DoesPlayerHaveRightInteractPet(const PlayerData* player) const;
    bool CanPlayerEditGuestBookEntry(const PlayerData* player, Vector2i p) const;
    bool CanPlayerAddGuestBookEntry(const PlayerData* player, Vector2i p) const;
    bool CanPlayerTakeDonationBoxItems(const PlayerData* player, Vector2i p) const;
    bool CanPlayerAddDonationBoxItems(const PlayerData* player, Vector2i p) const;
    // Whether the tile has room for the block, whoever places it and whoever is standing there.
    bool Takes(BlockType type, Vector2i p, LayerType layer) const;
    bool CanSetBlockByClanRights(int playerClanID, BlockType type) const;
    bool DoesWorldHaveSpaceForBlocks(BlockType type) const;
    bool DoesMapPointSupportTool(Vector2i p, PlayerTool tool) const;
    bool DoesWiringMapPointSupportTool(Vector2i p, PlayerTool tool) const;
    bool DoesWorldHaveClanTotems() const { return ContainsBlock(BlockType::ClanTotem); }
    bool DoesWorldHaveClanQuestBots() const { return ContainsBlock(BlockType::ClanQuestBot); }

    // --- Locks: Locks.cpp ---
    std::shared_ptr<ILockSmall> GetLockSmallWhichLockAreaContainsMapPoint(Vector2i p) const;
    bool DoesWorldHaveSmallLocks() const { return !lockSmallDataHelper.empty(); }
    bool DoesWorldLockHaveRights() const;
    std::vector<Vector2i> GetNewLockMapPoints(BlockType type, Vector2i p, bool ignoreEmptyArea) const;
    bool CanPlayerChangeBackgroundLockCheck(Vector2i playerMapPoint, const PlayerData& player) const;
    bool IsLockDecayedWhenPlayerHitsIt(const WorldItem& item, const std::string& playerId) const;
    std::string GetOwnerOfTheMapPoint(Vector2i p) const;          // a name, or nothing
    std::string GetOwnerOfTheMapPointPlayerID(Vector2i p) const;  // an id, or nothing
    std::vector<std::string> GetMapPointAccessToLock(Vector2i p) const;

    // --- Rules: Rules.cpp ---
    bool IsFlyingMountAllowed() const;
    bool MayWear(BlockType type, const PlayerData& player) const;  // or hold it
    std::string GetRulesStringForSign() const;
    std::string GetRuleWeaponsStringForSign() const;
    std::string GetRulePotionsStringForSign() const;
    std::string GetRuleMountsStringForSign() const;

    // --- Portals: Portals.cpp ---
    bool CheckCanPlayerUsePortal(const PlayerData* player, Vector2i p) const;
    bool DoesPlayerHaveRightToGoPortal(const PlayerData* player, Vector2i p) const;
    WorldItem GetPortalByEntryPointID(std::string_view entryPointID) const;
    bool ValidatePortalEntry(Vector2i p) const;

    // --- Battles: Battles.cpp ---
    BattleState GetBattleState(Vector2i p, BlockType* lockBlockType = nullptr) const;
    bool IsBattleOn(Vector2i p, bool* useBattleHitMode = nullptr) const;
    void ToggleAllPlayerBattleLockBattles(const PlayerData& player) const;  // asks the server to end them

    // --- Wires: Wiring.cpp ---
    WiringItem* GetWiringItemData(Vector2i p) const { return wiringItemsData.At(p).get(); }
    void WiringItemBaseUpdate(Vector2i p, std::unique_ptr<WiringItem> item);  // null clears the tile
    bool ConnectWiringItems(Vector2i from, Vector2i to);
    std::optional<Vector2i> DisconnectWiringItems(Vector2i a, Vector2i b);  // returns the receiving end
    void ConnectWiringItemsLocally(Vector2i from, Vector2i to);             // and runs the signals
    void DisconnectWiringItemsLocally(Vector2i from, Vector2i to);
    void EvaluateFromRoots(Vector2i p);  // runs the signals that feed the tile
    std::vector<Vector2i> GetWiringRootItemMapPointsForWiringItemBase(Vector2i p) const;
    bool IsWiringItemBaseConnectedToAnyTrigger(Vector2i p) const;
    bool ValidateWiringData(Vector2i p);  // removes wires with only one end; false if there were any

    // --- Signals: Signals.cpp. Each call is one run from a tile downstream. ---
    void EvaluateWiringItemEffect(Vector2i p, SignalState incoming, WiringConfigData::EvaluationType type);
    // After the server's echo of the player's own trigger: leaves momentary animations alone.
    void EvaluateWiringItemEffectForConstantWiringWireableItems(Vector2i p, SignalState incoming,
                                                                WiringConfigData::EvaluationType type);
    SignalState GetWiringOutputState(Vector2i p);

    // --- Traps and beams: Traps.cpp ---
    void CheckShouldSetTrapActivatedTicks(Vector2i p);
    // Switches the trap off if it can't work, unless wires control it.
    bool CheckShouldTrapBeOn(Vector2i p, bool doNotSendAnything);
    bool CheckShouldTrapBeOnByWiring(Vector2i p);
    // Updates the tiles that the trap's beam crosses and hurts, and returns them, nearest first.
    std::vector<Vector2i> CheckDamageBeamByStartPoint(Vector2i p);
    std::vector<Vector2i> RemoveDamageBeamByItemID(int itemId);  // the tiles that it crossed
    void SetDamageBeamActive(int itemId, bool isActive);
    bool IsDamageBeamActiveInMapPoint(Vector2i p) const { return GetActiveDamageBeamBlockType(p) != BlockType::None; }
    BlockType GetActiveDamageBeamBlockType(Vector2i p) const;
    std::vector<int> GetProximitySensorIDs(Vector2i p) const;  // the items that sense a player there

    // --- Ratings, events, deaths: WorldLists.cpp ---
    float GetWorldRatingsAverage() const;
    int GetWorldRatingsCount() const { return int(worldRatings.size()); }
    void SetWorldRandomEventRunning(WorldRandomEventType type, bool isRunning);
    WorldRandomEventType GetRunningWorldRandomEventType() const;  // None if nothing is running
    bool ShouldPlayMusicByRandomEventStatus() const;              // whether to play the world's own music
    void SetPlayerMaxDeathsCount(int deaths);
    int GetPlayerMaxDeathsCount(const PlayerData* player) const;
    bool IsDeathCounterActive() const;

    // --- Content: WorldLists.cpp, Puzzles.cpp ---
    bool AreGiftBoxesEmpty() const;
    bool DoesWorldContainUntradeableBlocks() const;
    bool DoesBreakingDestroyPuzzle(Vector2i p, BlockType type) const;

private:
    friend class WorldLoader;

    struct TileLayer {
        TileGrid<std::uint16_t> types;
        TileGrid<TileState> states;
        std::unordered_map<std::uint16_t, std::vector<Vector2i>> mapPoints;  // of each kind but None
        std::unordered_map<Vector2i, DateTime> healTimes;                    // of damaged tiles
    };
    TileLayer& Layer(LayerType layer) { return layers[std::size_t(layer) & 3]; }
    const TileLayer& Layer(LayerType layer) const { return layers[std::size_t(layer) & 3]; }

    void SetSize(int width, int height);                        // of all grids; keeps the tiles inside both sizes
    void SetType(Vector2i p, LayerType layer, BlockType type);  // the only place that writes types
    void WriteTile(Vector2i p, LayerType layer, BlockType type);
    void HideWaiting(Vector2i p, LayerType layer);
    void Begin(std::string_view worldId, WorldLayoutType layout, std::string_view name);
    void SetDefaultBedrockRows();
    void FillBedrock();
    void GenerateHomeWorld();

    bool SetBlockLayer(BlockType type, Vector2i p, const Owner& owner);
    void MoveEntrancePortal(Vector2i p);
    void RemoveItem(Vector2i p, BlockType old);
    void PlaceItem(Vector2i p, BlockType type, const Owner& owner);
    void FindLocksAndRules();
    void CheckClanQuestBot(bool isPlaced);  // the device remembers whether the player's clan has one in its world

    void UseItem(Vector2i p, BlockType topArmBlockType, const PlayerData& player, bool canDamage);
    bool StaysAsItIs(Vector2i p, WorldItemBase& item, bool isRunning);

    bool HasAccess(const ILockWorld& lock, const PlayerData& player) const;
    bool HasMinorAccess(const ILockWorld& lock, const PlayerData& player) const;
    static bool IsDecayed(const LockData& lock);
    static bool PassesDoorsAsStaff(const PlayerData& player);
    std::shared_ptr<LockData> GetLockOfLand(Vector2i p) const;
    const LockData* FindBattleLock(Vector2i p) const;
    std::optional<Vector2i> FindEntryPoint(std::string_view entryPointID) const;
    bool LeadsToAnotherWorld(const IPortal& portal) const;

    void DetachWiringItem(Vector2i p);
    void ClearWiringItemData(Vector2i p);
    void RemoveWiringDataIfRequired(Vector2i p);
    void RunSignal(Vector2i start, SignalState incoming, WiringConfigData::EvaluationType type, bool isEcho);
    SignalState SwitchByWire(Vector2i p, SignalState arriving, WiringConfigData::EvaluationType type, bool isEcho);
    void SetWiringWireableItemState(Vector2i p, const WorldItem& item, bool turnOn);

    WorldPresenter& presenter;
    TileLayer layers[4];
    TileGrid<WorldItem> worldItemsData;
    TileGrid<std::unique_ptr<WiringItem>> wiringItemsData;
    TileGrid<std::unique_ptr<SeedData>> plantedSeeds;
    std::int32_t inventoryId = 1, worldItemId = 1;  // the next collectable's and placed item's

    // What a beam trap hurts besides its own tile.
    struct DamageBeam {
        int itemId;
        BlockType blockType;
        std::vector<Vector2i> tiles;
        bool isActive = false;
    };
    std::vector<DamageBeam> damageBeams;
};
