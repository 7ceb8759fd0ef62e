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
    const int frames = getenv("FRAMES") ? atoi(getenv("FRAMES")) : 50;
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

const int crowd = getenv("CROWD") ? atoi(getenv("CROWD")) : 10000;
Vector2 PlaceOf(int sprite, int frame) {
    return {float((sprite * 7 + frame) % 1700) / 100 - 8.5f, float(sprite % 970) / 100 - 5};
}

// SDL's own renderer with the same crowd. It gathers what its driver, which isn't measured, will draw.
class PeerCrowd {
public:
    PeerCrowd() {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_InitSubSystem(SDL_INIT_VIDEO);
        window = SDL_CreateWindow("", 0, 0, 1280, 720, SDL_WINDOW_OPENGL);
        renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
        page = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, 2048, 2048);
        const SDL_Rect none{0,0,1,1};
        if (getenv("CLIP")) SDL_RenderSetClipRect(renderer, &none);
    }
    ~PeerCrowd() {
        SDL_DestroyRenderer(renderer);
        SDL_DestroyWindow(window);
    }
    void Draw(int frame) {
        const SDL_Rect part{32, 32, 32, 32};
        for (int i = 0; i < crowd; i++) {
            const Vector2 place = PlaceOf(i, frame);
            const SDL_FRect there{640 + place.x * 70, 360 - place.y * 70, 32, 32};
            SDL_RenderCopyF(renderer, page, &part, &there);
        }
    }
    void LetDriverDraw() { SDL_RenderFlush(renderer); }
    bool IsThere() const { return page; }

private:
    SDL_Window* window;
    SDL_Renderer* renderer;
    SDL_Texture* page;
};

void MeasureBesideSDL(Stopwatch& watch, const std::function<void(int)>& prepare) {
    MeasureFrames(watch, prepare);
    if (getenv("FRAMES")) return;
    PeerCrowd peer;
    int frame = 0;
    const auto ours = [&] {
        prepare(++frame);
        Engine::RunFrame(0.016f);
    };
    if (peer.IsThere())
        watch.Note(Beside(
            "SDL", ours, [&] { peer.Draw(frame); }, [&] { peer.LetDriverDraw(); }));
}

// All in one component, as a world draws its tiles.
class Crowd : public Drawable {
public:
    const Sprite* sprite = Sprites::Find("blocks/SoilBlock");
    int frame = 0;
    void Draw(DrawList& list, const Camera&) override {
        for (int i = 0; i < crowd; i++) list.Add(*sprite, PlaceOf(i, frame), {});
    }
};
const Benchmark together{"10,000 moving sprites of one component", [](Stopwatch& watch) {
                             LoadPictures();
                             Node::Create("Camera")->AddComponent<Camera>();
                             Crowd* all = Node::Create("Crowd")->AddComponent<Crowd>();
                             MeasureBesideSDL(watch, [&](int frame) { all->frame = frame; });
                             Scenes::EndAll();
                         }};

// Each with a node of its own, and as they come: in all layers, tinted, of many pictures.
std::vector<Node*> MakeSprites() {
    LoadPictures();
    Node::Create("Camera")->AddComponent<Camera>();
    std::vector<Node*> nodes;
    for (int i = 0; i < crowd; i++) {
        nodes.push_back(Node::Create("sprite"));
        SpriteRenderer* renderer = nodes.back()->AddComponent<SpriteRenderer>();
        renderer->sprite = Sprites::Find("blocks/" + std::string(NameOf(BlockType(1 + i % 4900))));
        if (getenv("TINT")) renderer->color = Color::FromBytes(i % 256, 255, 200);
        if (getenv("LAYER")) renderer->sortingLayer = i % 43;
    }
    return nodes;
}
void Move(const std::vector<Node*>& nodes, int frame) {
    for (int i = 0; i < crowd; i++) nodes[std::size_t(i)]->SetLocalPosition(PlaceOf(i, frame));
}
const Benchmark apart{"10,000 moving sprites with a node each", [](Stopwatch& watch) {
                          const std::vector<Node*> nodes = MakeSprites();
                          MeasureBesideSDL(watch, [&](int frame) { Move(nodes, frame); });
                          Scenes::EndAll();
                      }};
const Benchmark drawn{"the same, drawn by the driver", [](Stopwatch& watch) {
                          Window::Open({.headless = true});
                          const std::vector<Node*> nodes = MakeSprites();
                          MeasureFrames(watch, [&](int frame) { Move(nodes, frame); });
                          Scenes::EndAll();
                          Window::Close();
                      }};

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
