// What drawing costs. Without a window all is done but the driver's work, which a phone's graphics chip does.
#include <SDL.h>

#include "base/Files.h"
#include "bench/Bench.h"
#include "engine/Engine.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/text/RichText.h"
#include "world/model/BlockType.h"

namespace {
void MeasureFrames(Stopwatch& watch, const std::function<void(int)>& prepare) {
    for (int i = 0; i < 5; i++) {
        prepare(i);
        Engine::RunFrame(0.016f);
    }
    Renderer::TakeCounters();
    watch.Start();
    constexpr int frames = 50;
    for (int i = 0; i < frames; i++) {
        prepare(i);
        Engine::RunFrame(0.016f);
        watch.Lap();
    }
    const Renderer::Counters counters = Renderer::TakeCounters();
    watch.Note(fmt::format("{} quads in {} calls", counters.quads / frames, counters.drawCalls / frames));
}

const Benchmark load{"pictures loaded", [](Stopwatch& watch) {
                         Sprites::LoadPack(AssetPath("pictures.pack"));
                         watch.Lap();
                     }};

void LoadPictures() {
    if (!Sprites::Find("blocks/SoilBlock")) Sprites::LoadPack(AssetPath("pictures.pack"));
}

void MoveSprites(Stopwatch& watch) {
    LoadPictures();
    Node::Create("Camera")->AddComponent<Camera>();
    std::vector<Node*> nodes;
    for (int i = 0; i < 10000; i++) {
        nodes.push_back(Node::Create("sprite"));
        SpriteRenderer* renderer = nodes.back()->AddComponent<SpriteRenderer>();
        renderer->sprite = Sprites::Find("blocks/" + std::string(NameOf(BlockType(1 + i % 4900))));
        renderer->color = Color::FromBytes(i % 256, 255, 200);
        renderer->sortingLayer = i % 43;
    }
    MeasureFrames(watch, [&](int frame) {
        for (std::size_t i = 0; i < nodes.size(); i++)
            nodes[i]->SetLocalPosition({float((int(i) * 7 + frame) % 1700) / 100 - 8.5f, float(i % 970) / 100 - 5});
    });
    Scenes::EndAll();
}
const Benchmark alone{"10,000 moving sprites, without driver", MoveSprites};
const Benchmark drawn{"10,000 moving sprites", [](Stopwatch& watch) {
                          Window::Open({.headless = true});
                          MoveSprites(watch);
                          Window::Close();
                      }};

// The same with one component for all, beside SDL's own renderer. Neither lets its driver draw.
constexpr int crowd = 10000;
Vector2 PlaceOf(int sprite, int frame) {
    return {float((sprite * 7 + frame) % 1700) / 100 - 8.5f, float(sprite % 970) / 100 - 5};
}
class Crowd : public Drawable {
public:
    const Sprite* sprite = Sprites::Find("blocks/SoilBlock");
    int frame = 0;
    void Draw(DrawList& list, const Camera&) override {
        for (int i = 0; i < crowd; i++) list.Add(*sprite, PlaceOf(i, frame), {});
        frame++;
    }
};
void DrawBesideSDL(Stopwatch& watch) {
    LoadPictures();
    Node::Create("Camera")->AddComponent<Camera>();
    Node::Create("Crowd")->AddComponent<Crowd>();
    MeasureFrames(watch, [](int) {});

    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, 1280, 720, SDL_WINDOW_OPENGL);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
    SDL_Texture* page = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, 2048, 2048);
    int frame = 0;
    const auto theirs = [&] {
        const SDL_Rect part{32, 32, 32, 32};
        for (int i = 0; i < crowd; i++) {
            const Vector2 place = PlaceOf(i, frame);
            const SDL_FRect there{640 + place.x * 70, 360 - place.y * 70, 32, 32};
            SDL_RenderCopyF(renderer, page, &part, &there);
        }
        frame++;
    };
    if (page)
        watch.Note(Beside(
            "SDL", [] { Engine::RunFrame(0.016f); }, theirs, [&] { SDL_RenderFlush(renderer); }));
    Scenes::EndAll();
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
}
const Benchmark besideSDL{"10,000 sprites of one component", DrawBesideSDL};

const Benchmark text{"200 letters laid out", [](Stopwatch& watch) {
                         for (int i = 0; i < 100; i++) {
                             RichText text;
                             text.SetText("The <#FF0000>quick</color> brown fox jumps over the lazy dog. ąćę " +
                                          std::string(140, char('a' + i % 26)));
                             text.SetBox({400, 200});
                             text.LineCount();
                             watch.Lap();
                         }
                     }};
}  // namespace
