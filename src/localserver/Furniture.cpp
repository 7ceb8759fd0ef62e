#include "localserver/Furniture.h"

bool Furniture::PutUpMissing(World& world, Places& standing) {
    std::vector<const Furniture*> missing;
    for (const Furniture* each : Entered<Furniture>::All())
        if (each->where == world.worldType && !standing.contains(each->name)) missing.push_back(each);
    std::ranges::sort(missing, {}, [](const Furniture* each) { return std::string_view(each->name); });
    for (const Furniture* each : missing) {
        const Vector2i place = each->width > 0 ? world.Widen(each->width + 1) : world.playerStartPosition;
        each->putUp(world, place);
        standing[each->name] = place;
    }
    return !missing.empty();
}

bool Furniture::IsPartOf(const Places& standing, Vector2i p) {
    return std::ranges::any_of(Entered<Furniture>::All(), [&](const Furniture* each) {
        const auto found = standing.find(each->name);
        return found != standing.end() && p.x >= found->second.x && p.x < found->second.x + each->width;
    });
}
