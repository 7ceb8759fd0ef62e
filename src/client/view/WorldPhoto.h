// A picture of the whole world, without the photographer. A flash tells that it is taken; then it is shown, and lies as
// a file in the player's pictures.
#pragma once

namespace WorldPhoto {
bool Take();  // false while the last one isn't finished
}
