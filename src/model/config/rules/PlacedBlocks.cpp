#include "model/config/rules/PlacedBlocks.h"

#include "model/config/Geometry.h"
#include "model/config/Times.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Pick.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

using enum BlockType;

BlockType ConfigData::GetConnectedWaterForWaterFall(BlockType type) {
    return Pick(type,
                {{WaterFall, Water},
                 {BloodFall, Blood},
                 {AcidFall, Acid},
                 {WaterDarkRiverFall, WaterDarkRiver},
                 {WaterClearFall, WaterClear},
                 {OilFall, Oil},
                 {NaphthaFall, Naphtha}},
                None);
}

float ConfigData::GetOpenAfterTouchDelayTime(BlockType type) {
    return Pick<float>(
        type,
        {{CloudPlatform, 0}, {CottonCandyPlatform, 0}, {TrapdoorMetalPlatform, 0.5f}, {TrapdoorWoodenPlatform, 0.5f}},
        1);
}

std::int32_t ConfigData::GetOpenAfterTouchDelayDeactivateColliderFrame(BlockType type) {
    return IsOneOf(type, {CloudPlatform, CottonCandyPlatform}) ? 5 : 0;
}

std::int64_t ConfigData::GetChangeTicks(BlockType type) {
    return Pick<std::int64_t>(type, {{FantasySwordInStone, changeTime2.ticks}, {FantasyWell, changeTime1.ticks}}, 0);
}

BlockType ConfigData::GetPrizeBlockTypeByChangeBlock(BlockType type) {
    return type == FantasySwordInStone ? WeaponSwordCalibur : None;
}

Vector3 ConfigData::GetBlockEffectEulerAnglesByDirection(BlockDirection direction) {
    switch (direction) {
        case BlockDirection::Up: return upEulerAngles;
        case BlockDirection::Down: return downEulerAngles;
        case BlockDirection::Left: return leftEulerAngles;
        default: return rightEulerAngles;
    }
}

BlockType ConfigData::ConvertBlockTypeToSplashBlockType(BlockType type) {
    return Pick(type, {{GlueBlock, GlueBlock}, {GluePlatform, GlueBlock}, {ToffeeBlock, ToffeeBlock}}, None);
}

bool ConfigData::CanPlaceSeedTopOf(BlockType type) { return type != EntrancePortal && DoesBlockHaveCollider(type); }

bool ConfigData::IsBlockOnlyRatingBoard(BlockType type) {
    return type == RatingBoard && SessionState::world && SessionState::world->amountOfRatingBoardsInWorld == 1;
}
