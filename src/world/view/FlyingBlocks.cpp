#include "world/view/FlyingBlocks.h"

#include "config/blocks/BlockTable.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "net/client/ControllerHelper.h"
#include "world/view/GenericStorage.h"

namespace {
constexpr float throwSpeed = 6.66f;  // scene units a second
constexpr SortKey inFront{int(BlockSortingLayerType::CollectableWithAlpha), 1000};

// Around its middle, whatever its pivot is.
void DrawAround(DrawList& list, const Sprite* sprite, Vector2 middle, float scale, ColorShift shift = {}) {
    if (!sprite) return;
    const Vector2 toMiddle = (sprite->size / 2 - sprite->pivot) / sprite->pixelsPerUnit;
    list.Add(*sprite, middle - toMiddle * scale, inFront, {.shift = shift, .scale = {scale, scale}});
}

const Sprite* EffectOf(GenericStorage& storage, BlockType type) {
    return ConfigData::IsNewBlockAnimationOn(type)
               ? storage.GetBlockEffectSprite(type, ConfigData::GetBlockDirection(type))
               : nullptr;
}
}  // namespace

float ThrowBlock::GetTimeToWait(Vector2 startPosition, Vector2 endPosition) {
    const float seconds = Distance(startPosition, endPosition) / throwSpeed;
    return std::ceil(seconds / Clock::fixedDeltaTime) * Clock::fixedDeltaTime;
}

void ThrowBlock::ThrowBlockToTarget(BlockType blockType, Vector2 startPosition, Vector2 targetPosition, bool isSeed) {
    GenericStorage* storage = ControllerHelper::genericStorage;
    if (!storage) return;
    start = startPosition;
    target = targetPosition;
    speed = throwSpeed / std::max(0.01f, Distance(start, target));
    way = 0;
    shift = {};
    effect = nullptr;
    if (isSeed) {
        std::int32_t hue = 0, saturation = 0, lightness = 0;
        ConfigData::GetSeedHSLViaRef(blockType, hue, saturation, lightness);
        shift = ColorShift::FromHSL(hue, saturation, lightness);
        picture = storage->GetSeedSprite(blockType, true);
    } else {
        picture = storage->GetNewBlockSprite(blockType);
        effect = EffectOf(*storage, blockType);
    }
}

void ThrowBlock::FixedStep() { way = std::min(1.0f, way + Clock::fixedDeltaTime * speed); }

void ThrowBlock::Draw(DrawList& list, const Camera&) {
    if (way >= 1) return;
    for (const Sprite* sprite : {picture, effect})
        DrawAround(list, sprite, Lerp(start, target, way), Lerp(0.25f, 1, way), shift);
}

void RecallBlock::Fly(BlockType blockType, Vector2 from, Node* avatar) {
    GenericStorage* storage = ControllerHelper::genericStorage;
    if (!storage || !avatar) return;
    Node* made = Node::Create("RecalledBlock");
    made->SetPosition(from);
    RecallBlock* flying = made->AddComponent<RecallBlock>();
    flying->picture = storage->GetNewBlockSprite(blockType);
    flying->effect = EffectOf(*storage, blockType);
    flying->goal = avatar;
}

void RecallBlock::Update() {
    if (!goal) return Destroy(node);
    age += Clock::deltaTime;
    constexpr Vector2 chest{0, 0.16f};
    const Vector2 place = node->Position().XY(), way = goal->Position().XY() + chest - place;
    const float step = Clock::deltaTime * Lerp(1, 3, age);
    if (way.Length() <= std::max(0.1f, step)) return Destroy(node);
    node->SetPosition(place + way.Normalized() * step);
}

void RecallBlock::Draw(DrawList& list, const Camera&) {
    for (const Sprite* sprite : {picture, effect})
        DrawAround(list, sprite, node->Position().XY(), Lerp(1, 0.25f, age * 1.5f));
}
