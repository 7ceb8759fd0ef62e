#include "model/world/MapPoints.h"

void StoreMapPoint(Vector2i point, BSONObject& document) {
    document.Set("x", point.x);
    document.Set("y", point.y);
}

std::optional<Vector2i> ReadMapPoint(const BSONObject& document) {
    const BSONValue* x = document.Find("x");
    const BSONValue* y = document.Find("y");
    if (!x || !y) return std::nullopt;
    return Vector2i(x->int32Value(), y->int32Value());
}

void StoreMapPoints(const std::vector<Vector2i>& points, BSONObject& document) {
    for (std::size_t i = 0; i < points.size(); i++) {
        document.Set(std::to_string(i) + "x", points[i].x);
        document.Set(std::to_string(i) + "y", points[i].y);
    }
}

std::vector<Vector2i> ReadMapPoints(const BSONObject& document) {
    std::vector<Vector2i> points;
    while (true) {
        const BSONValue* x = document.Find(std::to_string(points.size()) + "x");
        const BSONValue* y = document.Find(std::to_string(points.size()) + "y");
        if (!x || !y) return points;
        points.push_back({x->int32Value(), y->int32Value()});
    }
}
