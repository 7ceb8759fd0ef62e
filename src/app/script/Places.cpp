#include "app/script/Places.h"

#include "base/Numbers.h"
#include "config/Geometry.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Rectangle.h"

Vector2 Places::Read(const ScriptStep& step, std::size_t& next) {
    const std::string& first = step.Word(next++);
    if (first == "tile") {
        const Vector2 tile{float(step.Number(next)), float(step.Number(next + 1))};
        next += 2;
        const Camera* camera = Camera::Main();
        if (!camera) throw ScriptFailure("no world is shown");
        return camera->SceneToScreen({tile.x * ConfigData::tileSizeX, tile.y * ConfigData::tileSizeY});
    }
    if (const auto x = ParseFloat(first)) return {*x, float(step.Number(next++))};

    const Node* node = Scenes::FindByName(first);
    const Rectangle* rectangle = node ? node->GetComponent<Rectangle>() : nullptr;
    if (!rectangle) throw ScriptFailure("there is no visible interface object \"" + first + "\"");
    return rectangle->OnScreen().Center();
}
