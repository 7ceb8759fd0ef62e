// Map points in documents: a single one as the fields "x" and "y", several as "0x", "0y", "1x" and so on.
#pragma once
#include <algorithm>
#include <optional>
#include <vector>

#include "model/bson/BSONValue.h"

inline bool Contains(const std::vector<Vector2i>& points, Vector2i p) {
    return std::ranges::find(points, p) != points.end();
}

void StoreMapPoint(Vector2i point, BSONObject& document);
std::optional<Vector2i> ReadMapPoint(const BSONObject& document);

void StoreMapPoints(const std::vector<Vector2i>& points, BSONObject& document);
std::vector<Vector2i> ReadMapPoints(const BSONObject& document);  // up to the first gap
