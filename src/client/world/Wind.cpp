#include "client/world/Wind.h"

#include "model/config/CommonValues.h"
#include "model/config/Device.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Traps.h"
#include "model/config/rules/Wind.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

namespace {
const WorldItemBase* RunningItemAt(const World& world, Vector2i mapPoint) {
    const WorldItemBase* item = world.IsMapPointInWorld(mapPoint) ? world.GetWorldItemData(mapPoint).get() : nullptr;
    return item && item->isAnimationOn ? item : nullptr;
}
}  // namespace

Vector2 Wind::At(const World& world, Vector2 feet, bool isGrounded) {
    const Vector2 middle = feet + Vector2{0, tileSize / 2};
    const Vector2i here = PositionConversions::ConvertWorldPointToMapPoint(middle);
    const auto strength = [isGrounded](BlockType fan) {
        return isGrounded ? ConfigData::GetWindForceXGrounded(fan) : ConfigData::GetWindForceXNotGrounded(fan);
    };
    Vector2 wind;
    const BlockType block = world.GetBlockType(here);
    if (const WorldItemBase* item = RunningItemAt(world, here)) {
        if (ConfigData::IsBlockWind(block) || ConfigData::IsBlockSpeedBoost(block)) {
            if (item->blockDirection == BlockDirection::Right) wind.x += strength(block);
            if (item->blockDirection == BlockDirection::Left) wind.x -= strength(block);
        }
        if (ConfigData::IsBlockElevator(block) && item->blockDirection == BlockDirection::Down)
            wind.y -= ConfigData::GetWindForceDown(block);
    }
    // Of the fans to the sides, only those that blow towards the avatar count, and less at a distance.
    constexpr int reach = 3;
    for (int way = 1; way <= reach; way++) {
        const float distance = Vector2{tileSize * float(way), tileSize / 2}.Length();
        const float share = Lerp(0, 1, 1 - distance / ConfigData::maxWindDistance);
        for (const int side : {1, -1}) {
            const Vector2i there = here + Vector2i{side * way, 0};
            const WorldItemBase* fan = RunningItemAt(world, there);
            if (!fan || !ConfigData::IsBlockWind(world.GetBlockType(there))) continue;
            const BlockDirection towards = side > 0 ? BlockDirection::Left : BlockDirection::Right;
            if (fan->blockDirection == towards) wind.x -= float(side) * share * strength(fan->blockType);
        }
    }
    // There are twice as many steps at 60 a second; the air's drag takes a little of each.
    if (ConfigData::fpsSetting == FPSSetting::FPS60) wind.x *= 0.49f;
    return wind;
}
