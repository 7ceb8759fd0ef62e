// What the graphics memory gets of a list of quads: their corners, and which program draws how many of them.
#pragma once
#include "engine/draw/Atlas.h"
#include "engine/draw/Renderer.h"

// Each can draw what those before it can, but takes longer. A graphics chip needs only the last two. Without one the
// processor draws, and does so many times faster where each pixel of a picture covers whole pixels of the screen.
enum class Program : std::uint8_t {
    Copy,    // opaque pictures as they are
    Cover,   // the same with transparent parts
    Tint,    // in other colours, and light
    Smooth,  // at any size and angle
    Full     // with changed hues, and masks
};

// Four numbers that are added and written at once.
using Four [[gnu::vector_size(16), gnu::aligned(4)]] = float;

// Most of the time goes by until it is written, so it holds nothing that few quads need.
struct Vertex {
    Four place;          // on the screen, whose edges lie at -1 and 1; and in pixels of the atlas
    std::uint32_t tint;  // multiplied by its alpha; from the lowest bits: red, green, blue and alpha, 8 each
};
static_assert(sizeof(Vertex) == 20);

struct VertexShift {  // in steps of 1/8192
    std::int16_t hue = 0, saturation = 0, lightness = 0, unused = 0;
};

class Mesh {
public:
    struct Run {  // of quads that one call draws
        std::size_t first = 0;
        int mask = 0;  // the clip that has it; 0 without
        Program program = Program::Full;
        float work = 0;
    };
    Stock<Vertex> vertices;           // four to a quad
    std::vector<VertexShift> shifts;  // as many, or none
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

    Four origin, scale;  // from the view's measure to the screen's, and from the current quad's page to the atlas
    Vector2 pixels;      // of the screen, to a unit
    Rect seen;
    bool byProcessor = false;
    std::vector<Rect> clips;  // on whole pixels
    Run easy;                 // at the end of the last run: what an earlier program could draw
};
