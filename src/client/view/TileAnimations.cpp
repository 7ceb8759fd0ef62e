#include "client/view/TileAnimations.h"

#include <numbers>

#include "base/Random.h"
#include "client/session/ControllerFinder.h"
#include "client/view/GenericStorage.h"
#include "client/view/MovingTiles.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "model/config/Times.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Faces.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/SmallRecords.h"
#include "model/world/BlockSet.h"

namespace {
const ControllerFinder ENTRY{"TileAnimations", ControllerHelper::tileAnimations};
using enum BlockType;
using namespace MovingTiles;

BlockType LeaderOf(BlockType type) {
    for (const auto& [leader, last] : groups)
        if (type >= leader && type <= last) return leader;
    return None;
}

// ScifiDoor isn't one of the doors here: it is closed while its animation runs.
SpriteAnimationType ModeOf(BlockType type) {
    if ((ConfigData::IsAnyDoor(type) && type != ScifiDoor) || ConfigData::IsBlockOpenAfterTouchDelay(type))
        return SpriteAnimationType::Door;
    for (const auto& [kinds, mode] : ownModes)
        if (kinds.Contains(type)) return mode;
    return SpriteAnimationType::Basic;
}

// Blocks whose animation is started by a touch or a hit.
bool PlaysFromItsStart(BlockType type) {
    return ConfigData::ShouldSetIsAnimationOnToFalseAfterServerMessage(type) ||
           ConfigData::ShouldDoWalkByAnimationToBlock(type) || ConfigData::IsWhoopeeCushion(type);
}

// Tiles outside the view needn't change their picture, and a cracked block keeps the one that it had when it was hit.
bool ShowsChanges(Vector2i mapPoint) {
    const TileView& view = *ControllerHelper::tileView;
    return view.IsSeen(mapPoint) && !view.IsCracked(TilePart::Block, mapPoint);
}

// Only pieces that fall on a wall have a picture, and only these are updated.
template <class PieceOf>
void ShowShadows(Vector2i mapPoint, Vector2 corner, const PieceOf& pieceOf) {
    for (int piece = 0; piece < 4; piece++) {
        TilePicture& shadow = ControllerHelper::tileView->At(TilePart(int(TilePart::ShadowCenter) + piece), mapPoint);
        const PlacedSprite own = shadow.sprite ? pieceOf(ShadowPiece(piece)) : PlacedSprite();
        if (!own.sprite) continue;
        shadow.sprite = own.sprite;
        shadow.offset = corner + own.offset;
    }
}
}  // namespace

// --- Frames and waves

TileAnimations::Step TileAnimations::Player::Advance(float seconds) {
    if (!plays || frames.empty() || (timer += seconds * speed) < 1) return Step::None;
    timer -= std::floor(timer);  // at most one frame at a time
    if (++frame < int(frames.size())) return Step::Frame;
    frame = 0;
    if (mostLoops <= 0 || ++loops < mostLoops) return Step::Loop;
    loops = 0;
    return Step::Finished;
}

void TileAnimations::Player::BeginAnywhere() {
    if (frames.size() < 2) return;
    frame = Random::Range(0, int(frames.size()));
    timer = Random::Range(0.0f, 0.5f);
}

float TileAnimations::Wave::At(float share) const {
    return Lerp(low, high, (std::sin(2 * std::numbers::pi_v<float> * share) + 1) / 2);
}

float TileAnimations::Wave::Advance(float seconds) {
    phase = std::fmod(phase + seconds * speed, 1.0f);
    return At(phase);
}

// The same three numbers of the table are used for fades and for pauses.
TileAnimations::Wave TileAnimations::Wave::FadeOf(BlockType type) {
    const Vector3 fade = ConfigData::GetBlockFadeInOutEffect(type);
    return {.low = fade.y, .high = fade.z, .speed = fade.x, .phase = Random::Value()};
}

float TileAnimations::NewPause(BlockType type) {
    const Vector3 range = ConfigData::GetBlockFadeInOutEffect(type);
    return Random::Range(range.x * range.y, range.x * range.z);
}

// --- Beginnings and ends

void TileAnimations::Begin(Vector2i mapPoint, BlockType type, const WorldItemBase* item, bool useAlternativeSprites) {
    TileView* view = ControllerHelper::tileView;
    GenericStorage* storage = ControllerHelper::genericStorage;
    if (!view || !storage) return;
    Tile tile{.blockType = type};
    if (item && item->blockType == type) tile.direction = item->blockDirection;
    EndBehaviours(mapPoint);
    tiles.erase(mapPoint);
    view->Clear(TilePart::Effect, mapPoint);
    view->Clear(TilePart::Light, mapPoint);
    tile.rest = storage->GetBlockSpriteOffset(type, tile.direction);

    if (ConfigData::GetShouldBlockUseAnimalAnimation(type)) {
        if (const auto* animations = storage->GetBlockAnimalAnimations(type)) tile.animal.emplace(*animations);
    } else if (ConfigData::ShouldBlockUseSpriteAnimation(type)) {
        BeginBlock(tile, item, useAlternativeSprites);
    }
    if (ConfigData::ShouldBlockUseEffectSpriteAnimation(type)) BeginEffect(tile, mapPoint, item);
    const auto* exit = dynamic_cast<const DeepNetherExitData*>(item);
    if (ConfigData::ShouldBlockUseLight(type) && (type != DeepNetherExit || (exit && exit->isOpen)))
        BeginLight(tile, mapPoint);
    ShowFrame(tile, mapPoint);
    tiles.emplace(mapPoint, std::move(tile));
    BeginBehaviours(mapPoint, type, item);
}

void TileAnimations::End(Vector2i mapPoint) {
    EndBehaviours(mapPoint);
    const auto found = tiles.find(mapPoint);
    if (found == tiles.end()) return;
    if (TileView* view = ControllerHelper::tileView) {
        view->Clear(TilePart::Effect, mapPoint);
        view->Clear(TilePart::Light, mapPoint);
        TilePicture& picture = view->At(TilePart::Block, mapPoint);
        picture.offset = found->second.rest;
        picture.color.a = 1;
    }
    tiles.erase(found);
}

void TileAnimations::Clear() {
    for (const auto& behaviour : std::exchange(behaviours, {}))
        if (behaviour) behaviour->End();
    tiles.clear();
    ouijaBoardTexts.clear();
}

void TileAnimations::BeginBlock(Tile& tile, const WorldItemBase* item, bool useAlternativeSprites) {
    GenericStorage& storage = *ControllerHelper::genericStorage;
    const BlockType type = tile.blockType;
    Player& player = tile.block;
    player.type = ModeOf(type);
    const auto* exit = dynamic_cast<const INetherExit*>(item);
    const bool loopsOtherState = otherStateLoops.Contains(type) || (exit && exit->isOpen);
    tile.showsOtherState = player.type == Type::Door || ConfigData::IsBlockTrap(type) || loopsOtherState;
    player.frames = tile.showsOtherState    ? storage.GetBlockAnotherStateSprites(type, tile.direction)
                    : useAlternativeSprites ? storage.GetBlockAlternativeSprites(type)
                                            : storage.GetBlockSprites(type, tile.direction);
    player.speed = ConfigData::BlockSpriteAnimationSpeed(type);
    // A door's animation must end, even if it has only one frame.
    player.plays = player.frames.size() > 1 || player.type == Type::Door;
    if (player.type == Type::Door || player.type == Type::BasicNotLooping) player.mostLoops = 1;
    if (player.type == Type::Basic && !loopsOtherState)
        player.mostLoops = ConfigData::GetSpriteAnimationLoopCount(type);
    if (player.type == Type::Basic && !tile.showsOtherState && player.plays) ChooseFirstFrame(tile);
    BeginHovering(tile);
}

void TileAnimations::ChooseFirstFrame(Tile& tile) const {
    if (PlaysFromItsStart(tile.blockType)) return;
    tile.leader = LeaderOf(tile.blockType);
    if (tile.leader == None) return tile.block.BeginAnywhere();
    // All running ones are in step already, so any of them has the current frame.
    for (const auto& [mapPoint, other] : tiles) {
        if (other.leader != tile.leader) continue;
        tile.block.timer = other.block.timer;
        tile.block.frame = other.block.frame % int(tile.block.frames.size());
        return;
    }
}

void TileAnimations::BeginHovering(Tile& tile) {
    const auto swing = [](float way, float speed) { return Wave{-way, way, speed, Random::Value()}; };
    switch (tile.block.type) {
        case Type::Firefly:
            tile.up = swing(0.08f, 0.75f);
            tile.aside = swing(0.08f, 0.95f);
            break;
        case Type::ButterflyDay:
        case Type::ButterflyNight:
            tile.up = swing(0.04f, 0.5f);
            tile.aside = swing(0.02f, 0.5f);
            break;
        case Type::Ghost: tile.up = {-0.01f, 0.01f, 0.75f}; break;
        default: break;
    }
    if (tile.block.type == Type::Ghost || tile.block.type == Type::Firefly)
        tile.block.fade = Wave::FadeOf(tile.blockType);
}

void TileAnimations::CloseDoor(Vector2i mapPoint) {
    const auto found = tiles.find(mapPoint);
    if (found == tiles.end() || found->second.block.type != Type::Door) return;
    Tile& tile = found->second;
    tile.isClosing = true;
    tile.showsOtherState = false;
    tile.block.frames = ControllerHelper::genericStorage->GetBlockSprites(tile.blockType, tile.direction);
    tile.block.frame = tile.block.frames.size() > 1 ? 1 : 0;
    tile.block.plays = true;
    ShowFrame(tile, mapPoint);
}

void TileAnimations::ShowFull(Vector2i mapPoint, bool isFull) {
    const auto found = tiles.find(mapPoint);
    if (found == tiles.end() || !found->second.animal) return;
    AnimalAnimation& animal = *found->second.animal;
    isFull ? animal.ActivateToFullState() : animal.DeactivateToFullState();
    UpdateAnimal(found->second, mapPoint, 0);
}

// --- Every frame

void TileAnimations::Update() {
    TileView* view = ControllerHelper::tileView;
    if (!view) return;
    const float seconds = Clock::deltaTime;
    if (ControllerHelper::genericStorage) ControllerHelper::genericStorage->MoveMaterials(seconds);
    for (auto& [mapPoint, tile] : tiles) {
        if (tile.leader == None) UpdateBlock(tile, mapPoint, seconds);
        if (!view->IsSeen(mapPoint)) continue;
        if (tile.up.speed > 0) Hover(tile, view->At(TilePart::Block, mapPoint), seconds);
        if (tile.effect.plays) UpdateEffect(tile, view->At(TilePart::Effect, mapPoint), seconds);
        if (tile.light.plays) UpdateLight(tile, view->At(TilePart::Light, mapPoint), seconds);
    }
    TellAll();
}

void TileAnimations::FixedStep() {
    if (!ControllerHelper::tileView) return;
    for (auto& [mapPoint, tile] : tiles)
        if (tile.leader != None) UpdateFrames(tile, mapPoint, Clock::fixedDeltaTime);
    StepBehaviours();
    TellAll();
}

// A behaviour may begin and end animations, even its own. Those added during the loop wait for the next step.
void TileAnimations::StepBehaviours() {
    for (std::size_t i = 0, count = behaviours.size(); i < std::min(count, behaviours.size()); i++)
        if (const auto behaviour = behaviours[i]) behaviour->FixedStep();
    std::erase(behaviours, nullptr);
}

void TileAnimations::BeginBehaviours(Vector2i mapPoint, BlockType type, const WorldItemBase* item) {
    const auto made = TileBehaviours::MakeFor(mapPoint, type);
    tiles.at(mapPoint).hasBehaviours = !made.empty();
    behaviours.insert(behaviours.end(), made.begin(), made.end());
    for (const auto& behaviour : made) behaviour->Begin(item);
}

void TileAnimations::EndBehaviours(Vector2i mapPoint) {
    const auto tile = tiles.find(mapPoint);
    if (tile == tiles.end() || !std::exchange(tile->second.hasBehaviours, false)) return;
    for (std::size_t i = 0; i < behaviours.size(); i++)
        if (behaviours[i] && behaviours[i]->mapPoint == mapPoint) std::exchange(behaviours[i], nullptr)->End();
}

void TileAnimations::TellAll() {
    for (std::size_t i = 0; i < events.size(); i++) (*events[i].first)(events[i].second);
    events.clear();
}

void TileAnimations::UpdateBlock(Tile& tile, Vector2i mapPoint, float seconds) {
    if (tile.animal) return UpdateAnimal(tile, mapPoint, seconds);
    switch (tile.block.type) {
        case Type::Door: return UpdateDoor(tile, mapPoint, seconds);
        case Type::Dice: return UpdateDice(tile, mapPoint, seconds);
        default: return UpdateFrames(tile, mapPoint, seconds);
    }
}

void TileAnimations::UpdateFrames(Tile& tile, Vector2i mapPoint, float seconds) {
    Player& player = tile.block;
    if (player.pause > 0) {
        player.pause -= seconds;
        return;
    }
    const Step step = player.Advance(seconds);
    if (step == Step::None) return;
    if (step == Step::Finished) {
        if (player.type == Type::BasicNotLooping) {
            player.pause = NewPause(tile.blockType);
        } else if (ConfigData::IsWhoopeeCushion(tile.blockType)) {
            player.plays = false;  // it stays flat
            player.frame = int(player.frames.size()) - 1;
        } else {
            if (tile.blockType == OuijaBoard) Tell(boardRested, mapPoint);
            Tell(ended, mapPoint);
        }
    }
    if (step == Step::Finished || ShowsChanges(mapPoint)) ShowFrame(tile, mapPoint);
}

void TileAnimations::SayOuijaBoardText(Vector2i mapPoint) const {
    const auto text = ouijaBoardTexts.find(mapPoint);
    if (text != ouijaBoardTexts.end() && ControllerHelper::worldController)
        ControllerHelper::worldController->ShowRemoteTimedSignMessage(mapPoint, ConfigData::ouijaBoardMessageShowTime,
                                                                      text->second);
}

// A door opens and stays open; after closing, its animation is over. Platforms that give way close again on their own.
void TileAnimations::UpdateDoor(Tile& tile, Vector2i mapPoint, float seconds) {
    Player& player = tile.block;
    const bool givesWay = ConfigData::IsBlockOpenAfterTouchDelay(tile.blockType) && !tile.isClosing;
    const int before = player.frame;
    const Step step = player.Advance(seconds);
    if (step == Step::None) return;
    if (givesWay && before == ConfigData::GetOpenAfterTouchDelayDeactivateColliderFrame(tile.blockType))
        Tell(gaveWay, mapPoint);
    if (step == Step::Finished) {
        player.plays = false;
        player.frame = tile.isClosing ? 0 : int(player.frames.size()) - 1;
        if (tile.isClosing) Tell(ended, mapPoint);
        if (givesWay) Tell(gaveWayWhole, mapPoint);
    }
    ShowFrame(tile, mapPoint);
}

// A dice rolls ever slower after twenty turns, and stops below a quarter of its speed.
void TileAnimations::UpdateDice(Tile& tile, Vector2i mapPoint, float seconds) {
    Player& player = tile.block;
    if (player.Advance(seconds) == Step::None) return;
    player.frame = Random::Range(0, int(player.frames.size()));
    ShowFrame(tile, mapPoint);
    if (++tile.turns >= 20) player.speed -= 0.5f;
    player.plays = player.speed >= ConfigData::BlockSpriteAnimationSpeed(tile.blockType) / 4;
    Tell(player.plays ? diceTurned : ended, mapPoint);
}

void TileAnimations::UpdateAnimal(Tile& tile, Vector2i mapPoint, float seconds) {
    tile.animal->Update(seconds);
    const Sprite* now = tile.animal->Picture();
    TilePicture& picture = ControllerHelper::tileView->At(TilePart::Block, mapPoint);
    if (!now || now == picture.sprite || !ShowsChanges(mapPoint)) return;
    picture.sprite = now;
    ShowShadows(mapPoint, tile.rest,
                [&](ShadowPiece piece) { return ControllerHelper::genericStorage->GetShadowOfShape(piece, *now); });
}

// Ghosts bob evenly; anything that also moves sideways wanders, at a different pace in every frame.
void TileAnimations::Hover(Tile& tile, TilePicture& picture, float seconds) {
    const auto pace = [&] { return tile.aside.speed > 0 ? Random::Range(0.25f, 1.75f) : 1; };
    picture.offset = tile.rest + Vector2{tile.aside.Advance(seconds * pace()), tile.up.Advance(seconds * pace())};
    if (tile.block.fade.speed > 0) picture.color.a = tile.block.fade.Advance(seconds);
}

void TileAnimations::ShowFrame(const Tile& tile, Vector2i mapPoint) {
    const Player& player = tile.block;
    if (std::size_t(player.frame) >= player.frames.size()) return;
    ControllerHelper::tileView->At(TilePart::Block, mapPoint).sprite = player.frames[std::size_t(player.frame)];
    ShowShadows(mapPoint, tile.rest, [&](ShadowPiece piece) {
        return ControllerHelper::genericStorage->GetBlockShadow(piece, tile.blockType, tile.direction,
                                                                tile.showsOtherState, player.frame);
    });
}

// --- What behaviours set

int TileAnimations::EffectFrameCount(Vector2i mapPoint) const {
    const auto found = tiles.find(mapPoint);
    return found == tiles.end() ? 0 : int(found->second.effect.frames.size());
}

void TileAnimations::SetFrame(Vector2i mapPoint, int frame) {
    const auto found = tiles.find(mapPoint);
    if (found == tiles.end()) return;
    found->second.block.plays = false;
    found->second.block.frame = std::max(frame, 0);
    ShowFrame(found->second, mapPoint);
}

void TileAnimations::SetEffect(Vector2i mapPoint, int frame, float alpha) {
    const auto found = tiles.find(mapPoint);
    if (found == tiles.end() || frame < 0 || frame >= int(found->second.effect.frames.size())) return;
    found->second.effect.plays = false;
    TilePicture& picture = ControllerHelper::tileView->At(TilePart::Effect, mapPoint);
    picture.sprite = found->second.effect.frames[std::size_t(frame)];
    picture.color.a = alpha;
}
