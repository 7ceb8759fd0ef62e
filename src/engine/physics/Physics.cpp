#include "engine/physics/Physics.h"

#include <algorithm>

#include "engine/scene/Node.h"

namespace {
constexpr float tolerance = 1e-4f;

int gridWidth = 0, gridHeight = 0;
std::vector<TileCollider> grid;
TileCollider nowhere;
Rect walls;
std::uint32_t wallsMask = 0;  // their layer's bit; 0 without walls

int TileAt(float coordinate) { return int(std::floor(coordinate / Physics::tileSize + 0.5f)); }
Vector2 MiddleOf(Vector2i tile) { return Vector2{float(tile.x), float(tile.y)} * Physics::tileSize; }

// Visits the tiles whose colliders may reach into the columns and rows from `from` to `to`.
template <class F>
void ForTilesAround(Vector2i from, Vector2i to, const F& visit) {
    const int left = std::max(from.x - 1, 0), right = std::min(to.x + 1, gridWidth - 1);
    const int bottom = std::max(from.y - 1, 0), top = std::min(to.y + 1, gridHeight - 1);
    for (int y = bottom; y <= top; y++)
        for (int x = left; x <= right; x++) {
            const TileCollider& tile = grid[std::size_t(y * gridWidth + x)];
            if (tile.shape != TileCollider::Shape::None && tile.enabled) visit(Vector2i{x, y}, tile);
        }
}

struct Ray {
    Vector2 origin, direction;
    float length;
};

// The distance after which a ray meets the shape; negative if it doesn't.
constexpr float never = -1;

float CrossBox(const Ray& ray, Vector2 middle, Vector2 half) {
    float entry = never, exit = ray.length;
    const float origin[] = {ray.origin.x - middle.x, ray.origin.y - middle.y};
    const float direction[] = {ray.direction.x, ray.direction.y}, edge[] = {half.x, half.y};
    for (int axis = 0; axis < 2; axis++) {
        if (direction[axis] == 0) {
            if (std::abs(origin[axis]) >= edge[axis]) return never;  // passes by, or slides along a face
            continue;
        }
        const float side = direction[axis] > 0 ? -1.0f : 1.0f;  // the face that the ray meets first
        entry = std::max(entry, (side * edge[axis] - origin[axis]) / direction[axis]);
        exit = std::min(exit, (-side * edge[axis] - origin[axis]) / direction[axis]);
    }
    return entry <= exit ? entry : never;
}

float CrossLine(const Ray& ray, Vector2 middle, float halfLength) {
    if (ray.direction.y == 0) return never;
    const float distance = (middle.y - ray.origin.y) / ray.direction.y;
    const float x = ray.origin.x + ray.direction.x * distance;
    return std::abs(x - middle.x) > halfLength ? never : distance;
}

float CrossCircle(const Ray& ray, Vector2 middle, float radius) {
    const Vector2 way = ray.origin - middle;
    const float along = Dot(way, ray.direction), outside = way.SquaredLength() - radius * radius;
    const float root = along * along - outside;
    return outside < 0 || along > 0 || root < 0 ? never : std::max(-along - std::sqrt(root), 0.0f);
}

float CrossWalls(const Ray& ray) {
    float nearest = never;
    const auto cross = [&](float origin, float direction, float low, float high) {
        if (direction == 0) return;
        const float distance = ((direction > 0 ? high : low) - origin) / direction;
        if (distance >= 0 && (nearest < 0 || distance < nearest)) nearest = distance;
    };
    cross(ray.origin.x, ray.direction.x, walls.x, walls.Right());
    cross(ray.origin.y, ray.direction.y, walls.y, walls.Top());
    return nearest;
}

float Cross(const Ray& ray, Vector2i tile, const TileCollider& collider) {
    const Vector2 middle = MiddleOf(tile) + collider.offset;
    switch (collider.shape) {
        case TileCollider::Shape::Box: return CrossBox(ray, middle, collider.size / 2);
        case TileCollider::Shape::Line: return CrossLine(ray, middle, collider.size.x / 2);
        case TileCollider::Shape::Circle: return CrossCircle(ray, middle, collider.size.x / 2);
        case TileCollider::Shape::None: break;
    }
    return never;
}
}  // namespace

void Physics::Resize(int width, int height) {
    gridWidth = std::max(width, 0);
    gridHeight = std::max(height, 0);
    grid.assign(std::size_t(gridWidth) * std::size_t(gridHeight), {});
    wallsMask = 0;
}

void Physics::SetWalls(const Rect& inside, int layer) {
    walls = inside;
    wallsMask = 1u << layer;
}

TileCollider& Physics::Tile(Vector2i tile) {
    if (tile.x >= 0 && tile.y >= 0 && tile.x < gridWidth && tile.y < gridHeight)
        return grid[std::size_t(tile.y * gridWidth + tile.x)];
    return nowhere = {};
}

std::optional<float> Physics::RayCast(Vector2 origin, Vector2 direction, float distance, std::uint32_t layerMask) {
    const Ray ray{origin, direction, distance + tolerance};
    const Vector2 end = origin + direction * ray.length;
    if (!(std::abs(origin.x) + std::abs(origin.y) + std::abs(end.x) + std::abs(end.y) < 1e6f)) return std::nullopt;
    std::optional<float> nearest;
    const auto meet = [&](float away) {
        if (away >= 0 && away <= ray.length && (!nearest || away < *nearest)) nearest = away;
    };
    if (layerMask & wallsMask) meet(CrossWalls(ray));
    ForTilesAround({TileAt(std::min(origin.x, end.x)), TileAt(std::min(origin.y, end.y))},
                   {TileAt(std::max(origin.x, end.x)), TileAt(std::max(origin.y, end.y))},
                   [&](Vector2i tile, const TileCollider& collider) {
                       if (!collider.isTrigger && layerMask >> collider.layer & 1) meet(Cross(ray, tile, collider));
                   });
    return nearest;
}

void Physics::Clear() {
    Resize(0, 0);
    for (int layer = 0; layer < 32; layer++)
        for (int other = 0; other < 32; other++) IgnoreLayers(layer, other, false);
}

// --- Contacts

namespace {
std::vector<Body*> bodies;  // a removed one leaves a null pointer until the next report
std::uint32_t ignoredLayers[32] = {};

struct Area {
    Vector2 middle, half;
    bool isCircle = false;
};
bool Overlap(const Area& a, const Area& b) {
    const Vector2 way{std::abs(a.middle.x - b.middle.x), std::abs(a.middle.y - b.middle.y)};
    if (way.x > a.half.x + b.half.x || way.y > a.half.y + b.half.y) return false;
    if (a.isCircle && b.isCircle) return way.Length() <= a.half.x + b.half.x;
    if (!a.isCircle && !b.isCircle) return true;
    const Area &box = a.isCircle ? b : a, &circle = a.isCircle ? a : b;
    const Vector2 beyond{std::max(way.x - box.half.x, 0.0f), std::max(way.y - box.half.y, 0.0f)};
    return beyond.Length() <= circle.half.x;
}

Area AreaOf(const Body& body) {
    const Rect bounds = body.Bounds();
    return {bounds.Center(), bounds.Size() / 2, body.isCircle};
}
Area AreaOf(Vector2i tile, const TileCollider& collider) {
    const bool isCircle = collider.shape == TileCollider::Shape::Circle;
    const float height = isCircle ? collider.size.x : collider.shape == TileCollider::Shape::Line ? 0 : collider.size.y;
    return {MiddleOf(tile) + collider.offset, Vector2{collider.size.x, height} / 2, isCircle};
}

// Adds `one` to what is touched, or removes it. True if it is a new contact.
template <class T>
bool Note(std::vector<T>& list, const T& one, bool touches) {
    const auto found = std::find(list.begin(), list.end(), one);
    if (touches == (found != list.end())) return false;
    if (touches)
        list.push_back(one);
    else
        list.erase(found);
    return touches;
}
}  // namespace

class ContactReport {
public:
    static void Of(Body& body) {
        const Area area = AreaOf(body);
        const int layer = body.node->Layer();
        const Ref<Body> self = &body;  // a listener may destroy it

        const std::size_t count = bodies.size();
        for (std::size_t i = 0; i < count && self && body.IsActiveAndEnabled(); i++) {
            Body* other = bodies[i];
            if (!other || other == &body) continue;
            const bool feels =
                (body.isTrigger || other->isTrigger) && !(ignoredLayers[layer] >> other->node->Layer() & 1);
            if (Note<const Body*>(body.touchedBodies, other, feels && Overlap(area, AreaOf(*other))))
                body.touched.Call({other, {}, other->node->Layer()});
        }
        if (self && body.IsActiveAndEnabled()) OfTiles(body, area, layer);
    }
    static void Forget(const Body& gone) {
        for (Body* body : bodies)
            if (body) std::erase(body->touchedBodies, &gone);
    }

private:
    static void OfTiles(Body& body, const Area& area, int layer) {
        const auto touches = [&](Vector2i tile, const TileCollider& collider) {
            return (body.isTrigger || collider.isTrigger) && !(ignoredLayers[layer] >> collider.layer & 1) &&
                   tile != body.ignoredTile && Overlap(area, AreaOf(tile, collider));
        };
        std::erase_if(body.touchedTiles, [&](Vector2i tile) {
            const TileCollider& collider = Physics::Tile(tile);
            return collider.shape == TileCollider::Shape::None || !collider.enabled || !touches(tile, collider);
        });
        static std::vector<Vector2i> entered;  // listeners may change the grid
        entered.clear();
        const Vector2 low = area.middle - area.half, high = area.middle + area.half;
        ForTilesAround({TileAt(low.x), TileAt(low.y)}, {TileAt(high.x), TileAt(high.y)},
                       [&](Vector2i tile, const TileCollider& collider) {
                           if (touches(tile, collider) && Note(body.touchedTiles, tile, true)) entered.push_back(tile);
                       });
        const Ref<Body> self = &body;
        for (std::size_t i = 0; i < entered.size() && self; i++)
            body.touched.Call({nullptr, entered[i], Physics::Tile(entered[i]).layer});
    }
};

void Physics::IgnoreLayers(int layer, int other, bool ignore) {
    const std::uint32_t bits[] = {1u << layer, 1u << other};
    ignoredLayers[layer] = ignore ? ignoredLayers[layer] | bits[1] : ignoredLayers[layer] & ~bits[1];
    ignoredLayers[other] = ignore ? ignoredLayers[other] | bits[0] : ignoredLayers[other] & ~bits[0];
}

void Physics::ReportContacts() {
    const std::size_t count = bodies.size();
    for (std::size_t i = 0; i < count; i++)
        if (bodies[i] && bodies[i]->touched.HasListeners()) ContactReport::Of(*bodies[i]);
    std::erase(bodies, nullptr);
}

Rect Body::Bounds() const {
    const Vector2 scale = node->Scale(), middle = node->Position().XY() + offset * scale;
    const Vector2 measure{size.x * std::abs(scale.x), (isCircle ? size.x : size.y) * std::abs(scale.y)};
    return {middle.x - measure.x / 2, middle.y - measure.y / 2, measure.x, measure.y};
}

void Body::OnEnable() { bodies.push_back(this); }
void Body::OnDisable() {
    std::replace(bodies.begin(), bodies.end(), this, static_cast<Body*>(nullptr));
    ContactReport::Forget(*this);
    touchedBodies.clear();
    touchedTiles.clear();
}
