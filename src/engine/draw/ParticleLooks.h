// How particles look, by the names in assets/looks/particles/, where each feature has a file of its own.
//     sparks->look = ParticleLooks::Find("Sparks");
//
// Sparks, smoke, rain: whatever consists of many small pictures that fly and fade. A name, and how it differs from
// white squares of four pixels that fly upwards for a second, ten of them each:
//     rate 30         a second                      burst 20        at once when it begins, and no more then
//     for 0.5         seconds until it ends itself  most 400        at one time
//     life 0.3 0.6    seconds, drawn for each       speed 1 2       scene units a second; a tile measures 0.32
//     toward 90 30    degrees counter-clockwise from the right, and how far apart around that
//     pull 0 -2       makes it faster               drag 2          the share of its speed that it loses a second
//     area 0.3 0.1    where they begin              spin -90 90     degrees a second
//     size 0.02 0.05  scene units; a pixel is 0.01  grow 1.5        times that, at their end
//     streak 0.03     as long as their way in so many seconds
//     color ffe664 ff5a1400   at the beginning and at the end, where they are transparent unless it says more
//     picture effects/star effects/heart            light           adds itself to what lies behind
//     follows         they move along with what they come from
// A line that begins with a blank goes on with the one before it.
#pragma once
#include "engine/draw/ParticleSystem.h"

namespace ParticleLooks {
// Adds those of the text, and answers what is wrong with it, a line each.
std::vector<std::string> Read(const std::string& text);
const ParticleLook& Find(std::string_view name);  // an unknown one shows nothing, and is logged once
}  // namespace ParticleLooks
