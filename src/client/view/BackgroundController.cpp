#include "client/view/BackgroundController.h"

#include "base/EnumNames.h"
#include "client/session/ControllerFinder.h"
#include "client/view/OpenSky.h"
#include "client/view/PixelPerfectCamera.h"
#include "client/world/WorldController.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/OptionalSprite.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Node.h"
#include "model/config/Layers.h"
#include "model/world/World.h"

// A backdrop's layers are pictures that repeat sideways: "backdrops/ForestBackground.0", the nearest, to ".4", and
// ".still", which never slides. Their lower row goes on downward.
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

// One layer's picture, side by side as far as the camera sees, where neither ground nor nearer layers hide it.
class Backdrop : public Drawable {
public:
    Ref<Backdrop> nearer;
    int order = 0;

    void Show(const Sprite* newSprite) {
        sprite = newSprite;
        lowestRow = Sprites::Cut(*sprite, {0, 0, sprite->size.x, 1});
        const Picture picture = Sprites::PictureOf(*sprite);
        const auto isRow = [&](int row, bool opaque) {
            for (int x = 0; x < picture.width; x++)
                if (picture.Pixel(x, row)[3] != (opaque ? 255 : 0)) return false;
            return true;
        };
        int empty = 0, solid = 0;
        while (empty < picture.height && isRow(empty, false)) empty++;
        while (solid < picture.height && isRow(picture.height - 1 - solid, true)) solid++;
        emptyShare = float(empty) / float(picture.height);
        solidShare = float(solid) / float(picture.height);
    }

    void Draw(DrawList& list, const Camera& camera) override {
        const Rect seen = camera.Visible(), place = PlaceOn(list);
        const float top = place.Top() - place.height * emptyShare, hidden = nearer ? nearer->HidesBelow(list) : seen.y;
        for (const Rect& part : OpenSky::PartsOf(camera)) {
            const Vector2 first = OnPixels(list, {part.x, std::max(part.y, hidden)});
            const Vector2 last = OnPixels(list, {part.Right(), std::min(part.Top(), top)});
            if (last.x <= first.x) continue;
            // From one height to another, of which the first is a share of the picture's own.
            const auto draw = [&](const Sprite& picture, float from, float to, float height, float share) {
                if (to <= from) return;
                list.AddFlowing({.corner = {first.x, from}, .right = {last.x - first.x, 0}, .up = {0, to - from}},
                                picture, {(last.x - first.x) / place.width, (to - from) / height},
                                {(first.x - place.x) / place.width, share},
                                {int(BlockSortingLayerType::Background), order});
            };
            const float from = std::max(first.y, place.y), below = std::min(last.y, place.y);
            draw(*sprite, from, last.y, place.height, (from - place.y) / place.height);
            draw(*lowestRow, first.y, below, below - first.y, 0);
        }
    }

private:
    static Vector2 OnPixels(const DrawList& list, Vector2 place) {  // between two it would blur
        return list.FromPixels(PixelPerfect::FitToGrid(list.ToPixels(place), 1));
    }
    Rect PlaceOn(const DrawList& list) const {
        const Vector2 scale = node->Scale(), size = sprite->SizeInUnits() * scale;
        const Vector2 corner = OnPixels(list, node->Position().XY() - sprite->pivot * scale / sprite->pixelsPerUnit);
        return {corner.x, corner.y, size.x, size.y};
    }
    float HidesBelow(const DrawList& list) const {
        const Rect place = PlaceOn(list);
        const float own = solidShare > 0 ? place.y + place.height * solidShare : -1e6f;
        return nearer ? std::max(own, nearer->HidesBelow(list)) : own;
    }

    const Sprite *sprite = nullptr, *lowestRow = nullptr;
    float emptyShare = 0, solidShare = 0;  // of its height: rows without anything at the top, opaque ones at the bottom
};

// Nobody leaves a world over its edges. The view reaches a little below the lowest row; it is dark there.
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

    bool hasFloor = true;  // not so an island in the sky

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
    Backdrop* farther = nullptr;
    for (const Layer& layer : layers) {
        Node* made = Node::Create(layer.name, background);
        made->SetLayer(Layers::Backdrop);
        made->AddComponent<ParallaxLayer>()->parallaxFactorType =
            type == LayerBackgroundType::HalloweenTowerBackground && layer.factor != ParallaxFactorType::None
                ? ParallaxFactorType::Tower
                : layer.factor;
        const Node* before = old ? old->Find(layer.name) : nullptr;
        if (before) made->SetLocalPosition(before->LocalPosition());
        const Sprite* sprite = Sprites::FindOptional(fmt::format("backdrops/{}.{}", NameOf(type), layer.picture));
        if (!sprite) continue;
        Backdrop* backdrop = made->AddComponent<Backdrop>();
        backdrop->Show(sprite);
        backdrop->order = order;
        if (farther) farther->nearer = backdrop;
        farther = backdrop;
        order += 2;  // what falls from the sky does so behind the mountains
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
