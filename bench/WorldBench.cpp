// What a world costs that is as full as players make them, with 50 avatars and the heads-up display.
#include "bench/Frames.h"
#include "client/ui/framework/Screen.h"
#include "features/pets/Pets.h"
#include "tests/client/LivelyWorld.h"

namespace {
const Benchmark frame{"a frame of a full world, without driver", [](Stopwatch& watch) {
                          const FullWorld world(50);
                          LapFrames(watch);
                      }};
const Benchmark strollers{"50 who stroll, as a server tells", [](Stopwatch& watch) {
                              const LivelyWorld world;
                              FullWorld::Frames(60);
                              LapFrames(watch);
                          }};
const Benchmark pets{"with 5 pets, and the screen of an adventure", [](Stopwatch& watch) {
                         const FullWorld world(50);
                         Pets::OpenScreen(Screen::PetAdventureUI, FullWorld::AddPets(5));
                         FullWorld::Frames(60);
                         LapFrames(watch);
                     }};
const Benchmark fight{"the same, with 50 enemies and 100 shots", [](Stopwatch& watch) {
                          const FullWorld world(50);
                          FullWorld::AddEnemies();
                          FullWorld::Frames(60);
                          LapFrames(watch);
                      }};

const Benchmark scene{"a world's scene begins, 560 things in the bag", [](Stopwatch& watch) {
                          const FullWorld world(0);
                          FullWorld::FillBag(560);
                          watch.Start();
                          for (int i = 0; i < 10; i++) {
                              Scenes::Load(SceneLoader::worldSceneName);
                              FullWorld::Frames(3);
                              watch.Lap();
                          }
                      }};
const Benchmark entry{"a world's document until it can be drawn", [](Stopwatch& watch) {
                          FullWorld world(0);
                          watch.Start();
                          for (int i = 0; i < 10; i++) {
                              world.Enter();
                              watch.Lap();
                          }
                      }};
}  // namespace
