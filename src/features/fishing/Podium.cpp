// The last winners of the cups, by name on the podium in the hub.
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"
#include "engine/scene/Node.h"
#include "engine/text/TextLabel.h"
#include "features/fishing/Fishing.h"
#include "model/config/ItemTypes.h"
#include "model/world/World.h"

namespace {
struct Plate {
    BlockType wall;
    float height;  // of its middle, above that of the tile
};
constexpr Plate plates[] = {{BlockType::FishTournamentBackground6, -0.135f},
                            {BlockType::FishTournamentBackground4, -0.105f},
                            {BlockType::FishTournamentBackground5, 0.055f}};
constexpr float plateWidth = 0.28f;

Ref<Node> names;  // all of them, to be replaced when there are new winners

void Engrave(const std::string& name, Vector2 place) {
    auto* label = Node::Create("Winner", names)->AddComponent<TextLabel>();
    TextStyle style;
    style.size = 16;
    style.align = TextAlign::Center;
    style.rows = TextRows::Middle;
    label->text.SetStyle(style);
    label->SetText(name);
    label->pixelsPerUnit = 250;
    label->color = Color::FromBytes(52, 32, 38);
    label->sortingLayer = int(BlockSortingLayerType::BackgroundEffects);
    const float scale = std::min(1.0f, plateWidth / std::max(label->Size().x, 0.01f));
    label->node->SetPosition(place);
    label->node->SetLocalScale({scale, scale});
}
}  // namespace

void Fishing::SetFishTournamentTrophyText(const std::string& baby, const std::string& fisherman,
                                          const std::string& pro) {
    const WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->world) return;
    if (names) Destroy(names);
    names = Node::Create("FishingPodium");
    const std::string* winners[] = {&baby, &fisherman, &pro};
    const World& world = *controller->world;
    for (int y = 0; y < world.worldSizeY; y++)
        for (int x = 0; x < world.worldSizeX; x++)
            for (std::size_t i = 0; i < std::size(plates); i++)
                if (world.GetBlockType({x, y}, LayerType::Background) == plates[i].wall && !winners[i]->empty() &&
                    *winners[i] != "-")
                    Engrave(*winners[i],
                            WorldController::ConvertMapPointToWorldPoint({x, y}) + Vector2{0, plates[i].height});
}
