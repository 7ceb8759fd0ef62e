// The pages that hold the pictures, for code that draws or fills them.
#pragma once
#include <vector>

#include "engine/draw/Sprite.h"

namespace Sprites {
int Width(int page);  // also the length of a row in Pixels()
int Height(int page);
bool IsOpaque(int page);  // whether all its pictures are
int AddPage(int width, int height);
void Clear(int page);  // frees its pixels' memory until something is painted there again
// Pages of a pack are unpacked when their pixels are first needed. This unpacks several at once.
void Unpack(const std::vector<int>& pages);
std::size_t BytesUnpacked();  // the size of all unpacked pages that came from a pack
}  // namespace Sprites
