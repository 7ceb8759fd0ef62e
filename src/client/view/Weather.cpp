#include "client/view/Weather.h"

#include <cmath>

#include "client/session/ControllerHelper.h"
#include "client/view/BrindleCamera.h"
#include "engine/draw/Camera.h"
#include "engine/draw/ParticleLooks.h"
#include "engine/scene/Node.h"
#include "model/config/ItemTypes.h"
#include "model/config/Layers.h"

// Where particles come from. This also decides what grows with the view: how long they take to cross it, how many there
// are, and how wide the edge is that they come from.
enum class From : std::uint8_t {
    Top,
    Bottom,
    Left,
    TopForAWhile,      // they vanish on their way, however large the view is
    BottomNowAndThen,  // as many in every view
    Sky,               // behind the world, from above the view
};

struct Weather::Part {
    WeatherType weather;
    const char* look;
    From from;
};

namespace {
using enum WeatherType;

constexpr Weather::Part parts[] = {{HeavyRain, "HeavyRain", From::Top},
                                   {PixelTrail, "PixelTrail", From::Top},
                                   {SandStorm, "SandStorm", From::Left},
                                   {SandStorm, "SandClouds", From::Left},
                                   {LightRain, "LightRain", From::Top},
                                   {LightSnow, "LightSnow", From::Top},
                                   {SnowStorm, "SnowStorm", From::Top},
                                   {SnowStorm, "SnowClouds", From::Top},
                                   {DeepNether, "DeepNetherEmbers", From::Bottom},
                                   {Halloween, "HalloweenWisps", From::Bottom},
                                   {Halloween, "HalloweenMist", From::Left},
                                   {Halloween, "HalloweenSkulls", From::BottomNowAndThen},
                                   {HalloweenTower, "TowerSparks", From::Bottom},
                                   {Hearts, "Hearts", From::TopForAWhile},
                                   {Mining, "MiningDust", From::TopForAWhile},
                                   {AuroraBorealis, "Aurora", From::Sky},
                                   {Armageddon, "MeteorGlow", From::Sky},
                                   {Armageddon, "Meteors", From::Sky}};

constexpr Vector2 smallestView{2.56f, 1.92f};

bool IsInSky(WeatherType type) { return type == AuroraBorealis || type == Armageddon; }

// The further the camera is zoomed out, the thinner the weather, as it would hide the world.
float Density() {
    constexpr float densities[] = {0.6f, 0.7f, 0.8f, 1};  // by CameraZoomLevel
    const BrindleCamera* camera = ControllerHelper::brindleCamera;
    const auto zoom = camera ? std::size_t(camera->GetZoomLevel()) : std::size(densities);
    return zoom < std::size(densities) ? densities[zoom] : 1;
}

void Scale(Between& range, float times) { range = {range.least * times, range.most * times}; }

ParticleLook Fitted(const Weather::Part& part, Vector2 growth) {
    ParticleLook look = ParticleLooks::Find(part.look);
    const bool isSideways = part.from == From::Left;
    const float across = isSideways ? growth.y : growth.x, along = isSideways ? growth.x : growth.y;
    if (part.from == From::Sky) return look;
    (isSideways ? look.area.y : look.area.x) *= across;
    if (part.from != From::BottomNowAndThen) look.rate *= Density() * across;
    if (part.from != From::BottomNowAndThen && part.from != From::TopForAWhile) Scale(look.lifetime, along);
    look.most = int(std::ceil(look.rate * look.lifetime.most)) + 1;
    return look;
}

Vector2 OriginIn(const Rect& view, From from) {
    switch (from) {
        case From::Left: return {view.x, view.Center().y};
        case From::Bottom:
        case From::BottomNowAndThen: return {view.Center().x, view.y};
        default: return {view.Center().x, view.Top()};
    }
}
}  // namespace

Node* Weather::Create(WeatherType type) {
    const bool isInSky = IsInSky(type);
    Camera* eye = isInSky ? ControllerHelper::backgroundCamera : ControllerHelper::mainCamera;
    if (type == None || !eye) return nullptr;
    Node* node = Node::Create("Weather", eye->node);
    Weather* weather = node->AddComponent<Weather>();
    weather->type = type;
    weather->eye = eye;
    for (const Part& part : parts) {
        if (part.weather != type) continue;
        auto* particles = Node::Create(part.look, node)->AddComponent<ParticleSystem>();
        particles->sortingLayer = int(isInSky ? BlockSortingLayerType::Background : BlockSortingLayerType::Weather);
        particles->sortingOrder = isInSky;  // between the sky and the landscape in front of it
        particles->node->SetLayer(isInSky ? Layers::Backdrop : node->Layer());
        weather->falls.push_back({&part, particles});
    }
    weather->Fit();
    return node;
}

// Restarts the weather in the new size, as if it had been going on for a while.
void Weather::Fit() {
    fittedTo = eye->HalfSize();
    const Rect view = eye->Visible();
    const Vector2 growth{view.width / smallestView.x, view.height / smallestView.y};
    for (const Fall& fall : falls) {
        ParticleSystem& particles = *fall.particles;
        particles.look = Fitted(*fall.part, growth);
        particles.node->SetPosition(OriginIn(view, fall.part->from));
    }
    FollowEye();
    for (const Fall& fall : falls) {
        fall.particles->Clear();
        fall.particles->Play();
        fall.particles->Ripen();
    }
}

void Weather::LateUpdate() {
    if (!eye) return;
    const Vector2 size = eye->HalfSize();
    size == fittedTo ? FollowEye() : Fit();
}

// Particles that leave the view on one side come back on the other: however the camera moves or jumps, it rains
// everywhere.
void Weather::FollowEye() {
    const Rect view = eye->Visible();
    for (const Fall& fall : falls) {
        const float margin = fall.particles->look.size.most + 0.1f;
        fall.particles->field = {view.x - margin, view.y - margin, view.width + 2 * margin, view.height + 2 * margin};
    }
}
