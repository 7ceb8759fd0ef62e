// A whole avatar, put together from the pictures of its slots as in the game.
#pragma once
#include <string>
#include <vector>

#include "Faces.h"
#include "Recipe.h"

// The size of its canvas, and the place of its feet from the top left corner.
inline constexpr int figureWidth = 60, figureHeight = 46, figureFeetX = 30, figureFeetY = 45;

// 0: hanging; 1: stretched forward; -1: stretched backward.
struct Arms {
    int far = 0, near = 0;
};

// It wears the usual clothes unless `worn` replaces them. `lower` moves everything but the legs down: it breathes out.
Canvas DrawFigure(const RecipeBook& book, const std::vector<std::string>& worn, int legPose = 0, const Face& face = {},
                  int lower = 0, Arms arms = {});
