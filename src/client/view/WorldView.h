// The world scene's eyes and everything that shows its tiles: cameras, backdrop, tiles, cracks, placeholders, marks.
#pragma once

namespace WorldView {
void Build();  // the scene's maker calls it, before the world controller
}
