// A planted seed that grows: five steps by the server's clock, the last one ripe, with the fruit's picture in its
// crown.
#pragma once
#include "client/view/GenericStorage.h"
#include "engine/draw/Drawable.h"
#include "model/world/SeedData.h"

class SeededTreeView : public Drawable {
public:
    enum class TreeGrowthSteps : std::uint8_t { FirstStep, SecondStep, ThirdStep, FourthStep, ReadyForHarvesting };

    void StartOrContinueGrowth(const SeedData& seed, bool showTreeLeafsAnimation);
    void SetSeedData(const SeedData& seed) { seedData = seed; }
    const SeedData& GetSeedData() const { return seedData; }
    static TreeGrowthSteps StepAt(const SeedData& seed, DateTime now);
    // Its shadow only falls on walls: call this after a change of those around it.
    void EnableShadows();
    void Swell(float scale, float seconds);  // when it is hit

    void Update() override;
    void Draw(DrawList& list, const Camera& camera) override;

private:
    void UpdateTreeSprites(bool showTreeLeafsAnimation);
    void SetBlockImages();  // the fruit on its badge
    void DropLeaves(bool isEgg);

    SeedData seedData;
    TreeGrowthSteps currentStep = TreeGrowthSteps::FirstStep;
    PlacedSprite top, bottom, badge, fruit;
    std::array<PlacedSprite, 4> shadows;
    ColorShift shift;
    BlockSortingLayerType fruitLayer = BlockSortingLayerType::TreeBlockImage;
    float swell = 1, swellFor = 0;
};
