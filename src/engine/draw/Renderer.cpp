#include "engine/draw/Renderer.h"

#include <GLES3/gl3.h>
#include <stdexcept>

#include "base/Log.h"

namespace {
constexpr const char* vertexSource = R"(#version 300 es
layout(location = 0) in vec4 cornerAndPart;
layout(location = 1) in vec4 tint;
layout(location = 2) in vec4 shiftAndPage;
uniform vec4 view;  // centre, 1 / half size
out vec3 place;
out vec4 color;
out vec3 shift;
void main() {
    gl_Position = vec4((cornerAndPart.xy - view.xy) * view.zw, 0.0, 1.0);
    place = vec3(cornerAndPart.zw / 2048.0, shiftAndPage.w);
    color = tint;
    shift = shiftAndPage.xyz;
})";

constexpr const char* fragmentSource = R"(#version 300 es
precision highp float;
precision highp sampler2DArray;
in vec3 place;
in vec4 color;
in vec3 shift;
uniform sampler2DArray pages;
out vec4 result;
void main() {
    vec4 texel = texture(pages, place);
    vec3 rgb = texel.rgb * color.rgb;
    if (shift != vec3(0.0)) {
        const vec3 grey = vec3(0.299, 0.587, 0.114);
        float angle = shift.x * 6.2831853, c = cos(angle), s = sin(angle);
        vec3 axis = vec3(0.57735);
        rgb = rgb * c + cross(axis, rgb) * s + axis * dot(axis, rgb) * (1.0 - c);
        rgb = mix(vec3(dot(rgb, grey)), rgb, 1.0 + shift.y) + shift.z;
    }
    float alpha = texel.a * color.a;
    result = vec4(clamp(rgb, 0.0, 1.0) * alpha, alpha);
})";

struct Vertex {
    float x, y, u, v;
    Color tint;
    float hue, saturation, lightness, page;
};

struct State {
    GLuint program = 0, vertices = 0, indexes = 0, layout = 0, pages = 0;
    GLint view = -1;
    int width = 0, height = 0, pageCount = 0;
    std::vector<Vertex> buffer;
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

// Only what changed since the last picture goes to the graphics memory; a new page needs a new, larger texture.
void UploadPages() {
    const bool all = state.pageCount != Sprites::PageCount();
    glBindTexture(GL_TEXTURE_2D_ARRAY, state.pages);
    if (all) {
        state.pageCount = Sprites::PageCount();
        glTexImage3D(GL_TEXTURE_2D_ARRAY, 0, GL_RGBA8, Sprites::pageSize, Sprites::pageSize, state.pageCount, 0,
                     GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    }
    for (int page = 0; page < state.pageCount; page++) {
        Sprites::PagePart part = Sprites::TakeChange(page);
        if (all) part = {0, 0, Sprites::pageSize, Sprites::pageSize};
        if (part.width == 0) continue;
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, part.x, part.y, page, part.width, part.height, 1, GL_RGBA,
                        GL_UNSIGNED_BYTE, Sprites::Page(page).Pixel(part.x, part.y));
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

void AddVertices(const Quad& quad) {
    const Rect& part = quad.part;
    const Vector2 corners[] = {quad.corner, quad.corner + quad.right, quad.corner + quad.up,
                               quad.corner + quad.right + quad.up};
    const float u[] = {part.x, part.Right(), part.x, part.Right()}, v[] = {part.Top(), part.Top(), part.y, part.y};
    for (int i = 0; i < 4; i++)
        state.buffer.push_back({corners[i].x, corners[i].y, u[i], v[i], quad.tint, quad.shift.hue,
                                quad.shift.saturation, quad.shift.lightness, float(quad.page)});
}

void SetClip(const Rect& clip, const Renderer::View& view) {
    const Vector2 scale{float(state.width) / (2 * view.halfSize.x), float(state.height) / (2 * view.halfSize.y)};
    const Vector2 from = (Vector2{clip.x, clip.y} - view.center + view.halfSize) * scale;
    const Vector2 to = (Vector2{clip.Right(), clip.Top()} - view.center + view.halfSize) * scale;
    const int x = int(std::floor(from.x + 0.5f)), y = int(std::floor(from.y + 0.5f));
    glEnable(GL_SCISSOR_TEST);
    glScissor(x, y, std::max(0, int(std::floor(to.x + 0.5f)) - x), std::max(0, int(std::floor(to.y + 0.5f)) - y));
}
}  // namespace

void Renderer::Open(int width, int height) {
    state = {};
    state.program = glCreateProgram();
    glAttachShader(state.program, Compile(GL_VERTEX_SHADER, vertexSource));
    glAttachShader(state.program, Compile(GL_FRAGMENT_SHADER, fragmentSource));
    glLinkProgram(state.program);
    glUseProgram(state.program);
    state.view = glGetUniformLocation(state.program, "view");
    glGenVertexArrays(1, &state.layout);
    glBindVertexArray(state.layout);
    glGenBuffers(1, &state.vertices);
    glGenBuffers(1, &state.indexes);
    glBindBuffer(GL_ARRAY_BUFFER, state.vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, state.indexes);
    for (GLuint attribute = 0; attribute < 3; attribute++) {
        glEnableVertexAttribArray(attribute);
        glVertexAttribPointer(attribute, 4, GL_FLOAT, GL_FALSE, sizeof(Vertex),
                              reinterpret_cast<void*>(attribute * 16ul));
    }
    glGenTextures(1, &state.pages);
    glBindTexture(GL_TEXTURE_2D_ARRAY, state.pages);
    for (const GLenum direction : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D_ARRAY, direction, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    glEnable(GL_BLEND);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, Sprites::pageSize);
    Resize(width, height);
}

void Renderer::Resize(int width, int height) {
    state.width = width;
    state.height = height;
    glViewport(0, 0, width, height);
}

void Renderer::Close() { state = {}; }

void Renderer::Draw(DrawList& list, const View& view) {
    if (view.clear) {
        glDisable(GL_SCISSOR_TEST);
        glClearColor(view.background.r, view.background.g, view.background.b, 1);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    if (list.Count() == 0) return;
    UploadPages();
    list.Sort();
    state.buffer.clear();
    for (int i = 0; i < list.Count(); i++) AddVertices(list[i]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(state.buffer.size() * sizeof(Vertex)), state.buffer.data(),
                 GL_STREAM_DRAW);
    GrowIndexes(std::size_t(list.Count()));
    glUniform4f(state.view, view.center.x, view.center.y, 1 / view.halfSize.x, 1 / view.halfSize.y);

    for (int first = 0; first < list.Count();) {  // one call for each run of the same blending and clip
        int end = first + 1;
        while (end < list.Count() && list[end].blend == list[first].blend && list[end].clip == list[first].clip) end++;
        glBlendFunc(GL_ONE, list[first].blend == Blend::Additive ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
        if (list[first].clip)
            SetClip(list.Clip(list[first].clip), view);
        else
            glDisable(GL_SCISSOR_TEST);
        glDrawElements(GL_TRIANGLES, (end - first) * 6, GL_UNSIGNED_INT,
                       reinterpret_cast<void*>(std::size_t(first) * 24));
        state.counters.drawCalls++;
        first = end;
    }
    state.counters.quads += list.Count();
}

Picture Renderer::ReadScreen() {
    Picture picture(state.width, state.height), upright(state.width, state.height);
    glReadPixels(0, 0, state.width, state.height, GL_RGBA, GL_UNSIGNED_BYTE, picture.rgba.data());
    for (int y = 0; y < state.height; y++)
        std::copy_n(picture.Pixel(0, state.height - 1 - y), state.width * 4, upright.Pixel(0, y));
    for (std::size_t i = 3; i < upright.rgba.size(); i += 4) upright.rgba[i] = 255;
    return upright;
}

Renderer::Counters Renderer::TakeCounters() { return std::exchange(state.counters, {}); }
