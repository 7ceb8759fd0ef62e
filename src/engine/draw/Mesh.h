// A list of quads prepared for the graphics memory: their corners, and which program draws which of them.
#pragma once
#include "engine/draw/Atlas.h"
#include "engine/draw/Renderer.h"

// Each program can draw whatever those before it can, but is slower. A graphics chip needs only the last two. Without
// one the processor draws, which is many times faster if each pixel of a picture covers whole pixels of the screen.
enum class Program : std::uint8_t {
    Copy,    // opaque pictures as they are
    Cover,   // the same with transparent parts
    Tint,    // in other colours, and additive ones
    Smooth,  // at any size and angle
    Full     // with changed hues, and masks
};

// Four numbers that are calculated and stored together.
using Four [[gnu::vector_size(16), gnu::aligned(4)]] = float;

// Writing these takes most of the time, so they hold nothing that only a few quads need.
struct Vertex {
    Four place;          // on the screen, from -1 to 1; then in the atlas, in pixels
    std::uint32_t tint;  // multiplied by its alpha; from the lowest bits: red, green, blue and alpha, 8 each
};
static_assert(sizeof(Vertex) == 20);

struct VertexShift {  // in steps of 1/8192
    std::int16_t hue = 0, saturation = 0, lightness = 0, unused = 0;
};

class Mesh {
public:
    struct Run {  // quads that are drawn by one call
        std::size_t first = 0;
        int mask = 0;  // the clip that has the mask; 0: no mask
        Program program = Program::Full;
        float work = 0;
    };
    Stock<Vertex> vertices;           // four to a quad
    std::vector<VertexShift> shifts;  // one per vertex, or none at all
    std::vector<Run> runs;

    void Fill(const DrawList& list, const Renderer::View& view, Vector2 screen, const Atlas& atlas, bool byProcessor);

private:
    void RoundClips(const DrawList& list);
    Program QuickestFor(const Quad& quad, bool isOpaque) const;
    bool IsSharp(const Quad& quad) const;
    float Area(std::size_t first) const;
    void Join(const Run& added);

    void Shift(const ColorShift& shift, std::size_t first);
    void AddWhole(const Quad& quad);
    void AddSeen(const Quad& quad, const Rect& clip);
    void AddCut(const Quad& quad, const Rect& clip);
    void AddTurnedCut(const Quad& quad, const Rect& clip);
    Four ToScreen(Vector2 place, Vector2 part) const;

    Four origin, scale;  // from the view's units to the screen's, and from the current quad's page to the atlas
    Vector2 pixels;      // screen pixels per unit
    Rect seen;
    bool byProcessor = false;
    std::vector<Rect> clips;  // rounded to whole pixels
    Run easy;                 // the end of the last run, if a quicker program could draw it
};
