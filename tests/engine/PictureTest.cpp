#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scene.h"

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
