#include "engine/draw/Renderer.h"

#include <GLES3/gl3.h>
#include <malloc.h>
#include <stdexcept>

#include "engine/device/Window.h"
#include "engine/draw/Mesh.h"

// All quads of a list are sent to the graphics memory as one buffer, and drawn by one call: tint, colour shift and
// blending are part of the vertices, and clipping has already been done. Only a mask needs a call of its own. Quads
// without a mask or a colour shift, which is most of them, are drawn by a simpler program.
namespace {
constexpr const char* vertexSource = R"(#version 300 es
layout(location = 0) in vec4 placeAndPart;
layout(location = 1) in vec4 tint;
layout(location = 2) in vec3 colorShift;
uniform vec2 unit;  // in which the fragments want the part
out vec2 part;
out vec4 color;
out vec3 shift;
void main() {
    gl_Position = vec4(placeAndPart.xy, 0.0, 1.0);
    part = placeAndPart.zw * unit;
    color = tint;
    shift = colorShift / 8192.0;
})";

constexpr const char* fragmentSource = R"(#version 300 es
precision highp float;
precision highp sampler2D;
in vec2 part;
in vec4 color;
uniform sampler2D pages;
out vec4 result;
)";

// For pictures whose pixels match those of the screen. The driver that draws without a graphics chip has a fast path
// for programs that do no more than this. For tints it must not take it, as there it mistakes the place on the page for
// the colour: hence the `min`.
constexpr const char* copySource = R"(
void main() { result = texture(pages, part); })";
constexpr const char* tintSource = R"(
void main() { result = min(texture(pages, part) * color, vec4(1.0)); })";

// Pixels stay square and sharp at any size; where the edge between two crosses a screen pixel, their colours are mixed.
constexpr const char* texelSource = R"(
vec4 Texel(vec2 pixel) {
    vec2 seam = floor(pixel + 0.5);
    pixel = seam + clamp((pixel - seam) / fwidth(pixel), -0.5, 0.5);
    return texture(pages, pixel / vec2(textureSize(pages, 0)));
}
)";

constexpr const char* smoothSource = R"(
void main() { result = Texel(part) * color; })";

constexpr const char* fullSource = R"(
in vec3 shift;
uniform float mask;       // 0 without, 1 seen inside, 2 outside
uniform vec4 maskPart;    // left, top, right, bottom
uniform vec4 maskMatrix;  // from a screen pixel to one of the mask's picture
uniform vec2 maskOrigin;

void main() {
    vec4 texel = Texel(part);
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
    if (mask > 0.0) {
        vec2 pixel = maskOrigin + mat2(maskMatrix.xy, maskMatrix.zw) * gl_FragCoord.xy;
        bool inside = all(greaterThanEqual(pixel, maskPart.xy)) && all(lessThan(pixel, maskPart.zw));
        float seen = inside ? texture(pages, pixel / vec2(textureSize(pages, 0))).a : 0.0;
        result *= mask > 1.5 ? 1.0 - seen : seen;
    }
})";

struct Shader {
    GLuint id = 0;
    GLint unit = -1;
};

struct State {
    std::array<Shader, 5> shaders;  // by program
    GLuint buffer = 0, shifts = 0, indexes = 0, layout = 0, sharp = 0;
    GLint mask = -1, maskPart = -1, maskMatrix = -1, maskOrigin = -1;
    int width = 1280, height = 720;
    bool byProcessor = false;  // there is no graphics chip
    Atlas atlas;
    Mesh mesh;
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

Shader Link(std::initializer_list<const char*> fragments) {
    const GLuint id = glCreateProgram();
    glAttachShader(id, Compile(GL_VERTEX_SHADER, {vertexSource}));
    glAttachShader(id, Compile(GL_FRAGMENT_SHADER, fragments));
    glLinkProgram(id);
    return {id, glGetUniformLocation(id, "unit")};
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

void SetMask(const DrawList::ClipArea& area, const Renderer::View& view) {
    if (!area.hasMask) return glUniform1f(state.mask, 0);
    const Quad& quad = area.mask;
    const Vector2 page = state.atlas.PlaceOf(quad.page).corner;
    const Rect part{quad.part.x + page.x, quad.part.y + page.y, quad.part.width, quad.part.height};
    const float size = quad.right.x * quad.up.y - quad.right.y * quad.up.x;
    if (size == 0) {  // it covers nothing
        glUniform4f(state.maskPart, 0, 0, 0, 0);
        return glUniform1f(state.mask, area.outside ? 2 : 1);
    }
    // From screen pixels to the list's units, from there to fractions of the quad, and then to pixels of the page.
    const Vector2 unit{2 * view.halfSize.x / float(state.width), 2 * view.halfSize.y / float(state.height)};
    const auto shares = [&](Vector2 way) {
        return Vector2{(quad.up.y * way.x - quad.up.x * way.y) / size * part.width,
                       -(quad.right.x * way.y - quad.right.y * way.x) / size * part.height};
    };
    const Vector2 alongX = shares({unit.x, 0}), alongY = shares({0, unit.y});
    const Vector2 origin = shares(view.center - view.halfSize - quad.corner) + Vector2{part.x, part.Top()};
    glUniform1f(state.mask, area.outside ? 2 : 1);
    glUniform4f(state.maskPart, part.x, part.y, part.Right(), part.Top());
    glUniform4f(state.maskMatrix, alongX.x, alongX.y, alongY.x, alongY.y);
    glUniform2f(state.maskOrigin, origin.x, origin.y);
}
}  // namespace

void Renderer::Open(int width, int height) {
    const auto* driver = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    state.byProcessor = driver && std::string_view(driver).starts_with("llvmpipe");
    const char *texel = texelSource, *begin = fragmentSource;
    state.shaders[std::size_t(Program::Smooth)] = Link({begin, texel, smoothSource});
    state.shaders[std::size_t(Program::Full)] = Link({begin, texel, fullSource});
    if (state.byProcessor) {
        // That driver allocates megabytes for each frame, and frees them again. If the heap returned them to the system
        // each time, that would cost more than all the drawing.
        mallopt(M_TRIM_THRESHOLD, 1 << 30);
        mallopt(M_TOP_PAD, 16 << 20);
        state.shaders[std::size_t(Program::Cover)] = Link({begin, copySource});
        state.shaders[std::size_t(Program::Tint)] = Link({begin, tintSource});
        state.shaders[std::size_t(Program::Copy)] = state.shaders[std::size_t(Program::Cover)];
    }
    const GLuint full = state.shaders[std::size_t(Program::Full)].id;
    state.mask = glGetUniformLocation(full, "mask");
    state.maskPart = glGetUniformLocation(full, "maskPart");
    state.maskMatrix = glGetUniformLocation(full, "maskMatrix");
    state.maskOrigin = glGetUniformLocation(full, "maskOrigin");
    glGenVertexArrays(1, &state.layout);
    glBindVertexArray(state.layout);
    glGenBuffers(1, &state.buffer);
    glGenBuffers(1, &state.indexes);
    glBindBuffer(GL_ARRAY_BUFFER, state.buffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, state.indexes);
    glEnableVertexAttribArray(0);
    glEnableVertexAttribArray(1);
    glVertexAttribPointer(0, 4, GL_FLOAT, false, sizeof(Vertex), nullptr);
    glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex),
                          reinterpret_cast<void*>(offsetof(Vertex, tint)));
    glGenBuffers(1, &state.shifts);
    glBindBuffer(GL_ARRAY_BUFFER, state.shifts);
    glVertexAttribPointer(2, 3, GL_SHORT, false, sizeof(VertexShift), nullptr);
    state.atlas.Open(state.byProcessor);
    glGenSamplers(1, &state.sharp);
    for (const GLenum direction : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glSamplerParameteri(state.sharp, direction, GL_CLAMP_TO_EDGE);
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glSamplerParameteri(state.sharp, filter, GL_NEAREST);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    Resize(width, height);
}

void Renderer::Resize(int width, int height) {
    state.width = width;
    state.height = height;
    if (state.buffer) glViewport(0, 0, width, height);
}

namespace {
void SendVertices(const Mesh& mesh) {
    glBindBuffer(GL_ARRAY_BUFFER, state.buffer);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(mesh.vertices.Count() * sizeof(Vertex)), mesh.vertices.begin(),
                 GL_STREAM_DRAW);
    if (mesh.shifts.empty()) return glDisableVertexAttribArray(2);  // it is then zero for all
    glEnableVertexAttribArray(2);
    glBindBuffer(GL_ARRAY_BUFFER, state.shifts);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(mesh.shifts.size() * sizeof(VertexShift)), mesh.shifts.data(),
                 GL_STREAM_DRAW);
}

void DrawRun(const Mesh::Run& run, std::size_t end) {
    const Shader& shader = state.shaders[std::size_t(run.program)];
    const bool isSharp = run.program < Program::Smooth;
    const Vector2 size = state.atlas.Size();
    glUseProgram(shader.id);
    isSharp ? glUniform2f(shader.unit, 1 / size.x, 1 / size.y) : glUniform2f(shader.unit, 1, 1);
    glBindSampler(0, isSharp ? state.sharp : 0);
    run.program == Program::Copy ? glDisable(GL_BLEND) : glEnable(GL_BLEND);
    // That driver processes up to 1023 indexes at a time, and only recognises rectangles if no part ends within a quad.
    const std::size_t most = state.byProcessor ? 170 : end;
    for (std::size_t first = run.first; first < end; first += most)
        glDrawElements(GL_TRIANGLES, GLsizei(std::min(most, end - first) * 6), GL_UNSIGNED_INT,
                       reinterpret_cast<void*>(first * 24));
}
}  // namespace

void Renderer::Draw(DrawList& list, const View& view) {
    const bool isDrawn = isSeen && Window::IsReadyToDraw();  // tests run scenes without a window
    list.Sort();
    if (isDrawn) state.atlas.Bring(list);
    state.mesh.Fill(list, view, {float(state.width), float(state.height)}, state.atlas, state.byProcessor);
    const std::vector<Mesh::Run>& runs = state.mesh.runs;
    const std::size_t quads = state.mesh.vertices.Count() / 4;
    state.counters.quads += int(quads);
    state.counters.drawCalls += int(runs.size());
    if (!isDrawn) return;
    if (view.clear) {
        glClearColor(view.background.r, view.background.g, view.background.b, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    if (quads == 0) return;
    SendVertices(state.mesh);
    GrowIndexes(quads);
    for (std::size_t i = 0; i < runs.size(); i++) {
        const std::size_t end = i + 1 < runs.size() ? runs[i + 1].first : quads;
        if (runs[i].first == end) continue;
        if (runs[i].program == Program::Full) {
            glUseProgram(state.shaders[std::size_t(Program::Full)].id);
            SetMask(list.Clips()[std::size_t(runs[i].mask)], view);
        }
        DrawRun(runs[i], end);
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

// --- Offscreen pictures

namespace {
struct Aside {
    GLuint buffer = 0, texture = 0;
    int screenWidth = 0, screenHeight = 0;
    bool isScreenSeen = true;
} aside;
}  // namespace

void Renderer::Close() {
    state = {};
    aside = {};
}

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
    state.atlas.Bind();
    glBindFramebuffer(GL_FRAMEBUFFER, aside.buffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, aside.texture, 0);
    Resize(width, height);
}

void Renderer::EndPicture() {
    if (state.buffer) glBindFramebuffer(GL_FRAMEBUFFER, 0);
    Resize(aside.screenWidth, aside.screenHeight);
    isSeen = aside.isScreenSeen;
}

void Renderer::ReadPicture(Picture& into, int fromRow, int rows) {
    if (!aside.buffer) return;
    std::vector<std::uint8_t> part(std::size_t(into.width) * std::size_t(rows) * 4, 255);
    glBindFramebuffer(GL_FRAMEBUFFER, aside.buffer);
    glReadPixels(0, into.height - fromRow - rows, into.width, rows, GL_RGBA, GL_UNSIGNED_BYTE, part.data());
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    for (std::size_t i = 3; i < part.size(); i += 4) part[i] = 255;
    for (int y = 0; y < rows; y++)
        std::copy_n(&part[std::size_t(rows - 1 - y) * std::size_t(into.width) * 4], into.width * 4,
                    into.Pixel(0, fromRow + y));
}

void Renderer::ForgetPicture() {
    if (!aside.buffer) return;
    glDeleteFramebuffers(1, &aside.buffer);
    glDeleteTextures(1, &aside.texture);
    aside.buffer = aside.texture = 0;
    state.atlas.Forget();
}

Renderer::Counters Renderer::TakeCounters() { return std::exchange(state.counters, {}); }
