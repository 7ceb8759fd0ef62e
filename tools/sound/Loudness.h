// How sounds are heard.
#pragma once
#include "Synth.h"

// As ITU-R BS.1770 weighs pitches, in decibels: that of the loudest part of so many seconds. One channel is heard on
// both sides.
float Loudness(const Samples& samples, int channels, float seconds = 0.1f);
// The same on a phone, whose speaker has little below 450 Hz.
float LoudnessOnPhone(const Samples& samples, int channels, float seconds = 0.1f);
// Brings them to a loudness. Peaks bend where they would break off.
void Level(Samples& samples, int channels, float loudness, float seconds = 0.1f);
// Lifts the soft passages of music, which would be lost on a phone. What loops is even over its seam, too.
void EvenOut(Samples& samples, int channels);
// Gives deep sounds the overtones by which a small speaker lets one guess them.
void MakeHeardOnPhone(Samples& samples);
// The middle of its pitches in hertz, as loud as they are.
float Brightness(const Samples& samples, int channels);
