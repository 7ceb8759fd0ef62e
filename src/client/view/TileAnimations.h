// What moves on the world's tiles: opening doors, flames, blinking signs, ghosts, animals, lamps that flicker. An
// animation changes the tile's pictures in the TileView; there is no node for it. The world controller starts it and
// shows the still picture when it is over.
//
// A tile has three pictures that move: the block's own (TileAnimations.cpp), an effect over it and a light
// (TileOverlays.cpp).
#pragma once
#include <optional>
#include <span>

#include "base/Callback.h"
#include "client/view/AnimalAnimation.h"
#include "client/view/TileBehaviour.h"
#include "client/view/TileView.h"
#include "engine/scene/Component.h"
#include "model/config/ItemTypes.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

class WorldItemBase;

class TileAnimations : public Component {
public:
    // Events for the world controller:
    Callback<Vector2i> ended;         // it has played as often as it should
    Callback<Vector2i> gaveWay;       // a touched platform no longer carries anybody
    Callback<Vector2i> gaveWayWhole;  // and may close again
    Callback<Vector2i> diceTurned;    // shows another face

    // Starts what the block's kind and the item's record, if any, call for.
    void Begin(Vector2i mapPoint, BlockType type, const WorldItemBase* item, bool useAlternativeSprites = false);
    void End(Vector2i mapPoint);  // also removes its effect and light
    void CloseDoor(Vector2i mapPoint);
    void FlashPortal(Vector2i mapPoint);            // somebody arrives
    void ShowFull(Vector2i mapPoint, bool isFull);  // for an animal with something to collect
    // What the board there says when its planchette comes to rest.
    void SetOuijaBoardText(Vector2i mapPoint, std::string text) { ouijaBoardTexts[mapPoint] = std::move(text); }
    bool IsPlaying(Vector2i mapPoint) const { return tiles.contains(mapPoint); }

    // For tile behaviours. A picture that one sets is no longer animated automatically.
    int EffectFrameCount(Vector2i mapPoint) const;
    void SetFrame(Vector2i mapPoint, int frame);
    void SetEffect(Vector2i mapPoint, int frame, float alpha);
    void SetLight(Vector2i mapPoint, float alpha);

    void Clear();

    void Update() override;
    void FixedStep() override;  // for those that keep step with each other

private:
    using Frames = std::span<const Sprite* const>;
    using Type = SpriteAnimationType;
    enum class Step { None, Frame, Loop, Finished };

    // Rises and falls between two values.
    struct Wave {
        float low = 0, high = 0, speed = 0, phase = 0;  // speed in periods a second
        float At(float share) const;
        float Advance(float seconds);
        static Wave FadeOf(BlockType type);  // for its alpha, starting anywhere in the period
    };
    struct Player {  // animates one picture
        Type type = Type::None;
        Frames frames;
        float speed = 1, timer = 0;  // frames a second; the share of the current frame
        int frame = 0;
        int loops = 0, mostLoops = 0;  // 0 or less: forever
        bool plays = false;
        float pause = 0;  // seconds until it goes on
        Wave fade;

        Step Advance(float seconds);
        void BeginAnywhere();  // so that neighbours don't blink in unison
    };
    struct Tile {
        BlockType blockType = BlockType::None;
        BlockType leader = BlockType::None;  // of the group that it keeps step with
        BlockDirection direction = BlockDirection::None;
        bool showsOtherState = false, isClosing = false;
        int turns = 0;    // of a dice
        float flash = 0;  // added to the alpha of a portal's light
        bool isFlashRising = false;
        Player block, effect, light;
        std::optional<AnimalAnimation> animal;
        bool hasBehaviours = false;
        Vector2 rest;    // the block picture's own place
        Wave up, aside;  // for anything that hovers around it
    };

    void BeginBlock(Tile& tile, const WorldItemBase* item, bool useAlternativeSprites);
    void ChooseFirstFrame(Tile& tile) const;
    static void BeginHovering(Tile& tile);
    static void BeginEffect(Tile& tile, Vector2i mapPoint, const WorldItemBase* item);
    static void BeginLight(Tile& tile, Vector2i mapPoint);
    static TilePicture LightOf(const Tile& tile, Vector2i mapPoint);
    void BeginBehaviours(Vector2i mapPoint, BlockType type, const WorldItemBase* item);
    void EndBehaviours(Vector2i mapPoint);
    void StepBehaviours();
    static float NewPause(BlockType type);

    void UpdateBlock(Tile& tile, Vector2i mapPoint, float seconds);
    void UpdateFrames(Tile& tile, Vector2i mapPoint, float seconds);
    void UpdateDoor(Tile& tile, Vector2i mapPoint, float seconds);
    void UpdateDice(Tile& tile, Vector2i mapPoint, float seconds);
    static void UpdateAnimal(Tile& tile, Vector2i mapPoint, float seconds);
    static void Hover(Tile& tile, TilePicture& picture, float seconds);
    static void UpdateEffect(Tile& tile, TilePicture& picture, float seconds);
    static void UpdateLight(Tile& tile, TilePicture& picture, float seconds);
    static void ShowFrame(const Tile& tile, Vector2i mapPoint);

    // Event handlers may begin and end animations, so they are called after all tiles have been updated.
    void Tell(const Callback<Vector2i>& event, Vector2i mapPoint) { events.emplace_back(&event, mapPoint); }
    void TellAll();

    std::unordered_map<Vector2i, Tile> tiles;
    std::vector<std::shared_ptr<RunningTile>> behaviours;  // null where one has ended
    std::unordered_map<Vector2i, std::string> ouijaBoardTexts;
    std::vector<std::pair<const Callback<Vector2i>*, Vector2i>> events;
    const Callback<Vector2i> boardRested{this, [this](Vector2i mapPoint) { SayOuijaBoardText(mapPoint); }};
    void SayOuijaBoardText(Vector2i mapPoint) const;
};
