// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "gameplay/fishing/FishingLine.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void FishingLine::ActivateMoveAnimation() { NotBuilt("FishingLine::ActivateMoveAnimation"); }
void FishingLine::SetLineStartPoint(Vector2 point) { NotBuilt("FishingLine::SetLineStartPoint"); }
void FishingLine::SetSortingLayerName() { NotBuilt("FishingLine::SetSortingLayerName"); }
void FishingLine::SetSortingLayerOrder() { NotBuilt("FishingLine::SetSortingLayerOrder"); }
