// The world scene's cameras and everything that shows its tiles: backdrop, tiles, cracks, placeholders, marks.
#pragma once

namespace WorldView {
void Build();  // called by the scene's maker, before the world controller is created
}
