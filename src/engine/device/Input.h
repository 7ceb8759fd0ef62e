// What the player does: fingers on the screen (the mouse is one of them), keys, typed text. All of it goes through one
// queue, whether it comes from the device or is put in by hand, and shows up once a frame, before the updates.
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
    int finger = 0;  // the lowest number that was free when it came down; the mouse is mostly 0
    Phase phase = Phase::Began;
    Vector2 position, moved;  // in pixels from the lower left corner; `moved` since the last frame
};
// In the order in which they came down. An ended one stands there for one last frame; a quick tap lasts two.
const std::vector<Touch>& Touches();
const Touch* FindTouch(int finger);
Vector2 PointerPosition();  // of the newest movement, also of a mouse without a pressed button
float Wheel();              // notches in this frame, positive away from the player

bool IsHeld(Key key);
bool WasPressed(Key key);  // in this frame; a quick press is also released in it
bool WasReleased(Key key);
bool IsAnyKeyDown();  // held, or pressed in this frame

// What goes into a text field, in order: pieces of text, and the editing keys with their repetitions.
struct Stroke {
    Key key = Key::None;
    std::string text;
};
const std::vector<Stroke>& Strokes();
void StartText(const Rect& field);  // shows a phone's keyboard; `field` in pixels from the lower left corner
void StopText();
bool HasScreenKeyboard();
std::string Clipboard();
void SetClipboard(const std::string& text);

// By hand, for tests and scripted players: seen in the next frame.
void PutTouch(int finger, Phase phase, Vector2 position);
void PutKey(Key key, bool down);
void PutStroke(const Stroke& stroke);
void PutWheel(float notches);

// The frame's own calls.
void NextFrame();  // takes the device's events, also those of the window
void Clear();      // forgets everything, between tests
}  // namespace Input
