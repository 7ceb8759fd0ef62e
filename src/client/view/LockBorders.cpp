// The borders around the areas of small locks. Their colour tells the player's rights there. They are updated
// automatically: a lock that covers other tiles than in the last frame gets a new border.
#include <algorithm>

#include "client/session/ControllerHelper.h"
#include "client/session/SceneLoader.h"
#include "client/view/TileView.h"
#include "client/world/WorldController.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Scene.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

namespace {
struct Piece {
    Vector2i tile;
    Vector2 corner;      // from the tile's middle, in pixels
    float rotation = 0;  // around that corner
    float length = 0;    // of a straight one
    const Sprite* sprite = nullptr;
};

// Turns a tile so that the side in question is on its right.
struct Side {
    Vector2i out, along;  // beyond the side, and to its upper end
    float rotation;
};
constexpr Side sides[] = {{{1, 0}, {0, 1}, 0}, {{0, 1}, {-1, 0}, 90}, {{-1, 0}, {0, -1}, 180}, {{0, -1}, {1, 0}, -90}};

std::vector<Piece> Surround(const std::vector<Vector2i>& area) {
    const auto isIn = [&](Vector2i tile) { return std::ranges::find(area, tile) != area.end(); };
    const Sprite *straight = Sprites::Find("borders/side"), *bend = Sprites::Find("borders/corner"),
                 *notch = Sprites::Find("borders/notch");
    std::vector<Piece> pieces;
    for (const Vector2i tile : area)
        for (const Side& side : sides) {
            const auto add = [&](float right, float up, const Sprite* sprite, float length = 0) {
                const Vector2 corner{float(side.out.x) * right + float(side.along.x) * up,
                                     float(side.out.y) * right + float(side.along.y) * up};
                pieces.push_back({tile, corner, side.rotation, length, sprite});
            };
            const bool isBesideIn = isIn(tile + side.out), isAboveIn = isIn(tile + side.along);
            if (!isBesideIn && !isAboveIn) add(11, 11, bend);
            if (isBesideIn && isAboveIn && !isIn(tile + side.out + side.along)) add(13, 13, notch);
            if (isBesideIn) continue;
            // Each end leaves room for a bend or for the notch of the next tile, or continues there.
            const auto reach = [&](Vector2i next) { return !isIn(next) ? 11.f : isIn(next + side.out) ? 14.f : 16.f; };
            const float up = reach(tile + side.along), down = reach(tile - side.along);
            add(12, -down, straight, down + up);
        }
    return pieces;
}

Color ColorFor(const ILockSmall& lock, const PlayerData* me) {
    enum Right { None, Full, Minor };
    Right right = None;
    if (lock.isOpen || (me && lock.DoesPlayerHaveAccessToLock(me->playerId)))
        right = Full;
    else if (me && lock.DoesPlayerHaveMinorAccessToLock(me->playerId))
        right = Minor;
    constexpr Color inPeace[] = {{1, 0.32f, 0.3f}, {0.4f, 0.95f, 0.4f}, {1, 0.85f, 0.3f}};
    constexpr Color inBattle[] = {{0.85f, 0.25f, 0.75f}, {0.3f, 0.8f, 1}, {1, 0.6f, 0.2f}};
    return (lock.isBattleOn ? inBattle : inPeace)[right];
}

class LockBorders : public Drawable {
public:
    void Draw(DrawList& list, const Camera&) override {
        const WorldController* controller = ControllerHelper::worldController;
        if (!controller || !controller->world || !ControllerHelper::tileView) return;
        const auto& locks = controller->world->lockSmallDataHelper;
        borders.resize(locks.size());
        for (std::size_t i = 0; i < locks.size(); i++) {
            if (borders[i].area != locks[i]->lockMapPoints)
                borders[i] = {locks[i]->lockMapPoints, Surround(locks[i]->lockMapPoints)};
            const Color color = ColorFor(*locks[i], StaticPlayer::playerData);
            for (const Piece& piece : borders[i].pieces)
                if (piece.sprite && ControllerHelper::tileView->IsSeen(piece.tile)) DrawPiece(list, piece, color);
        }
    }

private:
    static void DrawPiece(DrawList& list, const Piece& piece, Color color) {
        constexpr SortKey key{int(BlockSortingLayerType::LockBorders)};
        const Vector2 place = WorldController::ConvertMapPointToWorldPoint(piece.tile) + piece.corner / 100;
        const float stretch = piece.length > 0 ? piece.length / piece.sprite->size.y : 1;
        list.Add(*piece.sprite, place, key, {.tint = color, .scale = {1, stretch}, .rotation = piece.rotation});
    }

    struct Border {
        std::vector<Vector2i> area;
        std::vector<Piece> pieces;
    };
    std::vector<Border> borders;  // one for each lock
};

const SceneMaker ENTRY{SceneLoader::worldSceneName, [] { Node::Create("LockBorders")->AddComponent<LockBorders>(); }};
}  // namespace
