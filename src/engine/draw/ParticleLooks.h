// How particles look, by the names in assets/looks/particles.txt.
//     sparks->look = ParticleLooks::Find("Sparks");
#pragma once
#include "engine/draw/ParticleSystem.h"

namespace ParticleLooks {
// Adds those of the text, and answers what is wrong with it, a line each.
std::vector<std::string> Read(const std::string& text);
const ParticleLook& Find(std::string_view name);  // an unknown one shows nothing, and is logged once
}  // namespace ParticleLooks
