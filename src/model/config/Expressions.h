// Which facial and body expressions players can have, and from which level.
#pragma once
#include <string_view>
#include <utility>
#include <vector>

#include "model/config/AvatarTypes.h"

namespace ConfigData {
struct ExpressionConfig {
    std::int32_t experienceNeeded = 0;  // the level at which it opens; 0: free from the start
    std::int32_t unlockPrize = 0;       // gems, to get it earlier
};
// In the order of the designers' table.
using FacialExpressions = std::vector<std::pair<AnimationNames, ExpressionConfig>>;
const FacialExpressions& GetFacialExpressionList();
const ExpressionConfig* FindFacialExpression(AnimationNames expression);  // null if players can't have it

void ClearFacialExpressions();
void AddFacialConfig(AnimationNames expression, ExpressionConfig config);  // replaces an earlier one
}  // namespace ConfigData
