// Marks the tiles around the avatar on which the selected tool or item can act.
#pragma once
#include <vector>

#include "base/Vectors.h"
#include "engine/scene/Component.h"
#include "world/model/BlockType.h"

class Node;
enum class ForcedTutorialStep : std::int32_t;

class FreeSpaceController : public Component {
public:
    static constexpr float cooldownToStopIsPlayerMovedOutFromInitMapPointCheckNormal = 2;
    static constexpr float cooldownToStopIsPlayerMovedOutFromInitMapPointCheckShort = 0.5f;

    FreeSpaceController();
    ~FreeSpaceController() override;

    void Init();         // once a world, when the avatar is there
    void ForceUpdate();  // after a change of anything that the marks depend on
    void CheckIsRangeBuilderPerk();
    void CheckIsRangeDefault();
    // After an arrival nothing is marked until the avatar leaves this tile or the time is over.
    void SetPlayerInitMapPoint(Vector2i mapPoint, float cooldown);
    void ForcePlayerIsMovedOutFromInitMapPoint();

    // Steps of the tutorial that allow only certain tiles.
    void ActivateForcedTutorialStep(ForcedTutorialStep step);
    bool IsForcedTutorialStepPlaceBlocks() const;
    bool IsForcedTutorialStepPlantSeeds() const;
    bool IsForcedTutorialStepFertilize() const;
    bool IsForcedTutorialStepPlaceLock() const;

    // The tiles near the avatar whose blocks may show their action button.
    int Range() const;
    const std::vector<Vector2i>& ButtonTiles() const;

    void Update() override;

private:
    struct State;
    std::unique_ptr<State> state;
};
