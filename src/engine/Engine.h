// The order of events in one frame.
#pragma once

namespace Engine {
// Runs one frame of `seconds`, which the caller takes from a clock or chooses.
void RunFrame(float seconds);
bool IsEnding();
void End();    // after the current frame
void Clear();  // between tests: the next frame runs like the program's first
}  // namespace Engine
