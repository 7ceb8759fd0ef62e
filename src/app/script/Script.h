// Plays the game from a text file: each line is one step, such as "hold Right 2" or "check scene World". docs/script.md
// introduces them, and "brindle --help script" lists them. Verbs and conditions are registered next to their features.
#pragma once
#include <filesystem>
#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

#include "base/Entry.h"

// Says what a step expected and what it saw; ends the script.
struct ScriptFailure : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A line of the script, while it runs.
struct ScriptStep {
    std::string file;
    int line = 0;
    std::vector<std::string> words;  // the verb first; without quotes
    double startedAt = 0;            // game seconds
    double startedAtReal = 0;        // real seconds
    int frame = 0;                   // how often the verb has been called before

    const std::string& Word(std::size_t index) const;  // throws if the line is too short
    double Number(std::size_t index) const;
    double Elapsed() const;  // game seconds
    double Waited() const;   // or real seconds if fewer have passed: the server can't hurry with a stepped clock
};

// A verb, which is called once per frame until it returns true.
//     const ScriptVerb ENTRY{"hold", "hold Right 2 | holds a key down, for that many seconds", Hold};
struct ScriptVerb {
    using Run = bool (*)(ScriptStep& step);
    ScriptVerb(const char* name, const char* help, Run run, bool beforeStart = false);
};
// A condition for "check" and "wait for". `expected` has the words that follow its name.
//     const ScriptCondition ENTRY{"scene", "scene World | that scene is the active one", SeeScene};
struct ScriptSight {
    bool holds = false;
    std::string seen;
};
struct ScriptCondition {
    using Look = ScriptSight (*)(const ScriptStep& step, const std::vector<std::string>& expected);
    ScriptCondition(const char* name, const char* help, Look look);
};

namespace Script {
// Checks the condition whose name is that word of the line, "lesson Fall"; throws if it has taken too long.
bool HoldsInTime(const ScriptStep& step, std::size_t firstWord);
std::string Help();              // all verbs and conditions
inline bool isNewcomer = false;  // plays the first start of a new player; otherwise the player is known
// Reads the file and runs the lines that must run before the game's start, such as "server". Throws ScriptFailure.
void Open(const std::filesystem::path& file);
// Runs the script for one frame. Returns false when it is done; throws ScriptFailure.
bool Step();
void Close();  // ends whatever the script has started
void WhenClosing(std::function<void()> action);
std::filesystem::path SharedFolder();  // of a script and its companions; deleted when the script ends

float FrameSeconds(float realSeconds);  // game time of the next frame
void StepClock(float secondsPerFrame);  // 0: real time
bool IsClockStepped();
bool MayHurry();             // whether the clock is stepped, and the server keeps up with it
std::string CurrentPlace();  // "walk.txt:12: hold Right 2"
}  // namespace Script
