#include "engine/text/Glyphs.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <harfbuzz/hb.h>

#include "base/Files.h"
#include "base/Log.h"
#include "engine/draw/Pages.h"
#include "engine/draw/Shelves.h"
#include "engine/scene/Clock.h"

namespace {
struct FontFile {
    const char* name;
    float unitsPerPixel;  // of the grid on which the font's letters are drawn
    bool thin;            // its narrow letters get thicker lines, to match the first font
};
constexpr FontFile files[] = {
    {"Jersey10.ttf", 75, false},
    {"unifont.otf", 4, true},
    {"unifont_upper.otf", 4, true},
};

struct Font {
    FT_Face face = nullptr;
    std::shared_ptr<hb_font_t> shaper;
};

std::vector<Font>& Fonts() {
    static std::vector<Font> fonts = [] {
        std::vector<Font> opened;
        static FT_Library library = nullptr;
        FT_Init_FreeType(&library);
        for (const FontFile& file : files) {
            const std::string path = AssetPath(std::string("fonts/") + file.name).string();
            Font font;
            if (FT_New_Face(library, path.c_str(), 0, &font.face) != 0) {
                LogError("{}: not a readable font", path);
            } else {
                hb_blob_t* blob = hb_blob_create_from_file(path.c_str());
                hb_face_t* face = hb_face_create(blob, 0);
                font.shaper = {hb_font_create(face), hb_font_destroy};  // measures in the font's own units
                hb_face_destroy(face);
                hb_blob_destroy(blob);
            }
            opened.push_back(font);
        }
        return opened;
    }();
    return fonts;
}

struct LookHash {
    std::size_t operator()(const Glyphs::Look& look) const {
        return (std::size_t(look.glyph) << 24 ^ std::size_t(look.pixels) << 8 ^ std::size_t(look.font) << 4 ^
                std::size_t(look.bold) << 2 ^ std::size_t(look.italic) << 1 ^ std::size_t(look.outline)) *
               0x9E3779B97F4A7C15u;
    }
};

// The letters drawn so far, on a few pages. When these are full, all letters are forgotten at the next frame.
struct Store {
    static constexpr int mostPages = 64;
    static constexpr Shelves emptyPage{512, 256};
    std::unordered_map<Glyphs::Look, Glyphs::Letter, LookHash> letters;
    std::vector<int> pages;
    Shelves shelves = emptyPage;
    int current = 0;
    int generation = 1;
    std::int64_t fullSince = -1;  // the frame in which that happened

    bool Place(int width, int height, int& page, int& x, int& y) {
        if (!shelves.Place(width, height, x, y)) {
            if (current + 1 >= mostPages) return false;
            current++;
            shelves = emptyPage;
            if (!shelves.Place(width, height, x, y)) return false;
        }
        if (current >= int(pages.size())) pages.push_back(Sprites::AddPage(emptyPage.pageWidth, emptyPage.pageHeight));
        page = pages[std::size_t(current)];
        return true;
    }
    void Forget() {
        letters.clear();
        shelves = emptyPage;
        current = 0;
        generation++;
        fullSince = -1;
    }
} store;

// A letter's shape, one byte per pixel, with the place of its lower left corner.
struct Stencil {
    int width = 0, height = 0, left = 0, bottom = 0;
    std::vector<std::uint8_t> pixels;  // rows from the top
    std::uint8_t At(int x, int y) const {
        return x < 0 || y < 0 || x >= width || y >= height
                   ? 0
                   : pixels[std::size_t(y) * std::size_t(width) + std::size_t(x)];
    }
    // Thickens the shape by so many pixels to each side: every pixel takes the brightest value around it.
    Stencil Spread(int toLeft, int toRight, int upDown) const {
        const Stencil wide = Widened(toLeft, toRight);
        Stencil result{wide.width, height + 2 * upDown, wide.left, bottom - upDown, {}};
        result.pixels.resize(std::size_t(result.width) * std::size_t(result.height));
        for (int y = 0; y < height; y++)
            for (int toY = y; toY <= y + 2 * upDown; toY++)
                for (int x = 0; x < wide.width; x++) {
                    auto& pixel = result.pixels[std::size_t(toY) * std::size_t(result.width) + std::size_t(x)];
                    pixel = std::max(pixel, wide.At(x, y));
                }
        return result;
    }
    Stencil Widened(int toLeft, int toRight) const {
        Stencil result{width + toLeft + toRight, height, left - toLeft, bottom, {}};
        result.pixels.resize(std::size_t(result.width) * std::size_t(height));
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++) {
                auto* pixels = &result.pixels[std::size_t(y) * std::size_t(result.width) + std::size_t(x)];
                for (int i = 0; i <= toLeft + toRight; i++) pixels[i] = std::max(pixels[i], At(x, y));
            }
        return result;
    }
    Stencil Slanted() const {
        constexpr int steepness = 4;  // rows per pixel that they shift
        const auto shift = [&](int row) { return (height - 1 - row + bottom + 1024 * steepness) / steepness - 1024; };
        if (height == 0) return *this;
        const int least = shift(height - 1), most = shift(0);
        Stencil result{width + most - least, height, left + least, bottom, {}};
        result.pixels.resize(std::size_t(result.width) * std::size_t(height));
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
                result.pixels[std::size_t(y) * std::size_t(result.width) + std::size_t(x + shift(y) - least)] =
                    At(x, y);
        return result;
    }
};

Stencil DrawLetter(const Glyphs::Look& look) {
    Stencil shape;
    FT_Face face = Fonts()[look.font].face;
    if (!face || FT_Load_Glyph(face, look.glyph, FT_LOAD_NO_SCALE | FT_LOAD_NO_BITMAP) != 0) return shape;
    FT_Outline& outline = face->glyph->outline;
    if (outline.n_points == 0) return shape;
    const float scale = float(look.pixels) / 16 / files[look.font].unitsPerPixel;
    for (int i = 0; i < outline.n_points; i++) {
        outline.points[i].x = std::lround(float(outline.points[i].x) * scale) * 64;
        outline.points[i].y = std::lround(float(outline.points[i].y) * scale) * 64;
    }
    FT_BBox box;
    FT_Outline_Get_CBox(&outline, &box);
    shape.left = int(box.xMin >> 6);
    shape.bottom = int(box.yMin >> 6);
    shape.width = int(box.xMax >> 6) - shape.left;
    shape.height = int(box.yMax >> 6) - shape.bottom;
    if (shape.width <= 0 || shape.height <= 0 || shape.width > 1000 || shape.height > 1000) return {};
    shape.pixels.resize(std::size_t(shape.width) * std::size_t(shape.height));
    FT_Outline_Translate(&outline, -shape.left * 64, -shape.bottom * 64);
    FT_Bitmap bitmap{};
    bitmap.rows = unsigned(shape.height);
    bitmap.width = unsigned(shape.width);
    bitmap.pitch = shape.width;
    bitmap.buffer = shape.pixels.data();
    bitmap.num_grays = 256;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    FT_Outline_Get_Bitmap(face->glyph->library, &outline, &bitmap);
    return shape;
}
}  // namespace

int Glyphs::FontOf(char32_t character) {
    const auto& fonts = Fonts();
    for (std::size_t i = 0; i < fonts.size(); i++)
        if (fonts[i].face && FT_Get_Char_Index(fonts[i].face, character) != 0) return int(i);
    return 0;
}

bool Glyphs::IsJoining(char32_t c) {
    return (c >= 0x300 && c <= 0x36F) || c == 0x200D || (c >= 0xFE00 && c <= 0xFE0F) || (c >= 0x20D0 && c <= 0x20FF);
}

void Glyphs::Shape(int font, std::u32string_view text, std::size_t first, std::size_t count, bool rightToLeft,
                   std::vector<Shaped>& result) {
    hb_font_t* shaper = Fonts()[std::size_t(font)].shaper.get();
    if (!shaper) return;
    static hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(text.data()), int(text.size()), unsigned(first),
                        int(count));
    hb_buffer_guess_segment_properties(buffer);
    hb_buffer_set_direction(buffer, rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_shape(shaper, buffer, nullptr, 0);
    unsigned length = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &length);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, nullptr);
    const float pixel = files[font].unitsPerPixel;
    for (unsigned i = 0; i < length; i++)
        result.push_back({font, glyphs[i].codepoint, glyphs[i].cluster, float(places[i].x_advance) / pixel,
                          float(places[i].x_offset) / pixel, float(places[i].y_offset) / pixel});
}

const Glyphs::Letter& Glyphs::Find(const Look& look) {
    if (store.fullSince >= 0 && store.fullSince != Clock::frameCount) store.Forget();
    const auto found = store.letters.find(look);
    if (found != store.letters.end()) return found->second;

    Stencil shape = DrawLetter(look);
    const int line = std::max(1, int(std::lround(float(look.pixels) / 16)));  // the thickness of one font pixel
    const bool narrow = shape.width <= 8 * line;
    if (files[look.font].thin && narrow) shape = shape.Spread(line, 0, 0);  // into the blank column on its left
    if (look.bold) shape = shape.Spread(0, line, 0);
    if (look.italic) shape = shape.Slanted();
    if (look.outline) shape = shape.Spread(line, line, line);

    Letter letter;
    int x = 0, y = 0;
    if (shape.width > 0 && store.Place(shape.width + 2, shape.height + 2, letter.page, x, y)) {
        Picture picture(shape.width + 2, shape.height + 2);  // with an empty border
        for (int row = 0; row < shape.height; row++)
            for (int column = 0; column < shape.width; column++)
                std::fill_n(picture.Pixel(column + 1, row + 1), 4, shape.At(column, row));
        Sprites::Paint(letter.page, x, y, picture);
        letter.part = {float(x + 1), float(y + 1), float(shape.width), float(shape.height)};
        letter.corner = {float(shape.left), float(shape.bottom)};
    } else if (shape.width > 0) {
        store.fullSince = Clock::frameCount;
    }
    return store.letters.emplace(look, letter).first->second;
}

int Glyphs::Generation() {
    if (store.fullSince >= 0 && store.fullSince != Clock::frameCount) store.Forget();
    return store.generation;
}
