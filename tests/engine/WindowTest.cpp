#include <SDL2/SDL.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/Engine.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextLabel.h"

namespace {
// A virtual display, which windows take for a real one.
class Display {
public:
    Display() {
        int ends[2];
        if (pipe(ends) != 0) return;
        process = fork();
        if (process == 0) {
            dup2(ends[1], 3);
            execlp("Xvfb", "Xvfb", "-displayfd", "3", "-screen", "0", "640x480x24", nullptr);
            _exit(127);
        }
        close(ends[1]);
        std::string name = ":";  // the display's number; Xvfb ends the line once it is ready
        for (char next = 0; read(ends[0], &next, 1) == 1 && next != '\n';) name += next;
        close(ends[0]);
        isOpen = name.size() > 1 && setenv("DISPLAY", name.c_str(), 1) == 0;
    }
    ~Display() {
        unsetenv("DISPLAY");
        kill(process, SIGTERM);
        waitpid(process, nullptr, 0);
    }
    bool isOpen = false;

private:
    pid_t process = -1;
};

Picture PictureOfScene(bool headless) {
    if (!Window::Open({.width = 320, .height = 240, .headless = headless})) return {};
    EXPECT_STREQ(SDL_GetCurrentVideoDriver(), headless ? "offscreen" : "x11");
    Node* eye = Node::Create("Camera");
    eye->AddComponent<Camera>()->orthographicSize = 1.2f;
    Picture checks(16, 16);
    for (int i = 0; i < 16 * 16; i++) {
        const int shade = (i / 16 / 4 + i / 4) % 2 ? 255 : 90;
        const int pixel[] = {shade, 255 - shade, 200, i % 16 * 16};
        std::copy_n(pixel, 4, &checks.rgba[std::size_t(i) * 4]);
    }
    const Sprite* sprite = Sprites::Add("checks", checks, {8, 8});
    for (int i = 0; i < 60; i++) {
        Node* node = Node::Create("sprite");
        node->SetPosition({float(i % 10) * 0.31f - 1.4f, float(i / 10) * 0.37f - 0.9f});
        node->SetRotation(float(i) * 7);
        node->SetLocalScale({1 + float(i % 3), 1.5f});
        auto* renderer = node->AddComponent<SpriteRenderer>();
        renderer->sprite = sprite;
        renderer->color = Color::FromBytes(255, i * 4, 120);
        renderer->shift.hue = float(i) / 60;
        renderer->blend = i % 4 ? Blend::Alpha : Blend::Additive;
    }
    Node* words = Node::Create("Words");
    words->AddComponent<TextLabel>()->SetText("The same <#FFEC70>everywhere");
    Engine::RunFrame(0.016f);
    Picture picture = Renderer::ReadScreen();
    // Phones that have slept for long lose the graphics context like this.
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
    SDL_GL_CreateContext(window);
    SDL_Event reset{.type = SDL_RENDER_DEVICE_RESET};
    SDL_PushEvent(&reset);
    Engine::RunFrame(0.016f);
    EXPECT_EQ(Renderer::ReadScreen().rgba, picture.rgba);
    Scenes::EndAll();
    Window::Close();
    return picture;
}
}  // namespace

TEST(Window, ShowsTheSamePictureAsWithoutADisplay) {
    const Picture inMemory = PictureOfScene(true);
    const Display display;
    ASSERT_TRUE(display.isOpen) << "Xvfb doesn't start; tools/setup installs it";
    const Picture inWindow = PictureOfScene(false);
    ASSERT_EQ(inWindow.width, inMemory.width);
    ASSERT_EQ(inWindow.height, inMemory.height);
    int others = 0, drawn = 0;
    for (std::size_t i = 0; i < inMemory.rgba.size(); i++) {
        others += std::abs(inMemory.rgba[i] - inWindow.rgba[i]) > 8;
        drawn += i % 4 != 3 && inMemory.rgba[i] > 0;
    }
    EXPECT_GT(drawn, 20000);
    EXPECT_LT(others, int(inMemory.rgba.size() / 1000));
}
