// Marks the tiles around the avatar on which the selected tool or item can act. A mark promises that a touch there will
// be accepted, so it follows the same rules as WorldController.
#pragma once
#include <algorithm>
#include <vector>

#include "base/Vectors.h"
#include "engine/draw/Drawable.h"
#include "model/config/ItemTypes.h"
#include "model/player/SelectedTool.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

class WorldController;
enum class ForcedTutorialStep : std::int32_t;

class FreeSpaceController : public Drawable {
public:
    static constexpr float cooldownToStopIsPlayerMovedOutFromInitMapPointCheckNormal = 2;
    static constexpr float cooldownToStopIsPlayerMovedOutFromInitMapPointCheckShort = 0.5f;

    void Init();                // once per world, when the avatar exists
    static void ForceUpdate();  // after a change of anything that the marks depend on; ignored outside a world
    void CheckIsRangeBuilderPerk();
    void CheckIsRangeDefault();
    // After an arrival nothing is marked until the avatar leaves this tile or the time is over.
    void SetPlayerInitMapPoint(Vector2i mapPoint, float cooldown);
    void ForcePlayerIsMovedOutFromInitMapPoint() { isPlayerMovedOutFromInitMapPoint = true; }

    // For steps of the tutorial that allow only certain tiles.
    void ActivateForcedTutorialStep(ForcedTutorialStep step);
    bool IsForcedTutorialStepPlaceBlocks() const { return forcedStep == Forced::PlaceBlocks; }
    bool IsForcedTutorialStepPlantSeeds() const { return forcedStep == Forced::PlantSeeds; }
    bool IsForcedTutorialStepFertilize() const { return forcedStep == Forced::Fertilize; }
    bool IsForcedTutorialStepPlaceLock() const { return forcedStep == Forced::PlaceLock; }

    int Range() const { return range; }  // tiles from the avatar's to the edge
    // The tiles near the avatar whose blocks may show their action button.
    const std::vector<Vector2i>& ButtonTiles() const { return buttonTiles; }
    static bool AreTilesMarkedFor(SelectedTool tool);  // others show buttons
    static float Pulse();                              // alpha of all marks, including those over players and pets
    bool IsMarked(Vector2i tile) const { return std::ranges::count(marks, tile, &Mark::tile) > 0; }

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    enum class Forced { None, PlaceBlocks = 6, PlantSeeds = 11, Fertilize = 13, PlaceLock = 39 };
    // A frame around the tile, and an icon for what a touch would do there. Without a frame there is no mark.
    struct Mark {
        const Sprite *frame = nullptr, *icon = nullptr;
        SortKey place{int(BlockSortingLayerType::FreeSpace)};
        Vector2i tile;
    };

    void ModifyRange(int newRange);
    bool IsWaitingForFirstStep(Vector2i avatar);
    void FindMarks(const WorldController& controller, Vector2i avatar);
    Mark MarkOf(const WorldController& controller, Vector2i avatar, Vector2i tile) const;
    Mark MarkOfBlock(const WorldController& controller, Vector2i avatar, Vector2i tile, LayerType layer) const;
    Mark MarkOfSeed(const WorldController& controller, Vector2i avatar, Vector2i tile) const;

    bool isInited = false, forceUpdate = false;
    int range = 2;
    Vector2i lastPlayerMapPoint{-1, -1};
    SelectedTool lastSelectedTool = SelectedTool::None;
    BlockType lastSelectedBlockType = BlockType::None;
    Forced forcedStep = Forced::None;
    std::vector<Mark> marks;
    std::vector<Vector2i> buttonTiles;

    Vector2i playerInitMapPoint;
    bool isPlayerMovedOutFromInitMapPoint = false;
    float cooldown = 3, waited = 0;
};
