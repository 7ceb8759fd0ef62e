// Looks of particles, by their names in assets/looks/particles/, where each feature has its own file.
//     sparks->look = ParticleLooks::Find("Sparks");
//
// They describe sparks, smoke or rain: anything made of many small pictures that fly and fade. A name is followed by
// the differences from the default: ten white squares of four pixels a second, each flying upwards for a second.
//     rate 30         a second                      burst 20        all at once at the start, and no more later
//     for 0.5         seconds until it stops        most 400        at one time
//     life 0.3 0.6    seconds, random for each      speed 1 2       scene units a second; a tile measures 0.32
//     toward 90 30    degrees counter-clockwise from the right, and the width of the range around that
//     pull 0 -2       added to its speed a second   drag 2          the share of its speed that it loses a second
//     area 0.3 0.1    in which they start           spin -90 90     degrees a second
//     size 0.02 0.05  scene units; a pixel is 0.01  grow 1.5        times that, at their end
//     streak 0.03     stretched by the distance that they cover in so many seconds
//     color ffe664 ff5a1400   at the start and at the end; without the second they become transparent
//     picture effects/star effects/heart            light           additive: brightens what is behind it
//     follows         they move along with their source
// A line that begins with a blank continues the one before it.
#pragma once
#include "engine/draw/ParticleSystem.h"

namespace ParticleLooks {
// Adds the looks in the text, and returns its errors, one string for each.
std::vector<std::string> Read(const std::string& text);
const ParticleLook& Find(std::string_view name);  // an unknown one shows nothing, and is logged once
}  // namespace ParticleLooks
