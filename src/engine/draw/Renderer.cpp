#include "engine/draw/Renderer.h"

#include <GLES3/gl3.h>
#include <stdexcept>

#include "base/Log.h"
#include "engine/device/Window.h"

// All quads of a list go to the graphics memory as one buffer and are drawn by one call: tint, colour change and the
// kind of blending are part of the vertices, and rectangles that clip are cut out here. Only a mask asks for a call of
// its own.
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

constexpr const char* fragmentSource = R"(#version 300 es
precision highp float;
precision highp sampler2DArray;
in vec2 place;
flat in float page;
flat in vec4 color;
flat in vec3 shift;
flat in float light;
uniform sampler2DArray pages;
uniform vec2 mask;        // its page; 0 without, 1 seen inside, 2 outside
uniform vec4 maskPart;    // left, top, right, bottom
uniform vec4 maskMatrix;  // from a screen pixel to one of the mask's page
uniform vec2 maskOrigin;
out vec4 result;

// Pixels stay square and sharp at any size; where their edges cut through a screen pixel, both colours mix.
vec4 Texel(vec2 pixel, float page) {
    vec2 seam = floor(pixel + 0.5);
    pixel = seam + clamp((pixel - seam) / fwidth(pixel), -0.5, 0.5);
    return texture(pages, vec3(pixel / 2048.0, page));
}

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
    result.a *= 1.0 - light;  // light adds to what lies behind it
    if (mask.y > 0.0) {
        vec2 pixel = maskOrigin + mat2(maskMatrix.xy, maskMatrix.zw) * gl_FragCoord.xy;
        bool inside = all(greaterThanEqual(pixel, maskPart.xy)) && all(lessThan(pixel, maskPart.zw));
        float seen = inside ? texture(pages, vec3(pixel / 2048.0, mask.x)).a : 0.0;
        result *= mask.y > 1.5 ? 1.0 - seen : seen;
    }
})";

struct Vertex {
    float x, y, u, v;
    std::uint8_t tint[4];
    std::int16_t hue, saturation, lightness;
    std::uint8_t page, light;
};
static_assert(sizeof(Vertex) == 28);

// Four to a quad. All is written anew for each picture, so nothing is cleared in between.
class VertexBuffer {
public:
    Vertex* AddQuad() {
        if (used + 4 > vertices.size()) vertices.resize(std::max<std::size_t>(4096, vertices.size() * 2));
        return &vertices[std::exchange(used, used + 4)];
    }
    void Clear() { used = 0; }
    std::size_t Quads() const { return used / 4; }
    std::size_t Bytes() const { return used * sizeof(Vertex); }
    const Vertex* Data() const { return vertices.data(); }

private:
    std::vector<Vertex> vertices;
    std::size_t used = 0;
};

struct Run {  // of quads with the same mask
    std::size_t first = 0;
    int mask = 0;  // the clip that has it; 0 without
};

struct State {
    GLuint program = 0, vertices = 0, indexes = 0, layout = 0, pages = 0;
    GLint view = -1, mask = -1, maskPart = -1, maskMatrix = -1, maskOrigin = -1;
    int width = 1280, height = 720, reservedPages = 0;
    VertexBuffer buffer;
    std::vector<Rect> clips;  // on whole pixels
    std::vector<Run> runs;
    std::size_t indexedQuads = 0;
    Renderer::Counters counters;
} state;

GLuint Compile(GLenum kind, const char* source) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (done) return shader;
    char text[1024] = "";
    glGetShaderInfoLog(shader, sizeof text, nullptr, text);
    throw std::runtime_error(std::string("a shader doesn't compile: ") + text);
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

// Most pictures are drawn as they are.
std::uint8_t ToByte(float value) { return value == 1 ? 255 : std::uint8_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); }
std::int16_t ToShort(float value) { return value == 0 ? 0 : std::int16_t(std::clamp(value, -3.9f, 3.9f) * 8192); }

Vertex Corner(const Quad& quad) {
    return {0,
            0,
            0,
            0,
            {ToByte(quad.tint.r), ToByte(quad.tint.g), ToByte(quad.tint.b), ToByte(quad.tint.a)},
            ToShort(quad.shift.hue),
            ToShort(quad.shift.saturation),
            ToShort(quad.shift.lightness),
            std::uint8_t(quad.page),
            std::uint8_t(quad.blend == Blend::Additive)};
}

void AddVertices(const Quad& quad) {
    const Rect& part = quad.part;
    const Vertex vertex = Corner(quad);
    Vertex* to = state.buffer.AddQuad();
    const auto add = [&](Vector2 place, float u, float v) {
        *to = vertex;
        to->x = place.x;
        to->y = place.y;
        to->u = u;
        to->v = v;
        to++;
    };
    add(quad.corner, part.x, part.Top());
    add(quad.corner + quad.right, part.Right(), part.Top());
    add(quad.corner + quad.up, part.x, part.y);
    add(quad.corner + quad.right + quad.up, part.Right(), part.y);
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
    Vertex vertex = Corner(quad);
    for (std::size_t i = 1; i + 1 < count; i++) {
        Vertex* to = state.buffer.AddQuad();
        for (const std::size_t corner : {std::size_t(0), i, i + 1, i + 1}) {
            vertex.x = points[corner].place.x;
            vertex.y = points[corner].place.y;
            vertex.u = points[corner].part.x;
            vertex.v = points[corner].part.y;
            *to++ = vertex;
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

void FillBuffer(const DrawList& list) {
    state.buffer.Clear();
    state.runs.clear();
    for (int i = 0; i < list.Count(); i++) {
        const Quad& quad = list[i];
        const DrawList::ClipArea& clip = list.Clips()[std::size_t(quad.clip)];
        const int mask = clip.hasMask ? quad.clip : 0;
        if (state.runs.empty() || state.runs.back().mask != mask) state.runs.push_back({state.buffer.Quads(), mask});
        if (!clip.hasRect)
            AddVertices(quad);
        else if (quad.right.y == 0 && quad.up.x == 0)
            AddClipped(quad, state.clips[std::size_t(quad.clip)]);
        else
            AddTurnedClipped(quad, state.clips[std::size_t(quad.clip)]);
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
    state.program = glCreateProgram();
    glAttachShader(state.program, Compile(GL_VERTEX_SHADER, vertexSource));
    glAttachShader(state.program, Compile(GL_FRAGMENT_SHADER, fragmentSource));
    glLinkProgram(state.program);
    glUseProgram(state.program);
    state.view = glGetUniformLocation(state.program, "view");
    state.mask = glGetUniformLocation(state.program, "mask");
    state.maskPart = glGetUniformLocation(state.program, "maskPart");
    state.maskMatrix = glGetUniformLocation(state.program, "maskMatrix");
    state.maskOrigin = glGetUniformLocation(state.program, "maskOrigin");
    glGenVertexArrays(1, &state.layout);
    glBindVertexArray(state.layout);
    glGenBuffers(1, &state.vertices);
    glGenBuffers(1, &state.indexes);
    glBindBuffer(GL_ARRAY_BUFFER, state.vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, state.indexes);
    const auto attribute = [](GLuint number, int count, GLenum type, bool normalized, std::size_t offset) {
        glEnableVertexAttribArray(number);
        glVertexAttribPointer(number, count, type, normalized, sizeof(Vertex), reinterpret_cast<void*>(offset));
    };
    attribute(0, 4, GL_FLOAT, false, offsetof(Vertex, x));
    attribute(1, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, tint));
    attribute(2, 3, GL_SHORT, false, offsetof(Vertex, hue));
    attribute(3, 2, GL_UNSIGNED_BYTE, false, offsetof(Vertex, page));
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
    if (state.program) glViewport(0, 0, width, height);
}

void Renderer::Close() { state = {}; }

void Renderer::Draw(DrawList& list, const View& view) {
    const bool isDrawn = isSeen && Window::IsReadyToDraw();  // tests run scenes without a window
    list.Sort();
    RoundClips(list, view);
    FillBuffer(list);
    const std::size_t quads = state.buffer.Quads();
    state.counters.quads += int(quads);
    state.counters.drawCalls += int(state.runs.size());
    if (!isDrawn) return;
    if (view.clear) {
        glClearColor(view.background.r, view.background.g, view.background.b, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    if (quads == 0) return;
    UploadPages();
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(state.buffer.Bytes()), state.buffer.Data(), GL_STREAM_DRAW);
    GrowIndexes(quads);
    glUniform4f(state.view, view.center.x, view.center.y, 1 / view.halfSize.x, 1 / view.halfSize.y);
    for (std::size_t i = 0; i < state.runs.size(); i++) {
        const std::size_t first = state.runs[i].first,
                          end = i + 1 < state.runs.size() ? state.runs[i + 1].first : quads;
        if (first == end) continue;
        SetMask(list.Clips()[std::size_t(state.runs[i].mask)], view);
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
    if (state.program) glBindFramebuffer(GL_FRAMEBUFFER, 0);
    Resize(aside.screenWidth, aside.screenHeight);
    isSeen = aside.isScreenSeen;
}

void Renderer::ReadPicture(Picture& into, int fromRow, int rows) {
    if (!state.program) return;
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
