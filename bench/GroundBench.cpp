// What it costs to show natural ground as one body, compared with the same tiles as they are.
#include <ctime>

#include "base/Files.h"
#include "bench/Bench.h"
#include "client/view/Ground.h"
#include "engine/Engine.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"

namespace {
constexpr Vector2i size{80, 60};
using Kinds = std::vector<std::string>;
const Kinds soilWithOres{"SoilBlock", "SoilBlock", "SoilBlock", "SoilBlock", "SoilBlock", "Granite", "GemSoil"};
const Kinds allDifferent{"SoilBlock", "SnowBlock",      "Sand",           "Granite",
                         "Ice",       "AlienSoilBlock", "AlienRockBlock", "SoilFrosted"};

class Tiles {
public:
    Tiles(const Kinds& kinds, bool isGround) {
        if (!Sprites::Find("blocks/SoilBlock")) Sprites::LoadPack(AssetPath("pictures.pack"));
        view = Node::Create("Tiles")->AddComponent<TileView>();
        if (isGround) ground = view->node->AddComponent<Ground>();
        Enter(kinds);
        camera = Node::Create("Camera")->AddComponent<Camera>();
        camera->node->SetPosition({12.8f, 9.6f});
        camera->orthographicSize = 3.6f;  // the farthest view
        camera->pictureSize = {1280, 720};
    }
    void Enter(const Kinds& kinds) {
        view->Resize(size.x, size.y);
        std::uint32_t dice = 7;
        for (Vector2i p; p.x < size.x; p.x++)
            for (p.y = 0; p.y < size.y; p.y++) {
                dice = dice * 1664525 + 1013904223;
                if ((dice >> 8) % 12 == 0) continue;  // holes
                Put(kinds[(dice >> 16) % kinds.size()], p);
            }
        Settle();
    }
    void Put(const std::string& kind, Vector2i p) {
        view->Set(TilePart::Block, p, {.sprite = Sprites::Find("blocks/" + kind), .offset = {-0.16f, -0.16f}});
    }
    void Settle() {
        if (ground) ground->LateUpdate();
    }
    void Draw() {
        list.Clear();
        Settle();
        view->Draw(list, *camera);
        if (ground) ground->Draw(list, *camera);
        list.Sort();
    }
    int Quads() const { return list.Count(); }

private:
    TileView* view;
    Ground* ground = nullptr;
    Camera* camera;
    DrawList list;
};

void MeasureFrames(Stopwatch& watch, const Kinds& kinds) {
    Tiles ground(kinds, true), plain(kinds, false);
    plain.Draw();
    watch.Start();
    for (int i = 0; i < 300; i++) {
        ground.Draw();
        watch.Lap();
    }
    watch.Note(fmt::format("{} quads instead of {}", ground.Quads(), plain.Quads()));
    watch.Note(Beside(
        "plain tiles", [&] { ground.Draw(); }, [&] { plain.Draw(); }));
    Scenes::EndAll();
}
const Benchmark common{"ground: a frame of soil with ores",
                       [](Stopwatch& watch) { MeasureFrames(watch, soilWithOres); }};
const Benchmark worst{"ground: a frame where all tiles differ",
                      [](Stopwatch& watch) { MeasureFrames(watch, allDifferent); }};

const Benchmark dig{"ground: somebody digs", [](Stopwatch& watch) {
                        Tiles tiles(soilWithOres, true);
                        watch.Start();
                        for (int i = 0; i < 300; i++) {
                            tiles.Put(i % 2 ? "SoilBlock" : "WoodBlock", {20 + i % 40, 30});
                            tiles.Settle();
                            watch.Lap();
                        }
                        Scenes::EndAll();
                    }};
// That makes its pictures, unless another world has already needed the same ones.
const Benchmark entry{"ground: worlds are entered", [](Stopwatch& watch) {
                          Tiles tiles({"SoilBlock"}, true);
                          const auto enter = [&](const char* what, const Kinds& kinds) {
                              const std::clock_t before = std::clock();
                              tiles.Enter(kinds);
                              watch.Lap();
                              watch.Note(fmt::format("{}: {:.0f} ms of CPU", what,
                                                     double(std::clock() - before) / CLOCKS_PER_SEC * 1000));
                          };
                          watch.Start();
                          enter("soil with ores", soilWithOres);
                          enter("all different", allDifferent);
                          enter("again", allDifferent);
                          Scenes::EndAll();
                      }};
}  // namespace
