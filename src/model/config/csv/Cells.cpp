#include "model/config/csv/Cells.h"

#include "base/Text.h"

std::int64_t Cells::Integer(std::string_view cell, std::int64_t least, std::int64_t most) {
    const auto number = ParseInteger(cell);
    if (!number) throw CellError("not a whole number");
    if (*number < least || *number > most) throw CellError("the number is out of range");
    return *number;
}

float Cells::Decimal(std::string_view cell) {
    const auto number = ParseFloat(cell);
    if (!number) throw CellError("not a number");
    return *number;
}

bool Cells::Boolean(std::string_view cell) {
    if (EqualsIgnoringCase(Trim(cell), "true")) return true;
    if (EqualsIgnoringCase(Trim(cell), "false")) return false;
    throw CellError("neither True nor False");
}

DateTime Cells::Date(std::string_view cell) {
    const std::vector<std::string> words = Split(Trim(cell), ' ');
    const bool yearFirst = words[0].find('-') != std::string::npos;
    const std::vector<std::string> date = Split(words[0], yearFirst ? '-' : '/');
    std::vector<std::string> time = words.size() > 1 ? Split(words[1], ':') : std::vector<std::string>{"0", "0"};
    if (time.size() == 2) time.push_back("0");
    if (words.size() > 2 || date.size() != 3 || time.size() != 3) throw CellError("not a date");

    const auto year = Integer(date[yearFirst ? 0 : 2], 1, 9999), month = Integer(date[yearFirst ? 1 : 0], 1, 12),
               day = Integer(date[yearFirst ? 2 : 1], 1, 31);
    const DateTime value = DateTime::FromDate(int(year), int(month), int(day), int(Integer(time[0], 0, 23)),
                                              int(Integer(time[1], 0, 59)), int(Integer(time[2], 0, 59)));
    if (value.Day() != day) throw CellError("the month has no such day");
    return value;
}

DropRange Cells::Range(std::string_view cell) {
    if (cell.ends_with('%')) {
        const auto percentage = Number<std::int16_t>(cell.substr(0, cell.size() - 1));
        return {percentage, percentage, true};
    }
    const std::vector<std::string> ends = Split(cell, '-');
    if (ends.size() < 2) throw CellError("not a range");
    return {Number<std::int16_t>(ends[0]), Number<std::int16_t>(ends[1])};
}

Color Cells::ColorOfNumber(std::string_view cell) {
    const auto rgba = Number<std::uint32_t>(cell);
    return Color::FromBytes(int(rgba >> 24), int(rgba >> 16 & 255), int(rgba >> 8 & 255), int(rgba & 255));
}

static std::vector<float> Decimals(std::string_view cell, std::size_t count) {
    std::vector<float> numbers;
    for (const std::string& word : Split(cell, ' ')) numbers.push_back(Cells::Decimal(word));
    if (numbers.size() < count) throw CellError("too few numbers");
    return numbers;
}

float Cells::Read(std::string_view cell, float*) { return Decimal(cell); }
DateTime Cells::Read(std::string_view cell, DateTime*) { return Date(cell); }
DropRange Cells::Read(std::string_view cell, DropRange*) { return Range(cell); }
Color Cells::Read(std::string_view cell, Color*) { return ColorOfNumber(cell); }
Vector2 Cells::Read(std::string_view cell, Vector2*) {
    const auto numbers = Decimals(cell, 2);
    return {numbers[0], numbers[1]};
}
Vector3 Cells::Read(std::string_view cell, Vector3*) {
    const auto numbers = Decimals(cell, 3);
    return {numbers[0], numbers[1], numbers[2]};
}
std::vector<float> Cells::Read(std::string_view cell, std::vector<float>*) {
    std::vector<float> numbers;
    for (const std::string& word : Split(cell, ' ')) numbers.push_back(DecimalOr0(word));
    return numbers;
}
HueSaturationBrightnessTint Cells::Read(std::string_view cell, HueSaturationBrightnessTint*) {
    try {
        return HueSaturationBrightnessTint::FromText(cell);
    } catch (const std::invalid_argument& error) {
        throw CellError(error.what());
    }
}
