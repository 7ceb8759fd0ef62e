#include "client/view/BackgroundController.h"

#include "base/EnumNames.h"
#include "client/session/ControllerFinder.h"
#include "client/view/LandLayer.h"
#include "client/view/OpenSky.h"
#include "client/world/WorldController.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/OptionalSprite.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Node.h"
#include "model/config/Layers.h"
#include "model/world/World.h"

// A backdrop's layers are pictures that repeat sideways: "backdrops/ForestBackground.0", the nearest, to ".4", and
// ".still", which never slides. Their lowest row is continued downwards.
namespace {
const ControllerFinder ENTRY{"Background", ControllerHelper::backgroundController};

struct Layer {
    const char* name;
    const char* picture;
    ParallaxFactorType factor;
};
constexpr Layer layers[] = {
    {"NoParallax", "still", ParallaxFactorType::None}, {"Parallax4", "4", ParallaxFactorType::UltraFast},
    {"Parallax3", "3", ParallaxFactorType::ExtraFast}, {"Parallax2", "2", ParallaxFactorType::Fast},
    {"Parallax1", "1", ParallaxFactorType::Normal},    {"Parallax0", "0", ParallaxFactorType::Slow}};

constexpr Color skies[] = {
    Color::FromBytes(126, 200, 232),  // Forest
    Color::FromBytes(24, 26, 58),     // Night
    Color::FromBytes(11, 10, 26),     // Space
    Color::FromBytes(246, 206, 140),  // Desert
    Color::FromBytes(190, 226, 240),  // Ice
    Color::FromBytes(18, 14, 44),     // Star
    Color::FromBytes(250, 190, 218),  // Candy
    Color::FromBytes(52, 26, 66),     // HalloweenTower
    Color::FromBytes(44, 46, 70),     // Cemetery
    Color::FromBytes(58, 16, 20),     // Nether
    Color::FromBytes(150, 180, 206),  // City
    Color::FromBytes(92, 176, 240),   // BlueSky
    Color::FromBytes(30, 24, 62),     // JetRace
};

// A layer, drawn only where neither the ground nor nearer layers hide it.
class Backdrop : public Drawable {
public:
    const LandLayer* land = nullptr;
    Ref<Backdrop> nearer;
    int order = 0;

    void Draw(DrawList& list, const Camera& camera) override {
        const float hidden = nearer ? nearer->HidesBelow(list) : camera.Visible().y;
        for (const Rect& part : OpenSky::PartsOf(camera)) {
            const float bottom = std::max(part.y, hidden);
            land->Draw(list, node->Position().XY(), node->Scale(), {part.x, bottom, part.width, part.Top() - bottom},
                       {int(BlockSortingLayerType::Background), order});
        }
    }

private:
    float HidesBelow(const DrawList& list) const {
        const float own = land->HidesBelow(list, node->Position().XY(), node->Scale());
        return nearer ? std::max(own, nearer->HidesBelow(list)) : own;
    }
};

// Walls around the world, and darkness below its lowest row, of which the view shows a little.
class WorldBounds : public Drawable {
public:
    void Surround(const Rect& world) {
        inside = world;
        Physics::SetWalls(inside, Layers::Block);
    }

    void Draw(DrawList& list, const Camera& camera) override {
        const Rect seen = camera.Visible();
        if (seen.y >= inside.y || !hasFloor) return;
        list.Fill({seen.x, seen.y, seen.width, inside.y - seen.y}, {int(BlockSortingLayerType::Background)},
                  Color::FromBytes(20, 18, 28));
    }

    bool hasFloor = true;  // false for an island in the sky

private:
    Rect inside;
};
}  // namespace

Vector2 ParallaxLayer::Factors() const {
    constexpr Vector2 factors[] = {{0, 0},         {0.7f, 0.95f},   {0.8f, 0.96f}, {0.9f, 0.97f},
                                   {0.95f, 0.98f}, {0.975f, 0.99f}, {0.2f, 0.2f}};
    return factors[std::size_t(parallaxFactorType)];
}

void ParallaxLayer::Move(Vector2 way) { node->SetLocalPosition(node->LocalPosition() + Vector3(way * Factors())); }

Color BackgroundController::GetCameraColor(LayerBackgroundType type) {
    return std::size_t(type) < std::size(skies) ? skies[std::size_t(type)] : Color::white;
}

void BackgroundController::ChangeCameraColor(LayerBackgroundType type) {
    if (ControllerHelper::backgroundCamera) ControllerHelper::backgroundCamera->background = GetCameraColor(type);
    const WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->world) return;
    WorldBounds* bounds = node->GetOrAddComponent<WorldBounds>();
    bounds->Surround(controller->world->GetWorldBounds());
    bounds->hasFloor = controller->world->bedrockRows > 0;
}

void BackgroundController::ActivateBackground(LayerBackgroundType type) {
    if (std::size_t(type) >= std::size(skies)) return;
    const Ref<Node> old = background;
    background = Node::Create(std::string(NameOf(type)), node);
    int order = 0;
    std::vector<const Sprite*> pictures;
    for (const Layer& layer : layers)
        pictures.push_back(Sprites::FindOptional(fmt::format("backdrops/{}.{}", NameOf(type), layer.picture)));
    const std::vector<const LandLayer*> lands = LandLayer::Of(pictures);
    Backdrop* farther = nullptr;
    for (std::size_t i = 0; i < lands.size(); i++) {
        const Layer& layer = layers[i];
        Node* made = Node::Create(layer.name, background);
        made->SetLayer(Layers::Backdrop);
        made->AddComponent<ParallaxLayer>()->parallaxFactorType =
            type == LayerBackgroundType::HalloweenTowerBackground && layer.factor != ParallaxFactorType::None
                ? ParallaxFactorType::Tower
                : layer.factor;
        const Node* before = old ? old->Find(layer.name) : nullptr;
        if (before) made->SetLocalPosition(before->LocalPosition());
        if (!lands[i]) continue;
        Backdrop* backdrop = made->AddComponent<Backdrop>();
        backdrop->land = lands[i];
        backdrop->order = order;
        if (farther) farther->nearer = backdrop;
        farther = backdrop;
        order += 2;  // meteors and auroras are between the sky and the mountains
    }
    const WorldController* controller = ControllerHelper::worldController;
    if (controller && controller->world) node->SetPosition(controller->world->GetBackgroundPosition());
    if (old) Destroy(old);
}

void BackgroundController::MoveParallax(Vector2 way) {
    if (!background) return;
    for (const auto& layer : background->Children())
        if (ParallaxLayer* parallax = layer->GetComponent<ParallaxLayer>()) parallax->Move(way);
}
