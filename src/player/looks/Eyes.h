// Where the pupils stand, in scene units from their rest. Also for copies of avatars in menus.
#pragma once
#include "base/Vectors.h"
#include "config/AvatarStates.h"
#include "config/AvatarTypes.h"
#include "world/model/BlockType.h"

void SetPupilOffset(AnimationNames face, BlockType hat, BlockType lenses, PlayerDirection left, PlayerDirection right,
                    Vector2& leftOffset, Vector2& rightOffset);
