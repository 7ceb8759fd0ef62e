// Where the landscape is seen beside the ground that stands before it.
#pragma once
#include <vector>

#include "base/Vectors.h"

class Camera;

namespace OpenSky {
// Rectangles of what the camera shows, in its own measure. A little more than can be seen, for the world's camera has
// its last say about where it stands.
const std::vector<Rect>& PartsOf(const Camera& camera);
}  // namespace OpenSky
