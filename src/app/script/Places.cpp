#include "app/script/Places.h"

#include "app/script/Shown.h"
#include "base/EnumNames.h"
#include "base/Numbers.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/WorldButtonsUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/world/WorldController.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Rectangle.h"
#include "features/enemies/Enemies.h"
#include "features/events/Events.h"
#include "model/config/EnemyTypes.h"
#include "model/config/Geometry.h"
#include "model/world/World.h"

std::optional<Vector2i> Places::ReadTile(const ScriptStep& step, std::size_t& next) {
    const std::string& first = step.Word(next);
    if (first == "creature") {
        const Spirit* creature = Spirit::current;
        if (!creature) throw ScriptFailure("there is no event creature here");
        next++;
        return creature->GetCurrentMapPoint();
    }
    if (first == "stack") {
        const std::vector<CollectableData>& stacks = ShownWorld().world->collectables;
        if (stacks.empty()) throw ScriptFailure("nothing lies on the ground");
        next++;
        return stacks.front().mapPoint;
    }
    if (first != "tile" && first != "near") return std::nullopt;
    if (first == "tile" && !ParseFloat(step.Word(next + 1))) {
        const std::string& name = step.Word(next + 1);
        const auto p = ShownWorld().world->GetFirstMapPointOfBlockType(BlockNamed(name));
        if (!p) throw ScriptFailure("this world has no " + name);
        next += 2;
        return p;
    }
    const Vector2i tile{int(step.Number(next + 1)), int(step.Number(next + 2))};
    next += 3;
    return first == "tile" ? tile : ShownAvatar().GetPlayerMapPoint() + tile;
}

Vector2i Places::Tile(const ScriptStep& step, std::size_t& next) {
    const auto tile = ReadTile(step, next);
    if (!tile) throw ScriptFailure("a tile is missing");
    return *tile;
}

Vector2 Places::Read(const ScriptStep& step, std::size_t& next) {
    if (const auto tile = ReadTile(step, next)) {
        const Camera* camera = Camera::Main();
        if (!camera) throw ScriptFailure("no world is shown");
        return camera->SceneToScreen({float(tile->x) * ConfigData::tileSizeX, float(tile->y) * ConfigData::tileSizeY});
    }
    const std::string& first = step.Word(next++);
    if (first == "item") {
        const std::string& name = step.Word(next++);
        const GameplayUI* display = ControllerHelper::gameplayUI;
        const Node* slot = display ? display->inventoryControl->FindSlot(InventoryKey(BlockNamed(name))) : nullptr;
        if (!slot) throw ScriptFailure("the inventory shows no " + name);
        return slot->rectangle->OnScreen().Center();
    }
    if (first == "enemy") {
        const auto type = Named<AIEnemyType>(step.Word(next++));
        for (const AIEnemies::Seen& each : AIEnemies::All())
            if (each.type == type && !each.isHidden) return Camera::Main()->SceneToScreen(each.place);
        throw ScriptFailure("no " + step.words[next - 1] + " is there");
    }
    if (first == "bubble") {
        const Vector2i tile = ReadTile(step, next).value_or(Vector2i());
        const Node* bubble =
            ControllerHelper::worldButtonsUI ? ControllerHelper::worldButtonsUI->FindBubble(tile) : nullptr;
        if (!bubble) throw ScriptFailure(fmt::format("no bubble is shown over {} {}", tile.x, tile.y));
        return bubble->rectangle->OnScreen().Center();
    }
    if (const auto x = ParseFloat(first)) return {*x, float(step.Number(next++))};

    const Node* node = Scenes::FindByName(first);
    if (node && !node->rectangle && Camera::Main()) return Camera::Main()->SceneToScreen(node->Position().XY());
    const Rectangle* rectangle = node ? node->GetComponent<Rectangle>() : nullptr;
    if (!rectangle) throw ScriptFailure("there is no visible interface object \"" + first + "\"");
    return rectangle->OnScreen().Center();
}
