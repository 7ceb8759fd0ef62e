#include "engine/device/Input.h"

#include <SDL2/SDL.h>
#include <array>

#include "base/Settings.h"
#include "engine/Engine.h"
#include "engine/device/Focus.h"
#include "engine/device/Window.h"
#include "engine/scene/NodeLife.h"

namespace {
constexpr int scanCodes[] = {
    SDL_SCANCODE_UNKNOWN,
#define KEY(name, scanCode) scanCode,
#include "engine/device/Keys.def"
#undef KEY
};
constexpr std::size_t keyCount = std::size(scanCodes);

Key KeyOf(SDL_Scancode code) {
    switch (code) {  // keys that count as others
        case SDL_SCANCODE_AC_BACK: return Key::Escape;
        case SDL_SCANCODE_KP_ENTER: return Key::Enter;
        case SDL_SCANCODE_RSHIFT: return Key::Shift;
        case SDL_SCANCODE_RCTRL: return Key::Control;
        case SDL_SCANCODE_RALT: return Key::Alt;
        default: break;
    }
    for (std::size_t i = 1; i < keyCount; i++)
        if (scanCodes[i] == code) return Key(i);
    return Key::None;
}

struct KeyState {
    bool held = false, pressed = false, released = false;
    bool waits = false;  // until the next frame, with whatever follows
    bool typed = false;  // still down since the last typing: then it only counts in a text field
};
struct TouchEvent {
    std::int64_t source;  // the device's own number for the finger
    Input::Phase phase;
    Vector2 position;
    std::size_t typedBefore;  // waiting strokes that came before it
};
constexpr std::int64_t mouse = -1, firstByHand = -1000;

std::array<KeyState, keyCount> keys;
std::vector<TouchEvent> waitingTouches;
std::vector<std::pair<Key, bool>> waitingKeys;
std::vector<Input::Stroke> waitingStrokes, strokes;
std::vector<Input::Touch> touches;
std::vector<std::int64_t> sources;  // of `touches`
std::string composition;
Vector2 pointerPosition;
float waitingWheel = 0, wheel = 0;

void TakeTouch(std::int64_t source, Input::Phase phase, Vector2 position) {
    waitingTouches.push_back({source, phase, position, waitingStrokes.size()});
}

int FreeFinger() {
    int finger = 0;
    while (Input::FindTouch(finger)) finger++;
    return finger;
}

// False if the event has to wait: a touch begins, moves and ends in different frames, so that everyone sees each of
// these, and where it began.
bool Apply(const TouchEvent& event) {
    pointerPosition = event.position;
    const auto found = std::find(sources.begin(), sources.end(), event.source);
    if (event.phase == Input::Phase::Began) {
        if (event.typedBefore > 0) return false;
        if (found != sources.end()) {  // it has just ended, or the device never reported its end
            Input::Touch& before = touches[std::size_t(found - sources.begin())];
            if (before.phase != Input::Phase::Began) before.phase = Input::Phase::Ended;
            return false;
        }
        touches.push_back({FreeFinger(), event.phase, event.position, {}});
        sources.push_back(event.source);
        return true;
    }
    if (found == sources.end()) return true;  // it began before the game looked, or no mouse button is pressed
    Input::Touch& touch = touches[std::size_t(found - sources.begin())];
    if (touch.phase == Input::Phase::Ended) return true;
    if (touch.phase == Input::Phase::Began) return false;
    touch.moved += event.position - touch.position;
    touch.position = event.position;
    touch.phase = event.phase;
    return true;
}

void ApplyTouches() {
    for (std::size_t i = touches.size(); i-- > 0;) {
        Input::Touch& touch = touches[i];
        touch.moved = {};
        if (touch.phase != Input::Phase::Ended) {
            touch.phase = Input::Phase::Stationary;
            continue;
        }
        touches.erase(touches.begin() + std::ptrdiff_t(i));
        sources.erase(sources.begin() + std::ptrdiff_t(i));
    }
    std::size_t kept = 0;
    for (std::size_t i = 0; i < waitingTouches.size(); i++) {
        const TouchEvent event = waitingTouches[i];
        // Later events of the same finger wait, too.
        const bool blocked = std::any_of(waitingTouches.begin(), waitingTouches.begin() + std::ptrdiff_t(kept),
                                         [&](const TouchEvent& earlier) { return earlier.source == event.source; });
        if (blocked || !Apply(event)) waitingTouches[kept++] = event;
    }
    waitingTouches.resize(kept);
}

// Strokes from before a tap and after it are reported in different frames, as the tap may lead to another field.
void ApplyStrokes(bool hasTap) {
    std::size_t told = hasTap ? 0 : waitingStrokes.size();
    for (const TouchEvent& event : waitingTouches)
        if (event.phase == Input::Phase::Began) told = std::min(told, event.typedBefore);
    const auto end = waitingStrokes.begin() + std::ptrdiff_t(told);
    strokes.assign(std::move_iterator(waitingStrokes.begin()), std::move_iterator(end));
    waitingStrokes.erase(waitingStrokes.begin(), end);
    for (TouchEvent& event : waitingTouches) event.typedBefore -= std::min(event.typedBefore, told);
}

// A key that goes down stays down for a frame, so that a short press in a long frame is seen, too. Nothing else waits:
// a press is reported together with its stroke, or Enter would end the typing and then open a text field again.
void ApplyKeys() {
    for (KeyState& key : keys) key.pressed = key.released = key.waits = false;
    std::erase_if(waitingKeys, [](const auto& event) {
        const auto& [key, down] = event;
        KeyState& state = keys[std::size_t(key)];
        state.waits |= state.pressed && !down;
        if (state.waits) return false;
        state.typed = false;
        if (std::exchange(state.held, down) != down) (down ? state.pressed : state.released) = true;
        return true;
    });
}

// Some systems report the keys that an input method uses, others don't.
void TakeKey(Key key, bool down, bool isRepeated) {
    if (down && !composition.empty()) return;
    if (!isRepeated) waitingKeys.emplace_back(key, down);
    if (down) waitingStrokes.push_back({key, {}});
}

Vector2 FromWindow(Uint32 windowId, float x, float y) {
    int width = 0, height = 0;
    if (SDL_Window* window = SDL_GetWindowFromID(windowId)) SDL_GetWindowSize(window, &width, &height);
    if (width <= 0 || height <= 0) return {};
    const Vector2 size = Window::Size();  // in pixels, while the event's place is in points
    return {x * size.x / float(width), size.y - y * size.y / float(height)};
}

void TakeFinger(const SDL_TouchFingerEvent& event, Input::Phase phase) {
    const Vector2 size = Window::Size();
    TakeTouch(event.fingerId, phase, {event.x * size.x, (1 - event.y) * size.y});
}

// Phones report this twice, for the application and for its window.
void Pause(bool paused) {
    static bool isPaused = false;
    if (std::exchange(isPaused, paused) == paused) return;
    NodeLife::Pause(paused);
    if (paused) Settings::Device().Save();  // a phone may end the program without further notice
}

void TakeWindowEvent(const SDL_WindowEvent& event) {
    switch (event.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED: Window::TakeNewSize(); break;
        case SDL_WINDOWEVENT_MINIMIZED: Pause(true); break;
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_MAXIMIZED:
        case SDL_WINDOWEVENT_FOCUS_GAINED: Pause(false); break;
        case SDL_WINDOWEVENT_FOCUS_LOST: Input::focusLost.Call(); break;
        default: break;
    }
}

void Take(const SDL_Event& event) {
    using enum Input::Phase;
    switch (event.type) {
        case SDL_QUIT: Engine::End(); break;
        case SDL_WINDOWEVENT: TakeWindowEvent(event.window); break;
        case SDL_APP_DIDENTERBACKGROUND: Pause(true); break;
        case SDL_APP_WILLENTERFOREGROUND: Pause(false); break;
        case SDL_RENDER_DEVICE_RESET: Window::TakeNewContext(); break;

        case SDL_FINGERDOWN: TakeFinger(event.tfinger, Began); break;
        case SDL_FINGERMOTION: TakeFinger(event.tfinger, Moved); break;
        case SDL_FINGERUP: TakeFinger(event.tfinger, Ended); break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) break;
            TakeTouch(mouse, event.type == SDL_MOUSEBUTTONDOWN ? Began : Ended,
                      FromWindow(event.button.windowID, float(event.button.x), float(event.button.y)));
            break;
        case SDL_MOUSEMOTION:
            if (event.motion.which == SDL_TOUCH_MOUSEID) break;
            TakeTouch(mouse, Moved, FromWindow(event.motion.windowID, float(event.motion.x), float(event.motion.y)));
            break;
        case SDL_MOUSEWHEEL: waitingWheel += event.wheel.preciseY; break;

        case SDL_KEYDOWN:
        case SDL_KEYUP: {
            const Key key = KeyOf(event.key.keysym.scancode);
            if (key != Key::None) TakeKey(key, event.type == SDL_KEYDOWN, event.key.repeat);
            break;
        }
        case SDL_TEXTINPUT: Input::PutStroke({Key::None, event.text.text}); break;
        case SDL_TEXTEDITING: composition = event.edit.text; break;
        case SDL_TEXTEDITING_EXT:
            composition = event.editExt.text;
            SDL_free(event.editExt.text);
            break;
        default: break;
    }
}
}  // namespace

const std::vector<Input::Touch>& Input::Touches() { return touches; }
const Input::Touch* Input::FindTouch(int finger) {
    for (const Touch& touch : touches)
        if (touch.finger == finger) return &touch;
    return nullptr;
}
Vector2 Input::PointerPosition() { return pointerPosition; }
float Input::Wheel() { return wheel; }

bool Input::IsHeld(Key key) { return keys[std::size_t(key)].held; }
bool Input::WasPressed(Key key) { return keys[std::size_t(key)].pressed; }
bool Input::WasReleased(Key key) { return keys[std::size_t(key)].released; }
bool Input::IsAnyKeyDown() {
    return std::ranges::any_of(keys, [](const auto& key) { return key.held || key.pressed; });
}

const std::vector<Input::Stroke>& Input::Strokes() { return strokes; }
const std::string& Input::Composition() { return composition; }

void Input::StartText(const Rect& field) {
    const SDL_Rect area{int(field.x), int(Window::Size().y - field.Top()), int(field.width), int(field.height)};
    SDL_SetTextInputRect(&area);
    SDL_StartTextInput();
    // With Control held, the player may be copying a text from the last field.
    for (KeyState& key : keys) key.held |= std::exchange(key.typed, false);
}
void Input::StopText() {
    // Keys that are still down, or whose second press still waits, were typed.
    for (KeyState& key : keys) key.typed |= std::exchange(key.held, false);
    std::erase_if(waitingKeys, [](const auto& event) { return event.second; });
    composition.clear();
    SDL_StopTextInput();
}
bool Input::HasScreenKeyboard() { return SDL_HasScreenKeyboardSupport(); }

std::string Input::Clipboard() {
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}
void Input::SetClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

void Input::PutTouch(int finger, Phase phase, Vector2 position) { TakeTouch(firstByHand - finger, phase, position); }
void Input::PutKey(Key key, bool down) { TakeKey(key, down, false); }
void Input::PutStroke(const Stroke& stroke) {
    if (!stroke.text.empty()) composition.clear();
    waitingStrokes.push_back(stroke);
}
void Input::PutComposition(const std::string& text) { composition = text; }
void Input::PutWheel(float notches) { waitingWheel += notches; }

void Input::NextFrame() {
    SDL_Event event;
    while (SDL_WasInit(SDL_INIT_VIDEO) && SDL_PollEvent(&event)) Take(event);
    ApplyTouches();
    ApplyKeys();
    ApplyStrokes(std::ranges::any_of(touches, [](const Touch& touch) { return touch.phase == Phase::Began; }));
    wheel = std::exchange(waitingWheel, 0.0f);
}

void Input::Clear() {
    keys = {};
    waitingTouches.clear();
    waitingKeys.clear();
    waitingStrokes.clear();
    strokes.clear();
    composition.clear();
    touches.clear();
    sources.clear();
    waitingWheel = wheel = 0;
}
