// A player without a plan, who runs, digs, builds, plants and looks around; and ways to check afterwards that
// everything is as it should be.
#include <random>

#include "app/Allocations.h"
#include "app/script/Places.h"
#include "app/script/Script.h"
#include "base/Files.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/inventory/BeltControl.h"
#include "client/world/WorldController.h"
#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Pages.h"
#include "engine/sound/Sound.h"
#include "engine/ui/TouchArea.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
struct Rambler {
    std::mt19937 chance;
    double nextAt = 0;  // game seconds since the step began
    std::function<void()> letGo;

    int Roll(int below) { return int(chance() % unsigned(below)); }

    void HoldKey(Key key, double seconds, double now) {
        Input::PutKey(key, true);
        letGo = [key] { Input::PutKey(key, false); };
        nextAt = now + seconds;
    }
    void HoldTile(Vector2i offset, double seconds, double now) {
        const Camera* camera = Camera::Main();
        const Player* player = ControllerHelper::worldController->player;
        if (!camera || !player) return;
        const Vector2i tile = player->GetPlayerMapPoint() + offset;
        const Vector2 place = camera->SceneToScreen(WorldController::ConvertMapPointToWorldPoint(tile));
        if (!Pointers::WhatLiesUnder(place).empty()) return;  // such as the button for leaving the world
        Input::PutTouch(finger, Input::Phase::Began, place);
        letGo = [place] { Input::PutTouch(finger, Input::Phase::Ended, place); };
        nextAt = now + seconds;
    }
    void TakeSomething() {
        const PlayerData* record = StaticPlayer::playerData.Get();
        const auto slots = record ? record->inventory.Slots() : std::vector<Inventory::Slot>();
        if (slots.empty()) return;
        const InventoryKey item = slots[std::size_t(Roll(int(slots.size())))].key;
        constexpr auto isForBuilding = [](InventoryItemType type) {
            return type == InventoryItemType::Block || type == InventoryItemType::BlockBackground ||
                   type == InventoryItemType::Seed || type == InventoryItemType::BlockWater;
        };
        if (isForBuilding(item.itemType)) ControllerHelper::beltControl->SelectFromBelt(item);
    }

    // A finger that goes up only comes down again in a later frame, as a bubble may have moved there.
    void DoSomething(double now) {
        nextAt = now + 0.1;
        if (letGo) return std::exchange(letGo, nullptr)();
        if (!ControllerHelper::worldController || !ControllerHelper::beltControl) return;  // between two worlds
        const Vector2i beside{Roll(5) - 2, Roll(5) - 2};
        switch (Roll(9)) {
            case 0:
            case 1: return HoldKey(Roll(2) ? Key::Left : Key::Right, 0.2 + Roll(10) * 0.1, now);
            case 2: return HoldKey(Key::Space, 0.1 + Roll(3) * 0.1, now);
            case 3: return HoldKey(Key::Control, 1, now);
            case 4:
                ControllerHelper::beltControl->SelectBeltTool(BeltToolSelection::Fist);
                return HoldTile(beside, 1.5, now);
            case 5:
            case 6:
            case 7: TakeSomething(); return HoldTile(beside, 0.1, now);
            default: return HoldKey(Key::I, 0.1, now);
        }
    }
};

// "ramble 20 7": for 20 seconds; the same second number gives the same moves.
bool Ramble(ScriptStep& step) {
    static Rambler rambler;
    if (step.frame == 0) {
        rambler = {};
        rambler.chance.seed(step.words.size() > 2 ? unsigned(step.Number(2)) : std::random_device()());
    }
    const bool isOver = step.Elapsed() >= step.Number(1);
    if (isOver && rambler.letGo) std::exchange(rambler.letGo, nullptr)();
    if (!isOver && step.Elapsed() >= rambler.nextAt) rambler.DoSomething(step.Elapsed());
    return isOver;
}

std::filesystem::path NotesOf(const std::string& client) { return Script::SharedFolder() / ("tiles-" + client); }

std::string AllTiles() {
    const World* world = SessionState::world;
    if (!world) throw ScriptFailure("no world is shown");
    std::string tiles;
    for (const LayerType layer : {LayerType::Block, LayerType::Background, LayerType::Water, LayerType::Wiring})
        for (Vector2i p; p.x < world->worldSizeX; p.x++)
            for (p.y = 0; p.y < world->worldSizeY; p.y++)
                if (const BlockType type = world->GetBlockType(p, layer); type != BlockType::None)
                    tiles += fmt::format("{} {} {}\n", int(layer), p.ToString(), NameOf(type));
    return tiles;
}

// Without the game's pictures and sounds, which stay in memory once they have been used.
std::size_t BytesAtWork() { return Allocations::BytesHeld() - Sprites::BytesUnpacked() - Sounds::BytesDecoded(); }
std::size_t bytesRemembered = 0;

// "remember tiles Ann", "remember memory"
bool Remember(ScriptStep& step) {
    if (step.Word(1) == "memory")
        bytesRemembered = BytesAtWork();
    else if (step.Word(1) != "tiles")
        throw ScriptFailure("only tiles and memory can be remembered");
    else if (!WriteFile(NotesOf(step.Word(2)), AllTiles()))
        throw ScriptFailure("cannot write the notes");
    return true;
}

// "steady memory", "steady memory 4". Building in a world takes a little more, and so do pictures for new seams.
ScriptSight SeeSteadyMemory(const ScriptStep&, const std::vector<std::string>& expected) {
    const int allowance = expected.size() > 1 ? ParseInt32(expected[1]).value_or(0) : 1;
    const std::size_t held = BytesAtWork();
    return {held <= bytesRemembered + (std::size_t(allowance) << 20),
            fmt::format("{} KiB after {} KiB", held >> 10, bytesRemembered >> 10)};
}

// "tiles Ann": this client's world has the same tiles as the one that Ann remembered.
ScriptSight SeeSameTiles(const ScriptStep&, const std::vector<std::string>& expected) {
    const auto notes = expected.empty() ? std::nullopt : ReadTextFile(NotesOf(expected[0]));
    if (!notes) return {false, "nothing remembered"};
    const std::vector<std::string> there = Split(*notes, '\n'), here = Split(AllTiles(), '\n');
    for (std::size_t i = 0; i < std::min(there.size(), here.size()); i++)
        if (there[i] != here[i]) return {false, fmt::format("\"{}\" instead of \"{}\"", here[i], there[i])};
    return {there.size() == here.size(), fmt::format("{} tiles instead of {}", here.size(), there.size())};
}

const ScriptVerb ENTRY[] = {{"ramble",
                             "ramble 20, ramble 20 7 | 20 seconds of running, digging, building and planting without a "
                             "plan; the same second number gives the same moves",
                             Ramble},
                            {"remember",
                             "remember tiles Ann | remembers all tiles of the world, for the condition tiles Ann\n"
                             "remember memory | remembers how much memory the program uses, for steady memory",
                             Remember}};
const ScriptCondition ENTRY[] = {
    {"tiles",
     "tiles Ann | the world has the tiles that were remembered under that name, even by another client of this server",
     SeeSameTiles},
    {"steady",
     "steady memory, steady memory 4 | the program uses at most 1 MiB (or 4) more than at remember memory, not "
     "counting the game's pictures and sounds",
     SeeSteadyMemory}};
}  // namespace
