// Describes the goals of quests by what they count: "Break 20 of Soil".
#include "base/EnumNames.h"
#include "model/config/rules/Minigames.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/AIEnemyConfigData.h"
#include "model/data/DailyQuest.h"

using namespace TextManager;

namespace {
using Counts = ExtraArgsType;
using Asks = PrizeType;

struct Goal {
    Counts counts;
    std::optional<Asks> requirement;  // nothing: any
    const char* key;
    // The values to fill in: N the item's name, A the amount, F a fish species, S a size of fish.
    std::string_view values;
};
constexpr auto any = std::nullopt;
constexpr Goal goals[] = {
    {Counts::Break, Asks::World_Block, "QUEST_GOAL_BREAK_X_OF_Y", "NA"},
    {Counts::BreakOthers, Asks::World_Block, "QUEST_GOAL_BREAK_BLOCKS_OTHER", ""},
    {Counts::Plant, Asks::NONE, "QUEST_GOAL_PLANT_X_SEEDS", "A"},
    {Counts::Harvest, Asks::World_Block, "QUEST_GOAL_HARVEST_X_OF_Y_TREES", "AN"},
    {Counts::Harvest, Asks::NONE, "QUEST_GOAL_HARVEST_X_TREES", "A"},
    {Counts::Place, Asks::World_Block, "QUEST_GOAL_PLACE_X_OF_Y", "NA"},
    {Counts::Place, Asks::NONE, "QUEST_GOAL_PLACE_X_BLOCKS", "A"},
    {Counts::Collect, Asks::InventoryItem, "QUEST_GOAL_BRING_X_OF_Y", "NA"},
    {Counts::NONE, Asks::InventoryItem, "QUEST_GOAL_BRING_X_OF_Y", "NA"},
    {Counts::Collect, Asks::GEM, "QUEST_GOAL_COLLECT_X_GEMS", "A"},
    {Counts::Rate, Asks::NONE, "QUEST_GOAL_RATE_X_WORLDS", "A"},
    {Counts::BreakComplexity, any, "QUEST_GOAL_BREAK_COMPLEXITY", "A"},
    {Counts::CollectXP, Asks::XP, "QUEST_GOAL_GAIN_X_XP", "A"},
    {Counts::Buy, Asks::ShopItem, "QUEST_GOAL_BUY_X_BOOSTERS", "A"},
    {Counts::CrossBreed, Asks::World_Block, "QUEST_GOAL_CROSSBREED_ONE", "N"},
    {Counts::Die, Asks::NONE, "QUEST_GOAL_DIE_X_TIMES", "A"},
    {Counts::BattleKill, Asks::NONE, "QUEST_GOAL_KILL_X_PLAYERS", "A"},
    {Counts::CollectBC, Asks::REDIDORE, "QUEST_GOAL_EARN_X_REDIDORES", "A"},
    {Counts::VAESell, Asks::NONE, "QUEST_GOAL_MAKE_X_SALES", "A"},
    {Counts::VAEBuy, Asks::NONE, "QUEST_GOAL_BUY_X_TIMES", "A"},
    {Counts::Recycle, Asks::NONE, "QUEST_GOAL_RECYCLE_X_ITEMS", "A"},
    {Counts::Recycle, Asks::InventoryItem, "QUEST_GOAL_RECYCLE_X_OF_Y", "NA"},
    {Counts::FishCatchSpecies, Asks::NONE, "QUEST_GOAL_CATCH_X_OF_FISH_ANY", "A"},
    {Counts::FishCatchSpecies, Asks::FishSpeciesOrSize, "QUEST_GOAL_CATCH_X_OF_Y_FISH", "FA"},
    {Counts::FishCatchSize, Asks::FishSpeciesOrSize, "QUEST_GOAL_CATCH_X_OF_Y_FISH", "SA"},
    {Counts::WellWin, Asks::NONE, "QUEST_GOAL_WIN_X_WELL", "A"},
    {Counts::VAEFulfillOrder, Asks::NONE, "QUEST_GOAL_COMPLETE_X_ORDERS", "A"},
    {Counts::BattleKillFaction, Asks::NONE, "QUEST_GOAL_KILL_X_FACTION", "A"},
    {Counts::WinJetRace, any, "QUEST_GOAL_WIN_X_RACES", "A"},
    {Counts::FinishJetRace, any, "QUEST_GOAL_FINISH_X_RACES", "A"},
    {Counts::JoinJetRace, any, "QUEST_GOAL_JOIN_X_RACES", "A"},
};

bool IsWritten(const Goal& goal, const DailyQuestStep& step) {
    const bool nameless = step.requirementItemName.empty();
    if (goal.counts != step.extraArgs) return false;
    if (goal.requirement && *goal.requirement != step.requirementItemType &&
        !(goal.counts == Counts::Harvest && goal.requirement == Asks::NONE && nameless))
        return false;
    switch (goal.counts) {
        case Counts::Harvest: return step.requirementAmount >= 1 && (goal.requirement == Asks::NONE || !nameless);
        case Counts::Buy: return step.requirementAmount >= 1 && step.requirementItemName == "AnyBooster";
        case Counts::CrossBreed: return step.requirementAmount == 1;
        case Counts::WinJetRace:
        case Counts::FinishJetRace:
        case Counts::JoinJetRace: return true;
        default: return step.requirementAmount >= 1;
    }
}

// Empty if the requirement's name isn't valid.
std::string ValueOf(char value, const DailyQuestStep& step) {
    const std::string& name = step.requirementItemName;
    switch (value) {
        case 'A': return SeparateThousandsWithSpaces(step.requirementAmount);
        case 'F': {
            const auto species = Named<FishTypes>(name);
            return species ? GetFishSpeciesName(*species) : "";
        }
        case 'S': {
            const auto size = Named<FishSizes>(name);
            return size ? GetFishSizeClassNameFull(*size) : "";
        }
        default: {
            const auto type = BlockTypeNamed(name);
            if (!type || *type == BlockType::None) return "";
            return step.isRequirementSeed ? GetBlockTypeOrSeedName(*type, InventoryItemType::Seed)
                                          : GetBlockTypeName(*type);
        }
    }
}

std::string EnemyGoal(const DailyQuestStep& step) {
    const std::string amount = SeparateThousandsWithSpaces(step.requirementAmount);
    if (step.requirementItemType != Asks::AIEnemy || step.requirementItemName.empty()) {
        std::string text = Text("ACHIEVEMENT_DESC_SLAYER", {amount});
        if (text.size() > 1 && text.ends_with('.')) text.pop_back();
        return text;
    }
    const auto enemy = Named<AIEnemyType>(step.requirementItemName);
    if (!enemy || *enemy >= AIEnemyType::END_OF_ENUM) return "";
    const std::string& name = AIEnemyConfigData::GetName(*enemy);
    if (*enemy == AIEnemyType::LaboratoryBoss || *enemy == AIEnemyType::NetherBossWraith)
        return Text("QUEST_GOAL_DEFEAT_BOSS_ONCE",
                    {name, *enemy == AIEnemyType::LaboratoryBoss ? "SECRETBASE" : "NETHERWORLD"});
    return Text("QUEST_GOAL_KILL_X_ENEMIES", {name, amount});
}

std::string Describe(const Goal& goal, const DailyQuestStep& step) {
    std::vector<std::string> values;
    for (const char value : goal.values)
        if (values.push_back(ValueOf(value, step)); values.back().empty()) return "";
    return Text(goal.key, values);
}
}  // namespace

std::string DailyQuest::GetLocalizedDescription(const std::string& key, const DailyQuestStep& step) {
    static const std::string unknown = "QUEST_UNKNOWN_DESC";
    if (key != unknown && LocalizationKeyExists(key)) return Text(key);

    std::string text;
    if (step.extraArgs == Counts::AIEnemyKill && step.requirementAmount >= 1) text = EnemyGoal(step);
    for (const Goal& goal : goals)
        if (IsWritten(goal, step)) {
            text = Describe(goal, step);
            break;
        }
    return text.empty() ? Text(unknown) : text;
}
