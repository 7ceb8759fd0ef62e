// How a change progresses from its start to its end.
#pragma once
#include <cstdint>

// "Out" slows down towards the end, "In" starts slowly, "InOut" does both.
enum class Ease : std::uint8_t {
    Linear,
    QuadIn,
    QuadOut,
    CubicOut,
    QuartIn,
    QuintOut,
    ExpoIn,
    ExpoOut,
    CircOut,
    BackOut,
    ElasticIn,
    ElasticOut,
    SineIn,
    SineOut,
    SineInOut,
    BounceOut,
    BounceInOut,
};

// From 0 at `time` 0 to 1 at `time` 1; a few overshoot on the way.
float Eased(Ease ease, float time);
