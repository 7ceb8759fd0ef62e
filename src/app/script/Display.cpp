// The window's size, the language, and whether the texts are legible in both.
#include "app/Options.h"
#include "app/script/Script.h"
#include "app/script/WhatLasts.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "client/ui/framework/Proofreading.h"
#include "engine/device/Window.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "model/config/Device.h"
#include "model/config/csv/Tables.h"

namespace {
constexpr double layingOut = 1;  // seconds until the screens have been rebuilt and have come to rest

// "window 2340 1080", or "window 2340 1080 400" with the dots per inch.
bool Resize(ScriptStep& step) {
    constexpr double untilAllIsQuiet = 0.5;
    const float dots = step.words.size() > 3 ? float(step.Number(3)) : 0;
    static bool isLasting = false;
    if (step.frame == 0) {
        isLasting = WhatLasts::Begin();
        if (!Window::Resize(int(step.Number(1)), int(step.Number(2)), dots))
            throw ScriptFailure("the window cannot have that size");
    }
    if (step.Elapsed() < layingOut) return false;
    if (const std::string gone = std::exchange(isLasting, false) ? WhatLasts::End() : ""; !gone.empty())
        throw ScriptFailure("lost when the window changed:" + gone);
    return step.Elapsed() >= layingOut + untilAllIsQuiet;
}

// "language pl". In a running game the screens are rebuilt, as for another window size.
bool ChooseLanguage(ScriptStep& step) {
    if (step.frame > 0) return step.Elapsed() >= layingOut;
    const auto language = Options::LanguageNamed(step.Word(1));
    if (!language) throw ScriptFailure("there is no language \"" + step.Word(1) + "\"");
    Settings::Device().SetInt(ConfigData::languageSelectionKey, *language);
    ConfigData::languageSelection = *language;
    if (!ConfigData::fullInitDone) return true;
    ConfigData::ReloadLocalization();
    for (Canvas* canvas : Canvas::All()) canvas->resized.Call(Window::Size());
    return false;
}

// "legible", or "legible CanvasUI/PopupUI" for the texts of that object only.
ScriptSight SeeLegible(const ScriptStep&, const std::vector<std::string>& expected) {
    const Node* only = expected.empty() ? nullptr : Scenes::FindByName(expected[0]);
    if (!expected.empty() && !only) return {false, "no such object"};
    const std::vector<std::string> flaws = Proofread(only);
    return {flaws.empty(), flaws.empty() ? "no flaw" : Join(flaws, "\n          ")};
}

const ScriptVerb ENTRY[] = {
    {"window",
     "window 2340 1080, window 2340 1080 400 | gives the window that size; or that of a phone with 400 dots per inch. "
     "The step ends when the screens have been rebuilt, and fails if they lose a battle, a request or a speech bubble",
     Resize},
    {"language", "language pl | en, fi, pl, sv or es; in a running game the screens are rebuilt", ChooseLanguage,
     true}};
const ScriptCondition legible{
    "legible",
    "legible, legible \"CanvasUI/PopupUI\" | no visible text (of that object) is cut off, breaks inside a word, sticks "
    "out of its box or the screen, overlaps another, or is a key without a text",
    SeeLegible};
}  // namespace
