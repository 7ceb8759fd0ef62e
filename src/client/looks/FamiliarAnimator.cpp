#include "client/looks/FamiliarAnimator.h"

#include <numbers>

#include "base/Random.h"
#include "base/Turn.h"
#include "client/looks/HangingLabel.h"
#include "client/session/ControllerHelper.h"
#include "client/view/GenericStorage.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Following.h"
#include "engine/scene/Node.h"
#include "model/config/CommonValues.h"
#include "model/config/Geometry.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Puzzles.h"
#include "model/world/BlockSet.h"

using enum FamiliarAnimationNames;

namespace {
constexpr float lerpRate = 10;                      // how quickly it follows, per second
constexpr float hover = 0.02f, hoverSpeed = 0.25f;  // scene units, and rounds a second
constexpr float circleRadius = 0.2f, circleSpeed = 50.0f / 360;
constexpr float turn = 2 * std::numbers::pi_v<float>;
constexpr int bodyOrder = -2, nameOrder = 121;  // behind all avatars: it hides nobody's face
constexpr Vector2 nameAbove{0, 0.22f};
constexpr Color highestLevel = Color::FromBytes(255, 214, 92);

// Insects never rest in one place.
FamiliarMovementType MovementOf(BlockType familiar) {
    static constexpr BlockSet circling{BlockType::FamiliarBee1A, BlockType::FamiliarButterfly1A};
    return circling.Contains(familiar) ? FamiliarMovementType::Circle : FamiliarMovementType::RandomXY;
}
}  // namespace

FamiliarAnimator* FamiliarAnimator::Create(BlockType familiar, Node* followTo, Node* lookAt, Node* parent) {
    Node* node = Node::Create("Familiar", parent);
    if (followTo) node->SetLayer(followTo->Layer());
    auto* made = node->AddComponent<FamiliarAnimator>();
    made->SetFamiliar(familiar);
    made->SetFollowToPoint(followTo, lookAt);
    return made;
}

void FamiliarAnimator::SetFamiliar(BlockType familiar) {
    GenericStorage::MakeOnce();
    blockType = familiar;
    motion.looks =
        ConfigData::IsBlockFamiliar(familiar)
            ? &ControllerHelper::genericStorage->GetFamiliar(ConfigData::GetFamiliarTypeFromBlockType(familiar))
            : nullptr;
    movement = MovementOf(familiar);
    phase = {Random::Value(), Random::Value()};
    Play(Idle);
}

// --- Its place

void FamiliarAnimator::SetFollowToPoint(Node* followTo, Node* lookAt) {
    followToPoint = followTo;
    lookAtPoint = lookAt;
    ResetPosition();
}

void FamiliarAnimator::ResetPosition() {
    if (!followToPoint) return;
    targetOldPosition = followToPoint->Position().XY();
    myOldPosition = targetOldPosition + WantedOffset();
    node->SetPosition(myOldPosition);
}

Vector2 FamiliarAnimator::WantedOffset() const {
    const Vector2 own = motion.looks ? motion.looks->offset : Vector2{};
    if (movement == FamiliarMovementType::Circle)
        return own + Vector2{std::cos(phase.x * turn), std::sin(phase.x * turn) * 0.5f} * circleRadius;
    if (movement == FamiliarMovementType::None) return own;
    return own + Vector2{std::sin(phase.x * turn), std::sin(phase.y * turn)} * hover;
}

void FamiliarAnimator::Follow() {
    if (!followToPoint) return;
    const Vector2 target = followToPoint->Position().XY();
    myOldPosition =
        SuperSmoothLerp(myOldPosition, targetOldPosition, target + WantedOffset(), Clock::deltaTime * lerpRate);
    targetOldPosition = target;
    node->SetPosition(myOldPosition);
    const bool isCircling = movement == FamiliarMovementType::Circle;
    for (float* part : {&phase.x, &phase.y}) {
        *part += Clock::deltaTime * (isCircling ? circleSpeed : hoverSpeed * Random::Range(0.6f, 1.4f));
        if (*part >= 1) *part = 0;
    }
}

void FamiliarAnimator::Update() {
    if (!motion.looks) return;
    motion.Step(Clock::deltaTime);
    Follow();
    if (lookAtPoint) looksLeft = node->Position().x >= lookAtPoint->Position().x;
}

// --- What is seen

void FamiliarAnimator::Show() { visible = true, ShowName(true); }
void FamiliarAnimator::Hide() { visible = false, ShowName(false); }
void FamiliarAnimator::ShowName(bool isShown) {
    if (nameLabel) nameLabel->visible = isShown;
}

void FamiliarAnimator::SetFamiliarNameLabelInfo(const std::string& name, bool isMaxLevel) {
    if (!nameLabel) {
        Node* label = Node::Create("FamiliarName", node);
        label->SetLayer(node->Layer());
        label->SetLocalPosition(nameAbove);
        auto* hanging = label->AddComponent<CompanionsName>();
        hanging->overFeet = nameAbove.y + 0.1f;
        nameLabel = hanging;
        nameLabel->visible = visible;
        PlaceLabel();
    }
    nameLabel->SetText(name);
    SetFamiliarNameColor(isMaxLevel);
}
void FamiliarAnimator::SetFamiliarNameColor(bool isMaxLevel) {
    if (nameLabel) nameLabel->color = isMaxLevel ? highestLevel : Color::white;
}

void FamiliarAnimator::SetSortingLayerName(BlockSortingLayerType layer) {
    using enum BlockSortingLayerType;
    sortingLayer = int(layer == PropsShadow || layer == PropsWithAlpha || layer == CollectableGems ? Player : layer);
    PlaceLabel();
}
void FamiliarAnimator::SetSortingLayerOrder(int level) {
    sortingOrderLevel = level;
    PlaceLabel();
}
void FamiliarAnimator::PlaceLabel() {
    if (!nameLabel) return;
    nameLabel->sortingLayer = sortingLayer;
    nameLabel->sortingOrder = nameOrder + sortingOrderLevel * ConfigData::playerSortingOrderLevelAdd;
}

void FamiliarAnimator::Draw(DrawList& list, const Camera&) {
    if (!motion.looks || alpha <= 0) return;
    const Vector2 turned = Toward(degrees);
    const Affine& place = node->ToScene();
    const SortKey key{sortingLayer, bodyOrder, place.z};
    const auto draw = [&](const Sprite* sprite, Vector2 pivot) {
        if (!sprite) return;
        const Vector2 size = sprite->SizeInUnits() * scale;
        const float way = looksLeft ? -1.0f : 1.0f;
        list.Add({.corner = place.Point(Turned(-pivot * scale * Vector2{way, 1}, turned)),
                  .right = place.Direction(Turned({size.x * way, 0}, turned)),
                  .up = place.Direction(Turned({0, size.y}, turned)),
                  .part = sprite->place,
                  .page = sprite->page,
                  .tint = Color::white.WithAlpha(alpha)},
                 key);
    };
    draw(motion.Picture(), motion.Pivot());
    const FamiliarAnimationNames now = motion.Current();
    if (motion.IsBlinking() && motion.looks->GetAnimation(now).useEyeLidsBlink)
        draw(motion.looks->eyeLidsSprite, motion.looks->GetAnimationSpriteEyeLidsPivot(now, motion.Frame()));
}
