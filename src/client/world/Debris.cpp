#include "client/world/Debris.h"

#include "base/Random.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Sprite.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Clock.h"
#include "model/config/ItemTypes.h"
#include "model/world/PositionConversions.h"

namespace {
constexpr float gravity = 6, bounce = 0.35f, pixel = 0.01f;

Color Shaded(Color color, float light) {
    return {std::min(color.r * light, 1.f), std::min(color.g * light, 1.f), std::min(color.b * light, 1.f)};
}

bool IsWall(Vector2 place, Vector2i except) {
    const Vector2i tile = PositionConversions::ConvertWorldPointToMapPoint(place);
    const TileCollider& collider = Physics::Tile(tile);
    return tile != except && collider.shape == TileCollider::Shape::Box && collider.enabled && !collider.isTrigger;
}
}  // namespace

void Debris::Burst(Vector2 place, int count, Color color) {
    for (int i = 0; i < count; i++) {
        Piece& piece = pieces[next++ % pieces.size()];
        piece.place = place + Vector2{Random::Range(-0.1f, 0.1f), Random::Range(-0.1f, 0.1f)};
        piece.velocity = {Random::Range(-0.9f, 0.9f), Random::Range(0.9f, 2.1f)};
        piece.from = PositionConversions::ConvertWorldPointToMapPoint(place);
        piece.size = pixel * float(Random::Range(2, 4));
        piece.secondsLeft = Random::Range(0.35f, 0.7f);
        piece.color = Shaded(color, Random::Range(1.1f, 1.7f));
    }
}

void Debris::Update() {
    const float seconds = Clock::deltaTime;
    for (Piece& piece : pieces) {
        if (piece.secondsLeft <= 0) continue;
        piece.secondsLeft -= seconds;
        piece.velocity.y -= gravity * seconds;
        const Vector2 step = piece.velocity * seconds;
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

// A dark rim makes each piece stand out from ground of the same colour.
void Debris::Draw(DrawList& list, const Camera&) {
    const auto square = [&](Vector2 middle, float size, Color color) {
        list.Fill({middle.x - size / 2, middle.y - size / 2, size, size}, {int(BlockSortingLayerType::FreeSpace)},
                  color);
    };
    for (const Piece& piece : pieces) {
        if (piece.secondsLeft <= 0) continue;
        const float alpha = std::min(piece.secondsLeft / 0.1f, 1.f);
        square(piece.place, piece.size + 2 * pixel, Shaded(piece.color, 0.35f).WithAlpha(alpha));
        square(piece.place, piece.size, piece.color.WithAlpha(alpha));
    }
}
