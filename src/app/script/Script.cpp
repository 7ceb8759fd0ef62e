#include "app/script/Script.h"

#include <map>

#include "base/Files.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "base/Time.h"
#include "engine/scene/Clock.h"

namespace {
struct Verb {
    ScriptVerb::Run run;
    bool beforeStart;
};
std::map<std::string, Verb, std::less<>>& Verbs() {
    static std::map<std::string, Verb, std::less<>> verbs;
    return verbs;
}
std::map<std::string, ScriptCondition::Look, std::less<>>& Conditions() {
    static std::map<std::string, ScriptCondition::Look, std::less<>> conditions;
    return conditions;
}

// Without this check the linker would decide which of two meanings counts.
template <class Meaning>
void Teach(std::map<std::string, Meaning, std::less<>>& words, const char* name, Meaning meaning) {
    if (!words.emplace(name, meaning).second) throw std::logic_error(fmt::format("\"{}\" is registered twice", name));
}

std::map<std::string, const char*>& HelpOf(bool conditions) {
    static std::map<std::string, const char*> help[2];
    return help[conditions];
}

std::vector<ScriptStep> steps;
std::size_t current = 0;
std::vector<std::function<void()>> closingActions;
float stepLength = 0;
double patience = 20;  // seconds of game time that a "wait for" may take

std::vector<std::string> Words(std::string_view line) {
    std::vector<std::string> words;
    bool isQuoted = false, isOpen = false;
    for (std::size_t i = 0; i < line.size(); i++) {
        const char c = line[i];
        if (c == '#' && !isQuoted && !isOpen) break;
        if (c == '"') {
            isQuoted = !isQuoted;
            if (!isOpen) words.emplace_back();
            isOpen = true;
        } else if (!isQuoted && (c == ' ' || c == '\t' || c == '\r')) {
            isOpen = false;
        } else {
            if (!isOpen) words.emplace_back();
            isOpen = true;
            words.back() += c;
        }
    }
    if (isQuoted) throw ScriptFailure("a quote is not closed");
    return words;
}

const Verb& VerbOf(const ScriptStep& step) {
    const auto verb = Verbs().find(step.Word(0));
    if (verb == Verbs().end()) throw ScriptFailure("there is no verb \"" + step.Word(0) + "\"");
    return verb->second;
}

// Replaces "do other.txt" with the lines of that file.
void ReadSteps(const std::filesystem::path& file, int depth) {
    const auto text = ReadTextFile(file);
    if (!text) throw ScriptFailure(file.string() + " can't be read");
    if (depth > 8) throw ScriptFailure(file.string() + " includes itself");
    int number = 0;
    for (const std::string& line : Split(*text, '\n')) {
        steps.push_back({file.string(), ++number, {}});
        current = steps.size() - 1;  // for error messages
        const std::vector<std::string> words = steps.back().words = Words(line);
        if (!words.empty() && words[0] != "do") {
            VerbOf(steps.back());
            continue;
        }
        const std::ptrdiff_t own = std::ptrdiff_t(current);
        if (!words.empty()) ReadSteps(file.parent_path() / steps.back().Word(1), depth + 1);
        steps.erase(steps.begin() + own);
    }
}

// Whether a condition such as "scene World" holds, and what is seen instead.
ScriptSight Look(const ScriptStep& step, std::size_t firstWord) {
    const std::string& name = step.Word(firstWord);
    if (name == "no" && Conditions().contains(step.Word(firstWord + 1))) {  // "no text "Play"": the opposite
        const ScriptSight sight = Look(step, firstWord + 1);
        return {!sight.holds, sight.seen};
    }
    const auto condition = Conditions().find(name);
    if (condition == Conditions().end()) throw ScriptFailure("there is no condition \"" + name + "\"");
    return condition->second(step, {step.words.begin() + std::ptrdiff_t(firstWord) + 1, step.words.end()});
}

bool Check(ScriptStep& step) {
    const ScriptSight sight = Look(step, 1);
    if (!sight.holds) throw ScriptFailure("seen: " + sight.seen);
    return true;
}

bool WaitFor(ScriptStep& step) {
    return step.Word(1) == "for" ? Script::HoldsInTime(step, 2) : step.Elapsed() >= step.Number(1);
}

const ScriptVerb ENTRY[] = {{"check", "check CONDITION | the condition holds now, or the script fails", Check},
                            {"wait",
                             "wait 1.5 | waits for that many seconds of game time\n"
                             "wait for CONDITION | waits until the condition holds, at most 20 s",
                             WaitFor},
                            {"patience", "patience 60 | gives each \"wait for\" that many seconds from now on",
                             [](ScriptStep& step) { return patience = step.Number(1), true; }},
                            {"clock",
                             "clock stepped 60 | from now on each frame counts as 1/60 s, however long it takes: "
                             "minutes pass in seconds. clock real ends that",
                             [](ScriptStep& step) {
                                 Script::StepClock(step.Word(1) == "real" ? 0 : float(1 / step.Number(2)));
                                 return true;
                             }}};
}  // namespace

ScriptVerb::ScriptVerb(const char* name, const char* help, Run run, bool beforeStart) {
    Teach(Verbs(), name, Verb{run, beforeStart});
    HelpOf(false)[name] = help;
}
ScriptCondition::ScriptCondition(const char* name, const char* help, Look look) {
    Teach(Conditions(), name, look);
    HelpOf(true)[name] = help;
}

bool Script::HoldsInTime(const ScriptStep& step, std::size_t firstWord) {
    const ScriptSight sight = Look(step, firstWord);
    if (!sight.holds && step.Waited() > patience)
        throw ScriptFailure(fmt::format("not within {} s; seen: {}", patience, sight.seen));
    return sight.holds;
}

std::string Script::Help() {
    std::string text = "Steps of a script; docs/script.md introduces them\n\n";
    const auto list = [&](bool conditions) {
        for (const auto& [name, help] : HelpOf(conditions))
            for (const std::string& line : Split(help, '\n')) {
                const std::size_t bar = line.find(" | ");
                text += fmt::format("  {}\n      {}\n", line.substr(0, bar), line.substr(bar + 3));
            }
    };
    list(false);
    text += "\nConditions, for \"check\" and \"wait for\"\n\n";
    list(true);
    return text;
}

const std::string& ScriptStep::Word(std::size_t index) const {
    if (index >= words.size()) throw ScriptFailure("something is missing at the end of the line");
    return words[index];
}
double ScriptStep::Number(std::size_t index) const {
    const auto number = ParseDouble(Word(index));
    if (!number) throw ScriptFailure("\"" + Word(index) + "\" should be a number");
    return *number;
}
double ScriptStep::Elapsed() const { return Clock::unscaledTime - startedAt; }
double ScriptStep::Waited() const { return std::min(Elapsed(), MonotonicSeconds() - startedAtReal); }

void Script::Open(const std::filesystem::path& file) {
    steps.clear();
    current = 0;
    ReadSteps(file, 0);
    steps.push_back({file.string(), steps.empty() ? 1 : steps.back().line + 1, {"wait", "for", "agreement"}});
    // Only the leading lines, as the same verbs may appear later, too.
    for (current = 0; current < steps.size() && VerbOf(steps[current]).beforeStart; current++)
        while (!VerbOf(steps[current]).run(steps[current])) steps[current].frame++;
}

bool Script::Step() {
    while (current < steps.size()) {
        ScriptStep& step = steps[current];
        if (step.frame == 0) step.startedAt = Clock::unscaledTime, step.startedAtReal = MonotonicSeconds();
        const bool isDone = VerbOf(step).run(step);
        step.frame++;
        if (!isDone) return true;
        current++;
    }
    return false;
}

void Script::Close() {
    while (!closingActions.empty()) {
        const auto action = std::move(closingActions.back());
        closingActions.pop_back();
        action();
    }
}
void Script::WhenClosing(std::function<void()> action) { closingActions.push_back(std::move(action)); }

// A busy machine slows the game down instead of making it skip, so that taps don't become long presses, and no tile is
// passed unnoticed.
float Script::FrameSeconds(float realSeconds) {
    constexpr float longestFrame = 1.f / 15;
    return stepLength > 0 ? stepLength : std::min(realSeconds, longestFrame);
}
void Script::StepClock(float secondsPerFrame) { stepLength = secondsPerFrame; }

bool Script::IsClockStepped() { return stepLength > 0; }

std::string Script::CurrentPlace() {
    if (current >= steps.size()) return "the script's end";
    const ScriptStep& step = steps[current];
    return fmt::format("{}:{}: {}", step.file, step.line, Join(step.words, " "));
}
