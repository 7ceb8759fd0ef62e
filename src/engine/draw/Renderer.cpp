#include "engine/draw/Renderer.h"

#include <GLES3/gl3.h>
#include <stdexcept>

#include "base/Log.h"
#include "engine/device/Window.h"

// All quads of a list go to the graphics memory as one buffer and are drawn by one call: tint, colour change and the
// kind of blending are part of the vertices, and rectangles that clip are cut out here. Only a mask asks for a call of
// its own, and what has neither mask nor changed colours, as most pictures, is drawn by a shorter program.
namespace {
constexpr const char* vertexSource = R"(#version 300 es
layout(location = 0) in vec4 cornerAndPart;
layout(location = 1) in vec4 tint;
layout(location = 2) in vec3 colorShift;
layout(location = 3) in vec2 pageAndBlend;
uniform vec4 view;  // centre, 1 / half size
out vec2 place;
// The same at all four corners: the graphics chip needn't work them out for each pixel.
flat out float page;
flat out vec4 color;
flat out vec3 shift;
flat out float light;
void main() {
    gl_Position = vec4((cornerAndPart.xy - view.xy) * view.zw, 0.0, 1.0);
    place = cornerAndPart.zw;
    page = pageAndBlend.x;
    color = vec4(tint.rgb * tint.a, tint.a);
    shift = colorShift / 8192.0;
    light = pageAndBlend.y;
})";

// Both programs begin with it.
constexpr const char* texelSource = R"(#version 300 es
precision highp float;
precision highp sampler2DArray;
in vec2 place;
flat in float page;
flat in vec4 color;
flat in float light;
uniform sampler2DArray pages;
out vec4 result;

// Pixels stay square and sharp at any size; where their edges cut through a screen pixel, both colours mix.
vec4 Texel(vec2 pixel, float page) {
    vec2 seam = floor(pixel + 0.5);
    pixel = seam + clamp((pixel - seam) / fwidth(pixel), -0.5, 0.5);
    return texture(pages, vec3(pixel / 2048.0, page));
}
)";

constexpr const char* plainSource = R"(
void main() {
    result = Texel(place, page) * color;
    result.a *= 1.0 - light;  // light adds to what lies behind it
})";

constexpr const char* fullSource = R"(
flat in vec3 shift;
uniform vec2 mask;        // its page; 0 without, 1 seen inside, 2 outside
uniform vec4 maskPart;    // left, top, right, bottom
uniform vec4 maskMatrix;  // from a screen pixel to one of the mask's page
uniform vec2 maskOrigin;

void main() {
    vec4 texel = Texel(place, page);
    if (shift != vec3(0.0) && texel.a > 0.0) {
        const vec3 grey = vec3(0.299, 0.587, 0.114);
        const vec3 axis = vec3(0.57735);
        float angle = shift.x * 6.2831853, c = cos(angle), s = sin(angle);
        vec3 rgb = texel.rgb / texel.a;
        rgb = rgb * c + cross(axis, rgb) * s + axis * dot(axis, rgb) * (1.0 - c);
        rgb = mix(vec3(dot(rgb, grey)), rgb, 1.0 + shift.y) + shift.z;
        texel.rgb = clamp(rgb, 0.0, 1.0) * texel.a;
    }
    result = texel * color;
    result.a *= 1.0 - light;
    if (mask.y > 0.0) {
        vec2 pixel = maskOrigin + mat2(maskMatrix.xy, maskMatrix.zw) * gl_FragCoord.xy;
        bool inside = all(greaterThanEqual(pixel, maskPart.xy)) && all(lessThan(pixel, maskPart.zw));
        float seen = inside ? texture(pages, vec3(pixel / 2048.0, mask.x)).a : 0.0;
        result *= mask.y > 1.5 ? 1.0 - seen : seen;
    }
})";

// What the four corners of a quad have in common stands in whole words: the processor would wait long for one that it
// wrote in pieces and copies as a whole.
struct Vertex {
    Vector2 place, part;
    std::uint32_t tint;   // from the lowest bits: red, green, blue and alpha, 8 each
    std::uint32_t shift;  // hue and saturation, 16 each
    std::uint32_t rest;   // lightness, 16; page and kind of blending, 8 each
};
static_assert(sizeof(Vertex) == 28);

struct Run {  // of quads with the same mask, drawn by the same program
    std::size_t first = 0;
    int mask = 0;  // the clip that has it; 0 without
    bool isPlain = true;
};

struct Program {
    GLuint id = 0;
    GLint view = -1;
};

struct State {
    Program full, plain;
    GLuint buffer = 0, indexes = 0, layout = 0, pages = 0;
    GLint mask = -1, maskPart = -1, maskMatrix = -1, maskOrigin = -1;
    int width = 1280, height = 720, reservedPages = 0;
    Stock<Vertex> vertices;   // four to a quad
    std::vector<Rect> clips;  // on whole pixels
    std::vector<Run> runs;
    std::size_t indexedQuads = 0;
    Renderer::Counters counters;
} state;

GLuint Compile(GLenum kind, std::initializer_list<const char*> parts) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, GLsizei(parts.size()), parts.begin(), nullptr);
    glCompileShader(shader);
    GLint done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (done) return shader;
    char text[1024] = "";
    glGetShaderInfoLog(shader, sizeof text, nullptr, text);
    throw std::runtime_error(std::string("a shader doesn't compile: ") + text);
}

Program Link(const char* mainSource) {
    const GLuint id = glCreateProgram();
    glAttachShader(id, Compile(GL_VERTEX_SHADER, {vertexSource}));
    glAttachShader(id, Compile(GL_FRAGMENT_SHADER, {texelSource, mainSource}));
    glLinkProgram(id);
    return {id, glGetUniformLocation(id, "view")};
}

// Only what changed since the last picture goes to the graphics memory. More pages than it has room for need a new
// texture, to which everything is sent again: so there is room for some that letters and changed pictures will want.
void UploadPages() {
    constexpr int spare = 2;  // 16 MB each
    const bool all = Sprites::PageCount() > state.reservedPages;
    if (all) {
        state.reservedPages = Sprites::PageCount() + spare;
        glTexImage3D(GL_TEXTURE_2D_ARRAY, 0, GL_RGBA8, Sprites::pageSize, Sprites::pageSize, state.reservedPages, 0,
                     GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    }
    for (int page = 0; page < Sprites::PageCount(); page++) {
        const Sprites::PagePart changed = Sprites::TakeChange(page), part = all ? Sprites::Used(page) : changed;
        if (part.width == 0) continue;
        const std::size_t first = std::size_t(part.y) * Sprites::pageSize + std::size_t(part.x);
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, part.x, part.y, page, part.width, part.height, 1, GL_RGBA,
                        GL_UNSIGNED_BYTE, Sprites::Pixels(page) + first * 4);
    }
}

void GrowIndexes(std::size_t quads) {
    if (quads <= state.indexedQuads) return;
    state.indexedQuads = std::max<std::size_t>(quads * 2, 4096);
    std::vector<std::uint32_t> indexes;
    indexes.reserve(state.indexedQuads * 6);
    for (std::uint32_t quad = 0; quad < state.indexedQuads; quad++)
        for (const std::uint32_t corner : {0u, 1u, 2u, 2u, 1u, 3u}) indexes.push_back(quad * 4 + corner);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indexes.size() * 4), indexes.data(), GL_STATIC_DRAW);
}

std::uint32_t ToByte(float value) { return std::uint32_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); }
std::uint32_t ToShort(float value) { return std::uint16_t(std::int16_t(std::clamp(value, -3.9f, 3.9f) * 8192)); }

// Four corners that look like the quad; their places are the caller's to fill in.
Vertex* AddCorners(const Quad& quad) {
    const std::uint32_t page(quad.page), light = quad.blend == Blend::Additive;
    std::uint32_t tint = ~0u, shift = 0, rest = page << 16 | light << 24;  // most pictures are drawn as they are
    if (const Color& color = quad.tint; color != Color::white)
        tint = ToByte(color.r) | ToByte(color.g) << 8 | ToByte(color.b) << 16 | ToByte(color.a) << 24;
    if (quad.shift != ColorShift{}) {
        shift = ToShort(quad.shift.hue) | ToShort(quad.shift.saturation) << 16;
        rest |= ToShort(quad.shift.lightness);
    }
    Vertex* corners = state.vertices.Take(4);
    for (int i = 0; i < 4; i++) {
        corners[i].tint = tint;
        corners[i].shift = shift;
        corners[i].rest = rest;
    }
    return corners;
}

void AddVertices(const Quad& quad) {
    const Rect& part = quad.part;
    Vertex* corners = AddCorners(quad);
    const auto set = [&](int corner, Vector2 place, Vector2 pixel) {
        corners[corner].place = place;
        corners[corner].part = pixel;
    };
    set(0, quad.corner, {part.x, part.Top()});
    set(1, quad.corner + quad.right, {part.Right(), part.Top()});
    set(2, quad.corner + quad.up, {part.x, part.y});
    set(3, quad.corner + quad.right + quad.up, {part.Right(), part.y});
}

// The shares of an edge between two lines: nothing when first is not smaller than last.
struct Share {
    float first, last;
    Share(float from, float length, float low, float high) {
        const float a = (low - from) / length, b = (high - from) / length;
        first = std::max(0.0f, std::min(a, b));
        last = std::min(1.0f, std::max(a, b));
    }
};

void AddClipped(Quad quad, const Rect& clip) {
    const Share x(quad.corner.x, quad.right.x, clip.x, clip.Right()), y(quad.corner.y, quad.up.y, clip.y, clip.Top());
    if (!(x.first < x.last && y.first < y.last)) return;
    quad.corner += quad.right * x.first + quad.up * y.first;
    quad.right *= x.last - x.first;
    quad.up *= y.last - y.first;
    quad.part = {quad.part.x + quad.part.width * x.first, quad.part.y + quad.part.height * (1 - y.last),
                 quad.part.width * (x.last - x.first), quad.part.height * (y.last - y.first)};
    AddVertices(quad);
}

// A turned quad: cut by each side of the rectangle in turn, and what remains is drawn as triangles.
void AddTurnedClipped(const Quad& quad, const Rect& clip) {
    struct Point {
        Vector2 place, part;
    };
    const Rect& part = quad.part;
    std::array<Point, 8> points{{{quad.corner, {part.x, part.Top()}},
                                 {quad.corner + quad.right, {part.Right(), part.Top()}},
                                 {quad.corner + quad.right + quad.up, {part.Right(), part.y}},
                                 {quad.corner + quad.up, {part.x, part.y}}}};
    std::size_t count = 4;
    for (int side = 0; side < 4; side++) {
        const auto depth = [&](const Point& point) {  // how far inside of this side
            return side == 0   ? point.place.x - clip.x
                   : side == 1 ? clip.Right() - point.place.x
                   : side == 2 ? point.place.y - clip.y
                               : clip.Top() - point.place.y;
        };
        std::array<Point, 8> kept;
        std::size_t keptCount = 0;
        for (std::size_t i = 0; i < count && keptCount < kept.size(); i++) {
            const Point &from = points[i], &to = points[(i + 1) % count];
            const float here = depth(from), there = depth(to);
            if (here >= 0) kept[keptCount++] = from;
            if ((here < 0) != (there < 0) && keptCount < kept.size()) {
                const float share = here / (here - there);
                kept[keptCount++] = {Lerp(from.place, to.place, share), Lerp(from.part, to.part, share)};
            }
        }
        points = kept;
        count = keptCount;
    }
    for (std::size_t i = 1; i + 1 < count; i++) {
        Vertex* to = AddCorners(quad);
        for (const std::size_t corner : {std::size_t(0), i, i + 1, i + 1}) {
            to->place = points[corner].place;
            to->part = points[corner].part;
            to++;
        }
    }
}

// Where clips end between screen pixels, they end at the nearest whole one.
void RoundClips(const DrawList& list, const Renderer::View& view) {
    const Vector2 pixels{float(state.width) / (2 * view.halfSize.x), float(state.height) / (2 * view.halfSize.y)};
    const Vector2 origin = view.center - view.halfSize;
    state.clips.clear();
    for (const DrawList::ClipArea& area : list.Clips()) {
        const Rect& rect = area.rect;
        const auto round = [](float place, float from, float scale) {
            return std::floor((place - from) * scale + 0.5f) / scale + from;
        };
        const float left = round(rect.x, origin.x, pixels.x), right = round(rect.Right(), origin.x, pixels.x);
        const float bottom = round(rect.y, origin.y, pixels.y), top = round(rect.Top(), origin.y, pixels.y);
        state.clips.push_back({left, bottom, right - left, top - bottom});
    }
}

// The full program draws a few plain quads among others, too: a call of their own would cost more.
void FillBuffer(const DrawList& list) {
    constexpr std::size_t few = 16;
    state.vertices.Clear();
    state.runs.clear();
    std::size_t plainSince = 0;  // the first quad after the last one that needs the full program
    for (int i = 0; i < list.Count(); i++) {
        const Quad& quad = list[i];
        const DrawList::ClipArea& clip = list.Clips()[std::size_t(quad.clip)];
        const int mask = clip.hasMask ? quad.clip : 0;
        const bool isPlain = mask == 0 && quad.shift == ColorShift{};
        const std::size_t next = state.vertices.Count() / 4;
        if (state.runs.empty() || state.runs.back().mask != mask || (state.runs.back().isPlain && !isPlain))
            state.runs.push_back({next, mask, isPlain});
        else if (isPlain && !state.runs.back().isPlain && next - plainSince >= few)
            state.runs.push_back({plainSince, mask, true});
        if (!clip.hasRect)
            AddVertices(quad);
        else if (quad.right.y == 0 && quad.up.x == 0)
            AddClipped(quad, state.clips[std::size_t(quad.clip)]);
        else
            AddTurnedClipped(quad, state.clips[std::size_t(quad.clip)]);
        if (!isPlain) plainSince = state.vertices.Count() / 4;
    }
}

void SetMask(const DrawList::ClipArea& area, const Renderer::View& view) {
    if (!area.hasMask) return glUniform2f(state.mask, 0, 0);
    const Quad& quad = area.mask;
    const Rect& part = quad.part;
    const float size = quad.right.x * quad.up.y - quad.right.y * quad.up.x;
    if (size == 0) {  // it covers nothing
        glUniform4f(state.maskPart, 0, 0, 0, 0);
        return glUniform2f(state.mask, 0, area.outside ? 2 : 1);
    }
    // From a screen pixel to the list's measure, from there to shares of the quad, and to the page.
    const Vector2 unit{2 * view.halfSize.x / float(state.width), 2 * view.halfSize.y / float(state.height)};
    const auto shares = [&](Vector2 way) {
        return Vector2{(quad.up.y * way.x - quad.up.x * way.y) / size * part.width,
                       -(quad.right.x * way.y - quad.right.y * way.x) / size * part.height};
    };
    const Vector2 alongX = shares({unit.x, 0}), alongY = shares({0, unit.y});
    const Vector2 origin = shares(view.center - view.halfSize - quad.corner) + Vector2{part.x, part.Top()};
    glUniform2f(state.mask, float(quad.page), area.outside ? 2 : 1);
    glUniform4f(state.maskPart, part.x, part.y, part.Right(), part.Top());
    glUniform4f(state.maskMatrix, alongX.x, alongX.y, alongY.x, alongY.y);
    glUniform2f(state.maskOrigin, origin.x, origin.y);
}
}  // namespace

void Renderer::Open(int width, int height) {
    state.plain = Link(plainSource);
    state.full = Link(fullSource);
    state.mask = glGetUniformLocation(state.full.id, "mask");
    state.maskPart = glGetUniformLocation(state.full.id, "maskPart");
    state.maskMatrix = glGetUniformLocation(state.full.id, "maskMatrix");
    state.maskOrigin = glGetUniformLocation(state.full.id, "maskOrigin");
    glGenVertexArrays(1, &state.layout);
    glBindVertexArray(state.layout);
    glGenBuffers(1, &state.buffer);
    glGenBuffers(1, &state.indexes);
    glBindBuffer(GL_ARRAY_BUFFER, state.buffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, state.indexes);
    const auto attribute = [](GLuint number, int count, GLenum type, bool normalized, std::size_t offset) {
        glEnableVertexAttribArray(number);
        glVertexAttribPointer(number, count, type, normalized, sizeof(Vertex), reinterpret_cast<void*>(offset));
    };
    attribute(0, 4, GL_FLOAT, false, offsetof(Vertex, place));
    attribute(1, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, tint));
    attribute(2, 3, GL_SHORT, false, offsetof(Vertex, shift));
    attribute(3, 2, GL_UNSIGNED_BYTE, false, offsetof(Vertex, rest) + 2);
    glGenTextures(1, &state.pages);
    glBindTexture(GL_TEXTURE_2D_ARRAY, state.pages);
    for (const GLenum direction : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D_ARRAY, direction, GL_CLAMP_TO_EDGE);
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D_ARRAY, filter, GL_LINEAR);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, Sprites::pageSize);
    Resize(width, height);
}

void Renderer::Resize(int width, int height) {
    state.width = width;
    state.height = height;
    if (state.full.id) glViewport(0, 0, width, height);
}

void Renderer::Close() { state = {}; }

void Renderer::Draw(DrawList& list, const View& view) {
    const bool isDrawn = isSeen && Window::IsReadyToDraw();  // tests run scenes without a window
    list.Sort();
    RoundClips(list, view);
    FillBuffer(list);
    const std::size_t quads = state.vertices.Count() / 4;
    state.counters.quads += int(quads);
    state.counters.drawCalls += int(state.runs.size());
    if (!isDrawn) return;
    if (view.clear) {
        glClearColor(view.background.r, view.background.g, view.background.b, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    if (quads == 0) return;
    UploadPages();
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(quads * 4 * sizeof(Vertex)), state.vertices.begin(), GL_STREAM_DRAW);
    GrowIndexes(quads);
    for (std::size_t i = 0; i < state.runs.size(); i++) {
        const std::size_t first = state.runs[i].first,
                          end = i + 1 < state.runs.size() ? state.runs[i + 1].first : quads;
        if (first == end) continue;
        const Program& program = state.runs[i].isPlain ? state.plain : state.full;
        glUseProgram(program.id);
        glUniform4f(program.view, view.center.x, view.center.y, 1 / view.halfSize.x, 1 / view.halfSize.y);
        if (!state.runs[i].isPlain) SetMask(list.Clips()[std::size_t(state.runs[i].mask)], view);
        glDrawElements(GL_TRIANGLES, GLsizei((end - first) * 6), GL_UNSIGNED_INT, reinterpret_cast<void*>(first * 24));
    }
}

Picture Renderer::ReadScreen() {
    Picture picture(state.width, state.height), upright(state.width, state.height);
    glReadPixels(0, 0, state.width, state.height, GL_RGBA, GL_UNSIGNED_BYTE, picture.rgba.data());
    for (int y = 0; y < state.height; y++)
        std::copy_n(picture.Pixel(0, state.height - 1 - y), state.width * 4, upright.Pixel(0, y));
    for (std::size_t i = 3; i < upright.rgba.size(); i += 4) upright.rgba[i] = 255;
    return upright;
}

// --- Pictures beside the screen

namespace {
struct Aside {
    GLuint buffer = 0, texture = 0;
    int screenWidth = 0, screenHeight = 0;
    bool isScreenSeen = true;
} aside;
}  // namespace

void Renderer::BeginPicture(int width, int height) {
    aside.screenWidth = state.width;
    aside.screenHeight = state.height;
    aside.isScreenSeen = std::exchange(isSeen, true);
    if (!Window::IsReadyToDraw()) return;
    if (!aside.buffer) {
        glGenFramebuffers(1, &aside.buffer);
        glGenTextures(1, &aside.texture);
    }
    glBindTexture(GL_TEXTURE_2D, aside.texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glBindFramebuffer(GL_FRAMEBUFFER, aside.buffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, aside.texture, 0);
    Resize(width, height);
}

void Renderer::EndPicture() {
    if (state.full.id) glBindFramebuffer(GL_FRAMEBUFFER, 0);
    Resize(aside.screenWidth, aside.screenHeight);
    isSeen = aside.isScreenSeen;
}

void Renderer::ReadPicture(Picture& into, int fromRow, int rows) {
    if (!state.full.id) return;
    std::vector<std::uint8_t> part(std::size_t(into.width) * std::size_t(rows) * 4, 255);
    glBindFramebuffer(GL_FRAMEBUFFER, aside.buffer);
    glReadPixels(0, into.height - fromRow - rows, into.width, rows, GL_RGBA, GL_UNSIGNED_BYTE, part.data());
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    for (std::size_t i = 3; i < part.size(); i += 4) part[i] = 255;
    for (int y = 0; y < rows; y++)
        std::copy_n(&part[std::size_t(rows - 1 - y) * std::size_t(into.width) * 4], into.width * 4,
                    into.Pixel(0, fromRow + y));
}

Renderer::Counters Renderer::TakeCounters() { return std::exchange(state.counters, {}); }
