// Odalys sells pets, and what they eat, in a shop of her own in the hub.
#include "localserver/Furniture.h"
#include "localserver/answers/Vendors.h"

namespace {
constexpr int across = 5, floors = 3, garden = 2;

void PutUpShop(World& world, Vector2i left) {
    const Vector2i corner = left + Vector2i{garden, 0};
    const auto put = [&](BlockType first, int number, Vector2i p) {
        const auto type = BlockType(int(first) + number);
        world.SetBlock(type, p, World::GetLayerOf(type).value_or(LayerType::Background));
    };
    for (int floor = 0; floor < floors; floor++)
        for (int x = 0; x < across; x++)
            put(BlockType::PetShopBackground1, (floors - 1 - floor) * across + x, corner + Vector2i{x, floor});
    for (int x = 0; x < 3; x++) put(BlockType::HubSignPetShop1, x, corner + Vector2i{1 + x, floors});
    PutUpVendor(world, corner + Vector2i{across / 2, 0}, VendorNPCVisualLookType::PetsVendorOdalys);
}
const Furniture ENTRY{WorldType::VantoraStation, "pet shop", across + 2 * garden, PutUpShop};
}  // namespace
