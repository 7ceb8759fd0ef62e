// The time and memory that the program has taken since its process began.
#include <ctime>
#include <sstream>
#include <unistd.h>

#include "app/script/Clocks.h"
#include "app/script/Script.h"
#include "base/Files.h"
#include "base/Numbers.h"
#include "base/Text.h"

namespace {
// The system knows when the process began, in ticks since the machine's start.
double SecondsSinceStart() {
    constexpr int startField = 22, firstFieldBehindName = 3;
    const std::string facts = ReadTextFile("/proc/self/stat").value_or("");
    std::istringstream fields(facts.substr(facts.rfind(')') + 1));
    std::string field;
    for (int i = firstFieldBehindName; i <= startField; i++) fields >> field;
    return SecondsOf(CLOCK_BOOTTIME) - std::stod(field) / double(sysconf(_SC_CLK_TCK));
}

// Memory that was written to and belongs to no file: the system can't reclaim it while the program runs.
double MegabytesTaken() {
    for (const std::string& line : Split(ReadTextFile("/proc/self/smaps_rollup").value_or(""), '\n'))
        if (line.starts_with("Private_Dirty:")) return std::stod(line.substr(line.find(':') + 1)) / 1024;
    throw ScriptFailure("the system doesn't report how much memory the program uses");
}

bool PrintCosts(ScriptStep&) {
    fmt::print("{:.2f} s since the start, {:.2f} s of CPU time, {:.1f} MB of memory that can't be taken back\n",
               SecondsSinceStart(), SecondsOf(CLOCK_PROCESS_CPUTIME_ID), MegabytesTaken());
    std::fflush(stdout);
    return true;
}

// "memory under 50"
ScriptSight SeeMemory(const ScriptStep&, const std::vector<std::string>& expected) {
    const auto most = expected.size() == 2 && expected[0] == "under" ? ParseDouble(expected[1]) : std::nullopt;
    if (!most) throw ScriptFailure("say how many MB: memory under 50");
    const double taken = MegabytesTaken();
    return {taken < *most, fmt::format("{:.1f} MB", taken)};
}

const ScriptCondition ENTRY{
    "memory", "memory under 50 | the program uses less than that many MB of memory that the system can't reclaim",
    SeeMemory};
const ScriptVerb ENTRY{
    "costs", "costs | prints the time since the program's start, CPU time, and memory that the system can't reclaim",
    PrintCosts};
}  // namespace
