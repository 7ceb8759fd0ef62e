#include "engine/sound/Heard.h"

#include <cmath>

#include "engine/scene/Scene.h"
#include "engine/sound/AudioSource.h"

std::vector<std::string> HeardClips() {
    constexpr float noticed = -20;  // decibels; the clips themselves are all about equally loud
    std::vector<std::string> clips;
    Scenes::ForEachRoot([&](Node& root) {
        for (const AudioSource* source : root.GetComponentsInChildren<AudioSource>()) {
            const Mixer::Settings& settings = source->settings;
            if (!source->sound || (settings.loop && !source->IsPlaying())) continue;
            if (20 * std::log10(settings.volume) + Mixer::Volume(settings.group) >= noticed)
                clips.push_back(source->sound->name);
        }
    });
    return clips;
}
