// How creatures move over tiles, the same for client and server.
#pragma once
#include <cmath>
#include <concepts>
#include <optional>

#include "base/Vectors.h"

struct Way {
    Vector2 place, velocity;  // in tiles, and tiles a second
    Vector2i size{1, 1};
    enum Rounding { ByDirection, ToNearest } rounding = ByDirection;
    float walked = 0;  // starts again at 50

    Vector2i Tile() const { return {int(std::nearbyint(place.x)), int(std::nearbyint(place.y))}; }
    void Walk(Vector2 to) {
        walked = std::fmod(walked + (to - place).Length(), 50.f);
        place = to;
    }
};

struct Swept {
    Vector2 end;                     // without any obstacles
    Vector2i lastOpen;               // the last tile that lets it through
    std::optional<Vector2i> closed;  // the first one that doesn't
};

// The result of a step. Tiles outside the world must be closed.
template <std::predicate<Vector2i> IsOpen>
Swept Sweep(const Way& way, float seconds, IsOpen isOpen) {
    constexpr float longest = 100;  // tiles
    const float speed = std::max(std::abs(way.velocity.x), std::abs(way.velocity.y));
    const Vector2 end = way.place + way.velocity * std::min(seconds, longest / std::max(speed, 0.01f));
    const auto cell = [&](float at, float velocity, bool isStart) {
        if (way.rounding == Way::ToNearest || velocity == 0) return int(std::nearbyint(at));
        return int(isStart == (velocity < 0) ? std::ceil(at) : std::trunc(at));
    };
    const auto cellOf = [&](Vector2 p, bool isStart) {
        return Vector2i{cell(p.x, way.velocity.x, isStart), cell(p.y, way.velocity.y, isStart)};
    };
    const Vector2i from = cellOf(way.place, true), to = cellOf(end, false);
    Swept swept{end, way.Tile(), std::nullopt};
    const int count = std::max(std::abs(to.x - from.x), std::abs(to.y - from.y));
    for (int i = 1; i <= count && !swept.closed; i++) {
        const Vector2i next{from.x + int(std::nearbyint(double(to.x - from.x) * i / count)),
                            from.y + int(std::nearbyint(double(to.y - from.y) * i / count))};
        bool isFree = true;
        for (int x = 0; x < way.size.x; x++)
            for (int y = 0; y < way.size.y; y++) isFree = isFree && isOpen(next + Vector2i{x, y});
        (isFree ? swept.lastOpen : swept.closed.emplace()) = next;
    }
    return swept;
}

// Keeps a client's copy of a creature near the server's: it walks a bit faster or slower, or jumps if need be.
class Drift {
public:
    // Returns true if it has to jump to the server's position. Both must be current.
    bool Correct(const Way& mine, const Way& servers) {
        constexpr float tooFar = 0.3f, farthest = 0.2f, most = 0.2f;
        constexpr int patience = 3;
        const bool isMoving = mine.velocity != Vector2{}, areTheirs = servers.velocity != Vector2{};
        if (isMoving != areTheirs || Dot(mine.velocity, servers.velocity) < 0) return Jump();  // it has turned
        const Vector2 off = mine.place - servers.place;
        const float ahead = Dot(off, servers.velocity.Normalized());
        astray = off.Length();
        if (astray > tooFar && ++timesTooFar > patience) return Jump();
        if (astray <= tooFar) timesTooFar = 0;
        const float share = std::min(1.f, std::abs(ahead) / farthest);
        change = (ahead >= 0 ? -most : most) * share;
        speed = 1.5f - share;
        progress = 0;
        return false;
    }
    float Astray() const { return astray; }  // in tiles, at the server's last update

    // The factor for its usual speed in a step of this length.
    float Pace(float seconds) {
        const float now = progress == 0 ? 1 : std::max(0.f, progress < 0.5f ? 2 * progress : 2 - 2 * progress);
        progress += seconds * speed;
        return 1 + change * now;
    }

private:
    bool Jump() {
        timesTooFar = 0;
        change = astray = 0;
        return true;
    }
    float change = 0, progress = 1, speed = 1, astray = 0;
    int timesTooFar = 0;
};
