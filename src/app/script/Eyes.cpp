// What a script sees of the screen and the log.
#include <ctime>

#include "app/Allocations.h"
#include "app/Options.h"
#include "app/script/Clocks.h"
#include "app/script/Script.h"
#include "app/script/Shown.h"
#include "base/Log.h"
#include "base/Text.h"
#include "base/Time.h"
#include "engine/device/Window.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextLabel.h"
#include "engine/ui/Label.h"
#include "model/config/Device.h"

namespace {
ScriptSight SeeScene(const ScriptStep&, const std::vector<std::string>& expected) {
    return {!expected.empty() && Scenes::ActiveName() == expected[0], "scene " + Scenes::ActiveName()};
}

ScriptSight SeeObject(const ScriptStep&, const std::vector<std::string>& expected) {
    const bool isThere = !expected.empty() && Scenes::FindByName(expected[0]);
    return {isThere, isThere ? "the object" : "no such object"};
}

// Any label that contains the words, on the interface or in the world.
ScriptSight SeeText(const ScriptStep&, const std::vector<std::string>& expected) {
    std::vector<std::string> texts;
    Scenes::ForEachRoot([&](Node& root) {
        for (const Label* label : root.GetComponentsInChildren<Label>()) texts.push_back(label->Text());
        for (const TextLabel* label : root.GetComponentsInChildren<TextLabel>()) texts.push_back(label->text.Text());
    });
    std::erase(texts, "");
    const bool isThere = !expected.empty() && std::ranges::any_of(texts, [&](const std::string& text) {
        return Contains(text, expected[0]);
    });
    return {isThere, texts.empty() ? "no text" : "the texts \"" + Join(texts, "\", \"") + "\""};
}

// "check no errors": in the log, since the start.
ScriptSight SeeNo(const ScriptStep&, const std::vector<std::string>& expected) {
    if (expected != std::vector<std::string>{"errors"}) throw ScriptFailure("the only such condition is \"no errors\"");
    return {LoggedErrorCount() == 0, LoggedErrorCount() == 0 ? "none" : LoggedErrors().back()};
}

// The finished frame, as a PNG. "{}" in its name becomes "1280x720-en".
bool TakePicture(ScriptStep& step) {
    static bool wasSeen;
    if (step.frame == 0) {  // first a frame must be drawn
        wasSeen = std::exchange(Renderer::isSeen, true);
        return false;
    }
    Renderer::isSeen = wasSeen;
    SavePicture(step.Word(1));
    return true;
}

struct Moment {
    double real = MonotonicSeconds(), cpu = SecondsOf(CLOCK_THREAD_CPUTIME_ID);
    std::int64_t frames = Clock::frameCount, allocations = Allocations::Count();
};
Moment last;  // at first for the program's start

// Prints what a frame has cost on average since the last time.
bool PrintStats(ScriptStep&) {
    const Moment now;
    const double frames = double(std::max<std::int64_t>(now.frames - last.frames, 1));
    const Renderer::Counters counters = Renderer::TakeCounters();
    fmt::print(
        "{:.0f} frames, each {:.2f} ms ({:.2f} ms of this thread), {:.1f} draw calls, {:.0f} quads, {:.1f} "
        "allocations; {:.1f} MiB held\n",
        frames, (now.real - last.real) * 1000 / frames, (now.cpu - last.cpu) * 1000 / frames,
        counters.drawCalls / frames, counters.quads / frames, double(now.allocations - last.allocations) / frames,
        double(Allocations::BytesHeld()) / (1 << 20));
    std::fflush(stdout);
    last = Moment();
    return true;
}

const ScriptCondition ENTRY[] = {
    {"scene", "scene World | that scene is shown", SeeScene},
    {"object", "object \"MainMenu/Play\" | there is an active object with that path", SeeObject},
    {"text", "text \"Play\" | some text on the screen contains it", SeeText},
    {"no",
     "no errors | nothing has been logged as an error since the start\n"
     "no text \"Play\" | the opposite of any condition",
     SeeNo}};
const ScriptVerb ENTRY[] = {
    {"picture", "picture FILE.png | saves what the screen shows; {} in the name becomes size and language, 1280x720-en",
     TakePicture},
    {"stats", "stats | prints the time, draw calls, quads and heap allocations per frame since the last stats",
     PrintStats},
    {"say", "say WORDS | prints them", [](ScriptStep& step) {
         fmt::print("{}\n", Join({step.words.begin() + 1, step.words.end()}, " "));
         std::fflush(stdout);
         return true;
     }}};
}  // namespace

void SavePicture(const std::string& name) {
    const std::string display = fmt::format("{}x{}-{}", Window::Size().x, Window::Size().y,
                                            Options::NameOfLanguage(ConfigData::languageSelection));
    if (!SavePng(Renderer::ReadScreen(), ReplaceAll(name, "{}", display)))
        throw ScriptFailure("cannot write the picture");
}
