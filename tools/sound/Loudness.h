// How sounds are heard.
#pragma once
#include "Synth.h"

// In decibels, with pitches weighted as in ITU-R BS.1770: the loudest part of so many seconds. A single channel is
// heard on both sides.
float Loudness(const Samples& samples, int channels, float seconds = 0.1f);
// The same on a phone, whose speaker has little below 450 Hz.
float LoudnessOnPhone(const Samples& samples, int channels, float seconds = 0.1f);
// Brings a sound to that loudness. Peaks that would be clipped are bent.
void Level(Samples& samples, int channels, float loudness, float seconds = 0.1f);
// Makes the soft passages of music louder, which would be lost on a phone. A loop is even over its seam, too.
void EvenOut(Samples& samples, int channels);
// Adds overtones to deep sounds, by which they can be recognised on a small speaker.
void MakeHeardOnPhone(Samples& samples);
// The mean of its pitches in hertz, weighted by their loudness.
float Brightness(const Samples& samples, int channels);
