// Rain, snow, storms: particles in front of the world's camera. The larger the view, the more of them there are.
// Auroras and meteors are in the sky behind the world, always at the same size.
//     Weather::Create(WeatherType::SnowStorm);
#pragma once
#include <vector>

#include "engine/draw/ParticleSystem.h"
#include "model/world/WorldEnums.h"

class Camera;

class Weather : public Component {
public:
    static Node* Create(WeatherType type);  // null for none
    WeatherType Type() const { return type; }

    void LateUpdate() override;

    struct Part;  // one kind of particles, as designed for the smallest view

private:
    struct Fall {
        const Part* part;
        Ref<ParticleSystem> particles;
    };
    void Fit();
    void FollowEye();

    WeatherType type = WeatherType::None;
    Vector2 fittedTo;  // half of the view
    Ref<Camera> eye;
    std::vector<Fall> falls;
};
