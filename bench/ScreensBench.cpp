// How long each screen holds up the frame in which it opens, with the data of its samples (app/script/samples).
#include <algorithm>

#include "app/script/ScreenSample.h"
#include "base/Log.h"
#include "bench/Bench.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/mainmenu/MainMenuPage.h"
#include "model/player/InventoryDataFactory.h"
#include "tests/client/FullWorld.h"

namespace {
struct Opening {
    double slowestFrame;
    int number;  // of that frame
    std::string name;
};

bool IsOpen(Screen screen) {
    const BaseMenuUI* menu = ControllerHelper::rootUI->GetMenufromCache(screen);
    return menu && menu->tweenState != MenuTweenState::Hidden;
}

// The slowest frame until it has come to rest.
Opening Open(Screen screen, const std::string& sample) {
    constexpr int frames = 30;
    Opening opening{0, 0, fmt::format("{} {}", NameOf(screen), sample)};
    for (int i = 0; i < frames; i++) {
        const double begin = ThreadSeconds();
        if (i == 0) {
            if (const auto tell = ScreenSample::Find(screen, sample)) tell();
            if (!IsOpen(screen)) ControllerHelper::rootUI->Open(screen);
        }
        FullWorld::Frames(1);
        const double took = ThreadSeconds() - begin;
        if (took > opening.slowestFrame) opening.slowestFrame = took, opening.number = i;
    }
    return opening;
}
void Close(Screen screen) {
    for (int i = 0; i < 100 && (i < 30 || IsOpen(screen)); i++) {
        ControllerHelper::rootUI->Close(screen);
        FullWorld::Frames(1);
    }
}

// In a world of its own, as this creates all of them.
std::vector<std::pair<Screen, std::string>> AllOfAWorld() {
    const FullWorld world(0);
    std::vector<std::pair<Screen, std::string>> all;
    for (const Screen screen : Screens::All()) {
        const BaseMenuUI* menu = ControllerHelper::rootUI->GenerateMenu(screen);
        if (!menu || !menu->IsPartOfMenuStack() || IsOpen(screen)) continue;  // notices come and go by themselves
        if (dynamic_cast<const MainMenuPage*>(menu) && screen != Screen::MainMenuShop) continue;
        for (const std::string& sample : ScreenSample::NamesOf(screen)) all.emplace_back(screen, sample);
    }
    return all;
}

const Benchmark screens{
    "screens, the frame in which each opens", [](Stopwatch& watch) {
        const auto all = AllOfAWorld();
        const FullWorld world(0);
        PlayerData& me = *StaticPlayer::playerData;
        me.inventorySlots = 600;
        for (int i = 1; i <= 560; i++) {
            const InventoryKey item(BlockType(i * 7));
            me.AddItemToInventory(item, 5, InventoryDataFactory::SpawnDataClassForEnum(item.blockType));
        }
        FullWorld::Frames(60);
        std::vector<Opening> openings;
        for (const auto& [screen, sample] : all)
            for (int time = 1; time <= 2; time++) {
                watch.Skip();
                openings.push_back(Open(screen, sample));
                watch.Lap();
                if (time > 1) openings.back().name += " again";
                Close(screen);
            }
        std::ranges::sort(openings, std::greater(), &Opening::slowestFrame);
        for (const Opening& each : openings)
            if (each.slowestFrame > 0.004)
                fmt::print("{:8.2f} ms in frame {} of {}\n", each.slowestFrame * 1000, each.number, each.name);
    }};
}  // namespace
