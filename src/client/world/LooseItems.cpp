#include "client/world/LooseItems.h"

#include "base/Random.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/view/BrindleCamera.h"
#include "client/view/GenericStorage.h"
#include "client/world/WorldController.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "model/config/Device.h"
#include "model/config/Functions.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemKinds.h"
#include "model/player/InventoryKey.h"
#include "model/world/PositionConversions.h"

namespace {
using Layer = BlockSortingLayerType;

Layer LayerOf(const CollectableData& item) {
    if (item.isGem) return Layer::CollectableGems;
    if (item.inventoryItemType == InventoryItemType::Seed) return Layer::CollectableSeeds;
    switch (ConfigData::GetBlockTypeInventoryItemType(item.blockType)) {
        case InventoryItemType::WearableItem:
        case InventoryItemType::Weapon:
        case InventoryItemType::Familiar: return Layer::CollectableClothes;
        default:
            return ConfigData::GetSpriteContainsAlpha(item.blockType) ? Layer::CollectableWithAlpha
                                                                      : Layer::Collectable;
    }
}

void AddSprite(DrawList& list, const Sprite* sprite, Vector2 corner, float scale, Layer layer, Color tint,
               ColorShift shift = {}) {
    if (!sprite) return;
    const Vector2 size = sprite->SizeInUnits() * scale;
    Quad quad;
    quad.corner = corner;
    quad.right = {size.x, 0};
    quad.up = {0, size.y};
    quad.page = sprite->page;
    quad.part = sprite->place;
    quad.tint = tint;
    quad.shift = shift;
    list.Add(quad, {int(layer)});
}

void AddRim(DrawList& list, Vector2 middle, Vector2 halfSize, Layer layer, float alpha) {
    const Vector2 half = halfSize + Vector2{0.01f, 0.01f};
    list.Fill({middle.x - half.x, middle.y - half.y, 2 * half.x, 2 * half.y}, {int(layer)},
              Color::FromBytes(255, 244, 214).WithAlpha(alpha));
}

constexpr float touchSize = 0.16f;
}  // namespace

void LooseItems::Show(const CollectableData& data) {
    if (data.id < 0) return;
    Item item;
    item.data = data;
    item.picture = data.isGem ? ItemPicture{ControllerHelper::genericStorage->GetGemSprite(data.gemType), {}}
                              : ItemPicture::Of({data.blockType, data.inventoryItemType});
    item.place = {data.posX * tileSize, data.posY * tileSize};
    item.layer = LayerOf(data);
    const bool isSeed = data.inventoryItemType == InventoryItemType::Seed && !data.isGem;
    if (!data.isGem && (!isSeed || ConfigData::IsBlockFertilizer(data.blockType)))
        item.scale = Functions::GetFloatingItemScaleMultiplier(item.picture.sprite);
    items.push_back(std::move(item));
}

bool LooseItems::Shows(int id) const {
    return std::any_of(items.begin(), items.end(), [&](const Item& each) { return each.data.id == id; });
}

float LooseItems::NumberScale() {
    switch (ControllerHelper::brindleCamera->GetZoomLevel()) {
        case CameraZoomLevel::ExtraFar: return 0.35f;
        case CameraZoomLevel::Far: return 0.3f;
        default: return 0.25f;
    }
}

void LooseItems::Clear() {
    items.clear();
    taken.clear();
}

std::optional<CollectableData> LooseItems::Remove(int id, bool isTaken) {
    const auto found = std::find_if(items.begin(), items.end(), [&](const Item& each) { return each.data.id == id; });
    if (found == items.end()) return std::nullopt;
    const CollectableData data = found->data;
    if (isTaken) taken.push_back({std::move(*found), 0, speedOfTaken + Random::Range(-0.2f, 0.2f)});
    items.erase(found);
    return data;
}

void LooseItems::FixedStep() {
    Player* avatar = ControllerHelper::worldController->player;
    const Body* body = avatar ? avatar->node->GetComponent<Body>() : nullptr;
    if (!body) return;
    const Rect reach = body->Bounds();
    std::vector<CollectableData> met;  // picking up may change the list
    for (Item& item : items) {
        const Rect place{item.place.x - touchSize / 2, item.place.y - touchSize / 2, touchSize, touchSize};
        const bool touches = reach.Overlaps(place);
        if (touches && !item.isTouched) met.push_back(item.data);
        item.isTouched = touches;
    }
    for (const CollectableData& item : met) avatar->PickUp(item);
}

void LooseItems::Update() {
    for (Taken& each : taken) each.progress += Clock::deltaTime * each.speed;
    std::erase_if(taken, [](const Taken& each) { return each.progress >= 1; });
}

// The items float up and down, each at its own time.
static float Bob(int id) {
    constexpr float height = 0.02f, duration = 2.5f, fullTurn = 6.2831853f;
    if (!ConfigData::useCollectableAnimation) return 0;
    return height * std::sin(fullTurn * float(std::fmod(Clock::time / duration + id * 0.37, 1)));
}

void LooseItems::Draw(DrawList& list, const Camera& camera) {
    const Rect view = camera.Visible();
    const Rect seen{view.x - tileSize, view.y - tileSize, view.width + 2 * tileSize, view.height + 2 * tileSize};
    for (const Item& item : items)
        if (seen.Contains(item.place)) DrawItem(list, item, item.place + Vector2{0, Bob(item.data.id)}, 1);
    for (const Taken& each : taken)
        DrawItem(list, each.item, each.item.place + Vector2{0, riseOfTaken * each.progress},
                 AlphaOfTaken(each.progress));
}

void LooseItems::DrawItem(DrawList& list, const Item& item, Vector2 place, float alpha) const {
    if (!item.picture.sprite) return;
    const Vector2 half = item.picture.sprite->SizeInUnits() * (item.scale / 2);
    // A block that fills its picture would be hard to see in front of a wall of its own kind.
    if (item.picture.sprite->isOpaque) AddRim(list, place, half, item.layer, alpha);
    AddSprite(list, item.picture.sprite, place - half, item.scale, item.layer, Color::white.WithAlpha(alpha),
              item.picture.shift);
    if (item.data.isGem || item.data.amount < 2) return;

    // A stack's number is at its lower right corner; the rims of its digits overlap.
    Vector2 corner = place + Vector2{half.x + 0.02f, -half.y - 0.02f};
    for (int rest = item.data.amount; rest > 0; rest /= 10) {
        const Sprite* digit = ControllerHelper::genericStorage->GetStackNumberSprite(rest % 10);
        if (!digit) return;
        const float width = digit->SizeInUnits().x * NumberScale();
        AddSprite(list, digit, corner - Vector2{width, 0}, NumberScale(), item.layer, Color::white.WithAlpha(alpha));
        corner.x -= width * 0.8f;
    }
}
