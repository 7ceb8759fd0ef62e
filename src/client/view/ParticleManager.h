// Short effects anywhere in the world that don't belong to anything. Their particle systems are used in turn.
//     ParticleManager::Play("PinataBursts", place);
#pragma once
#include <array>
#include <optional>
#include <string_view>

#include "base/Vectors.h"
#include "engine/scene/Component.h"

class ParticleSystem;

class ParticleManager : public Component {
public:
    // `look` is a name in assets/looks/particles/. A colour and a number of pieces replace its own. Ignored outside a
    // world.
    static void Play(std::string_view look, Vector2 place, std::optional<Color> color = {}, int pieces = 0);

private:
    std::array<Ref<ParticleSystem>, 24> effects;
    std::size_t next = 0;
};
