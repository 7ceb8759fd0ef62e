// The pages on which pictures stand, for those who bring them to the screen.
#pragma once
#include <vector>

#include "engine/draw/Sprite.h"

namespace Sprites {
int Width(int page);  // also of the rows of its pixels
int Height(int page);
bool IsOpaque(int page);             // whatever stands on it
int AddPage(int width, int height);  // a lower one than usual
void Clear(int page);                // its pixels take no memory until somebody paints again
// Pages of the pack are unpacked when somebody asks for their pixels. This does so with several at once.
void Unpack(const std::vector<int>& pages);
std::size_t BytesUnpacked();  // which the pack's pages hold by now
}  // namespace Sprites
