// What drawing costs. Without a window everything is done but the driver's work, which a phone's graphics chip does.
#include <SDL.h>
#include <ctime>

#include "base/Files.h"
#include "bench/Bench.h"
#include "engine/Engine.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/text/RichText.h"
#include "model/world/BlockType.h"

namespace {
void MeasureFrames(Stopwatch& watch, const std::function<void(int)>& prepare) {
    for (int i = 0; i < 5; i++) {
        prepare(i);
        Engine::RunFrame(0.016f);
    }
    Renderer::TakeCounters();
    watch.Start();
    const std::clock_t before = std::clock();
    constexpr int frames = 50;
    for (int i = 0; i < frames; i++) {
        prepare(i);
        Engine::RunFrame(0.016f);
        watch.Lap();
    }
    const Renderer::Counters counters = Renderer::TakeCounters();
    watch.Note(fmt::format("{} quads in {} calls, {:.1f} ms of CPU on all cores", counters.quads / frames,
                           counters.drawCalls / frames,
                           double(std::clock() - before) / CLOCKS_PER_SEC / frames * 1000));
}

const Benchmark load{"pictures loaded", [](Stopwatch& watch) {
                         Sprites::LoadPack(AssetPath("pictures.pack"));
                         watch.Lap();
                     }};

void LoadPictures() {
    if (!Sprites::Find("blocks/SoilBlock")) Sprites::LoadPack(AssetPath("pictures.pack"));
}

// On whole pixels of a screen of 1280 x 720, as a world's tiles are.
constexpr int crowd = 10000;
Vector2 PlaceOf(int sprite, int frame) {
    return {float((sprite * 7 + frame) % 1248) / 100 - 6.4f, float(sprite % 688) / 100 - 3.6f};
}
void MakeCamera() { Node::Create("Camera")->AddComponent<Camera>()->orthographicSize = 3.6f; }

// The same crowd in SDL's own renderer. Like ours, it collects everything for the driver. If the driver's work isn't
// measured, it only draws a single pixel, as it would otherwise push everything out of the processor's caches.
class PeerCrowd {
public:
    explicit PeerCrowd(bool isSeen = false) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_InitSubSystem(SDL_INIT_VIDEO);
        window = SDL_CreateWindow("", 0, 0, 1280, 720, SDL_WINDOW_OPENGL);
        renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
        page = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, 2048, 2048);
        SDL_SetTextureBlendMode(page, SDL_BLENDMODE_BLEND);
        const SDL_Rect pixel{0, 0, 1, 1};
        if (!isSeen) SDL_RenderSetClipRect(renderer, &pixel);
    }
    ~PeerCrowd() {
        SDL_DestroyRenderer(renderer);
        SDL_DestroyWindow(window);
    }
    bool IsThere() const { return page; }
    void Draw(int frame, bool isTinted = false) {
        const SDL_Rect part{32, 32, 32, 32};
        for (int i = 0; i < crowd; i++) {
            const Vector2 place = PlaceOf(i, frame);
            const SDL_FRect there{640 + place.x * 100, 328 - place.y * 100, 32, 32};
            if (isTinted) SDL_SetTextureColorMod(page, std::uint8_t(i), 255, 200);
            SDL_RenderCopyF(renderer, page, &part, &there);
        }
    }
    void LetDriverDraw() { SDL_RenderFlush(renderer); }
    void WaitForDriver() {
        std::uint32_t seen;
        const SDL_Rect pixel{0, 0, 1, 1};
        SDL_RenderReadPixels(renderer, &pixel, SDL_PIXELFORMAT_ARGB8888, &seen, 4);
    }

private:
    SDL_Window* window;
    SDL_Renderer* renderer;
    SDL_Texture* page;
};

void MeasureBesideSDL(Stopwatch& watch, const std::function<void(int)>& prepare) {
    MeasureFrames(watch, prepare);
    PeerCrowd peer;
    if (!peer.IsThere()) return;
    int frame = 0;
    const auto ours = [&] {
        prepare(++frame);
        Engine::RunFrame(0.016f);
    };
    watch.Note(Beside(
        "SDL", ours, [&] { peer.Draw(frame); }, [&] { peer.LetDriverDraw(); }));
}

// One component draws everything, as a world does with its tiles.
class Crowd : public Drawable {
public:
    const Sprite* sprite = Sprites::Find("blocks/SoilBlock");
    int frame = 0;
    void Draw(DrawList& list, const Camera&) override {
        for (int i = 0; i < crowd; i++) list.Add(*sprite, PlaceOf(i, frame), {});
    }
};
const Benchmark together{"10,000 moving sprites, one component", [](Stopwatch& watch) {
                             LoadPictures();
                             MakeCamera();
                             Crowd* all = Node::Create("Crowd")->AddComponent<Crowd>();
                             MeasureBesideSDL(watch, [&](int frame) { all->frame = frame; });
                             Scenes::EndAll();
                         }};

// Each sprite has a node of its own. They may be tinted and spread over all layers, and show thousands of pictures.
// Those of SDL show only the first picture.
struct Nodes {
    std::vector<Node*> all;

    explicit Nodes(bool areTinted, bool areMixed = false) {
        LoadPictures();
        MakeCamera();
        for (int i = 0; i < crowd; i++) {
            all.push_back(Node::Create("sprite"));
            SpriteRenderer* renderer = all.back()->AddComponent<SpriteRenderer>();
            renderer->sprite = Sprites::Find("blocks/SoilBlock");
            if (areMixed) renderer->sprite = Sprites::Find("blocks/" + std::string(NameOf(BlockType(1 + i % 4900))));
            if (!areTinted) continue;
            renderer->color = Color::FromBytes(i % 256, 255, 200);
            renderer->sortingLayer = i % 43;
        }
    }
    ~Nodes() { Scenes::EndAll(); }
    void Move(int frame) {
        for (int i = 0; i < crowd; i++) all[std::size_t(i)]->SetLocalPosition(PlaceOf(i, frame));
    }
};
void MeasureNodes(Stopwatch& watch, bool areMixed) {
    Nodes nodes(areMixed, areMixed);
    MeasureBesideSDL(watch, [&](int frame) { nodes.Move(frame); });
}
const Benchmark apart{"10,000 moving sprites, a node each", [](Stopwatch& watch) { MeasureNodes(watch, false); }};
const Benchmark mixed{"the same, tinted, in 43 layers", [](Stopwatch& watch) { MeasureNodes(watch, true); }};

// What a frame costs on all cores, including the driver's work: without a graphics chip the processor draws.
double CostOf(const std::function<void(int)>& frame) {
    std::clock_t best = std::numeric_limits<std::clock_t>::max();
    for (int i = 0; i < 40; i++) {
        const std::clock_t before = std::clock();
        frame(i);
        best = std::min(best, std::clock() - before);
    }
    return double(best) / CLOCKS_PER_SEC * 1000;
}
void MeasureDrawing(Stopwatch& watch, bool areTinted) {
    double ours = 0;
    Window::Open({.headless = true});
    {
        Nodes nodes(areTinted);
        watch.Start();
        ours = CostOf([&](int frame) {
            nodes.Move(frame);
            Engine::RunFrame(0.016f);
            reinterpret_cast<void (*)()>(SDL_GL_GetProcAddress("glFinish"))();
            watch.Lap();
        });
    }
    Window::Close();
    PeerCrowd peer(true);
    if (!peer.IsThere()) return;
    const double theirs = CostOf([&](int frame) {
        peer.Draw(frame, areTinted);
        peer.WaitForDriver();
    });
    watch.Note(fmt::format("{:.1f} ms of CPU on all cores, {:.2f} of SDL's time", ours, ours / theirs));
}
const Benchmark seen{"a node each, with the driver's work", [](Stopwatch& watch) { MeasureDrawing(watch, false); }};
const Benchmark mixedSeen{"the same, tinted, by the driver", [](Stopwatch& watch) { MeasureDrawing(watch, true); }};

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
