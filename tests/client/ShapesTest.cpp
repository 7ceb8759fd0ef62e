// Blocks are as large as they look: avatars stand on what is drawn, and only die where they touch it.
#include "client/avatar/movement/CharacterController2D.h"
#include "client/view/GenericStorage.h"
#include "client/view/TileView.h"
#include "engine/physics/Physics.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Traps.h"
#include "model/world/BlockSet.h"
#include "tests/client/HudStage.h"

namespace {
// Without transparent edges, relative to the picture's corner.
Rect DrawnArea(const Sprite* sprite) {
    if (!sprite) return {};
    const Picture picture = Sprites::PictureOf(*sprite);
    Vector2i low{picture.width, picture.height}, high;
    for (int y = 0; y < picture.height; y++)
        for (int x = 0; x < picture.width; x++) {
            if (picture.Pixel(x, picture.height - 1 - y)[3] < 40) continue;
            low = {std::min(low.x, x), std::min(low.y, y)};
            high = {std::max(high.x, x + 1), std::max(high.y, y + 1)};
        }
    const float unit = 1 / sprite->pixelsPerUnit;
    return {float(low.x) * unit, float(low.y) * unit, float(high.x - low.x) * unit, float(high.y - low.y) * unit};
}
}  // namespace

class Shapes : public HudStage {};

TEST_F(Shapes, OfBlocksReachAsFarAsTheirPictures) {
    Enter(480, 270);
    constexpr float tolerance = 0.045f;  // a seventh of a tile
    constexpr BlockSet stoodOnAtTheBottom{BlockType::EntrancePortal, BlockType::PortalMineExit,
                                          BlockType::PortalMiningEntry};
    const Vector2i p = here + Vector2i{0, 3};
    int solid = 0, deadly = 0;
    for (int number = 1; number < int(BlockType::END_OF_THE_ENUM); number++) {
        const auto type = BlockType(number);
        if (!ConfigData::DoesBlockHaveCollider(type) || stoodOnAtTheBottom.Contains(type)) continue;
        for (int way = 0; way < int(BlockDirection::END_OF_ENUM); way++) {
            world->SetBlock(BlockType::None, p);
            world->SetBlock(type, p);
            if (const WorldItem item = world->GetWorldItemData(p))
                item->blockDirection = BlockDirection(way);
            else if (way > 0)
                break;
            controller->ChangeBlock(p);
            const TileCollider& collider = Physics::Tile(p);
            const TilePicture& tile = ControllerHelper::tileView->At(TilePart::Block, p);
            Rect drawn = DrawnArea(tile.sprite);  // blocks aren't rotated or scaled
            drawn.x += tile.offset.x;
            drawn.y += tile.offset.y;
            const Vector2 half = collider.size / 2;
            const float height = collider.shape == TileCollider::Shape::Line     ? 0
                                 : collider.shape == TileCollider::Shape::Circle ? half.x
                                                                                 : half.y;
            const std::string name = std::string(NameOf(type)) + " turned to " + std::to_string(way);
            EXPECT_GT(drawn.Top(), collider.offset.y + height - tolerance) << "avatars hover above " << name;
            solid++;
            if (!collider.isTrigger) continue;
            EXPECT_LT(drawn.y, collider.offset.y - height + tolerance) << name;
            EXPECT_LT(drawn.x, collider.offset.x - half.x + tolerance) << name;
            EXPECT_GT(drawn.Right(), collider.offset.x + half.x - tolerance) << name;
            deadly++;
        }
    }
    EXPECT_GT(solid, 500);
    EXPECT_GT(deadly, 8);
}

// Most traps hurt on the whole tile in front of them, some only if touched.
TEST_F(Shapes, OfWhatTrapsEmitShowWhereItHurts) {
    Enter(480, 270);
    constexpr float besideAnAvatar = (Physics::tileSize - CharacterController2D::bodySize.x) / 2;
    int tried = 0;
    for (int number = 1; number < int(BlockType::END_OF_THE_ENUM); number++) {
        const auto type = BlockType(number);
        GenericStorage& storage = *ControllerHelper::genericStorage;
        if (!storage.GetRotateEffectByDirection(type) || ConfigData::IsBlockShooterTrap(type)) continue;
        float reach = 0;  // drawn to the right, from the trap's surface
        for (const Sprite* frame : storage.GetBlockEffectSprites(type))
            reach = std::max(reach, DrawnArea(frame).Right());
        if (reach == 0) continue;  // a beam
        tried++;
        if (ConfigData::ShouldTrapCauseTouchDamage(type))
            EXPECT_LE(reach, besideAnAvatar + 0.001f) << NameOf(type);
        else
            EXPECT_GT(reach, Physics::tileSize / 2) << NameOf(type);
    }
    EXPECT_GT(tried, 10);
}
