// Recorded instruments.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "Synth.h"

struct Note {
    std::string instrument;
    int key;               // as on a piano; of the drums, which one
    double start, length;  // seconds
    int strength;          // up to 127
    bool isMelody = false;
};

// "Bb3", "F#4"; of drums one letter. Throws when there is none.
int KeyOf(const std::string& instrument, const std::string& note);
bool IsDrums(const std::string& instrument);

class Orchestra {
public:
    Orchestra();
    ~Orchestra();
    // Left and right in turn. One that loops begins with what rings on from its end.
    Samples Play(std::vector<Note> notes, double seconds, bool isLoop);

private:
    struct Players;
    std::unique_ptr<Players> players;
};
