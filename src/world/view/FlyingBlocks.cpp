/*
 * Moves pictures of blocks and seeds through the air and draws them. A ThrowBlock runs in fixed
 * steps between two points set at the start, while a RecallBlock lives on a node of its own,
 * chases the avatar frame by frame and destroys that node on arrival. Both hold a FlyingPicture,
 * which scales around its middle and draws nothing when its sprites are missing.
 */
#include "world/view/FlyingBlocks.h"

#include "config/CommonValues.h"
#include "config/blocks/BlockTable.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "net/client/ControllerHelper.h"
#include "world/view/Coloring.h"
#include "world/view/GenericStorage.h"

FlyingPicture FlyingPicture::OfBlock(BlockType type) {
    GenericStorage* storage = ControllerHelper::genericStorage;
    if (!storage) return {};
    const BlockDirection direction = ConfigData::GetBlockDirection(type);
    FlyingPicture look{{storage->GetNewBlockSprite(type), storage->GetBlockSpriteOffset(type, direction)}};
    if (ConfigData::IsNewBlockAnimationOn(type))
        look.effect = {storage->GetBlockEffectSprite(type, direction),
                       look.picture.offset + storage->GetBlockEffectOffset(type, direction)};
    return look;
}

FlyingPicture FlyingPicture::OfSeed(BlockType type) {
    GenericStorage* storage = ControllerHelper::genericStorage;
    const Sprite* seed = storage ? storage->GetSeedSprite(type, true) : nullptr;
    if (!seed) return {};
    // Minus half the size puts the seed's middle at the point given to Draw.
    return {.picture = {seed, seed->SizeInUnits() / -2}, .shift = SeedColoring::Of(type)};
}

void FlyingPicture::Draw(DrawList& list, Vector2 middle, float scale) const {
    constexpr SortKey inFront{int(BlockSortingLayerType::CollectableWithAlpha), 1000};
    for (const PlacedSprite& part : {picture, effect})
        if (part.sprite)
            list.Add(*part.sprite, middle + part.offset * scale, inFront, {.shift = shift, .scale = {scale, scale}});
}

// Rounded up to whole fixed steps, since the flight advances only in those: 0.05 seconds at a step
// of 0.02 become 0.06.
float ThrowBlock::GetTimeToWait(Vector2 startPosition, Vector2 endPosition) {
    const float seconds = Distance(startPosition, endPosition) / ConfigData::throwBlockSpeed;
    return std::ceil(seconds / Clock::fixedDeltaTime) * Clock::fixedDeltaTime;
}

void ThrowBlock::ThrowBlockToTarget(BlockType blockType, Vector2 startPosition, Vector2 targetPosition, bool isSeed) {
    start = startPosition;
    target = targetPosition;
    // A share of the way per second. The least distance of 0.01 avoids a division by zero when
    // start and target coincide.
    speed = ConfigData::throwBlockSpeed / std::max(0.01f, Distance(start, target));
    way = 0;
    look = isSeed ? FlyingPicture::OfSeed(blockType) : FlyingPicture::OfBlock(blockType);
}

void ThrowBlock::FixedStep() { way = std::min(1.0f, way + Clock::fixedDeltaTime * speed); }

void ThrowBlock::Draw(DrawList& list, const Camera&) {
    if (way < 1) look.Draw(list, Lerp(start, target, way), Lerp(0.25f, 1, way));
}

void RecallBlock::Fly(BlockType blockType, Vector2 from, Node* avatar) {
    if (!avatar) return;
    Node* made = Node::Create("RecalledBlock");
    made->SetPosition(from);
    RecallBlock* flying = made->AddComponent<RecallBlock>();
    flying->look = FlyingPicture::OfBlock(blockType);
    flying->goal = avatar;
}

void RecallBlock::Update() {
    if (!goal) return Destroy(node);
    age += Clock::deltaTime;
    constexpr Vector2 chest{0, 0.16f};
    const Vector2 place = node->Position().XY(), way = goal->Position().XY() + chest - place;
    // Speeds up from 1 to 3 units a second during the first second.
    const float step = Clock::deltaTime * Lerp(1, 3, age);
    // Ends when the next step would reach the goal, so the block can't overshoot and a way of
    // length zero isn't normalized.
    if (way.Length() <= std::max(0.1f, step)) return Destroy(node);
    node->SetPosition(place + way.Normalized() * step);
}

void RecallBlock::Draw(DrawList& list, const Camera&) {
    // Down to a quarter of its size after two thirds of a second.
    look.Draw(list, node->Position().XY(), Lerp(1, 0.25f, age * 1.5f));
}
