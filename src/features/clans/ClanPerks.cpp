#include "features/clans/ClanPerks.h"

#include <algorithm>
#include <cmath>

#include "model/config/rules/Clans.h"
#include "model/config/text/TextManager.h"

using enum ClanPerkIcon;

namespace {
std::string Percent(float factor) { return fmt::format("{:+g}%", std::round((double(factor) - 1) * 1000) / 10); }

int ExpressionsAt(int level) {
    int count = 0;
    for (const AnimationNames each :
         {AnimationNames::ThisWay, AnimationNames::Cheer, AnimationNames::Cuteness, AnimationNames::MeGusta})
        count += ConfigData::GetClanMemberLevelRequirementForExpression(each) <= std::max(level, 1);
    return count;
}

std::string TotalOf(ClanPerkIcon perk, int level) {
    using namespace ConfigData;
    switch (perk) {
        case Gem: return std::to_string(GetClanDailyGemBonusFromMemberLevel(level));
        case XP: return Percent(GetClanXPMultiplierFromMemberLevel(level));
        case Expression: return std::to_string(ExpressionsAt(level));
        case Item: return std::to_string(level);
        case Fish: return Percent(GetClanFishRecyclerBonusMultiplierFromMemberLevel(level));
        case VAE: return fmt::format("{:+}", GetClanExtraVAESlotsFromMemberLevel(level));
        case Nether: return Percent(GetClanNetherEndBonusMultiplierFromMemberLevel(level));
        case Tree: return Percent(GetClanTreeGrowthTimeMultiplierFromMemberLevel(level));
        case Perk: return Text(level < ClanPerks::topLevel ? "OFF" : "ON");
        default: return "";
    }
}

struct Kind {
    ClanPerkIcon perk;
    const char *total, *step;
    bool hasNumber = false;  // in the text of a step
};
constexpr Kind kinds[] = {{Item, "CLAN_PERK_TOTAL_ITEM", "CLAN_PERK_ITEM"},
                          {Expression, "CLAN_PERK_TOTAL_EXPRESSION", "CLAN_PERK_EXPRESSION"},
                          {Gem, "CLAN_PERK_GEM", "CLAN_PERK_GEM", true},
                          {XP, "CLAN_PERK_XP", "CLAN_PERK_XP", true},
                          {Fish, "CLAN_PERK_FISHMONGER", "CLAN_PERK_FISHMONGER", true},
                          {Tree, "CLAN_PERK_TREE", "CLAN_PERK_TREE", true},
                          {VAE, "CLAN_PERK_TOTAL_VAE", "CLAN_PERK_VAE_SLOT"},
                          {Nether, "CLAN_PERK_NETHER", "CLAN_PERK_NETHER", true},
                          {Perk, "CLAN_PERK_TOTAL_PERK", "CLAN_PERK_PERK"}};

constexpr std::initializer_list<ClanPerkIcon> steps[ClanPerks::topLevel] = {{Item, Expression, Gem},
                                                                            {XP, Fish, Item, Gem},
                                                                            {Tree, VAE, XP, Item, Gem},
                                                                            {Nether, Expression, XP, Item, Gem},
                                                                            {Fish, XP, Item, Gem},
                                                                            {Tree, VAE, XP, Item, Gem},
                                                                            {Nether, Expression, XP, Item, Gem},
                                                                            {VAE, XP, Item, Gem},
                                                                            {Fish, Tree, XP, Item, Gem},
                                                                            {Perk, VAE, Nether, Expression, Item, Gem}};
}  // namespace

std::vector<ClanPerks::Line> ClanPerks::TotalsOf(int level) {
    std::vector<Line> lines;
    for (const Kind& kind : kinds) lines.push_back({kind.perk, Text(kind.total, {TotalOf(kind.perk, level)})});
    return lines;
}

std::vector<ClanPerks::Line> ClanPerks::BroughtBy(int level) {
    std::vector<Line> lines;
    for (const ClanPerkIcon perk : steps[level - 1]) {
        const Kind& kind = *std::ranges::find(kinds, perk, &Kind::perk);
        const std::string sign = perk == Gem ? "+" : "";
        lines.push_back({perk, kind.hasNumber ? Text(kind.step, {sign + TotalOf(perk, level)}) : Text(kind.step)});
    }
    return lines;
}
