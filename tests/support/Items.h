// Items used in many tests.
#pragma once
#include "model/player/InventoryKey.h"

inline constexpr InventoryKey soil{BlockType::SoilBlock, InventoryItemType::Block},
    seeds{BlockType::SoilBlock, InventoryItemType::Seed}, bricks{BlockType::GreyBrick, InventoryItemType::Block},
    hat{BlockType::HatCapBlue, InventoryItemType::WearableItem};
