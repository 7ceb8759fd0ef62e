// A whole avatar, put together from the pictures of its slots as the game does it.
#pragma once
#include <string>
#include <vector>

#include "Faces.h"
#include "Recipe.h"

// Where it stands, from the top left corner.
inline constexpr int figureWidth = 60, figureHeight = 46, figureFeetX = 30, figureFeetY = 45;

// 0: it hangs; 1: it is stretched out ahead; -1: to the back.
struct Arms {
    int far = 0, near = 0;
};

// In the usual clothes, where `worn` doesn't replace them. All but the legs can stand lower: it breathes out.
Canvas DrawFigure(const RecipeBook& book, const std::vector<std::string>& worn, int legPose = 0, const Face& face = {},
                  int lower = 0, Arms arms = {});
