// A player made of text: each line is one step, such as "hold Right 2" or "check scene World".
// docs/script.md introduces them, and "brindle --help script" lists them. Verbs and conditions stand in tables beside
// their features.
#pragma once
#include <filesystem>
#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

#include "base/Entry.h"

// What a step expected and what it saw; ends the script.
struct ScriptFailure : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// One line while it runs.
struct ScriptStep {
    std::string file;
    int line = 0;
    std::vector<std::string> words;  // the verb first; quotes are gone
    double startedAt = 0;            // game seconds
    double startedAtReal = 0;        // real ones
    int frame = 0;                   // how often the verb has been called before

    const std::string& Word(std::size_t index) const;  // throws when the line is too short
    double Number(std::size_t index) const;
    double Elapsed() const;  // game seconds
    double Waited() const;   // those that the server has had, too: a stepped clock runs through an hour in a blink
};

// Called once a frame until it answers that the step is done.
//     const ScriptVerb ENTRY{"hold", "hold Right 2 | a key stays down, for so many seconds", Hold};
struct ScriptVerb {
    using Run = bool (*)(ScriptStep& step);
    ScriptVerb(const char* name, const char* help, Run run, bool beforeStart = false);
};
// Looks at the game for "check" and "wait for". `expected` is what follows the condition's name.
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
// The condition that begins with that word of the line, "lesson Fall"; throws once it is overdue.
bool HoldsInTime(const ScriptStep& step, std::size_t firstWord);
std::string Help();              // all verbs and conditions
inline bool isNewcomer = false;  // the script begins with the first start; else everything is known
// Reads the file and runs the lines that belong before the game's start, such as "server". Throws ScriptFailure.
void Open(const std::filesystem::path& file);
// Runs one frame's part. Answers false once all is done; throws ScriptFailure.
bool Step();
void Close();  // ends what the script started
void WhenClosing(std::function<void()> action);
std::filesystem::path SharedFolder();  // of a script and the companions that it starts; gone when that script ends

float FrameSeconds(float realSeconds);  // how long the coming frame lasts
void StepClock(float secondsPerFrame);  // 0: real time
bool IsClockStepped();
bool MayHurry();             // the clock is stepped, and the server keeps up with it
std::string CurrentPlace();  // "walk.txt:12: hold Right 2"
}  // namespace Script
