// The only place that calls OpenGL.
#pragma once
#include "base/Vectors.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Picture.h"

namespace Renderer {
struct View {
    Vector2 center;     // what the middle of the picture shows
    Vector2 halfSize;   // from there to its edges
    bool clear = true;  // starts the picture with `background`
    Color background = Color::black;
};

void Open(int width, int height);  // needs a current OpenGL ES 3 context
void Resize(int width, int height);
void Close();
void Draw(DrawList& list, const View& view);  // sorts the list first; without a window nothing more
Picture ReadScreen();

// A picture of any size beside the screen: between the two calls everything is drawn there. Reading it takes long, so
// that it comes in parts, rows from the top.
void BeginPicture(int width, int height);
void EndPicture();
void ReadPicture(Picture& into, int fromRow, int rows);
void ForgetPicture();  // and makes room in the graphics memory of all that was only seen on it
// Without a display, drawing costs most of a frame: then only the frames of pictures are really drawn.
inline bool isSeen = true;

struct Counters {
    int drawCalls = 0, quads = 0;
};
Counters TakeCounters();  // since the last call
}  // namespace Renderer
