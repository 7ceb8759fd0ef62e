// The hub's street, beyond its old right edge, where features put up what they need. Two portals lead there and back.
#include "localserver/Furniture.h"
#include "localserver/answers/HubCharacters.h"
#include "model/items/Portals.h"
#include "model/items/Signs.h"

namespace {
void PutUpWay(World& world, Vector2i p, const char* own, const char* other, const char* says) {
    world.SetBlock(BlockType::Portal, p);
    if (auto* portal = As<IPortal>(world.GetWorldItemData(p))) {
        portal->entryPointID = own;
        portal->targetEntryPointID = other;
    }
    const Vector2i above = p + Vector2i{0, 1};
    world.SetBlock(BlockType::None, above);
    world.SetBlock(BlockType::SignLocalized, above);
    if (auto* sign = As<ISign>(world.GetWorldItemData(above))) sign->text = says;
}

void PutUpWayBack(World& world, Vector2i left) {
    PutUpWay(world, left + Vector2i{1, 0}, "STREET", "SQUARE", "SQUARE_SIGN");
}
// Some hubs already have this portal, and some have lost it.
void PutUpWayThere(World& world, Vector2i entrance) {
    if (world.GetPortalByEntryPointID("SQUARE")) return;
    for (int away = 2; away < world.worldSizeX; away++)
        for (const int aside : {away, -away})
            if (const auto ground = GroundAt(world, entrance.x + aside))
                return PutUpWay(world, *ground, "SQUARE", "STREET", "STREET_SIGN");
}
const Furniture back{WorldType::VantoraStation, "a way to the street", 3, PutUpWayBack},
    there{WorldType::VantoraStation, "a way to the street, on the square", 0, PutUpWayThere};
}  // namespace
