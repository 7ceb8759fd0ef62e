// Gives every tile a record, in every layer that can have one, up to the total size that the server allows.
#pragma once
#include "model/bson/SimpleBSON.h"
#include "model/items/Containers.h"
#include "model/world/World.h"

inline void FillUp(World& world) {
    constexpr std::size_t mostBytesOfRecords = 1'250'000;
    std::size_t bytes = 0;
    for (Vector2i p; p.x < world.worldSizeX; p.x++)
        for (p.y = world.bedrockRows; p.y < world.worldSizeY; p.y++) {
            world.SetBlock(BlockType::None, p);
            world.SetBlock(BlockType::DonationBox, p);
            world.SetBlock(BlockType::WiringLogicGateAND, p, LayerType::Wiring);
            if (const auto& item = world.GetWorldItemData(p)) bytes += SimpleBSON::Dump(item->GetAsBSON())->size();
        }
    // Gifts fill the rest.
    for (Vector2i p; p.x < world.worldSizeX; p.x++)
        for (p.y = world.bedrockRows; p.y < world.worldSizeY && bytes < mostBytesOfRecords; p.y++)
            if (auto* box = As<IDonationBox>(world.GetWorldItemData(p))) {
                const std::size_t before = SimpleBSON::Dump(box->GetAsBSON())->size();
                box->slots.assign(20, ItemSlot{InventoryKey(BlockType::SoilBlock), 1, nullptr, "0123456789ABCDEF"});
                bytes += SimpleBSON::Dump(box->GetAsBSON())->size() - before;
            }
}
