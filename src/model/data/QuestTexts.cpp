// The texts of story quests. All steps of a long quest line have the same texts, with placeholders for the item.
#include "model/config/rules/Rarity.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/QuestGivers.h"

using namespace TextManager;

namespace {
struct Heroes {
    int firstStep;
    const char* name;
};
constexpr Heroes heroes[] = {
    {1, "SUPERHEROSET_PUNCHPOOL"},   {6, "SUPERHEROSET_NIGHTCHICK"},     {12, "SUPERHEROSET_MYSTERYDUDE"},
    {16, "SUPERHEROSET_KETTLEHEAD"}, {22, "SUPERHEROSET_GREENBOUNCER"},  {28, "SUPERHEROSET_CAPTAINGRIT"},
    {34, "SUPERHEROSET_SIRLASER"},   {39, "SUPERHEROSET_GLOOMYCLUBBER"}, {45, "SUPERHEROSET_BLACKBIRD"},
    {50, "SUPERHEROSET_TRIDENTIST"}, {57, "SUPERHEROSET_DABOMBA"},       {65, "SUPERHEROSET_RETRIBUTOR"},
    {71, "SUPERHEROSET_SUPAFLY"}};

std::string HeroOf(int step) {
    const char* name = heroes[0].name;
    for (const Heroes& each : heroes)
        if (each.firstStep <= step) name = each.name;
    return Text(name);
}

// Which of the beach's six texts a step uses.
int BeachTextOf(int step) {
    constexpr int texts[] = {1, 2, 2, 3, 4, 2, 5, 4, 6};
    return step >= 1 && step <= int(std::size(texts)) ? texts[step - 1] : 5;
}

std::string Coloured(const char* color, const std::string& text) { return fmt::format("<{}>{}</color>", color, text); }
constexpr const char *pink = "#E500D8", *rose = "#eb5698";

struct Wanted {
    std::string name;
    int amount = 0;
};
Wanted WantedBy(const QuestGiverPhase& phase) {
    if (phase.completeRequirements.empty()) return {};
    const QuestItem& first = phase.completeRequirements[0];
    return {GetBlockTypeOrSeedName(first.Key()), first.amount};
}
// Whether the phase is a step of this quest line, which has its own texts.
bool IsStepOf(const QuestGiverPhase& phase, const char* line) {
    return phase.questGiverID == line && phase.myQuestStep > 0;
}
// Steps in which the leprechaun wants something other than clover.
bool IsSpecial(int step) { return step == 4 || step == 6 || step == 9; }
}  // namespace

std::string QuestGiverPhase::GetStartTitle() const {
    constexpr std::pair<const char*, const char*> lines[] = {
        {"Butterfly", "BUTTERFLY_QUEST"}, {"Leprechaun1", "LEPRECHAUNS_QUEST"}, {"Summer", "SUMMER_QUEST"}};
    for (const auto& [line, title] : lines)
        if (IsStepOf(*this, line)) return Text(title) + ", " + Text("PART_X", {GetNumberAsRomanNumeral(myQuestStep)});
    if (IsStepOf(*this, "SuperHero"))
        return fmt::format("{}, {} - \"{}\"", Text("SUPERHERO_QUEST"), Text("STEP_X", {std::to_string(myQuestStep)}),
                           HeroOf(myQuestStep));
    return Text(startTitle);
}

std::string QuestGiverPhase::GetStartDescription() const {
    const Wanted wanted = WantedBy(*this);
    const std::string amount = SeparateThousandsWithSpaces(wanted.amount);
    if (IsStepOf(*this, "Butterfly"))
        return Text("BUTTERFLY_QUEST_REQUIREMENT_STEP_LONG", {Coloured(pink, wanted.name)});
    if (IsStepOf(*this, "SuperHero"))
        return Text("SUPERHERO_QUEST_REQUIREMENT_STEP_LONG", {Coloured(pink, wanted.name)});
    if (IsStepOf(*this, "Leprechaun1") && !IsSpecial(myQuestStep) && wanted.amount > 0)
        return Text("LEPRECHAUN_QUEST_REQUIREMENT_STEP", {amount}) + " " + Text("LEPRECHAUN_QUEST_IN_RETURN");
    if (IsStepOf(*this, "Summer") && wanted.amount > 0)
        return Text(fmt::format("SUMMER_QUEST_REQUIREMENT_LONG{}", BeachTextOf(myQuestStep)),
                    {Coloured(rose, amount), Coloured(rose, wanted.name)});
    return Text(startDescription);
}

std::string QuestGiverPhase::GetShortDescription() const {
    const Wanted wanted = WantedBy(*this);
    const std::string amount = SeparateThousandsWithSpaces(wanted.amount);
    if (IsStepOf(*this, "Butterfly")) {
        const InventoryKey butterfly = completeRequirements.empty() ? InventoryKey() : completeRequirements[0].Key();
        return Text("BUTTERFLY_QUEST_REQUIREMENT_STEP",
                    {Coloured(pink, wanted.name),
                     Text(ConfigData::IsNocturnalButterfly(butterfly.blockType) ? "NOCTURNAL" : "DIURNAL"),
                     GetRarityText(ConfigData::GetButterflyRarity(butterfly))});
    }
    if (IsStepOf(*this, "SuperHero")) return Text("SUPERHERO_QUEST_REQUIREMENT_STEP", {Coloured(pink, wanted.name)});
    if (IsStepOf(*this, "Leprechaun1") && !IsSpecial(myQuestStep) && wanted.amount > 0)
        return Text("LEPRECHAUN_QUEST_REQUIREMENT_STEP", {amount});
    if (IsStepOf(*this, "Summer") && wanted.amount > 0) return Text("SUMMER_QUEST_REQUIREMENT_STEP", {amount});
    return Text(LocalizationKeyExists(shortDescription) ? shortDescription : startDescription);
}

std::string QuestGiverPhase::GetEndDescription() const {
    constexpr int lastOfShelf[] = {23, 34, 46, 55, 64};
    if (IsStepOf(*this, "Butterfly") && std::ranges::count(lastOfShelf, myQuestStep) == 0)
        return Text("BUTTERFLY_QUEST_COMPLETED_STEP");
    if (IsStepOf(*this, "SuperHero") && myQuestStep != 77) return Text("SUPERHERO_QUEST_COMPLETED_STEP");
    return Text(endDescription);
}
