#include <gtest/gtest.h>

#include "base/Bytes.h"
#include "base/Files.h"
#include "engine/device/Window.h"
#include "engine/draw/PicturePack.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"

namespace {
// Every pixel has a different colour; a translucent picture also has holes.
Picture Motley(int width, int height, int seed, bool isOpaque = true) {
    Picture picture(width, height);
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            const int color[] = {x % 256, y % 256, seed, isOpaque || (x + y) % 3 ? 255 : 0};
            for (int i = 0; i < 4; i++) picture.Pixel(x, y)[i] = std::uint8_t(color[3] ? color[i] : 0);
        }
    return picture;
}
}  // namespace

TEST(PicturePack, UnpacksWhatWasPackedAndRejectsDamagedPages) {
    const auto path = std::filesystem::temp_directory_path() / "pack-test.pack";
    struct Case {
        const char* name;
        Picture picture;
    };
    const Case cases[] = {{"pack/low", Motley(30, 20, 1)},
                          {"pack/holes", Motley(30, 20, 2, false)},
                          {"pack/high", Motley(500, 300, 3)},
                          {"pack/wide", Motley(2046, 2, 4, false)}};
    PicturePack pack;
    for (const Case& each : cases) pack.Add(each.name, each.picture, {3, 4});
    ASSERT_TRUE(pack.Save(path));
    ASSERT_TRUE(Sprites::LoadPack(path));
    for (const Case& each : cases) {
        const Sprite* sprite = Sprites::Find(each.name);
        ASSERT_TRUE(sprite) << each.name;
        EXPECT_EQ(Sprites::PictureOf(*sprite).rgba, each.picture.rgba) << each.name;
        EXPECT_EQ(sprite->isOpaque, IsOpaque(each.picture)) << each.name;
        EXPECT_EQ(sprite->pivot, (Vector2{3, 4}));
    }

    ByteArray bytes = *ReadBinaryFile(path);
    std::vector<PicturePack::Entry> entries;
    std::vector<PicturePack::Page> pages;
    const auto load = [&](const ByteArray& changed) {
        WriteFile(path, changed);
        static std::unique_ptr<MappedFile> file;
        file = std::make_unique<MappedFile>(path);
        return PicturePack::Load(*file, entries, pages);
    };
    EXPECT_FALSE(load({bytes.begin(), bytes.end() - 1}));
    std::fill(bytes.end() - 60, bytes.end(), std::uint8_t(0xAA));
    ASSERT_TRUE(load(bytes));
    std::vector<std::uint8_t> pixels(std::size_t(pages.back().width) * std::size_t(pages.back().height) * 4, 7);
    PicturePack::Unpack(pages.back(), pixels.data());
    EXPECT_EQ(std::ranges::count(pixels, 0), std::ptrdiff_t(pixels.size()));
    std::filesystem::remove(path);
}

// They don't all fit into the first texture: it grows, and pictures seen before come back.
TEST(Picture, PagesAreLoadedAgainWhenSeenAgain) {
    ASSERT_TRUE(Window::Open({.width = 64, .height = 64, .headless = true}));
    std::vector<const Sprite*> large;
    for (int i = 0; i < 4; i++) large.push_back(Sprites::Add("large" + std::to_string(i), Motley(600, 1500, 50 * i)));
    for (const int shown : {0, 1, 2, 3, 0, 2}) {
        DrawList list;
        list.pixelsPerUnit = 100;
        list.Add(*large[std::size_t(shown)], {0, 0}, {});
        Renderer::Draw(list, {.center = {0.32f, 0.32f}, .halfSize = {0.32f, 0.32f}});
        const Picture seen = Renderer::ReadScreen();
        const std::uint8_t* pixel = seen.Pixel(10, 63);  // the picture's lowest row
        EXPECT_EQ(pixel[0], 10) << shown;
        EXPECT_EQ(pixel[1], 1499 % 256) << shown;
        EXPECT_EQ(pixel[2], 50 * shown) << shown;
    }
    Window::Close();
}

// A picture drawn at its own size or a multiple of it lines up with the pixels of the screen, even when it is mirrored
// or clipped.
TEST(Picture, PixelsFallOnWholePixels) {
    constexpr int size = 40;
    ASSERT_TRUE(Window::Open({.width = size, .height = size, .headless = true}));
    const Picture picture = Motley(7, 5, 90);
    const Sprite& sprite = *Sprites::Add("whole", picture);
    for (const int times : {1, 2, 3, 5})
        for (const int way : {1, -1})
            for (const int x : {12, -4, size - 3}) {
                const int left = way > 0 ? x : x - 7 * times, top = size - 9 - 5 * times;
                DrawList list;
                list.Add({.corner = {float(x), 9},
                          .right = {float(7 * times * way), 0},
                          .up = {0, float(5 * times)},
                          .part = sprite.place,
                          .page = sprite.page,
                          .clip = times == 2 ? list.AddClip({-100, 0, 500, 30}) : 0},
                         {});
                Renderer::Draw(list, {.center = {size / 2, size / 2}, .halfSize = {size / 2, size / 2}});
                const Picture seen = Renderer::ReadScreen();
                for (int y = 0; y < size; y++)
                    for (int at = 0; at < size; at++) {
                        const int column = (at - left) / times, row = (y - top) / times;
                        const bool isIn = at >= left && y >= top && column < 7 && row < 5;
                        const std::uint8_t* expected = picture.Pixel(way > 0 ? column : 6 - column, row);
                        for (int i = 0; i < 3; i++)
                            ASSERT_EQ(seen.Pixel(at, y)[i], isIn ? expected[i] : 0)
                                << at << " " << y << ", " << times << " times, from " << x << " by " << way;
                    }
            }
    Window::Close();
}
