/*
 * Throws small coloured squares from a place and lets them fall, bounce and fade. Burst fills
 * pieces, Update moves them and Draw turns them into quads. A piece counts as alive while its
 * secondsLeft is above zero, which is all that Update and Draw check.
 */
#include "world/controller/Debris.h"

#include "base/Random.h"
#include "config/ItemTypes.h"
#include "config/Layers.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Sprite.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Clock.h"
#include "world/model/PositionConversions.h"

namespace {
constexpr float gravity = 6, bounce = 0.35f;

// Only enabled solid boxes stop a piece; lines, circles and triggers let it through. `except` is
// the tile it came from, which would otherwise hold it in.
bool IsWall(Vector2 place, Vector2i except) {
    const Vector2i tile = PositionConversions::ConvertWorldPointToMapPoint(place);
    const TileCollider& collider = Physics::Tile(tile);
    return tile != except && collider.shape == TileCollider::Shape::Box && collider.enabled && !collider.isTrigger;
}
}  // namespace

void Debris::Burst(Vector2 place, int count, Color color) {
    for (int i = 0; i < count; i++) {
        // The pieces are reused in turn, so a burst overwrites the oldest ones even if they still
        // fly. With 100 pieces, a count of 250 lands on piece 50.
        Piece& piece = pieces[next++ % pieces.size()];
        piece.place = place + Vector2{Random::Range(-0.1f, 0.1f), Random::Range(-0.1f, 0.1f)};
        piece.velocity = {Random::Range(-0.9f, 0.9f), Random::Range(0.4f, 1.9f)};
        piece.from = PositionConversions::ConvertWorldPointToMapPoint(place);
        piece.size = 0.01f * float(Random::Range(2, 5));  // whole pixels of the art
        piece.secondsLeft = Random::Range(0.35f, 0.7f);
        const float shade = Random::Range(0.75f, 1.1f);
        piece.color = {std::min(color.r * shade, 1.f), std::min(color.g * shade, 1.f), std::min(color.b * shade, 1.f)};
    }
}

void Debris::Update() {
    const float seconds = Clock::deltaTime;
    for (Piece& piece : pieces) {
        if (piece.secondsLeft <= 0) continue;
        piece.secondsLeft -= seconds;
        piece.velocity.y -= gravity * seconds;
        const Vector2 step = piece.velocity * seconds;
        // Each direction is tried alone, so a piece that hits a wall sideways still falls along
        // it. A blocked step isn't taken.
        if (IsWall(piece.place + Vector2{step.x, 0}, piece.from))
            piece.velocity.x *= -bounce;
        else
            piece.place.x += step.x;
        if (IsWall(piece.place + Vector2{0, step.y}, piece.from))
            piece.velocity = {piece.velocity.x * bounce, piece.velocity.y * -bounce};
        else
            piece.place.y += step.y;
    }
}

void Debris::Draw(DrawList& list, const Camera&) {
    const Sprite& white = *Sprites::White();
    for (const Piece& piece : pieces) {
        if (piece.secondsLeft <= 0) continue;
        Quad quad;
        quad.corner = piece.place - Vector2{piece.size, piece.size} * 0.5f;
        quad.right = {piece.size, 0};
        quad.up = {0, piece.size};
        quad.page = white.page;
        quad.part = white.place;
        quad.tint = piece.color;
        // It fades in its last tenth of a second: with 0.05 left it is half transparent.
        quad.tint.a = std::min(piece.secondsLeft / 0.1f, 1.f);
        list.Add(quad, {int(BlockSortingLayerType::FreeSpace)});
    }
}
