#include "model/player/ExpressionRights.h"

#include "model/config/Expressions.h"
#include "model/config/rules/Clans.h"
#include "model/config/rules/PlayerRules.h"
#include "model/player/PlayerData.h"

bool HasExpression(const PlayerData& player, AnimationNames expression) {
    if (expression == AnimationNames::Idle) return true;
    const ConfigData::ExpressionConfig* config = ConfigData::FindFacialExpression(expression);
    if (!config) return false;
    if (ConfigData::IsClanExpression(expression))
        return player.GetClanMemberLevel() >= ConfigData::GetClanMemberLevelRequirementForExpression(expression);
    const int needed = config->experienceNeeded;
    return player.IsExpressionBought(expression) || ConfigData::HasReachedLevel(player, needed);
}
