// The world that a player is in: four layers of tiles, the records that stand in them, and what holds for the whole
// world. The server decides; a client follows its messages. One source beside this header for each topic below.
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

// What a layer keeps of a tile besides its block.
struct TileState {
    std::int32_t hitsRequired = 0;  // until the block breaks
    std::int32_t hitBuffer = 0;     // hits that it takes unharmed before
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
    std::vector<CollectableData> collectables;  // in the order of their arrival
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

// The records of locks and rule bots that hold now, found among the placed items.
struct WorldRules {
    std::shared_ptr<ILockWorld> lockWorldDataHelper;
    std::vector<std::shared_ptr<ILockSmall>> lockSmallDataHelper;
    std::shared_ptr<IRule> ruleDataHelper;
    std::shared_ptr<IRuleWeapon> ruleWeaponDataHelper;
    std::shared_ptr<IRulePotion> rulePotionDataHelper;
    std::shared_ptr<IRuleMount> ruleMountDataHelper;
    std::int32_t ruleWeaponAllowedRange = 2;
};

// A message has brought a placed item's new record.
struct ItemChange {
    Vector2i mapPoint;
    WorldItem before, now;  // before: null when the tile had none
};

class World : public Object, public WorldIdentity, public WorldAppearance, public WorldLists, public WorldRules {
public:
    World();  // nobody watches
    explicit World(WorldPresenter& presenter);
    ~World() override;

    // --- Making: Initialisation.cpp ---
    void InitWorld(std::string_view worldId, WorldLayoutType layout, std::string_view name, BasicWorldBiome biome);
    Vector2i Widen(int columns);     // on the right, with level ground; the free tile above its left end
    void InitEmpty(WorldType type);  // as large as worlds of that type are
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
    BlockType GetBlockTypeForWiring(Vector2i p) const;  // of the wiring layer, or else of the block layer
    const TileState& GetTileState(Vector2i p, LayerType layer = LayerType::Block) const {
        return Layer(layer).states.At(p);
    }
    const TileGrid<std::uint16_t>& GetTiles(LayerType layer) const { return Layer(layer).types; }

    // Where a kind of block stands, column by column. Copy the list before you change blocks.
    const std::vector<Vector2i>& GetMapPointsOfBlockType(BlockType type, LayerType layer = LayerType::Block) const;
    std::vector<Vector2i> GetMapPointsOfBlockTypes(const BlockSet& types, LayerType layer = LayerType::Block) const;
    std::optional<Vector2i> GetFirstMapPointOfBlockType(BlockType type, LayerType layer = LayerType::Block) const;
    bool ContainsBlock(BlockType type) const { return !GetMapPointsOfBlockType(type).empty(); }
    int GetBlockCountInWorld(BlockType type, LayerType layer = LayerType::Block) const;
    static std::optional<LayerType> GetLayerOf(BlockType type);  // where such items are placed; seeds nowhere
    int GetBlockCountInWorldFromAnyLayer(BlockType type) const;

    // --- Changing tiles: SettingBlocks.cpp ---
    struct Owner {
        std::string id, name;
    };
    // False when the block may not stand there. The owner only matters for locks.
    bool SetBlock(BlockType type, Vector2i p, LayerType layer = LayerType::Block, const Owner& owner = {});
    bool IsWaitingForBlock(Vector2i p, LayerType layer = LayerType::Block) const;
    void SetIsWaitingForBlock(bool isWaiting, Vector2i p, int waitingBlockIndex, LayerType layer = LayerType::Block,
                              bool isWaitingBlockTree = false);
    void ResetAllWaitingBlocks();

    // --- Hitting and healing: HittingBlocks.cpp, Interactions.cpp ---
    bool CanHitBlock(Vector2i p, LayerType layer, const PlayerData* player) const;
    // True when the block is broken, or a ripe tree. `doNotDestroy` only uses the item that stands there.
    bool HitBlock(Vector2i p, LayerType layer, BlockType topArmBlockType, const PlayerData* player,
                  bool isTouchingBlock = false, bool doNotDestroy = false);
    // A player's blow or step sets the item there going or stops it: first all of its record, then what one sees.
    void SwitchItem(Vector2i p, bool turnOn);
    bool IsBlockReviving(Vector2i p, LayerType layer = LayerType::Block) const;
    bool ReviveObjects();  // every frame; whether some damage has healed

    // --- Placed items: PlacedItems.cpp ---
    WorldItem GetWorldItemData(Vector2i p) const { return worldItemsData.At(p); }
    WorldItem GetWorldItemData(int itemId) const;
    std::optional<Vector2i> GetWorldItemDataMapPoint(int itemId) const;
    // Puts a record in the place of the old one, and brings locks and rules up to date.
    void SetWorldItemData(Vector2i p, WorldItem item);
    template <class F>
    void ForEachWorldItem(F visit) const {  // visit(Vector2i, const WorldItem&), column by column
        for (std::size_t i = 0; i < worldItemsData.Cells().size(); i++)
            if (const WorldItem& item = worldItemsData.Cells()[i]) visit(worldItemsData.PointOf(i), item);
    }
    void ProcessWorldItemBaseItem(WorldItemBase& item) const;  // what its picture shows follows from what it holds
    void UpdatePortalWOTWData(const std::string& targetWorldID);
    bool DoesWorldContainsOtherMusicPlayers(Vector2i p) const;
    // Everything that shows an item's record joins here, also before there is a world. It comes last: by then locks,
    // colliders and pictures follow the new record.
    inline static Signal<const ItemChange&> itemChanged;
    // The client's own: a server's message brings a new record, and the screen follows.
    void WorldItemUpdate(const BSONObject& message);
    void PetDataUpdate(const BSONObject& message);
    void ShowRadioSignMessages(const std::string& channel, const std::string& text);

    // --- Seeds: PlantedSeeds.cpp. Null where nothing is planted or may be planted. ---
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

    // --- Questions about tiles: TileChecks.cpp ---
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
    bool IsReservedBlockFree(Vector2i p) const;                  // the client's: a seat
    void ReserveBlock(Vector2i p, const std::string& playerId);  // and it looks like that; for nobody: free again

    // --- Rights: AccessRights.cpp, DataRights.cpp. Without a player the answer is no. ---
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
    // What the layer asks of the tile; who places it, and who stands there, is no matter here.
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
    bool MayWear(BlockType type, const PlayerData& player) const;  // also what is held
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
    std::optional<Vector2i> DisconnectWiringItems(Vector2i a, Vector2i b);  // the receiving end
    void ConnectWiringItemsLocally(Vector2i from, Vector2i to);             // and signals follow
    void DisconnectWiringItemsLocally(Vector2i from, Vector2i to);
    void EvaluateFromRoots(Vector2i p);  // what feeds it decides
    std::vector<Vector2i> GetWiringRootItemMapPointsForWiringItemBase(Vector2i p) const;
    bool IsWiringItemBaseConnectedToAnyTrigger(Vector2i p) const;
    bool ValidateWiringData(Vector2i p);  // drops half wires; false when there were some

    // --- Signals: Signals.cpp. Each call is one run from a tile downstream. ---
    void EvaluateWiringItemEffect(Vector2i p, SignalState incoming, WiringConfigData::EvaluationType type);
    // After the server's echo of the player's own trigger: leaves momentary animations alone.
    void EvaluateWiringItemEffectForConstantWiringWireableItems(Vector2i p, SignalState incoming,
                                                                WiringConfigData::EvaluationType type);
    SignalState GetWiringOutputState(Vector2i p);

    // --- Traps and beams: Traps.cpp ---
    void CheckShouldSetTrapActivatedTicks(Vector2i p);
    // Disarms the trap when it can't work, unless wires decide about it.
    bool CheckShouldTrapBeOn(Vector2i p, bool doNotSendAnything);
    bool CheckShouldTrapBeOnByWiring(Vector2i p);
    // The tiles that the trap's beam crosses now, nearest first; from now on they are what it hurts.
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
    WorldRandomEventType GetRunningWorldRandomEventType() const;  // None when nothing runs
    bool ShouldPlayMusicByRandomEventStatus() const;              // the world's own music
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

    void SetSize(int width, int height);                        // of all grids; keeps what lies in both sizes
    void SetType(Vector2i p, LayerType layer, BlockType type);  // all writing of types ends here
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
    void CheckClanQuestBot(bool isPlaced);  // the device remembers whether the own clan's world has one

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
