#include "client/view/WiringWireController.h"

#include <cmath>
#include <numbers>

#include "client/avatar/Player.h"
#include "client/session/ControllerFinder.h"
#include "client/session/SceneLoader.h"
#include "client/view/TileView.h"
#include "client/view/WiringRules.h"
#include "client/world/WorldController.h"
#include "engine/draw/ParticleLooks.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

namespace {
const ControllerFinder ENTRY{"WiringWireController", ControllerHelper::wiringWireController};

void MakeWires() {
    Node* node = Node::Create("WiringWireController");
    node->tag = "WiringWireController";
    node->AddComponent<WiringWireController>();
}
const SceneMaker ENTRY{SceneLoader::worldSceneName, MakeWires};

constexpr SortKey Key(int order) { return {int(BlockSortingLayerType::BlockWiring), order}; }
constexpr SortKey wires = Key(600), frames = Key(700), marks = Key(800);

// A wire starts at the lower right of a tile and ends at the upper left; a second one ends a little lower.
constexpr Vector2 outputOffset{0.095f, -0.095f}, firstInputOffset{-0.105f, 0.105f}, otherInputOffset{-0.105f, 0.045f};

void DrawWire(DrawList& list, Vector2 from, Vector2 to, SignalState state) {
    constexpr float width = 0.04f, loopsPerSecond = 2;
    const char* look = state == SignalState::ON    ? "wiring/wire-on"
                       : state == SignalState::OFF ? "wiring/wire-off"
                                                   : "wiring/wire-idle";
    const float move = state == SignalState::DISABLED ? 0 : -float(std::fmod(Clock::time * loopsPerSecond, 1.0));
    list.AddLine(from, to, width, Sprites::Find(look), move, wires);
}

// The record keeps the state after the last signal. Evaluating a gate again in each frame would flip its toggles.
SignalState OutputOf(const World& world, Vector2i tile) {
    if (WiringConfigData::IsAnyWiringTrigger(world.GetBlockTypeForWiring(tile)))
        return WiringConfigData::StateOf(world.GetWorldItemData(tile));
    const WiringItem* item = world.GetWiringItemData(tile);
    return item ? item->lastKnownState : SignalState::DISABLED;
}

void DrawMark(DrawList& list, const char* name, Vector2i tile, SortKey key, float alpha = 1) {
    if (const Sprite* sprite = Sprites::Find(name))
        list.Add(*sprite, WorldController::ConvertMapPointToWorldPoint(tile) - sprite->SizeInUnits() / 2, key,
                 {.tint = Color::white.WithAlpha(alpha)});
}
}  // namespace

void WiringWireController::Awake() {
    sparks = node->AddComponent<ParticleSystem>();
    sparks->sortingLayer = int(BlockSortingLayerType::BlockWiring);
    sparks->sortingOrder = 900;
    sparks->look = ParticleLooks::Find("WireCut");
}

void WiringWireController::Draw(DrawList& list, const Camera&) {
    const WorldController* controller = ControllerHelper::worldController;
    const PlayerData* me = StaticPlayer::playerData;
    if (!controller || !controller->world || !me || !me->IsWiringToolEquipped()) return;
    const World& world = *controller->world;
    const TileView& tiles = *ControllerHelper::tileView;
    const bool isToolInHand = controller->selectedTool == SelectedTool::ToolWiring;
    for (Vector2i p; p.x < world.worldSizeX; p.x++)
        for (p.y = 0; p.y < world.worldSizeY; p.y++) {
            const WiringItem* item = world.GetWiringItemData(p);
            if ((!item && !tiles.IsSeen(p)) || !controller->IsWiringBlockActive(p)) continue;
            if (tiles.IsSeen(p)) DrawTile(list, world, p, isToolInHand);
            if (item) DrawWires(list, world, p, *item);
        }
    if (start && hasWireInHand && controller->player)
        DrawWire(list, controller->ConvertMapPointToWorldPoint(*start) + outputOffset,
                 controller->player->GetPlayerCenterPoint(), OutputOf(world, *start));
}

void WiringWireController::DrawTile(DrawList& list, const World& world, Vector2i tile, bool isToolInHand) const {
    const bool isChosen = isToolInHand && WiringRules::CanTap(world, tile, start);
    DrawMark(list, isChosen ? "wiring/frame-chosen" : "wiring/frame", tile, frames);
    if (!isToolInHand || !start || tile == *start) return;
    constexpr float pulsesPerSecond = 1.5f;
    const double phase = 2 * std::numbers::pi * pulsesPerSecond * Clock::time;
    const float alpha = Lerp(0.4f, 1, float(std::sin(phase) + 1) / 2);
    if (WiringRules::Feeds(world, tile, *start))
        DrawMark(list, "wiring/disconnect", tile, marks, alpha);
    else if (hasWireInHand && WiringRules::CanReceive(world, tile, *start))
        DrawMark(list, "wiring/connect", tile, marks, alpha);
}

void WiringWireController::DrawWires(DrawList& list, const World& world, Vector2i from, const WiringItem& item) const {
    const BlockType type = item.blockType;
    if (WiringConfigData::IsWiringTriggerCustom(type) || WiringConfigData::IsWiringTriggerPuzzle(type)) return;
    const SignalState state = OutputOf(world, from);
    for (const Vector2i to : item.outputs) {
        const WiringItem* target = world.GetWiringItemData(to);
        if (!target || !ControllerHelper::worldController->IsWiringBlockActive(to)) continue;
        const bool isFirst = !target->inputs.empty() && target->inputs.front() == from;
        const bool isOff = state == SignalState::ON && !item.IsOutputAvailable(to);
        DrawWire(list, WorldController::ConvertMapPointToWorldPoint(from) + outputOffset,
                 WorldController::ConvertMapPointToWorldPoint(to) + (isFirst ? firstInputOffset : otherInputOffset),
                 isOff ? SignalState::OFF : state);
    }
}
