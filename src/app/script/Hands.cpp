// What a script's player does with keys, fingers and text.
#include "app/script/Places.h"
#include "app/script/Script.h"
#include "base/EnumNames.h"
#include "engine/device/Input.h"

namespace {
Key KeyNamed(const std::string& name) {
    const auto key = Named<Key>(name);
    if (!key || *key == Key::None) throw ScriptFailure("there is no key \"" + name + "\"");
    return *key;
}

// "hold Right" until it is released, "hold Right 1.5" for that many seconds.
bool Hold(ScriptStep& step) {
    if (step.frame == 0) Input::PutKey(KeyNamed(step.Word(1)), true);
    if (step.words.size() < 3) return true;
    if (step.Elapsed() < step.Number(2)) return false;
    Input::PutKey(KeyNamed(step.Word(1)), false);
    return true;
}

bool Release(ScriptStep& step) {
    Input::PutKey(KeyNamed(step.Word(1)), false);
    return true;
}

bool Press(ScriptStep& step) {
    const Key key = KeyNamed(step.Word(1));
    if (step.frame == 0) {
        Input::PutKey(key, true);
        return false;
    }
    Input::PutKey(key, false);
    return true;
}

// "tap tile 40 31", "tap "Menu/Play" 0.5": the number is how long the finger stays.
// "tap "Hand" 2 until lesson Fall": again and again, even if that place moves.
bool Tap(ScriptStep& step) {
    constexpr double pause = 0.5;
    static Vector2 place;
    static bool isDown;
    static double changesAt;  // when the finger next goes down or up
    if (step.frame == 0) isDown = false, changesAt = 0;
    const auto until = std::find(step.words.begin() + 1, step.words.end(), "until");
    const bool isRepeated = until != step.words.end(),
               isDone = isRepeated && Script::HoldsInTime(step, std::size_t(until - step.words.begin()) + 1);
    if (isDone && !isDown) return true;
    if (!isDone && step.Elapsed() < changesAt) return false;
    if (isDown) {
        Input::PutTouch(finger, Input::Phase::Ended, place);
        isDown = false, changesAt = step.Elapsed() + pause;
        return !isRepeated;
    }
    std::size_t next = 1;
    place = Places::Read(step, next);
    Input::PutTouch(finger, Input::Phase::Began, place);
    isDown = true;
    changesAt = step.Elapsed() + (step.words.begin() + std::ptrdiff_t(next) < until ? step.Number(next) : 0);
    return false;
}

// "touch 640 360": the finger stays down during the following steps, until "lift".
Vector2 touched;
bool Touch(ScriptStep& step) {
    std::size_t next = 1;
    touched = Places::Read(step, next);
    Input::PutTouch(finger, Input::Phase::Began, touched);
    return true;
}
bool Lift(ScriptStep&) {
    Input::PutTouch(finger, Input::Phase::Ended, touched);
    return true;
}

// "drag 100 100 to 400 100 0.5"
bool Drag(ScriptStep& step) {
    std::size_t next = 1;
    const Vector2 from = Places::Read(step, next);
    if (step.Word(next++) != "to") throw ScriptFailure("write it as drag PLACE to PLACE");
    const Vector2 to = Places::Read(step, next);
    const double length = next < step.words.size() ? step.Number(next) : 0.3;
    if (step.frame == 0) {
        Input::PutTouch(finger, Input::Phase::Began, from);
        return false;
    }
    const float way = std::min(float(step.Elapsed() / length), 1.f);
    Input::PutTouch(finger, way < 1 ? Input::Phase::Moved : Input::Phase::Ended, Lerp(from, to, way));
    return way >= 1;
}

bool Type(ScriptStep& step) {
    Input::PutStroke({Key::None, step.Word(1)});
    return true;
}

const ScriptVerb ENTRY[] = {
    {"hold", "hold Right, hold Right 2 | holds a key down; or for that many seconds", Hold},
    {"release", "release Right | releases that key", Release},
    {"press", "press Space | presses a key briefly; in a text field, editing keys work, too", Press},
    {"tap",
     "tap PLACE, tap PLACE 1 | a finger goes down and up again; after one second\n"
     "tap PLACE 1 until CONDITION | again and again until the condition holds, for at most as long as wait for",
     Tap},
    {"touch", "touch PLACE | a finger comes down and stays there", Touch},
    {"lift", "lift | that finger goes up again", Lift},
    {"drag", "drag PLACE to PLACE 0.5 | a finger moves from one to the other, in half a second", Drag},
    {"type", "type \"some words\" | types into the text field in use", Type}};
}  // namespace
