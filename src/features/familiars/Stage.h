// A familiar on a screen, alive.
#pragma once
#include "model/world/BlockType.h"

class Figure;
enum class FamiliarAnimationNames : std::int32_t;

void ShowFamiliarOn(Figure& figure, BlockType familiar);
void PlayFamiliarOn(Figure& figure, FamiliarAnimationNames animation);
