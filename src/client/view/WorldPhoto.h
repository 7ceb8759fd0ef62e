// Takes a picture of the whole world, without the photographer. A flash shows that it was taken; then it is displayed,
// and saved among the player's pictures.
#pragma once

namespace WorldPhoto {
bool Take();  // false while the last one isn't finished
}
