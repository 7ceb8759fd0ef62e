// A contact sheet, to look at many pictures at once.
#pragma once
#include <span>

#include "Recipe.h"

Picture MakeSheet(std::span<const FinishedPicture> pictures, int scale);
