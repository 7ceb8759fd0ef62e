#include <gtest/gtest.h>
#include <stb/stb_image_write.h>

#include "base/Bytes.h"
#include "engine/Engine.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextLabel.h"
#include "tests/engine/Allocations.h"

namespace {
Picture Plain(int size, int r, int g, int b) {
    Picture picture(size, size);
    for (int i = 0; i < size * size; i++) {
        const int pixel[] = {r, g, b, 255};
        std::copy_n(pixel, 4, &picture.rgba[std::size_t(i) * 4]);
    }
    return picture;
}
std::string ColorAt(const Picture& picture, int x, int y) {
    const std::uint8_t* pixel = picture.Pixel(x, y);
    return fmt::format("{:02x}{:02x}{:02x}", pixel[0], pixel[1], pixel[2]);
}
}  // namespace

// The JPEG decoder would write the codes past the end of its tables.
TEST(Picture, TooManyHuffmanCodesAreRefused) {
    const Picture red = Plain(16, 255, 0, 0);
    ByteArray jpeg;
    const auto append = [](void* to, void* data, int size) {
        const auto* first = static_cast<const std::uint8_t*>(data);
        static_cast<ByteArray*>(to)->insert(static_cast<ByteArray*>(to)->end(), first, first + size);
    };
    ASSERT_TRUE(stbi_write_jpg_to_func(append, &jpeg, 16, 16, 4, red.rgba.data(), 90));
    EXPECT_TRUE(DecodePng(jpeg, "red"));
    const std::uint8_t mark[] = {0xFF, 0xC4};
    const auto table = std::search(jpeg.begin(), jpeg.end(), std::begin(mark), std::end(mark));
    ASSERT_NE(table, jpeg.end());
    std::fill_n(table + 5, 16, std::uint8_t(200));  // this many codes of each length
    EXPECT_FALSE(DecodePng(jpeg, "red"));
}

TEST(Picture, ASceneIsDrawnWithoutADisplay) {
    ASSERT_TRUE(Window::Open({.width = 200, .height = 100, .headless = true}));
    Node* eye = Node::Create("Camera");
    Camera* camera = eye->AddComponent<Camera>();
    camera->orthographicSize = 0.5f;  // a scene unit is a hundred pixels
    camera->background = Color::FromBytes(0, 0, 255);

    const auto show = [](const char* name, const Picture& picture, Vector2 place, int layer) {
        Node* node = Node::Create(name);
        node->SetPosition(place);
        SpriteRenderer* renderer = node->AddComponent<SpriteRenderer>();
        renderer->sprite = Sprites::Add(name, picture);
        renderer->sortingLayer = layer;
        return renderer;
    };
    show("front", Plain(32, 255, 0, 0), {0, 0}, 5);
    show("behind", Plain(32, 0, 255, 0), {-0.16f, -0.16f}, 4);
    show("tinted", Plain(32, 255, 255, 255), {-0.9f, -0.4f}, 4)->color = Color::FromBytes(255, 128, 0);

    Renderer::TakeCounters();  // of earlier scenes
    Engine::RunFrame(0.016f);
    const Picture picture = Renderer::ReadScreen();
    EXPECT_EQ(ColorAt(picture, 2, 2), "0000ff");
    EXPECT_EQ(ColorAt(picture, 104, 45), "ff0000");  // the picture's lower left corner is its place
    EXPECT_EQ(ColorAt(picture, 90, 60), "00ff00");
    EXPECT_EQ(ColorAt(picture, 15, 85), "ff8000");
    EXPECT_EQ(Renderer::TakeCounters().drawCalls, 1);
    Scenes::EndAll();
    Window::Close();
}

TEST(Picture, QuadsAreCutMaskedMixedAndRecoloured) {
    ASSERT_TRUE(Window::Open({.width = 100, .height = 100, .headless = true}));
    DrawList list;
    const Sprite& white = *Sprites::White();
    const auto quad = [&](float x, float y, float size, Color tint) {
        return Quad{.corner = {x, y},
                    .right = {size, 0},
                    .up = {0, size},
                    .part = white.place,
                    .page = white.page,
                    .tint = tint};
    };
    const Color red = Color::FromBytes(255, 0, 0), blue = Color::FromBytes(0, 0, 255);

    // A clip smaller than its quad, and a turned quad in the same clip.
    Quad cut = quad(0, 0, 40, red);
    cut.clip = list.AddClip({10, 10, 20, 20});
    list.Add(cut, {});
    Quad turned = cut;
    turned.tint = blue;
    turned.corner = {20, 20};
    turned.right = {20, 20};
    turned.up = {-20, 20};
    list.Add(turned, {.order = 1});

    // A mask with a hole in the middle, applied from inside and from outside.
    Picture ring = Plain(4, 255, 255, 255);
    for (const int at : {1, 2}) ring.Pixel(at, 1)[3] = ring.Pixel(at, 2)[3] = 0;
    const Sprite& mask = *Sprites::Add("ring", ring);
    for (const bool outside : {false, true}) {
        Quad place = quad(outside ? 75 : 50, 0, 20, {});
        place.part = mask.place;
        place.page = mask.page;
        Quad masked = place;
        masked.part = white.place;
        masked.page = white.page;
        masked.clip = list.AddMask(place, outside);
        list.Add(masked, {.order = 2});
    }

    // Light is added up to white at most; a hue turned by a third makes red green.
    list.Add(quad(0, 60, 20, Color::FromBytes(0, 200, 0)), {});
    Quad light = quad(0, 60, 20, Color::FromBytes(100, 100, 0));
    light.blend = Blend::Additive;
    list.Add(light, {.order = 1});
    Quad green = quad(30, 60, 20, red);
    const Sprite& redPicture = *Sprites::Add("red", Plain(4, 255, 0, 0));
    green.part = redPicture.place;
    green.page = redPicture.page;
    green.tint = {};
    green.shift = {.hue = 1 / 3.0f};
    list.Add(green, {});

    // Two pixels side by side, shifted by half the width: the right one comes first.
    Picture pair(2, 1);
    std::copy_n(std::array<std::uint8_t, 8>{255, 0, 0, 255, 0, 0, 255, 255}.data(), 8, pair.rgba.begin());
    list.AddFlowing(quad(60, 60, 20, {}), *Sprites::Add("pair", pair), {1, 1}, {0.5f, 0}, {});

    Renderer::Draw(list, {.center = {50, 50}, .halfSize = {50, 50}});
    const Picture picture = Renderer::ReadScreen();
    const auto at = [&](int x, int y) { return ColorAt(picture, x, 99 - y); };
    EXPECT_EQ(at(9, 15), "000000");
    EXPECT_EQ(at(11, 11), "ff0000");
    EXPECT_EQ(at(20, 25), "0000ff");
    EXPECT_EQ(at(20, 31), "000000");
    EXPECT_EQ(at(52, 10), "ffffff");
    EXPECT_EQ(at(60, 10), "000000");
    EXPECT_EQ(at(77, 10), "000000");
    EXPECT_EQ(at(85, 10), "ffffff");
    EXPECT_EQ(at(10, 70), "64ff00");
    EXPECT_EQ(at(40, 70), "00ff00");
    EXPECT_EQ(at(62, 70), "0000ff");
    EXPECT_EQ(at(78, 70), "ff0000");
    Window::Close();
}

TEST(Picture, ASteadyFrameAllocatesNothing) {
    ASSERT_TRUE(Window::Open({.width = 320, .height = 180, .headless = true}));
    Node::Create("Camera")->AddComponent<Camera>();
    std::vector<const Sprite*> pictures;
    for (int i = 0; i < 300; i++)
        pictures.push_back(Sprites::Add("many" + std::to_string(i), Plain(8 + i % 30, i % 256, 128, 255 - i % 256)));
    std::vector<Node*> nodes;
    for (int i = 0; i < 10000; i++) {
        nodes.push_back(Node::Create("sprite"));
        SpriteRenderer* renderer = nodes.back()->AddComponent<SpriteRenderer>();
        renderer->sprite = pictures[std::size_t(i) % pictures.size()];
        renderer->color = Color::FromBytes(i % 256, 255, 200, 100);
        renderer->sortingLayer = i % 43;
    }
    Node::Create("text")->AddComponent<TextLabel>()->SetText("Some <#FF0000>text</color>");

    const auto frame = [&](int number) {
        for (std::size_t i = 0; i < nodes.size(); i++)
            nodes[i]->SetLocalPosition({float((int(i) * 7 + number) % 100) / 20 - 2.5f, float(i % 97) / 20 - 2.5f});
        Engine::RunFrame(0.016f);
    };
    for (int i = 0; i < 3; i++) frame(i);
    Renderer::TakeCounters();
    const int before = AllocationsSoFar();
    for (int i = 3; i < 6; i++) frame(i);
    EXPECT_EQ(AllocationsSoFar() - before, 0);
    const Renderer::Counters counters = Renderer::TakeCounters();
    EXPECT_GE(counters.quads, 30000);
    EXPECT_LE(counters.drawCalls, 3 * 3);
    Scenes::EndAll();
    Window::Close();
}

TEST(Particles, FlyFadeAndEnd) {
    Node* node = Node::Create("Sparks");
    ParticleSystem* sparks = node->AddComponent<ParticleSystem>();
    sparks->look = {.rate = 10, .burst = 3, .duration = 0.45f, .lifetime = {0.5f}, .speed = {2}, .gravity = {0, -2}};
    const auto drawn = [&] {
        DrawList list;
        sparks->Draw(list, *node->GetOrAddComponent<Camera>());
        return std::vector<Quad>(list.Count() ? 1 : 0, list.Count() ? list[0] : Quad{});
    };
    sparks->Play();
    Engine::RunFrame(0.25f);
    const Quad first = drawn().at(0);
    EXPECT_NEAR(first.corner.y + first.up.y / 2, 0.375f, 1e-3);  // it rises, already slower
    EXPECT_NEAR(first.tint.a, 0.5f, 1e-3);
    Engine::RunFrame(0.25f);
    EXPECT_FALSE(sparks->IsPlaying());
    EXPECT_TRUE(sparks->IsAlive());  // the later ones are still flying
    for (int i = 0; i < 3; i++) Engine::RunFrame(0.25f);
    EXPECT_FALSE(sparks->IsAlive());
    Scenes::EndAll();
}

TEST(DrawList, DrawsByLayerThenOrderThenDistanceThenAsAdded) {
    struct Drawn {
        SortKey key;
        int number;
    };
    std::vector<Drawn> expected;
    DrawList list;
    for (int i = 0; i < 10000; i++) {  // more than the list reserves at first
        const SortKey key{i * 7 % 5 * 13, i * 31 % 7 * 9000 - 30000, float(i * 13 % 11) / 4 - 1};
        expected.push_back({key, i});
        list.Add({.page = i}, key);
    }
    std::ranges::stable_sort(
        expected, {}, [](const Drawn& each) { return std::tuple(each.key.layer, each.key.order, -each.key.depth); });
    list.Sort();
    for (int i = 0; i < list.Count(); i++) ASSERT_EQ(list[i].page, expected[std::size_t(i)].number) << i;
}
