// What a tile shows besides its own picture: the item on a display, the digits of a rating board, the depth behind an
// entrance. Each is on the tile's attachment and is removed with the block.
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "client/session/ControllerHelper.h"
#include "client/view/GenericStorage.h"
#include "client/view/ItemScales.h"
#include "client/view/TileView.h"
#include "client/world/TileLooks.h"
#include "client/world/WorldController.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Node.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/text/TextFormats.h"
#include "model/items/Containers.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

namespace {
constexpr Vector2 corner{-tileSize / 2, -tileSize / 2};  // of a block, from its tile's centre

// A picture in front of the block's own or behind it, made once for each name.
SpriteRenderer& PartOf(Vector2i mapPoint, const char* name, int order = 1) {
    TileView& tiles = *ControllerHelper::tileView;
    Node* attachment = tiles.Attachment(mapPoint);
    Node* part = attachment->Find(name);
    if (!part) part = Node::Create(name, attachment);
    auto* renderer = part->GetOrAddComponent<SpriteRenderer>();
    const TilePicture& block = tiles.At(TilePart::Block, mapPoint);
    renderer->sortingLayer = int(block.layer);
    renderer->sortingOrder = block.order + order;
    return *renderer;
}

void ShowInTheMiddle(SpriteRenderer& part, const Sprite* sprite, float scale) {
    part.sprite = sprite;
    if (!sprite) return;
    part.node->SetLocalScale({scale, scale});
    part.node->SetLocalPosition(sprite->SizeInUnits() * (-scale / 2));
}
}  // namespace

void WorldController::DoDisplayBlock(Vector2i mapPoint) {
    if (!ControllerHelper::tileView->Has(TilePart::Block, mapPoint)) return;
    const WorldItem item = world->GetWorldItemData(mapPoint);
    const auto* display = As<IDisplay>(item);
    SpriteRenderer& content = PartOf(mapPoint, "DisplayBlock");
    content.sprite = nullptr;
    if (!display || !display->GetIsSomethingIn()) return;

    const BlockType type = display->item.blockType;
    const bool isSeed = display->item.itemType == InventoryItemType::Seed;
    const auto [sprite, shift] = ItemPicture::Of(display->item);
    content.shift = shift;
    if (!sprite && !isSeed) LogError("DoDisplayBlock sprite null for {} at {}", NameOf(type), mapPoint.ToString());
    const bool keepsSize = isSeed && !ConfigData::IsBlockFertilizer(type);
    ShowInTheMiddle(content, sprite, keepsSize ? 1 : Functions::GetDisplayBlockScaleMultiplier(sprite));
}

// The depth that can be seen through the arch.
void WorldController::ShowEntrancePortalBackground(Vector2i mapPoint) {
    SpriteRenderer& depth = PartOf(mapPoint, "EntrancePortalBackground", -1);
    depth.sprite = Sprites::Find("effects/portal-backdrop");
    depth.node->SetLocalPosition(corner + Vector2{0.02f, 0.03f});
}

// Two digits, "4" and "3" for an average of 4.3.
void WorldController::ShowRatingsAverage(Vector2i mapPoint) {
    const auto digits = Split(StringHelper::GetRatingsAverageString(world->GetWorldRatingsAverage()), '.');
    Vector2 place = corner + Vector2{0.23f, 0.15f};
    constexpr const char* names[] = {"Number1", "Number2"};
    for (std::size_t i = 0; i < std::size(names); i++) {
        const int digit = i < digits.size() ? ParseInt32(digits[i]).value_or(0) : 0;
        SpriteRenderer& number = PartOf(mapPoint, names[i]);
        number.sprite = ControllerHelper::genericStorage->GetRatingAverageNumberSprite(digit);
        number.node->SetLocalPosition(place);
        if (number.sprite) place.x += number.sprite->SizeInUnits().x - 0.01f;
    }
}

void WorldController::UpdateRatingsAverageBlocks() {
    for (const Vector2i board : world->GetMapPointsOfBlockType(BlockType::RatingBoard)) ShowRatingsAverage(board);
}
