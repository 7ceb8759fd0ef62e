// What the player does: fingers on the screen (the mouse counts as one), keys, typed text. Events from the device and
// artificial ones go through the same queue, and take effect once per frame, before the updates.
#pragma once
#include <string>
#include <vector>

#include "base/Vectors.h"

enum class Key {
    None,
#define KEY(name, scanCode) name,
#include "engine/device/Keys.def"
#undef KEY
};

namespace Input {
enum class Phase { Began, Moved, Stationary, Ended };
struct Touch {
    int finger = 0;  // the lowest free number when it touched down; mostly 0 for the mouse
    Phase phase = Phase::Began;
    Vector2 position, moved;  // in pixels from the lower left corner; `moved` since the last frame
};
// In the order in which they began. An ended touch stays for one last frame, so even a quick tap lasts two.
const std::vector<Touch>& Touches();
const Touch* FindTouch(int finger);
Vector2 PointerPosition();  // of the latest movement, even of a mouse without a pressed button
float Wheel();              // notches in this frame, positive away from the player

bool IsHeld(Key key);
bool WasPressed(Key key);  // in this frame; a quick press is also released in it
bool WasReleased(Key key);
bool IsAnyKeyDown();  // held, or pressed in this frame

// Input for text fields, in order: pieces of text, and editing keys including their repetitions.
struct Stroke {
    Key key = Key::None;
    std::string text;
};
const std::vector<Stroke>& Strokes();
// Letters that an input method is still turning into others, such as the beginning of a Chinese word. They arrive as a
// stroke when they are done; until then all keys are for the input method.
const std::string& Composition();
void StartText(const Rect& field);  // shows a phone's keyboard; `field` in pixels from the lower left corner
void StopText();                    // keys that are still down no longer count as held
bool HasScreenKeyboard();
std::string Clipboard();
void SetClipboard(const std::string& text);

// Artificial input, for tests and scripted players. It takes effect in the next frame.
void PutTouch(int finger, Phase phase, Vector2 position);
void PutKey(Key key, bool down);
void PutStroke(const Stroke& stroke);  // a text also ends the composition
void PutComposition(const std::string& text);
void PutWheel(float notches);

// For the engine.
void NextFrame();  // takes the device's events, including those of the window
void Clear();      // forgets everything, between tests
}  // namespace Input
