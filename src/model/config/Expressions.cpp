#include "model/config/Expressions.h"

#include <algorithm>

namespace {
ConfigData::FacialExpressions expressions;

auto Find(AnimationNames expression) {
    return std::find_if(expressions.begin(), expressions.end(),
                        [&](const auto& each) { return each.first == expression; });
}
}  // namespace

const ConfigData::FacialExpressions& ConfigData::GetFacialExpressionList() { return expressions; }

const ConfigData::ExpressionConfig* ConfigData::FindFacialExpression(AnimationNames expression) {
    const auto found = Find(expression);
    return found == expressions.end() ? nullptr : &found->second;
}

void ConfigData::ClearFacialExpressions() { expressions.clear(); }

void ConfigData::AddFacialConfig(AnimationNames expression, ExpressionConfig config) {
    const auto found = Find(expression);
    if (found == expressions.end())
        expressions.emplace_back(expression, config);
    else
        found->second = config;
}
