#include "client/view/FlyingBlocks.h"

#include <cmath>
#include <numbers>

#include "base/Random.h"
#include "base/Turn.h"
#include "client/session/ControllerHelper.h"
#include "client/view/Coloring.h"
#include "client/view/GenericStorage.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "model/config/CommonValues.h"
#include "model/config/blocks/BlockTable.h"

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
    return {.picture = {seed, seed->SizeInUnits() / -2}, .shift = SeedColoring::Of(type)};
}

void FlyingPicture::Draw(DrawList& list, Vector2 middle, float scale, float rotation) const {
    constexpr SortKey inFront{int(BlockSortingLayerType::CollectableWithAlpha), 1000};
    for (const PlacedSprite& part : {picture, effect}) {
        if (!part.sprite) continue;
        list.Add(*part.sprite, middle + Turned(part.offset * scale, Toward(rotation)), inFront,
                 {.shift = shift, .scale = {scale, scale}, .rotation = rotation});
    }
}

float ThrowBlock::GetTimeToWait(Vector2 startPosition, Vector2 endPosition) {
    const float seconds = Distance(startPosition, endPosition) / ConfigData::throwBlockSpeed;
    return std::ceil(seconds / Clock::fixedDeltaTime) * Clock::fixedDeltaTime;
}

void ThrowBlock::ThrowBlockToTarget(BlockType blockType, Vector2 startPosition, Vector2 targetPosition, bool isSeed) {
    start = startPosition;
    target = targetPosition;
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
    if (!goal || !goal->IsActive()) return Destroy(node);
    age += Clock::deltaTime;
    constexpr Vector2 chest{0, 0.16f};
    const Vector2 place = node->Position().XY(), way = goal->Position().XY() + chest - place;
    const float step = Clock::deltaTime * Lerp(1, 3, age);
    if (way.Length() <= std::max(0.1f, step)) return Destroy(node);
    node->SetPosition(place + way.Normalized() * step);
}

void RecallBlock::Draw(DrawList& list, const Camera&) {
    look.Draw(list, node->Position().XY(), Lerp(1, 0.25f, age * 1.5f));
}

// --- Thrown messages

void ThrownMessage::Fly(BlockType blockType, Vector2 from, Vector2 target) {
    Fly(FlyingPicture::OfBlock(blockType), from, target, 0.7f, 1000);
}
void ThrownMessage::FlyCoin(Vector2 from, Vector2 target) {
    const Sprite* coin = Sprites::Find("effects/coin");
    if (coin) Fly({.picture = {coin, coin->SizeInUnits() / -2}}, from, target, 1, 0);
}

// The flatter the throw, the higher its arc.
void ThrownMessage::Fly(const FlyingPicture& look, Vector2 from, Vector2 target, float highest, float spin) {
    Node* made = Node::Create("ThrownMessage");
    made->SetPosition(from);
    auto* flying = made->AddComponent<ThrownMessage>();
    flying->look = look;
    flying->target = target;
    const Vector2 way = target - from;
    const float steepness = std::atan2(std::abs(way.y), std::abs(way.x)) / (std::numbers::pi_v<float> / 2);
    const float height = Lerp(0.2f, highest, 1 - steepness * Lerp(0.5f, 1, Random::Value()));
    const float side = way.x > 0 ? 1 : -1;
    const Vector2 straight = way.Normalized();
    flying->peak = from + way / 2 + Vector2{-straight.y, straight.x} * (side * height);
    flying->spin = -side * spin;
}

void ThrownMessage::Update() {
    constexpr float waysPerSecond = 2, slow = 2, fast = 3, partToSlowDown = 0.25f;
    way += Clock::deltaTime * waysPerSecond;
    angle += Clock::deltaTime * spin;
    const Vector2 place = node->Position().XY(), ahead = Lerp(peak, target, way) - place;
    const float speed = Lerp(fast, slow, std::min(way, 1 - way) / partToSlowDown), step = Clock::deltaTime * speed;
    if (ahead.Length() > step) return node->SetPosition(place + ahead.Normalized() * step);
    node->SetPosition(place + ahead);
    if (way >= 1) Destroy(node);
}

void ThrownMessage::Draw(DrawList& list, const Camera&) { look.Draw(list, node->Position().XY(), 1, angle); }
