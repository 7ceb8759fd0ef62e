#pragma once
#include <functional>

#include "base/Vectors.h"
#include "world/items/WorldItemBase.h"

struct ItemGuestBookUI {
    static void SetItemGuestBookUIValues(WorldItem book, Vector2i mapPoint, bool isOwnerEdit,
                                         std::function<void(bool isOurs)> answered);
};

namespace Signs {
void UpdateGuestBookAnimation(Vector2i mapPoint);
void UpdateGuestBooksAnimations();
}  // namespace Signs
