// The faces and gestures on the expression wheel: five of each, faces first.
#include "model/config/Expressions.h"

#include "base/EnumNames.h"
#include "model/config/Avatar.h"
#include "model/config/Limits.h"
#include "model/config/rules/Clans.h"
#include "model/config/rules/Faces.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerPresenter.h"

namespace {
std::size_t FaceCount() { return std::size_t(ConfigData::maxFaceExpressionCount); }
std::size_t Count() { return FaceCount() + std::size_t(ConfigData::maxBodyExpressionCount); }

std::vector<std::int32_t> Part(const std::vector<std::int32_t>& list, std::size_t from, std::size_t to) {
    from = std::min(from, list.size()), to = std::min(to, list.size());
    return {list.begin() + std::ptrdiff_t(from), list.begin() + std::ptrdiff_t(to)};
}
bool Has(const std::vector<std::int32_t>& list, AnimationNames expression) {
    return std::find(list.begin(), list.end(), int(expression)) != list.end();
}
}  // namespace

std::vector<std::int32_t> PlayerData::GetFacialExpressionList() const {
    return Part(expressionSelectedList, 0, FaceCount());
}
std::vector<std::int32_t> PlayerData::GetBodyExpressionList() const {
    return Part(expressionSelectedList, FaceCount(), Count());
}

void PlayerData::ReplaceExpression(int slot, AnimationNames with) {
    if (slot >= 0 && std::size_t(slot) < std::min(Count(), expressionSelectedList.size()))
        expressionSelectedList[std::size_t(slot)] = int(with);
}

// The first free ones of the designers' table: faces until there are enough, then gestures.
void PlayerData::CreateDefaultExpressionList(bool withClanExpressions) {
    std::vector<std::int32_t>& list = expressionSelectedList;
    for (const auto& [expression, config] : ConfigData::GetFacialExpressionList()) {
        if (config.experienceNeeded != 0 || (!withClanExpressions && ConfigData::IsClanExpression(expression)))
            continue;
        if (list.size() >= Count()) return;
        const bool isFace = NameOf(expression).starts_with("Face");
        if (isFace == (list.size() < FaceCount())) list.push_back(int(expression));
    }
}

void PlayerData::ResetDefaultExpressionList() {
    expressionSelectedList.clear();
    CreateDefaultExpressionList(true);
}

// Also replaces expressions that this client doesn't know.
void PlayerData::ValidateExpressionListForClanMemberLevel() {
    std::vector<std::int32_t>& list = expressionSelectedList;
    for (std::size_t i = 0; i < list.size(); i++) {
        const bool isFace = i < FaceCount();
        const auto chosen = AnimationNames(list[i]);
        if (list[i] >= 0 && chosen < AnimationNames::END_OF_THE_ENUM) {
            if (!isFace && ConfigData::IsFaceAnimation(chosen)) return ResetDefaultExpressionList();
            if (isFace || !ConfigData::IsClanExpression(chosen) ||
                clanMemberLevel >= ConfigData::GetClanMemberLevelRequirementForExpression(chosen))
                continue;
        }
        const auto& all = ConfigData::GetFacialExpressionList();
        const auto free = std::find_if(all.begin(), all.end(), [&](const auto& entry) {
            return entry.second.experienceNeeded == 0 && !Has(list, entry.first) &&
                   (isFace ? ConfigData::IsFaceAnimation(entry.first) : ConfigData::IsBodyExpression(entry.first));
        });
        if (free == all.end()) return ResetDefaultExpressionList();
        list[i] = int(free->first);
    }
}

bool PlayerData::IsExpressionBought(AnimationNames expression) const { return Has(boughtExpressions, expression); }

BSONObject PlayerData::TryToUseGemsForExpression(AnimationNames wanted) {
    BSONObject result;
    const auto* config = ConfigData::FindFacialExpression(wanted);
    if (IsExpressionBought(wanted) || !config) return result;
    const UseResult used = UseGemsIfPossible(config->unlockPrize);
    if (used != UseResult::Success) {
        result.Set("ER", used);
        return result;
    }
    boughtExpressions.push_back(int(wanted));
    result.Set("PS", 2);
    PlayerPresenter::Current().TrackInAppPurchase(std::string(NameOf(wanted)), "unlockPlayerExpression", 1,
                                                  config->unlockPrize, "Gem");
    return result;
}
