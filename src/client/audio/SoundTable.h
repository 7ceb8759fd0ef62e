// What each kind of sound plays, and how. The table is in assets/sounds/kinds.txt, which explains its format.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "model/config/Functions.h"

enum class SoundKey : std::uint8_t { Block, Material, Enemy, Rarity, CardType };  // what a kind's sound can depend on

struct SoundKind {
    struct Choice {
        std::vector<std::string> clips;  // any of them may play; an empty one is silent
        Fake3DAudioDistance reach = Fake3DAudioDistance::Medium;
    };
    SoundKey by = SoundKey::Block;
    std::map<int, Choice> choices;  // by the key's number; 0 is for all that have none of their own

    double canPlaySoundTime = 0, lastTime = 0;  // the shortest time between two, and when the last one was, in seconds
    float volume = 1, pitch = 1, pitchUpDown = 0;
    bool isMovement = false;  // the avatar's own
    bool shouldMuteWhenSFXIsMuted = true;

    const Choice* Find(SoundKey key, int number) const;
    bool CanPlaySound(double now);  // if so, it counts as played
};

// By the number of their SoundType. A line that makes no sense is logged and left out.
std::vector<SoundKind> ReadSoundKinds(const std::string& text, bool (*exists)(const std::string& clip));
