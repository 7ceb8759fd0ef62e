// Enemies, the cards of the card game, and the contests for the best outfit.
#include <algorithm>

#include "model/config/csv/Parsers.h"
#include "model/config/csv/TableReader.h"
#include "model/config/text/TextManager.h"
#include "model/data/AIEnemyConfigData.h"
#include "model/data/CardConfigData.h"
#include "model/data/EventDates.h"

namespace {
// Reads from cell 2 on. If `defaults` are given, they replace empty cells.
EnemyStatistics ReadEnemy(const TableRow& row, const EnemyStatistics* defaults) {
    EnemyStatistics enemy = defaults ? *defaults : EnemyStatistics();
    int cell = 2;
    const auto read = [&](std::int32_t& value) {
        if (!defaults || !row[cell].empty()) value = Cells::NumberOr0<std::int32_t>(row[cell]);
        cell++;
    };
    read(enemy.hitPoints);
    for (EnemyElements* elements : {&enemy.resistances, &enemy.damages})
        for (auto* value : {&elements->physical, &elements->fire, &elements->water, &elements->earth, &elements->air,
                            &elements->light, &elements->dark})
            read(*value);
    read(enemy.critChance);
    read(enemy.gemDrop);
    read(enemy.xpGain);
    if (!defaults || !row[cell].empty()) enemy.name = row.Text(cell);
    return enemy;
}

// Cell 18: the name of an enemy or a character, or the numbers of the items that the card's avatar wears.
void ReadPicture(CardImageSetting& image, std::string_view cell) {
    const auto isNamed = [&]<class E>(E& value, E end) {
        const auto named = Named<E>(cell);
        if (!named || *named == end) return false;
        value = *named;
        return true;
    };
    if (isNamed(image.aiEnemyType, AIEnemyType::END_OF_ENUM) ||
        isNamed(image.infoNPCVisualType, InfoNPCVisualType::END_OF_THE_ENUM) ||
        isNamed(image.questNPCVisualType, QuestNPCVisualType::END_OF_THE_ENUM) ||
        isNamed(image.vendorNPCVisualLookType, VendorNPCVisualLookType::END_OF_THE_ENUM))
        return;
    image.gears.clear();
    for (const std::string& gear : Split(cell, ' ')) image.gears.push_back(Cells::As<BlockType>(gear));
}

template <class T>
void ReadCell(T& value, std::string_view cell) {
    if (!cell.empty()) value = Cells::As<T>(cell);
}

CardConfig ReadCard(const TableRow& row) {
    CardConfig card;
    if (!row.OrEmpty(2).empty()) card.cardName = row.Text(2);
    card.cardRuleLocalizationKeys = row.OrEmpty(3);
    ReadCell(card.cardType, row.OrEmpty(4));
    ReadCell(card.cardCharacterSide, row.OrEmpty(5));
    ReadCell(card.cardRarity, row.OrEmpty(6));
    ReadCell(card.cardEdition, row.OrEmpty(7));
    ReadCell(card.isCraftable, row.OrEmpty(8));
    ReadCell(card.cardFire, row.OrEmpty(9));
    ReadCell(card.cardAir, row.OrEmpty(10));
    ReadCell(card.cardWater, row.OrEmpty(11));
    ReadCell(card.cardEarth, row.OrEmpty(12));
    ReadCell(card.effectCardRules, row.OrEmpty(13));
    ReadCell(card.actionCardRules, row.OrEmpty(14));
    ReadCell(card.effectOrActionCardX1Value, row.OrEmpty(15));
    ReadCell(card.effectOrActionCardX2Value, row.OrEmpty(16));
    ReadCell(card.effectOrActionCardX3Value, row.OrEmpty(17));
    if (!row.OrEmpty(18).empty()) ReadPicture(card.image, row[18]);
    ReadCell(card.image.gender, row.OrEmpty(19));
    ReadCell(card.image.skinToneIndex, row.OrEmpty(20));
    ReadCell(card.image.face, row.OrEmpty(21));
    ReadCell(card.image.bodyExpression, row.OrEmpty(22));
    ReadCell(card.image.bodyExpressionFrameNumber, row.OrEmpty(23));
    return card;
}
}  // namespace

void oCsvParser::ParseAIEnemies(std::string_view input) {
    EnemyStatistics defaults{.hitPoints = 1000};
    bool isFirst = true;
    TableReader::ForEachRow("AIEnemies", input, ',', [&](const TableRow& row) {
        if (std::exchange(isFirst, false) && row[0].starts_with("DEFAULTS")) {
            defaults = ReadEnemy(row, nullptr);
            return;
        }
        if (row[0].empty()) return;
        const auto index = Cells::NumberOr0<std::int32_t>(row[0]);
        if (index == Cells::NumberOr0<std::int32_t>(row[1]))
            AIEnemyConfigData::SetStatistics(AIEnemyType(index), ReadEnemy(row, &defaults));
    });
}

void oCsvParser::ParseCardGame(std::string_view input) {
    CardConfigData::Init();
    TableReader::ForEachRow("CardGame", input, ',', [](const TableRow& row) {
        const auto card = Card(Cells::Integer(row[1], 0, int(Card::END_OF_ENUM)));
        CardConfigData::SetCardConfig(card, ReadCard(row));
    });
}

void oCsvParser::ParseTheBestSet(std::string_view input) {
    std::vector<EventDates::Contest> contests;
    TableReader::ForEachRow("TheBestSet", input, ',', [&](const TableRow& row) {
        constexpr int anyYear = 2024;  // a leap year, so that it has every day
        const bool isYearly = row[2] == "ANY";
        const DateTime day = Cells::Date(fmt::format("{}/{}/{}", Cells::Number<std::int32_t>(row[1]),
                                                     Cells::Number<std::int32_t>(row[0]),
                                                     isYearly ? anyYear : Cells::Number<std::int32_t>(row[2])));
        contests.push_back({day + TimeSpan::FromHours(8), std::string(row.Text(3)), isYearly});
    });
    EventDates::SetTheBestSetValues(std::move(contests));
}
