// Rain, snow, storms: particles that hang before the world's eye. The more the eye sees, the more of them there are.
// Auroras and meteors stand in the sky behind the world, always in the same size.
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

    struct Part;  // one kind of particles, as it is meant for the smallest view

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
