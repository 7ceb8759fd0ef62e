// What characters in worlds ask for and say, and the expressions that players can have.
#include "model/config/Expressions.h"
#include "model/config/csv/Parsers.h"
#include "model/config/csv/TableReader.h"
#include "model/config/text/TextManager.h"
#include "model/data/DailyQuest.h"
#include "model/data/InfoGivers.h"
#include "model/data/QuestGivers.h"
#include "model/player/PlayerEnums.h"

namespace {
std::int32_t Number(std::string_view cell) { return Cells::Number<std::int32_t>(cell); }
std::int32_t Experience(std::string_view cell) {
    const auto experience = ParseInt32(cell);
    return experience && *experience >= 0 && *experience <= 10'000 ? *experience : 0;
}
WorldRandomEventType Event(std::string_view cell) {
    return Named<WorldRandomEventType>(cell).value_or(WorldRandomEventType::Unknown);
}

// The text of a key, split into pages.
std::vector<std::string> Pages(const std::string& key) {
    static constexpr std::string_view turn = "[NEXT PAGE]";
    const std::string whole = Text(key);
    std::string_view text = whole;
    std::vector<std::string> pages;
    for (std::size_t end; (end = text.find(turn)) != std::string_view::npos; text.remove_prefix(end + turn.size()))
        pages.emplace_back(text.substr(0, end));
    pages.emplace_back(text);
    return pages;
}

// Three cells: the item's name, its kind and the amount.
std::optional<QuestItem> ReadQuestItem(const TableRow& row, int cell) {
    const auto kind = Cells::Name<QuestItemType>(row[cell + 1]);
    const bool isNothing = EqualsIgnoringCase(row[cell], "none");
    if (kind == QuestItemType::NONE && isNothing) return std::nullopt;
    return QuestItem{kind, isNothing ? BlockType::None : Cells::Name<BlockType>(row[cell]), Number(row[cell + 2])};
}

QuestGiverPhase ReadPhase(const TableRow& row) {
    QuestGiverPhase phase;
    phase.startTitle = row.Text(1);
    phase.startDescription = row.Text(2);
    phase.endDescription = row.Text(3);
    for (const int cell : {4, 7, 10})
        if (const auto item = ReadQuestItem(row, cell)) phase.completeRequirements.push_back(*item);
    phase.prize = ReadQuestItem(row, 13).value_or(QuestItem{QuestItemType::NONE});
    phase.xpGiven = Experience(row[16]);
    phase.requirementsAreAlternative = ParseInt32(row[17]) == 1;
    phase.eventRequirement = Event(row[18]);
    phase.wave = Number(row[19]);
    phase.isWaveStep = Number(row[20]) == 1;
    phase.shortDescription = row.Text(21);
    return phase;
}

// --- Daily quests and clan quests, whose tables have the same cells in different orders
struct QuestColumns {
    int title, description, dialogue, completeMessage, kind, extraArgs, requirementType, requirementName,
        requirementIsSeed, requirementAmount, event, lowestLevel, isForVIPs, weight;
};
constexpr QuestColumns dailyColumns{5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 18, 24};
constexpr QuestColumns clanColumns{2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 17, 24};
constexpr int lowestClanLevelColumn = 15, factionColumn = 18;  // of clans' quests
constexpr int firstPrizeColumn = 19, experienceColumn = 27;

std::vector<std::int32_t> Numbers(std::string_view cell) {
    std::vector<std::int32_t> numbers;
    for (const std::string& each : Split(cell, '#')) numbers.push_back(Number(each));
    return numbers;
}

// Prizes to choose from, as parallel lists in three cells. If their lengths differ, there are no amounts.
void ReadPrizes(DailyQuestStep& step, const TableRow& row, bool isClanQuest) {
    step.prizeItemType = Cells::ExactName<PrizeType>(row[firstPrizeColumn]);
    step.isPrizeSeed = isClanQuest ? Number(row[20]) == 1 : Cells::Boolean(row[20]);
    step.prizeNames = Split(row[21], '#');
    if (isClanQuest && row[21].empty()) {
        step.prizeAmounts = {Number(Split(row[22], '#').front())};
        return;
    }
    const std::size_t count = step.prizeNames.size();
    if (Split(row[22], '#').size() != count || Split(row[23], '#').size() != count) return;
    step.prizeAmounts = Numbers(row[22]);
    step.prizeWeights = Numbers(row[23]);
    for (std::size_t i = 0; i < count; i++) {
        if (step.prizeItemType == PrizeType::InventoryItem && !BlockTypeNamed(step.prizeNames[i]))
            throw CellError("the prize is not an item");
        if (step.prizeAmounts[i] < 1 || step.prizeWeights[i] < 1) throw CellError("the prize has no amount or weight");
    }
}

DailyQuestStep ReadStep(const TableRow& row, const QuestColumns& columns, bool isClanQuest) {
    DailyQuestStep step;
    step.extraArgs = Cells::ExactName<ExtraArgsType>(row[columns.extraArgs]);
    step.requirementItemType = Cells::ExactName<PrizeType>(row[columns.requirementType]);
    step.requirementItemName = row.Text(columns.requirementName);
    const std::string_view isSeed = row[columns.requirementIsSeed];
    step.isRequirementSeed = isClanQuest ? Number(isSeed) == 1 : Cells::Boolean(isSeed);
    step.requirementAmount = Number(row[columns.requirementAmount]);
    if (step.requirementAmount < 1) throw CellError("the quest asks for nothing");
    if (step.extraArgs == ExtraArgsType::HitEventItem && !isClanQuest) {
        const auto event = Event(row[columns.event]);
        if (event <= WorldRandomEventType::None || Named<WorldRandomEventType>(step.requirementItemName) != event)
            throw CellError("the item belongs to another event");
    }
    ReadPrizes(step, row, isClanQuest);
    step.xpGiven = Experience(row.OrEmpty(experienceColumn));

    step.title = Text(row.Text(columns.title));
    step.description = DailyQuest::GetLocalizedDescription(row.Text(columns.description), step);
    step.fullDescription = Pages(row.Text(columns.dialogue));
    step.completeMessage = Pages(row.Text(columns.completeMessage));
    return step;
}

DailyQuestKind ReadKind(std::string_view cell) {
    if (cell == "Tracking") return DailyQuestKind::Tracking;
    if (cell == "WorldTracking") return DailyQuestKind::WorldTracking;
    if (cell == "InventorySize") return DailyQuestKind::InventorySize;
    throw CellError("unknown kind of quest");
}

void ReadWhoIsAsked(DailyQuest& quest, const TableRow& row, const QuestColumns& columns, bool isClanQuest) {
    const auto number = [&](int cell) { return Cells::NumberOr0<std::int32_t>(row[cell]); };
    quest.lowestLevel = number(columns.lowestLevel);
    quest.highestLevel = number(columns.lowestLevel + 1);
    quest.isForVIPs = row[columns.isForVIPs] == "1" || EqualsIgnoringCase(row[columns.isForVIPs], "true");
    quest.event = Event(row[columns.event]);
    if (!isClanQuest) return;
    quest.lowestClanLevel = number(lowestClanLevelColumn);
    quest.highestClanLevel = number(lowestClanLevelColumn + 1);
    quest.faction = Named<ClanFaction>(row[factionColumn]).value_or(ClanFaction::None);
}

// Consecutive rows with the same id are the steps of one quest. It is listed once for each of them, since the server
// counts rows.
void ParseQuests(std::string_view name, std::string_view input, const QuestColumns& columns, bool isClanQuest,
                 DailyQuestList& list, DailyQuestList& tutorialList) {
    list.quests.clear();
    tutorialList.quests.clear();
    std::shared_ptr<DailyQuest> quest;
    bool isKnown = false;
    TableReader::ForEachRow(name, input, '\t', [&](const TableRow& row) {
        const bool isTutorialQuest = !isClanQuest && Cells::Boolean(row[4]);
        if (Number(row[columns.weight]) <= 0 && !isTutorialQuest) return;
        if (!quest || quest->ID != row[0]) {
            quest = std::make_shared<DailyQuest>();
            quest->ID = row.Text(0);
            isKnown = false;
            quest->kind = ReadKind(row[columns.kind]);
            ReadWhoIsAsked(*quest, row, columns, isClanQuest);
            quest->weight = std::clamp(Number(row[columns.weight]), 1, 1000);
            isKnown = true;
        }
        if (!isKnown) return;  // its first row was skipped, too
        DailyQuestStep step = ReadStep(row, columns, isClanQuest);
        quest->name = step.title;
        quest->iconString = row.Text(1);
        quest->isTutorialQuest = isTutorialQuest;
        quest->isClanQuest = isClanQuest;
        quest->steps.push_back(std::move(step));
        (isTutorialQuest ? tutorialList : list).quests.push_back(quest);
    });
}
}  // namespace

void oCsvParser::ParseQuestGivers(std::string_view input) {
    QuestGivers::questGiverList.Clear();
    QuestGiver* giver = nullptr;
    TableReader::ForEachRow("QuestGivers", input, ',', [&](const TableRow& row) {
        const bool begins = !row[0].empty();
        if (begins) giver = nullptr;
        QuestGiverPhase phase = ReadPhase(row);
        if (begins) {
            if (QuestGivers::questGiverList.Find(row.Text(0)))
                throw CellError("there is already a quest line with this name");
            giver = &QuestGivers::questGiverList.Set(row.Text(0), {row.Text(0), ParseInt32(row[22]) == 1, {}, {}});
        }
        if (!giver) throw CellError("the row belongs to no quest line");
        phase.questGiverID = giver->ID;
        giver->AddToQuestLine(std::move(phase));
    });
}

void oCsvParser::ParseInfoGivers(std::string_view input) {
    InfoGivers::infoGiverList.Clear();
    TableReader::ForEachRow("InfoGivers", input, '\t', [](const TableRow& row) {
        const auto topic = InfoType(Number(row[0]));
        if (InfoGivers::GetInfoGiver(topic)) return;
        InfoGiver giver{ParseInt32(row[1]).value_or(-2), row.Text(2), Pages(row.Text(3))};
        giver.ModifyBodyTextsByType(topic);
        InfoGivers::infoGiverList.Set(topic, std::move(giver));
    });
}

void oCsvParser::ParseDailyQuests(std::string_view input) {
    ParseQuests("DailyQuests", input, dailyColumns, false, DailyQuestGiver::questList,
                DailyQuestGiver::tutorialQuestList);
}
void oCsvParser::ParseClanQuestsPersonal(std::string_view input) {
    DailyQuestList none;
    ParseQuests("ClanQuestsPersonal", input, clanColumns, true, ClanQuestPersonalGiver::questList, none);
}

void oCsvParser::ParseFacialExpressions(std::string_view input) {
    ConfigData::ClearFacialExpressions();
    TableReader::ForEachRow("FacialExpressions", input, ',', [](const TableRow& row) {
        if (EqualsIgnoringCase(row[3], "true"))
            ConfigData::AddFacialConfig(Cells::Name<AnimationNames>(row[0]), {Number(row[1]), Number(row[4])});
    });
    // Everyone has these gestures, whatever the table says.
    for (const auto gesture :
         {AnimationNames::ThisWay, AnimationNames::Cheer, AnimationNames::Cuteness, AnimationNames::MeGusta})
        ConfigData::AddFacialConfig(gesture, {});
}
