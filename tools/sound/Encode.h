// Writes Ogg Vorbis files.
#pragma once
#include <cstdint>
#include <vector>

#include "Synth.h"

std::vector<std::uint8_t> Encode(const Samples& samples, int channels, float quality);
