// What has been caught springs out of the water, spins, and shows how much it weighs.
#pragma once
#include <functional>

#include "base/Vectors.h"
#include "engine/scene/Node.h"
#include "model/requests/FishingNews.h"
#include "model/world/BlockType.h"

namespace Catch {
using Record = CatchRecord;

struct Look {
    BlockType caught{};
    float weight = 0;  // in pounds; 0 isn't shown
    Record record = Record::None;
    Vector2i water;
    std::function<void()> risen = {};  // if empty, the catch disappears by itself
};
Node* Show(Look look);
}  // namespace Catch
