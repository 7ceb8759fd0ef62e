// The order of things in one frame.
#pragma once

namespace Engine {
// Runs one frame that lasts `seconds`; the caller decides whether they come from a clock or by hand.
void RunFrame(float seconds);
bool IsEnding();
void End();    // after the current frame
void Clear();  // the next frame passes as a program's first one: between tests
}  // namespace Engine
