#include "client/view/SeededTreeView.h"

#include "client/session/ControllerHelper.h"
#include "client/view/Coloring.h"
#include "client/view/FreeSpaceController.h"
#include "client/world/WorldController.h"
#include "engine/draw/Camera.h"
#include "engine/draw/ParticleLooks.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "model/config/Device.h"
#include "model/config/blocks/BlockTable.h"
#include "model/player/InventoryKey.h"
#include "model/transport/BrindleTime.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

namespace {
constexpr BlockSortingLayerType treeLayer = BlockSortingLayerType::BlockWithAlphaBeforeBlock;
constexpr float fruitScale = 0.35f;
}  // namespace

SeededTreeView::TreeGrowthSteps SeededTreeView::StepAt(const SeedData& seed, DateTime now) {
    if (now > seed.growthEndTime) return TreeGrowthSteps::ReadyForHarvesting;
    const std::int64_t whole = seed.growthDurationInSeconds * TimeSpan::ticksPerSecond;
    const std::int64_t grown = whole - (seed.growthEndTime - now).ticks;
    if (grown >= whole) return TreeGrowthSteps::FourthStep;
    return grown < 0 ? TreeGrowthSteps::FirstStep : TreeGrowthSteps(grown * 4 / whole);
}

void SeededTreeView::StartOrContinueGrowth(const SeedData& seed, bool showTreeLeafsAnimation) {
    seedData = seed;
    currentStep = StepAt(seedData, BrindleTime::Get());
    UpdateTreeSprites(showTreeLeafsAnimation);
}

void SeededTreeView::Update() {
    if (swellFor > 0 && (swellFor -= Clock::deltaTime) <= 0) swell = 1;
    const TreeGrowthSteps now = StepAt(seedData, BrindleTime::Get());
    if (now == currentStep || seedData.blockType == BlockType::None) return;
    currentStep = now;
    UpdateTreeSprites(true);
}

void SeededTreeView::UpdateTreeSprites(bool showTreeLeafsAnimation) {
    GenericStorage* storage = ControllerHelper::genericStorage;
    if (!storage) return;
    const int step = int(currentStep);
    top = storage->GetTreeTop(seedData.blockType, step);
    bottom = storage->GetTreeBot(seedData.blockType, step);
    shift = TreeColoring::Of(seedData.blockType);
    badge = fruit = {};
    const bool isEgg = InventoryKey(seedData.blockType).itemType == InventoryItemType::Familiar;
    if (currentStep == TreeGrowthSteps::ReadyForHarvesting && !isEgg) SetBlockImages();
    EnableShadows();
    if (showTreeLeafsAnimation) DropLeaves(isEgg);
    // The marks and the text over the tree depend on its step.
    FreeSpaceController::ForceUpdate();
}

// An egg sheds bits of shell.
void SeededTreeView::DropLeaves(bool isEgg) {
    ParticleSystem* leaves = node->GetOrAddComponent<ParticleSystem>();
    leaves->sortingLayer = int(treeLayer) + 1;
    leaves->look = ParticleLooks::Find(isEgg ? "EggShells" : "Leaves");
    leaves->look.burst += 4 * int(currentStep);
    leaves->Play();
}

void SeededTreeView::SetBlockImages() {
    GenericStorage& storage = *ControllerHelper::genericStorage;
    const InventoryKey key(seedData.blockType);
    badge = {storage.GetBlockImageBackground(key.itemType),
             storage.GetTreeBlockImagePosition(ConfigData::GetBlockTreeSpriteIndex(seedData.blockType))};
    fruit.sprite = storage.GetSpriteForUI(key);
    if (!fruit.sprite) return;
    fruitLayer = ConfigData::GetSpriteContainsAlpha(seedData.blockType) ? BlockSortingLayerType::TreeBlockImageWithAlpha
                                                                        : BlockSortingLayerType::TreeBlockImage;
    const Vector2 aside{16 - std::floor(fruit.sprite->size.x / 2), 16 - std::floor(fruit.sprite->size.y / 2)};
    fruit.offset = badge.offset + Vector2{0.021f, 0.021f} + aside * 0.01f * fruitScale;
}

void SeededTreeView::EnableShadows() {
    shadows = {};
    const WorldController* controller = ControllerHelper::worldController;
    GenericStorage* storage = ControllerHelper::genericStorage;
    if (!ConfigData::useShadows || !storage || !controller || !controller->world) return;
    constexpr Vector2i targets[] = {{0, 0}, {1, 0}, {0, -1}, {1, -1}};
    const Vector2i place = PositionConversions::ConvertWorldPointToMapPoint(node->Position().XY());
    for (std::size_t piece = 0; piece < shadows.size(); piece++)
        if (const BlockType wall = controller->world->GetBlockBackgroundType(place + targets[piece]);
            wall != BlockType::None && wall != BlockType::InvisibleBackground)
            shadows[piece] = storage->GetTreeShadow(ShadowPiece(piece), seedData.blockType, int(currentStep));
}

void SeededTreeView::Swell(float scale, float seconds) {
    swell = scale;
    swellFor = seconds;
}

void SeededTreeView::Draw(DrawList& list, const Camera& camera) {
    const Vector2 place = node->Position().XY();
    const Vector2 away = place - camera.node->Position().XY(), seen = camera.HalfSize();
    constexpr float reach = 2 * tileSize;  // of the largest crown
    if (std::abs(away.x) > seen.x + reach || std::abs(away.y) > seen.y + reach) return;
    const auto draw = [&](const PlacedSprite& part, BlockSortingLayerType layer, int order, ColorShift partShift,
                          float scale = 1) {
        if (part.sprite)
            list.Add(*part.sprite, place + part.offset * swell, {int(layer), order},
                     {.shift = partShift, .scale = {scale * swell, scale * swell}});
    };
    for (const PlacedSprite& shadow : shadows) draw(shadow, BlockSortingLayerType::BlockShadowWithAlpha, 0, {});
    draw(bottom, treeLayer, 0, {});
    draw(top, treeLayer, 1, shift);
    draw(badge, BlockSortingLayerType::TreeBlockImageBackground, 0, {});
    draw(fruit, fruitLayer, 0, {}, fruitScale);
}
