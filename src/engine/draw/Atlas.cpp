#include "engine/draw/Atlas.h"

#include <GLES3/gl3.h>
// gl2ext.h needs the types of gl3.h.
#include <GLES2/gl2ext.h>

#include "base/Log.h"
#include "engine/draw/Pages.h"
#include "engine/scene/Clock.h"

namespace {
constexpr int smallestWidth = 2048, smallestHeight = 1024;  // no page is wider
}

void Atlas::Open(bool newIsBlueFirst) {
    *this = {};
    isBlueFirst = newIsBlueFirst;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &largest);
    largest = std::min(largest, 4 * smallestWidth);
    glGenTextures(1, &texture);
    Bind();
    for (const GLenum direction : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, direction, GL_CLAMP_TO_EDGE);
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
}

void Atlas::Bind() const { glBindTexture(GL_TEXTURE_2D, texture); }

void Atlas::Forget() {
    shelves = {};
    for (Place& place : places) place = {};
}

void Atlas::Bring(const DrawList& list) {
    const int count = Sprites::PageCount();
    places.resize(std::size_t(count));
    if (const std::vector<int> missing = LookAt(list); !missing.empty()) {
        Sprites::Unpack(missing);
        if (!Add(missing) && !Add(BeginAnew())) LogError("the pictures in view don't fit into the graphics memory");
    }
    for (int page = 0; page < count; page++) {
        if (!places[std::size_t(page)].isThere) continue;
        if (const Sprites::PagePart changed = Sprites::TakeChange(page); changed.width > 0) Send(page, changed);
    }
}

std::vector<int> Atlas::LookAt(const DrawList& list) {
    std::vector<int> missing;
    const auto look = [&](int page) {
        Place& place = places[std::size_t(page)];
        if (std::exchange(place.seen, Clock::frameCount) != Clock::frameCount && !place.isThere)
            missing.push_back(page);
    };
    for (int i = 0; i < list.Count(); i++) look(list[i].page);
    for (const DrawList::ClipArea& clip : list.Clips())
        if (clip.hasMask) look(clip.mask.page);
    return missing;
}

std::vector<int> Atlas::BeginAnew() {
    constexpr int lately = 120;  // frames
    std::vector<int> pages;
    int pixels = 0;
    for (int page = 0; page < int(places.size()); page++) {
        Place& place = places[std::size_t(page)];
        place.isThere = false;
        if (place.seen < 0 || place.seen + lately < Clock::frameCount) continue;
        pages.push_back(page);
        pixels += Sprites::Width(page) * Sprites::Height(page);
    }
    std::ranges::stable_sort(pages, std::ranges::greater(), Sprites::Height);  // as Add does
    int width = std::max(smallestWidth, shelves.pageWidth), height = std::max(smallestHeight, shelves.pageHeight);
    const auto fits = [&] {
        Shelves trial{width, height};
        int x = 0, y = 0;
        return std::ranges::all_of(
            pages, [&](int page) { return trial.Place(Sprites::Width(page), Sprites::Height(page), x, y); });
    };
    while ((width / 4 * 3 * height < pixels || !fits()) && std::min(width, height) < largest)
        (width < height ? width : height) *= 2;
    shelves = {width, height};
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(isBlueFirst ? GL_BGRA_EXT : GL_RGBA8), width, height, 0,
                 isBlueFirst ? GL_BGRA_EXT : GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    return pages;
}

bool Atlas::Add(std::vector<int> pages) {
    std::ranges::stable_sort(pages, std::ranges::greater(), Sprites::Height);  // that leaves the smallest gaps
    for (const int page : pages) {
        int x = 0, y = 0;
        if (!shelves.Place(Sprites::Width(page), Sprites::Height(page), x, y)) return false;
        Place& place = places[std::size_t(page)];
        place.corner = {float(x), float(y)};
        place.isThere = true;
        place.isOpaque = Sprites::IsOpaque(page);
        Sprites::TakeChange(page);
        Send(page, Sprites::Used(page));
    }
    return true;
}

void Atlas::Send(int page, const Sprites::PagePart& part) {
    if (part.width == 0) return;
    const Vector2 corner = places[std::size_t(page)].corner;
    const std::size_t rowLength = std::size_t(Sprites::Width(page));
    const std::uint8_t* pixels = Sprites::Pixels(page) + (std::size_t(part.y) * rowLength + std::size_t(part.x)) * 4;
    if (isBlueFirst) {
        turned.resize(std::size_t(part.width) * std::size_t(part.height) * 4);
        std::uint8_t* to = turned.data();
        for (int row = 0; row < part.height; row++) {
            const std::uint8_t* from = pixels + std::size_t(row) * rowLength * 4;
            for (int i = 0; i < part.width; i++, from += 4, to += 4) {
                to[0] = from[2];
                to[1] = from[1];
                to[2] = from[0];
                to[3] = from[3];
            }
        }
        pixels = turned.data();
    }
    glPixelStorei(GL_UNPACK_ROW_LENGTH, isBlueFirst ? 0 : GLint(rowLength));
    glTexSubImage2D(GL_TEXTURE_2D, 0, int(corner.x) + part.x, int(corner.y) + part.y, part.width, part.height,
                    isBlueFirst ? GL_BGRA_EXT : GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}
