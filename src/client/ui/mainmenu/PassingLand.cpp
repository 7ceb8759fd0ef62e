#include "client/ui/mainmenu/PassingLand.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "client/looks/AvatarCopy.h"
#include "client/view/PixelPerfectCamera.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "model/config/Avatar.h"
#include "model/config/Geometry.h"
#include "model/config/Layers.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/player/WearableHotSpotsValidity.h"

namespace {
constexpr float tile = ConfigData::tileSizeX, speed = 1.2f * tile, rowsInView = 360;
constexpr int distanceOrder = 0, treeOrder = 10, groundOrder = 20, sparkOrder = 2000;

// By layer: how fast it passes, as a part of the ground's speed.
constexpr float layerSpeeds[] = {0.4f, 0.2f, 0.1f, 0.05f, 0};

// The tint of near things in the evening.
constexpr Color dusk = Color::FromBytes(186, 150, 206);

// What stands on the ground.
constexpr const char* thingNames[] = {"Grass", "Sunflower", "GrassTall", "Rose",        "Grass",  "Mushroom",
                                      "Bush1", "RosePink",  "Grass",     "FenceWooden", "Rocks1", "GrassTall"};

// The land is the same for everyone, and goes on forever.
std::uint32_t Chance(int column) {
    std::uint32_t value = std::uint32_t(column) * 2654435761u;
    value = (value ^ value >> 15) * 2246822519u;
    return value ^ value >> 13;
}
int HeightAt(int column) {
    const auto x = float(column);
    return std::max(1, int(std::floor(2.4f + 0.9f * std::sin(x * 0.23f) + 0.6f * std::sin(x * 0.11f + 2))));
}

// For a player who hasn't logged in yet.
PlayerFaceData UsualLooks() {
    PlayerFaceData looks;
    looks.skinColorIndex = ConfigData::defaultSkinColorIndex;
    looks.hotSpotsBlockTypes = PlayerData::DefaultLook();
    for (const BlockType type :
         {BlockType::HairCasualBrown, BlockType::ShirtJerseyGreen, BlockType::PantsJeansBlue, BlockType::ShoesBrown})
        for (const AnimationHotSpots slot : WearableHotSpotsValidity::GetWearableHotSpots(type))
            looks.hotSpotsBlockTypes[slot] = type;
    return looks;
}

// The height of the runner's feet: hops up steps, and drops down them.
float FeetAt(float column) {
    const int here = int(std::floor(column));
    const float part = column - float(here);
    const auto ground = float(HeightAt(here)), before = float(HeightAt(here - 1)), next = float(HeightAt(here + 1));
    if (before > ground && part < 0.5f) return ground + (before - ground) * (1 - part * part * 4);
    if (next <= ground || part < 0.3f) return ground;
    const float hop = (part - 0.3f) / 0.7f;
    return Lerp(ground, next, hop * 2) + 0.5f * std::sin(hop * std::numbers::pi_v<float>);
}
}  // namespace

PassingLand* PassingLand::Create(Node* eye, Hour hour) {
    PassingLand* land = eye->AddComponent<PassingLand>();
    land->camera = eye->AddComponent<Camera>();
    land->camera->layers = ~(1u << Layers::Invisible);  // figures of the menu's pages
    land->hour = hour;
    std::vector<const Sprite*> distance;
    for (std::size_t i = 0; i < std::size(layerSpeeds); i++)
        distance.push_back(
            Sprites::Find(fmt::format("backdrops/{}Background.{}", hour == Hour::Day ? "Forest" : "Evening", i)));
    land->layers = LandLayer::Of(distance);
    for (const char* name : thingNames) land->things.push_back(Sprites::Find(std::string("blocks/") + name));
    land->turf = Sprites::Find("blocks/SoilBlock.top");
    land->soil = Sprites::Find("blocks/SoilBlock");
    land->trunk = Sprites::Find("blocks/TreeTrunk1");
    land->leaves = Sprites::Find("blocks/TreeTop");
    land->Update();
    return land;
}

// Each pixel of a picture covers a whole number of screen pixels.
void PassingLand::Update() {
    const float height = Window::Size().y, pixel = std::max(1.0f, std::round(height / rowsInView));
    camera->orthographicSize = height / pixel / 200;
    travelled += double(speed * Clock::deltaTime);
    if (runner) PlaceRunner(camera->Visible());
}

Color PassingLand::NearLight() const { return hour == Hour::Day ? light : dusk * light; }

void PassingLand::Draw(DrawList& list, const Camera& eye) {
    const Rect seen = eye.Visible();
    DrawDistance(list, seen);
    DrawGround(list, seen);
    DrawSparks(list, seen);
}

// The nearest first, as it hides some of the others.
void PassingLand::DrawDistance(DrawList& list, const Rect& seen) const {
    float hidden = seen.y + (turf && soil ? groundAt * seen.height : 0);
    for (std::size_t i = 0; i < layers.size(); i++) {
        const LandLayer* layer = layers[i];
        if (!layer) continue;
        const double passed = std::fmod(travelled * layerSpeeds[i], layer->picture.SizeInUnits().x);
        const Vector2 place{seen.x - float(passed), seen.Center().y};
        layer->Draw(list, place, {1, 1}, {seen.x, hidden, seen.width, seen.Top() - hidden}, {0, distanceOrder - int(i)},
                    light);
        hidden = std::max(hidden, layer->HidesBelow(list, place, {1, 1}));
    }
}

void PassingLand::DrawGround(DrawList& list, const Rect& seen) const {
    if (!turf || !soil || !trunk || !leaves) return;  // without pictures
    const SpriteLook look{.tint = NearLight()};
    const int first = int(std::floor(travelled / double(tile)));
    const int lowestRow = -int(std::ceil(groundAt * seen.height / tile));
    // Aligned with the screen's pixels, or there would be gaps between the blocks.
    const Vector2 start = PixelPerfect::FitToGrid({float(first * double(tile) - travelled), groundAt * seen.height},
                                                  1 / list.pixelsPerUnit);
    for (int i = -2; float(i) * tile < seen.width + 2 * tile; i++) {
        const int column = first + i, height = HeightAt(column);
        const Vector2 place{seen.x + start.x + float(i) * tile, seen.y + start.y};
        const std::uint32_t chance = Chance(column);
        for (int row = lowestRow; row < height; row++)
            list.Add(row == height - 1 ? *turf : *soil, place + Vector2{0, float(row) * tile}, {0, groundOrder}, look);
        const Vector2 top = place + Vector2{0, float(height) * tile};
        if (chance % 7 == 0)
            DrawTree(list, top, (hour == Hour::Day ? 2 : 1) + int(chance / 7 % 2));
        else if (const Sprite* thing = things[chance / 7 % things.size()]; thing && chance % 7 < 4)
            list.Add(*thing, top, {0, groundOrder}, look);
    }
}

void PassingLand::DrawTree(DrawList& list, Vector2 place, int height) const {
    const SpriteLook look{.tint = NearLight()};
    for (int row = 0; row <= height; row++)
        list.Add(*trunk, place + Vector2{0, float(row) * tile}, {0, treeOrder}, look);
    constexpr Vector2 crown[] = {{-24, -11}, {24, -11}, {-13, 11}, {13, 10}, {0, 0}};  // in pixels
    for (const Vector2 part : crown)
        list.Add(*leaves, place + Vector2{0, float(height) * tile} + part * PixelPerfect::worldPixelSize,
                 {0, treeOrder + 1}, look);
}

// Makes the runner only now, when the tables with the looks of clothes have been read.
void PassingLand::Start() {
    runner = Node::Create("Runner", node);
    const PlayerData* player = StaticPlayer::playerData;
    auto* avatar = runner->AddComponent<AvatarCopy>();
    avatar->Wear(player ? LooksOf(*player) : UsualLooks());
    avatar->PlayMainAnimation(AnimationNames::Move);
    runner->SetLayer(node->Layer(), true);
    PlaceRunner(camera->Visible());
}

void PassingLand::PlaceRunner(const Rect& seen) {
    constexpr float soles = 0.02f;  // below the avatar's own place
    const float aside = seen.width * (hour == Hour::Day ? 0.3f : 0.19f);
    const auto column = float((travelled + double(aside)) / double(tile));
    runner->SetPosition({seen.x + aside, seen.y + groundAt * seen.height + FeetAt(column) * tile + soles});
}

void PassingLand::DrawSparks(DrawList& list, const Rect& seen) const {
    const bool isDay = hour == Hour::Day;
    const auto now = float(std::fmod(Clock::time, 10000));
    for (int i = 0; i < 26; i++) {
        const std::uint32_t chance = Chance(i * 77);
        const auto part = [&](int shift) { return float(chance >> shift & 255) / 256; };
        const float across =
            part(0) - float(travelled) * 0.2f / seen.width + std::sin(now * (0.3f + part(8)) + part(16)) * 0.03f;
        const float up = 0.15f + part(8) * 0.6f + std::sin(now * (0.4f + part(16)) + float(i)) * 0.04f;
        const float glow = std::max(0.0f, std::sin(now * (0.6f + part(16)) + float(i) * 2));
        const float size = (i % 3 ? 0.01f : 0.02f) * (isDay ? 1 : 1.5f);
        list.Fill({seen.x + (across - std::floor(across)) * seen.width, seen.y + up * seen.height, size, size},
                  {0, sparkOrder}, (isDay ? Color{1, 1, 0.9f} : Color{1, 0.9f, 0.45f}).WithAlpha(glow * 0.85f));
    }
}
