// Recorded instruments.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "Synth.h"

struct Note {
    std::string instrument;
    int key;               // its MIDI number; for drums, which one
    double start, length;  // seconds
    int strength;          // up to 127
    bool isMelody = false;
};

// "Bb3", "F#4"; for drums a letter. Throws if there is no such note.
int KeyOf(const std::string& instrument, const std::string& note);
bool IsDrums(const std::string& instrument);

class Orchestra {
public:
    Orchestra();
    ~Orchestra();
    // Left and right samples in turn. A loop begins with whatever still rings from its end.
    Samples Play(std::vector<Note> notes, double seconds, bool isLoop);

private:
    struct Players;
    std::unique_ptr<Players> players;
};
