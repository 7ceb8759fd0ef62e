// Effects, written as one line each; the layers of a sound are separated by "|".
//     family wood : sine 520 0.11 | noise 0.02           layers from which others are made
//     loudness -20                                       of all clips below
//     hit_wood : wood long 1.1                           a family, changed: pitch, long and loud are factors
//     step_* 1..5 : * long 0.7 attack 0.004              for each family of the file, five that differ a little
//     levelup : play musicbox 140 C5:0.5 E5:0.5 G5:2     recorded instruments: beats a minute, then notes;
//                                                        "loud 0.5" and "at 0.2" may stand before them
// For other kinds of layers see Synth.h.
#pragma once
#include <map>
#include <mutex>

#include "Orchestra.h"

struct Clip {
    std::string name;
    Samples samples;
};

class ClipBook {
public:
    void Read(const std::string& text);  // of one file; throws if something is wrong with it
    std::size_t Count() const { return recipes.size(); }
    Clip Make(std::size_t index);  // from any thread

private:
    struct Recipe {
        std::string name, layers;
        float loudness;
        bool isVaried;
    };
    std::map<std::string, std::string> families;
    std::vector<Recipe> recipes;
    std::unique_ptr<Orchestra> orchestra;
    std::mutex orchestraMutex;

    void AddLayer(const std::string& text, Samples& samples, std::mt19937& random, bool isVaried);
    void AddMusic(const std::string& text, Samples& samples);
};
