/*
 * Shows a planted tree as it grows. StartOrContinueGrowth keeps a copy of the seed, and the step
 * is worked out from the clock and the seed's end time, so a view that begins late still shows the
 * right one. When Update sees the step change, ShowStep picks the pictures, the fruit, the shadows
 * and a burst of leaves; Draw lays out what was picked. ShowStep reads seedData and currentStep,
 * so both must be set before it runs.
 */
#include "world/view/SeededTreeView.h"

#include "config/Device.h"
#include "config/blocks/BlockTable.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "net/client/ControllerHelper.h"
#include "net/transport/BrindleTime.h"
#include "player/record/InventoryKey.h"
#include "world/controller/WorldController.h"
#include "world/model/PositionConversions.h"
#include "world/model/World.h"
#include "world/view/FreeSpaceController.h"

namespace {
constexpr BlockSortingLayerType treeLayer = BlockSortingLayerType::BlockWithAlphaBeforeBlock;
constexpr float fruitScale = 0.35f;
}  // namespace

SeededTreeView::TreeGrowthSteps SeededTreeView::StepAt(const SeedData& seed, DateTime now) {
    if (now > seed.growthEndTime) return TreeGrowthSteps::ReadyForHarvesting;
    const double left = (seed.growthEndTime - now).TotalSeconds(), whole = seed.growthDurationInSeconds;
    // Avoids the division; such a seed stays in FourthStep until its end has passed.
    if (whole <= 0) return TreeGrowthSteps::FourthStep;
    // With 30 of 100 seconds left, 0.7 * 4 = 2.8 gives step 2. The clamp holds a seed whose end
    // lies further off than its duration at 0, and the exact moment of the end at FourthStep.
    return TreeGrowthSteps(std::clamp(int((1 - left / whole) * 4), 0, int(TreeGrowthSteps::FourthStep)));
}

void SeededTreeView::StartOrContinueGrowth(const SeedData& seed, bool showTreeLeafsAnimation) {
    seedData = seed;
    currentStep = StepAt(seedData, BrindleTime::Get());
    ShowStep(showTreeLeafsAnimation);
}

void SeededTreeView::Update() {
    if (swellFor > 0 && (swellFor -= Clock::deltaTime) <= 0) swell = 1;
    const TreeGrowthSteps now = StepAt(seedData, BrindleTime::Get());
    if (now == currentStep || seedData.blockType == BlockType::None) return;
    currentStep = now;
    ShowStep(true);
}

void SeededTreeView::ShowStep(bool showTreeLeafsAnimation) {
    GenericStorage* storage = ControllerHelper::genericStorage;
    if (!storage) return;
    const int step = int(currentStep);
    top = storage->GetTreeTop(seedData.blockType, step);
    bottom = storage->GetTreeBot(seedData.blockType, step);
    std::int32_t hue = 0, saturation = 0, lightness = 0;
    ConfigData::GetTreeHSLViaRef(seedData.blockType, hue, saturation, lightness);
    shift = ColorShift::FromHSL(hue, saturation, lightness);
    // Emptied first, so the fruit of a former step doesn't stay when this one has none.
    badge = fruit = {};
    const bool isEgg = InventoryKey(seedData.blockType).itemType == InventoryItemType::Familiar;
    if (currentStep == TreeGrowthSteps::ReadyForHarvesting && !isEgg) ShowFruit();
    EnableShadows();
    if (showTreeLeafsAnimation) {
        // The component is reused from step to step. With a rate of 0 the leaves come from the
        // burst alone, 16 of them at step 2.
        ParticleSystem* leaves = node->GetOrAddComponent<ParticleSystem>();
        leaves->sortingLayer = int(treeLayer) + 1;
        leaves->look = {.rate = 0,
                        .burst = 8 + 4 * step,
                        .duration = 0.1f,
                        .lifetime = {0.6f, 1.4f},
                        .speed = {0.1f, 0.5f},
                        .spread = 360,
                        .gravity = {0, -0.5f},
                        .area = {0.3f, 0.3f},
                        .size = {0.015f, 0.03f},
                        .spin = {-200, 200},
                        .color = isEgg ? Color::FromBytes(244, 236, 220) : Color::FromBytes(110, 176, 76)};
        leaves->Play();
    }
    if (ControllerHelper::freeSpaceController) ControllerHelper::freeSpaceController->ForceUpdate();
}

void SeededTreeView::ShowFruit() {
    // Not tested for null here, because ShowStep has done so before it calls.
    GenericStorage& storage = *ControllerHelper::genericStorage;
    const InventoryKey key(seedData.blockType);
    badge = {storage.GetBlockImageBackground(key.itemType),
             storage.GetTreeBlockImagePosition(ConfigData::GetBlockTreeSpriteIndex(seedData.blockType))};
    fruit.sprite = storage.GetSpriteForUI(key);
    if (!fruit.sprite) return;
    fruitLayer = ConfigData::GetSpriteContainsAlpha(seedData.blockType) ? BlockSortingLayerType::TreeBlockImageWithAlpha
                                                                        : BlockSortingLayerType::TreeBlockImage;
    // Centres the picture in a square of 32: one that is 20 wide is moved by 6, which becomes 6 *
    // 0.01 * 0.35 = 0.021.
    const Vector2 aside{16 - std::floor(fruit.sprite->size.x / 2), 16 - std::floor(fruit.sprite->size.y / 2)};
    fruit.offset = badge.offset + Vector2{0.021f, 0.021f} + aside * 0.01f * fruitScale;
}

void SeededTreeView::EnableShadows() {
    shadows = {};
    const WorldController* controller = ControllerHelper::worldController;
    GenericStorage* storage = ControllerHelper::genericStorage;
    if (!ConfigData::useShadows || !storage || !controller || !controller->world) return;
    // In the order of ShadowPiece. A piece is shown only where its tile has a background to fall
    // on. That is looked up now and not in Draw, so a background changed later counts from the
    // next call.
    constexpr Vector2i targets[] = {{0, 0}, {1, 0}, {0, -1}, {1, -1}};
    const Vector2i place = PositionConversions::ConvertWorldPointToMapPoint(node->Position().XY());
    for (std::size_t piece = 0; piece < shadows.size(); piece++)
        if (controller->world->GetBlockBackgroundType(place + targets[piece]) != BlockType::None)
            shadows[piece] = storage->GetTreeShadow(ShadowPiece(piece), seedData.blockType, int(currentStep));
}

// Update counts the seconds down and then restores the size; with 0 seconds or less the scale
// would stay.
void SeededTreeView::Swell(float scale, float seconds) {
    swell = scale;
    swellFor = seconds;
}

void SeededTreeView::Draw(DrawList& list, const Camera&) {
    const Vector2 place = node->Position().XY();
    // The offset follows the swell but not the part's own scale, because the fruit's offset has
    // fruitScale worked in already.
    const auto draw = [&](const PlacedSprite& part, BlockSortingLayerType layer, int order, ColorShift partShift,
                          float scale = 1) {
        if (part.sprite)
            list.Add(*part.sprite, place + part.offset * swell, {int(layer), order},
                     {.shift = partShift, .scale = {scale * swell, scale * swell}});
    };
    for (const PlacedSprite& shadow : shadows) draw(shadow, BlockSortingLayerType::BlockShadowWithAlpha, 0, {});
    draw(bottom, treeLayer, 0, shift);
    draw(top, treeLayer, 1, shift);
    draw(badge, BlockSortingLayerType::TreeBlockImageBackground, 0, {});
    draw(fruit, fruitLayer, 0, {}, fruitScale);
}
