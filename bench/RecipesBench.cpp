// The recipe book with all items in it, each bred from two others.
#include "bench/Bench.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "engine/ui/Button.h"
#include "model/config/rules/Categories.h"
#include "model/config/text/TextManager.h"
#include "model/world/Seeds.h"
#include "tests/client/FullWorld.h"

namespace {
const Benchmark page{"a page of the recipe book with 4,800 recipes", [](Stopwatch& watch) {
                         const FullWorld world(0);
                         constexpr int count = 4800, tiers = 10;
                         std::vector<std::string> cells;
                         for (int i = 1; i <= count; i++) {
                             for (const std::string& cell : {std::to_string(i), "Item " + std::to_string(i),
                                                             std::string("It is bred."), std::to_string(i % tiers + 1)})
                                 cells.push_back(cell);
                             Seeds::AddCrossBreeding({BlockType(i), BlockType(i / 2 + 1)}, BlockType(i % count + 1));
                         }
                         TextManager::InitItemEntries(cells);
                         ConfigData::InitItemTiers(cells);
                         ControllerHelper::rootUI->Open(Screen::RecipeBookUI);
                         FullWorld::Frames(60);
                         BaseMenuUI& book = *ControllerHelper::rootUI->GetMenufromCache(Screen::RecipeBookUI);
                         const auto press = [&book](const char* path) {
                             book.FindGameObject(path)->GetComponent<Button>()->clicked.Call();
                         };
                         press("Tiers/Tier 1");  // all tiers together
                         FullWorld::Frames(60);
                         watch.Start();
                         for (int i = 0; i < 60; i++) {
                             press("Body/Grid/Next");
                             watch.Lap();
                             FullWorld::Frames(1);
                             watch.Skip();
                         }
                         watch.Note(BaseMenuUI::FindComponent<Label>(book.node, "Body/Grid/Page")->Text());
                     }};
}  // namespace
