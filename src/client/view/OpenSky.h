// Where the landscape can be seen, as no ground is in front of it.
#pragma once
#include <vector>

#include "base/Vectors.h"

class Camera;

namespace OpenSky {
// Rectangles of the camera's view, in scene units. They are slightly too large, as the world's camera still snaps to
// whole pixels afterwards.
const std::vector<Rect>& PartsOf(const Camera& camera);
}  // namespace OpenSky
