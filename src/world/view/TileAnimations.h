// What moves on the world's tiles: opening doors, flames, blinking signs, ghosts, animals, lamps that flicker. An
// animation changes the tile's pictures in the TileView; there is no node for it. The world controller starts it and
// shows the still picture when it is over.
#pragma once
#include <span>

#include "base/Callback.h"
#include "config/ItemTypes.h"
#include "engine/scene/Component.h"
#include "world/model/BlockType.h"
#include "world/model/WorldEnums.h"
#include "world/view/TileView.h"

class WorldItemBase;

class TileAnimations : public Component {
public:
    // What the world controller does about them:
    Callback<Vector2i> ended;         // it has played as often as it should
    Callback<Vector2i> gaveWay;       // a touched platform no longer carries anybody
    Callback<Vector2i> gaveWayWhole;  // and may close again
    Callback<Vector2i> diceTurned;    // shows another face

    // As the block's kind and the record on its tile, if any, want it.
    void Begin(Vector2i mapPoint, BlockType type, const WorldItemBase* item, bool useAlternativeSprites = false);
    void End(Vector2i mapPoint);  // takes away its effect and light, too
    void CloseDoor(Vector2i mapPoint);
    void FlashPortal(Vector2i mapPoint);            // somebody arrives
    void ShowFull(Vector2i mapPoint, bool isFull);  // an animal that has something to give
    bool IsPlaying(Vector2i mapPoint) const { return tiles.contains(mapPoint); }
    void Clear() { tiles.clear(); }

    void Update() override;

private:
    using Frames = std::span<const Sprite* const>;
    using Type = SpriteAnimationType;

    struct Player {  // one picture's
        Type type = Type::None;
        Frames frames;
        float speed = 1, timer = 0;  // frames a second; the share of the current frame
        int frame = 0;
        int loops = 0, mostLoops = 0;  // 0: for ever
        bool plays = false, isInStep = false, isAnimal = false;
        float phase = 0, pause = 0;  // of fading; seconds until it goes on
        float up = 0, aside = 0;     // phases of floating
        float leastAlpha = 0, mostAlpha = 1, fadeSpeed = 1;
    };
    struct Tile {
        BlockType blockType = BlockType::None;
        BlockDirection direction = BlockDirection::None;
        bool showsOtherState = false, isClosing = false;
        int turns = 0;     // of a dice
        float flash = -1;  // of a portal's light, from 0 to 2
        Player block, effect, light;
        Vector2 rest;  // the block picture's own place
    };

    void BeginBlock(Tile& tile, const WorldItemBase* item, bool useAlternativeSprites);
    void BeginEffect(Tile& tile, Vector2i mapPoint, const WorldItemBase* item);
    void BeginLight(Tile& tile, Vector2i mapPoint);
    void BeginFading(Tile& tile, Player& player) const;
    float NewPause(const Tile& tile) const;

    enum class Step { None, Frame, Loop, Finished };
    static Step Advance(Player& player, float seconds);
    bool UpdateBlock(Tile& tile, Vector2i mapPoint, float seconds);  // false when it is over
    bool UpdateDoor(Tile& tile, Vector2i mapPoint, float seconds);
    bool UpdateDice(Tile& tile, Vector2i mapPoint, float seconds);
    void UpdateAnimal(Tile& tile, Vector2i mapPoint, float seconds);
    void UpdateEffect(Tile& tile, TilePicture& picture, float seconds);
    void UpdateLight(Tile& tile, TilePicture& picture, float seconds);
    void ShowFrame(const Tile& tile, Vector2i mapPoint);

    // Whoever hears of an event may begin and end animations, so they are told after all have moved.
    void Tell(const Callback<Vector2i>& event, Vector2i mapPoint) { events.emplace_back(&event, mapPoint); }

    std::unordered_map<Vector2i, Tile> tiles;
    std::vector<std::pair<const Callback<Vector2i>*, Vector2i>> events;
};
