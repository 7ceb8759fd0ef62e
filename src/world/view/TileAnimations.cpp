/*
 * Animates the tiles whose blocks move, fade, hover or shine. Begin makes a Tile with a Player
 * each for block, effect and light and sets up their pictures in the TileView; Update then
 * advances the players and changes those pictures in place; End puts the block's picture back and
 * forgets the tile. Offsets are reckoned from Tile::rest, taken in Begin, so the block's picture
 * must already be in its own place by then. What listeners should hear from Update is collected in
 * events and told after the walk over the tiles.
 */
#include "world/view/TileAnimations.h"

#include <numbers>

#include "base/Random.h"
#include "config/blocks/BlockTable.h"
#include "config/rules/PlacedBlocks.h"
#include "config/rules/WorldBlocks.h"
#include "engine/scene/Clock.h"
#include "net/client/ControllerFinder.h"
#include "world/items/SmallRecords.h"
#include "world/model/BlockSet.h"
#include "world/view/GenericStorage.h"

namespace {
const ControllerFinder finder{"TileAnimations", ControllerHelper::tileAnimations};
using enum BlockType;

// They show their second state's frames, again and again.
// clang-format off
constexpr BlockSet otherStateLoops{SmallChest, Safe, Coffin, Sargophagus, Mailbox, MirrorWardrobe, Wardrobe, LockSmall,
    LockMedium, LockLarge, LockWorld, LockGold, LockDiamond, LockClan, CheckPoint, LockPlatinum, LockWorldDark, GiftBox,
    LockWorldBattle, LockBattle, MimicCoffin, NetherGiftBox, LabGiftBox, QuantumSafe, GiantClam, LockWorldNoob,
    StorageForUntradeables, BloodyChest, SmallChestBlackGold, AlienChest, AlienPodBlue, AlienPodPurple,
    WiringTriggerSwitch, WiringTriggerButton, WiringTriggerLever, WiringTriggerPressurePad,
    WiringTriggerProximitySensor, Outhouse, CampingTent, ColaFridge, WiringTriggerButtonScifi, WiringTriggerPushButton,
    WiringTriggerGroundLeverWooden, WiringTriggerSwitchScifi, WiringTriggerPowerSwitch, WarningLight,
    WiringTriggerButtonStone, LockBattleFaction, CheckPointFactionDark, CheckPointFactionLight, DonationBox,
    LockWorldBattleFaction, WiringTriggerPressurePadSecret, DonationBoxValentines, WiringTriggerPressurePadCustom,
    TinyChest};

// Side by side they change at the same moment, so their frames follow the common clock.
constexpr BlockSet inStep{Elevator, NetherLavaFall, HubSignDailyBonus1, HubSignDailyBonus2, HubSignDailyBonus3,
    HubSignDailyQuest1, HubSignDailyQuest2, HubSignDailyQuest3, HubSignEvents1, HubSignEvents2, HubSignEvents3,
    HubSignHelp1, HubSignHelp2, HubSignHelp3, HubSignNether1, HubSignNether2, HubSignNether3, HubSignWOTW1,
    HubSignWOTW2, HubSignWOTW3, HubSignVAE1, HubSignVAE2, HubSignVAE3, HubSignButterfly1, HubSignButterfly2,
    HubSignButterfly3, HubSignFishing1, HubSignFishing2, AlienElevator, HubSignClans1, HubSignClans2, HubSignClans3,
    HubSignBank1, HubSignBank2, HubSignBank3, PowerLift, HubSignPetShop1, HubSignPetShop2, HubSignPetShop3,
    HubSignPetShop4, HubSignPetShop5, HubSignPetShop6, HubSignMining1, HubSignMining2, HubSignMining3, HubSignMining4,
    HubSignMining5, HubSignMining6, JetRaceSpeedBoost, HubSignBattleCards1, HubSignBattleCards2, HubSignBattleCards3,
    HubSignBattleCards4, HubSignBattleCards5, HubSignBattleCards6, HubSignBattleCards7, HubSignBattleCards8,
    HubSignBattleCards9};
// clang-format on

constexpr BlockSet playOnceAndRest{Bat, Spider, BatAlbino, MiningBat, MiningSpider};
// Both hover and fade; fireflies also drift sideways.
constexpr BlockSet ghosts{Ghost, DarkGhost}, fireflies{NetherFirefly, Firefly};
constexpr BlockSet ruleBots{RuleBot, RuleBotWeapon, RuleBotPotion, RuleBotMount};
constexpr BlockSet butterflies{ButterflyDaySmall, ButterflyDayLarge, ButterflyNightSmall, ButterflyNightLarge};
constexpr BlockSet beds{Bed, WaterBed, BaroqueBed, BedBlack};
constexpr BlockSet teslaSpheres{TeslaSphere, TeslaSphereConstant};

// Platforms that give way count as doors, so they too go through UpdateDoor.
bool IsDoor(BlockType type) { return ConfigData::IsAnyDoor(type) || ConfigData::IsBlockOpenAfterTouchDelay(type); }

// One full swing for each 1 of phase: 0 gives 0.5, 0.25 gives 1 and 0.75 gives 0.
float Wave(float phase) { return (std::sin(2 * std::numbers::pi_v<float> * phase) + 1) / 2; }
// Keeps the fraction, 0.9 + 0.3 becoming 0.2, so the phase stays small and loses no precision
// however long it runs.
float Forward(float phase, float by) { return phase + by - std::floor(phase + by); }

// A flicker without visible rhythm, 0 to 1.
float Flicker(float time) {
    // The three swings add up to 0.65 at most either way, so without the clamp the sum could leave
    // 0 to 1 by 0.15.
    return std::clamp(
        0.5f + 0.3f * std::sin(time * 2.1f) + 0.2f * std::sin(time * 5.3f + 1) + 0.15f * std::sin(time * 11.7f), 0.0f,
        1.0f);
}
}  // namespace

// --- Beginnings
void TileAnimations::Begin(Vector2i mapPoint, BlockType type, const WorldItemBase* item, bool useAlternativeSprites) {
    TileView* view = ControllerHelper::tileView;
    if (!view || !ControllerHelper::genericStorage) return;
    Tile& tile = tiles[mapPoint];
    tile = {.blockType = type};
    // An item of another type says nothing about this block, so the direction then keeps its
    // default.
    if (item && item->blockType == type) tile.direction = item->blockDirection;
    tile.rest = view->At(TilePart::Block, mapPoint).offset;
    if (ConfigData::GetShouldBlockUseAnimalAnimation(type))
        ShowFull(mapPoint, false);
    else if (ConfigData::ShouldBlockUseSpriteAnimation(type))
        BeginBlock(tile, item, useAlternativeSprites);
    // The effect has to come before the light: a fading light takes over its phase.
    if (ConfigData::ShouldBlockUseEffectSpriteAnimation(type)) BeginEffect(tile, mapPoint, item);
    if (ConfigData::ShouldBlockUseLight(type)) BeginLight(tile, mapPoint);
    ShowFrame(tile, mapPoint);
}

void TileAnimations::End(Vector2i mapPoint) {
    const auto found = tiles.find(mapPoint);
    if (found == tiles.end()) return;
    if (TileView* view = ControllerHelper::tileView) {
        view->Clear(TilePart::Effect, mapPoint);
        view->Clear(TilePart::Light, mapPoint);
        // Hovering and fading have changed offset and alpha, so both are put back for whatever
        // uses this picture next.
        TilePicture& picture = view->At(TilePart::Block, mapPoint);
        picture.offset = found->second.rest;
        picture.color.a = 1;
    }
    tiles.erase(found);
}

void TileAnimations::BeginBlock(Tile& tile, const WorldItemBase* item, bool useAlternativeSprites) {
    GenericStorage& storage = *ControllerHelper::genericStorage;
    const BlockType type = tile.blockType;
    const auto* exit = dynamic_cast<const DeepNetherExitData*>(item);
    const bool isDoor = IsDoor(type);
    // Decides about the frames below, where it goes before the alternative sprites, and about the
    // shadows in ShowFrame.
    tile.showsOtherState =
        isDoor || ConfigData::IsBlockTrap(type) || otherStateLoops.Contains(type) || (exit && exit->isOpen);

    Player& player = tile.block;
    player.frames = tile.showsOtherState    ? storage.GetBlockAnotherStateSprites(type, tile.direction)
                    : useAlternativeSprites ? storage.GetBlockAlternativeSprites(type)
                                            : storage.GetBlockSprites(type, tile.direction);
    player.speed = ConfigData::BlockSpriteAnimationSpeed(type);
    player.plays = player.frames.size() > 1;
    player.type = isDoor                           ? Type::Door
                  : type == Dice                   ? Type::Dice
                  : ghosts.Contains(type)          ? Type::Ghost
                  : fireflies.Contains(type)       ? Type::Firefly
                  : butterflies.Contains(type)     ? Type::ButterflyDay
                  : playOnceAndRest.Contains(type) ? Type::BasicNotLooping
                                                   : Type::Basic;
    switch (player.type) {
        case Type::Door:
            // One pass ends in Step::Finished, which UpdateDoor waits for. A door plays even with
            // a single frame, or that end would never come.
            player.mostLoops = 1;
            player.plays = true;
            break;
        case Type::BasicNotLooping: player.mostLoops = 1; break;
        case Type::Ghost:
        case Type::Firefly:
        case Type::ButterflyDay:
            BeginFading(tile, player);
            // Random starts keep neighbours from swinging together.
            player.up = Random::Value();
            player.aside = Random::Value();
            player.plays = true;
            break;
        case Type::Basic:
            // Leaves before the loop count is read, so the configured number doesn't limit these.
            if (otherStateLoops.Contains(type) || (exit && exit->isOpen)) break;
            player.mostLoops = std::max(0, ConfigData::GetSpriteAnimationLoopCount(type));
            player.isInStep = inStep.Contains(type);
            if (player.mostLoops == 0 && !player.frames.empty()) {  // neighbours needn't blink alike
                player.frame = Random::Range(0, int(player.frames.size()));
                player.timer = Random::Range(0.0f, 0.5f);
            }
            break;
        default: break;
    }
}

void TileAnimations::BeginFading(Tile& tile, Player& player) const {
    const Vector3 fade = ConfigData::GetBlockFadeInOutEffect(tile.blockType);
    player.fadeSpeed = fade.x;
    player.leastAlpha = fade.y;
    player.mostAlpha = fade.z;
    player.phase = Random::Value();
}

// The same vector as for fading, read differently: y and z are factors of x. (4, 0.5, 2) gives a
// pause of 2 to 8 seconds.
float TileAnimations::NewPause(const Tile& tile) const {
    const Vector3 range = ConfigData::GetBlockFadeInOutEffect(tile.blockType);
    return Random::Range(range.x * range.y, range.x * range.z);
}

void TileAnimations::BeginEffect(Tile& tile, Vector2i mapPoint, const WorldItemBase* item) {
    GenericStorage& storage = *ControllerHelper::genericStorage;
    const BlockType type = tile.blockType;
    Player& player = tile.effect;
    player.frames = storage.GetBlockEffectSprites(type, tile.direction);
    if (player.frames.empty()) return;
    player.speed = ConfigData::BlockEffectSpriteAnimationSpeed(type);
    player.type = ConfigData::GetBlockEffectSpriteAnimationType(type);
    // A trap's effect is set up but stands still, since Update passes over it while plays is
    // false.
    player.plays = player.type != Type::Trap;
    if (player.type == Type::FadeInOut) BeginFading(tile, player);
    if (player.type == Type::EffectRandomCooldown || player.type == Type::EffectRandomCooldownWithFadeAndPosition)
        player.pause = NewPause(tile);
    else if (player.frames.size() > 1)
        player.frame = Random::Range(0, int(player.frames.size()));

    // A shut exit shows how many of its keys are found.
    if (const auto* exit = dynamic_cast<const DeepNetherExitData*>(item)) {
        // The same item asked for as another record; if it isn't one, no keys count as found. The
        // number becomes the frame, held to the last picture further down.
        const auto* keys = dynamic_cast<const NetherExitData*>(item);
        player.plays = false;
        player.frame = keys ? keys->collectedKeysCount : 0;
        // An open exit leaves before an effect picture is set.
        if (exit->isOpen) return;
    }
    const TilePicture block = ControllerHelper::tileView->At(TilePart::Block, mapPoint);
    // Direction 2 turns the effect by 90, 4 by 270 and 5 by 180; the index is held within the
    // table.
    constexpr float turns[] = {0, 0, 90, 0, 270, 180};  // by direction
    const bool turned = storage.GetRotateEffectByDirection(type);
    // In the block's layer and 20 above it. Beds take 32767, the most an int16 holds, which puts
    // their effect at the very top of the order.
    ControllerHelper::tileView->Set(
        TilePart::Effect, mapPoint,
        {.sprite = player.frames[std::min(std::size_t(player.frame), player.frames.size() - 1)],
         .offset = tile.rest + storage.GetBlockEffectOffset(type, tile.direction),
         .rotation = turned ? turns[std::min(std::size_t(tile.direction), std::size(turns) - 1)] : 0,
         .layer = block.layer,
         .order = std::int16_t(beds.Contains(type) ? 32767 : block.order + 20)});
}

void TileAnimations::BeginLight(Tile& tile, Vector2i mapPoint) {
    GenericStorage& storage = *ControllerHelper::genericStorage;
    const Sprite* sprite = storage.GetBlockLightSprite(tile.blockType);
    if (!sprite || ConfigData::IsBlockTrap(tile.blockType)) return;  // a trap lights up when it strikes
    Player& player = tile.light;
    player.type = ConfigData::BlockLightSpriteAnimationType(tile.blockType);
    player.plays = true;
    player.leastAlpha = 0.35f;
    player.mostAlpha = 0.5f;
    player.speed = 9;
    if (player.type == Type::FadeInOut) BeginFading(tile, player);
    // A fading light starts in the phase of the effect and has the speed of a fading effect, so
    // the two swell together. A flicker starts anywhere up to 100, so that neighbours differ.
    player.phase = player.type == Type::FadeInOut ? tile.effect.phase : Random::Value() * 100;
    if (teslaSpheres.Contains(tile.blockType)) player.leastAlpha = 0.1f, player.mostAlpha = 0.9f, player.speed = 20;
    const TilePicture block = ControllerHelper::tileView->At(TilePart::Block, mapPoint);
    const float scale = storage.GetBlockLightScaleFactor(tile.blockType);
    // 500 above the block, so over the usual effect at 20. The alpha of 0.4 lasts for a
    // SteadyLight; the others get theirs from UpdateLight.
    ControllerHelper::tileView->Set(TilePart::Light, mapPoint,
                                    {.sprite = sprite,
                                     .offset = tile.rest + storage.GetBlockLightOffset(tile.blockType, tile.direction),
                                     .scale = {scale, scale},
                                     .color = Color::white.WithAlpha(0.4f),
                                     .layer = block.layer,
                                     .order = std::int16_t(block.order + 500),
                                     .additive = true});
}

void TileAnimations::CloseDoor(Vector2i mapPoint) {
    const auto found = tiles.find(mapPoint);
    if (found == tiles.end() || found->second.block.type != Type::Door) return;
    Tile& tile = found->second;
    tile.isClosing = true;
    tile.showsOtherState = false;
    tile.block.frames = ControllerHelper::genericStorage->GetBlockSprites(tile.blockType, tile.direction);
    // With four shut frames, 1, 2 and 3 are shown; then the pass finishes and UpdateDoor reports
    // the end.
    tile.block.frame = tile.block.frames.size() > 1 ? 1 : 0;
    tile.block.timer = 0;
    tile.block.plays = true;
    ShowFrame(tile, mapPoint);
}

// Starts the arc that UpdateLight runs from 0 to 2; below 0 it is off.
void TileAnimations::FlashPortal(Vector2i mapPoint) {
    if (const auto found = tiles.find(mapPoint); found != tiles.end()) found->second.flash = 0;
}

// --- Every frame
TileAnimations::Step TileAnimations::Advance(Player& player, float seconds) {
    if (!player.plays || player.frames.empty()) return Step::None;
    const int count = int(player.frames.size());
    // Follows the clock, not a timer of its own: at speed 5 with four frames, time 2.3 gives 11.5,
    // which leaves 3.5 after division by 4, so frame 3. It reports neither Loop nor Finished, so
    // mostLoops has no effect.
    if (player.isInStep) {
        const int frame = int(std::fmod(Clock::time * double(player.speed), double(count)));
        return std::exchange(player.frame, frame) == frame ? Step::None : Step::Frame;
    }
    player.timer += seconds * player.speed;
    if (player.timer < 1) return Step::None;
    // 2.6 becomes 0.6: after a long delay the animation goes on with the next frame and doesn't
    // catch up.
    player.timer -= std::floor(player.timer);  // at most one frame at a time
    if (++player.frame < count) return Step::Frame;
    player.frame = 0;
    // With mostLoops 3 the first two passes end in Loop and the third in Finished. The frame is 0
    // by then, so a caller that wants the last one to stay must set it back.
    if (player.mostLoops == 0 || ++player.loops < player.mostLoops) return Step::Loop;
    player.loops = 0;
    return Step::Finished;
}

void TileAnimations::Update() {
    TileView* view = ControllerHelper::tileView;
    if (!view) return;
    if (ControllerHelper::genericStorage) ControllerHelper::genericStorage->MoveMaterials(Clock::deltaTime);
    events.clear();
    for (auto& [mapPoint, tile] : tiles) {
        // This only reports that the block is over; the tile stays in the map until End is called
        // for it.
        if (!UpdateBlock(tile, mapPoint, Clock::deltaTime)) Tell(ended, mapPoint);
        if (tile.effect.plays) UpdateEffect(tile, view->At(TilePart::Effect, mapPoint), Clock::deltaTime);
        if (tile.light.plays) UpdateLight(tile, view->At(TilePart::Light, mapPoint), Clock::deltaTime);
    }
    // A listener may begin or end tiles, which would upset the walk over the map above. The loop
    // goes by index and reads the size each time, so the list may grow meanwhile.
    for (std::size_t i = 0; i < events.size(); i++) (*events[i].first)(events[i].second);
}

bool TileAnimations::UpdateBlock(Tile& tile, Vector2i mapPoint, float seconds) {
    Player& player = tile.block;
    if (player.type == Type::Door) return UpdateDoor(tile, mapPoint, seconds);
    if (player.type == Type::Dice) return UpdateDice(tile, mapPoint, seconds);
    if (player.isAnimal) return UpdateAnimal(tile, mapPoint, seconds), true;
    if (player.pause > 0) {
        player.pause -= seconds;
        return true;
    }
    const Step step = Advance(player, seconds);
    // These never end: after a pass they rest at frame 0 for a new random pause.
    if (step == Step::Finished && player.type == Type::BasicNotLooping) {
        player.pause = NewPause(tile);
    } else if (step == Step::Finished) {
        // The others are over, and leave before ShowFrame so that the last frame stays in view.
        if (!ConfigData::IsWhoopeeCushion(tile.blockType)) return false;
        player.plays = false;  // it stays flat
        player.frame = int(player.frames.size()) - 1;
    }
    if (step != Step::None) ShowFrame(tile, mapPoint);

    // What hovers moves around its place.
    TilePicture& picture = ControllerHelper::tileView->At(TilePart::Block, mapPoint);
    const bool isBot = ruleBots.Contains(tile.blockType);
    // How far it swings from its place, in either direction; it also tells the kinds apart further
    // down.
    const float height = player.type == Type::Firefly          ? 0.08f
                         : player.type == Type::ButterflyDay   ? 0.04f
                         : player.type == Type::Ghost || isBot ? 0.01f
                                                               : 0;
    if (height == 0) return true;
    const bool wanders = height > 0.01f;
    // Drawn anew each frame, so the wanderers move unevenly. A firefly gets 0.75 of it, a
    // butterfly 0.5.
    const float speed = wanders ? Random::Range(0.25f, 1.75f) * (height < 0.08f ? 0.5f : 0.75f) : 0.75f;
    player.up = Forward(player.up, seconds * speed);
    // Reckoned from rest and not from the last offset, so errors can't add up.
    picture.offset = tile.rest + Vector2{0, height * (Wave(player.up) * 2 - 1)};
    if (wanders) {
        // The sideways swing runs 1.2 times as fast, so the path bends and isn't a slanted line.
        player.aside = Forward(player.aside, seconds * speed * 1.2f);
        picture.offset.x += (height < 0.08f ? 0.02f : height) * (Wave(player.aside) * 2 - 1);
    }
    if (player.type == Type::Ghost || player.type == Type::Firefly) {
        player.phase = Forward(player.phase, seconds * player.fadeSpeed);
        picture.color.a = Lerp(player.leastAlpha, player.mostAlpha, Wave(player.phase));
    }
    return true;
}

// Opens and stays open; closes, and is over. Platforms that give way close again by themselves.
bool TileAnimations::UpdateDoor(Tile& tile, Vector2i mapPoint, float seconds) {
    Player& player = tile.block;
    const bool givesWay = ConfigData::IsBlockOpenAfterTouchDelay(tile.blockType);
    // The frame before the step: gaveWay is told when the frame from the settings has been shown
    // to its end, not when it begins.
    const int before = player.frame;
    const Step step = Advance(player, seconds);
    if (step == Step::None) return true;
    if (givesWay && !tile.isClosing &&
        before == ConfigData::GetOpenAfterTouchDelayDeactivateColliderFrame(tile.blockType))
        Tell(gaveWay, mapPoint);
    if (step == Step::Finished) {
        if (tile.isClosing) return false;
        // Advance has gone back to 0; the open door stays at its last frame.
        player.frame = int(player.frames.size()) - 1;
        player.plays = false;
    }
    ShowFrame(tile, mapPoint);
    if (step == Step::Finished && givesWay) Tell(gaveWayWhole, mapPoint);
    return true;
}

// Rolls ever slower after twenty turns, and lies still at a quarter of its speed.
bool TileAnimations::UpdateDice(Tile& tile, Vector2i mapPoint, float seconds) {
    Player& player = tile.block;
    if (Advance(player, seconds) == Step::None) return true;
    // Advance only gives the beat; the face is random, so it may repeat.
    player.frame = Random::Range(0, int(player.frames.size()));
    ShowFrame(tile, mapPoint);
    // At a speed of 10, turn 20 brings it to 9.5 and turn 35 to 2, below a quarter of 10, and the
    // roll ends. The quarter is taken from the settings, as player.speed itself shrinks. The last
    // turn is shown but not told as diceTurned; ended follows instead.
    if (++tile.turns >= 20) player.speed -= 0.5f;
    if (player.speed < ConfigData::BlockSpriteAnimationSpeed(tile.blockType) / 4) return false;
    Tell(diceTurned, mapPoint);
    return true;
}

// An animal stands for a while, then plays its frames once. One that has something to give doesn't rest.
void TileAnimations::ShowFull(Vector2i mapPoint, bool isFull) {
    const auto found = tiles.find(mapPoint);
    if (found == tiles.end()) return;
    Tile& tile = found->second;
    GenericStorage& storage = *ControllerHelper::genericStorage;
    tile.showsOtherState = isFull;
    // Replaces the whole player, so frame and timer go back to their defaults whichever state it
    // was in.
    tile.block = {.frames = isFull ? storage.GetBlockAnotherStateSprites(tile.blockType, tile.direction)
                                   : storage.GetBlockSprites(tile.blockType, tile.direction),
                  .speed = ConfigData::BlockSpriteAnimationSpeed(tile.blockType),
                  .plays = true,
                  .isAnimal = true,
                  .pause = isFull ? 0 : Random::Range(2.0f, 6.0f)};
    ShowFrame(tile, mapPoint);
}

void TileAnimations::UpdateAnimal(Tile& tile, Vector2i mapPoint, float seconds) {
    Player& player = tile.block;
    player.pause -= seconds;
    if (player.pause > 0) return;
    const Step step = Advance(player, seconds);
    // The rest starts at the end of a pass, not in the middle of one.
    if (step == Step::Loop && !tile.showsOtherState) player.pause = Random::Range(2.0f, 6.0f);
    if (step != Step::None) ShowFrame(tile, mapPoint);
}

void TileAnimations::UpdateEffect(Tile& tile, TilePicture& picture, float seconds) {
    Player& player = tile.effect;
    if (player.pause > 0) {
        player.pause -= seconds;
        // Hidden while it waits, and visible again in the step that ends the pause.
        picture.visible = player.pause <= 0;
        return;
    }
    if (player.type == Type::FadeInOut) {
        player.phase = Forward(player.phase, seconds * player.fadeSpeed);
        picture.color.a = Lerp(player.leastAlpha, player.mostAlpha, Wave(player.phase));
    } else if (player.type == Type::EffectRandomCooldownWithFadeAndPosition) {
        player.phase += seconds * player.speed;  // up to 1 it appears, up to 2 it vanishes
        picture.color.a = std::clamp(player.phase <= 1 ? player.phase : 2 - player.phase, 0.0f, 1.0f);
        if (player.phase < 2) return;
        player.phase = 0;
        player.pause = NewPause(tile);
        // Moved while the alpha is 0, so the jump isn't seen. The new place is up to a quarter of
        // a unit from rest on both axes.
        picture.offset = tile.rest + Vector2{float(Random::Range(0, 25)), float(Random::Range(0, 25))} / 100;
    } else if (const Step step = Advance(player, seconds); step != Step::None) {
        picture.sprite = player.frames[std::size_t(player.frame)];
        if (step == Step::Loop && player.type == Type::EffectRandomCooldown) player.pause = NewPause(tile);
    }
}

void TileAnimations::UpdateLight(Tile& tile, TilePicture& picture, float seconds) {
    Player& player = tile.light;
    if (player.type == Type::SteadyLight) return;
    if (player.type == Type::FadeInOut && tile.blockType == WarningLight && !tile.block.frames.empty()) {
        const Player& block = tile.block;  // once a loop, half of it apart
        // With four frames, frame 1 and timer 0.5 give 0.375. Bound to the lamp's own frames and
        // not to a phase, the light can't drift away from them.
        const float loop = (float(block.frame) + block.timer) / float(block.frames.size());
        picture.color.a = Lerp(player.leastAlpha, player.mostAlpha, Wave(loop + 0.5f));
        return;
    }
    if (player.type == Type::FadeInOut) {
        player.phase = Forward(player.phase, seconds * player.fadeSpeed);
        picture.color.a = Lerp(player.leastAlpha, player.mostAlpha, Wave(player.phase));
        return;
    }
    player.phase += seconds * player.speed;
    float least = player.leastAlpha, most = player.mostAlpha;
    if (tile.flash >= 0) {  // bright when somebody arrives, and slowly down again
        // Runs up to 1 and down again, 4/3 seconds in all. At the top the flicker moves between
        // 0.85 and 1.
        tile.flash += seconds * 1.5f;
        const float share = tile.flash <= 1 ? tile.flash : 2 - tile.flash;
        least = Lerp(least, 0.85f, share);
        most = Lerp(most, 1, share);
        if (tile.flash >= 2) tile.flash = -1;
    }
    picture.color.a = Lerp(least, most, Flicker(player.phase));
}

void TileAnimations::ShowFrame(const Tile& tile, Vector2i mapPoint) {
    const Player& player = tile.block;
    // A frame without a picture leaves everything as it is; a negative one, cast, is huge and
    // stops here too.
    if (std::size_t(player.frame) >= player.frames.size()) return;
    TileView& view = *ControllerHelper::tileView;
    view.At(TilePart::Block, mapPoint).sprite = player.frames[std::size_t(player.frame)];
    // The four shadow parts follow ShadowCenter in the order of ShadowPiece, so one number serves
    // both.
    for (int piece = 0; piece < 4; piece++) {
        TilePicture& shadow = view.At(TilePart(int(TilePart::ShadowCenter) + piece), mapPoint);
        if (!shadow.sprite) continue;  // it falls on no wall
        const PlacedSprite own = ControllerHelper::genericStorage->GetBlockShadow(
            ShadowPiece(piece), tile.blockType, tile.direction, tile.showsOtherState, player.frame);
        if (!own.sprite) continue;
        shadow.sprite = own.sprite;
        // From rest, so the shadow stays put while the block hovers.
        shadow.offset = tile.rest + own.offset;
    }
}
