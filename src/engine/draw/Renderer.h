// The only place that calls OpenGL.
#pragma once
#include "base/Vectors.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Picture.h"

namespace Renderer {
struct View {
    Vector2 center;     // the point of the scene in the middle of the picture
    Vector2 halfSize;   // from there to its edges
    bool clear = true;  // fills the picture with `background` first
    Color background = Color::black;
};

void Open(int width, int height);  // needs a current OpenGL ES 3 context
void Resize(int width, int height);
void Close();
void Draw(DrawList& list, const View& view);  // sorts the list first; without a window it only counts
Picture ReadScreen();

// An offscreen picture of any size: everything between the two calls is drawn there. Reading it is slow, so it is done
// in parts, with rows from the top.
void BeginPicture(int width, int height);
void EndPicture();
void ReadPicture(Picture& into, int fromRow, int rows);
void ForgetPicture();  // also frees the graphics memory of whatever was only seen on it
// False skips the drawing, which headless takes most of a frame's time: then only frames for pictures are drawn.
inline bool isSeen = true;

struct Counters {
    int drawCalls = 0, quads = 0;
};
Counters TakeCounters();  // since the last call
}  // namespace Renderer
