#include "model/data/PlayerHistory.h"

#include <cstdio>

#include "base/Text.h"

namespace {
constexpr char afterPiece = '.', afterLabel = ':';

std::string WithoutMarks(std::string text) {
    std::erase_if(text, [](char letter) { return letter == afterPiece || letter == afterLabel; });
    return text;
}

// DateTime() if the date can't be read.
DateTime ReadTime(const std::string& text) {
    int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0;
    const int found = std::sscanf(text.c_str(), "%4d%*1[/.]%2d%*1[/.]%2d-%2d%*1[:.]%2d%*1[:.]%2d", &year, &month, &day,
                                  &hour, &minute, &second);
    const bool isDate = found == 6 && year > 0 && month >= 1 && month <= 12 && day >= 1 && day <= 31 && hour >= 0 &&
                        hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
    return isDate ? DateTime::FromDate(year, month, day, hour, minute).AddSeconds(second) : DateTime();
}
std::string Written(DateTime time) {
    return fmt::format("{:04}/{:02}/{:02}-{:02}:{:02}:{:02}.000000", time.Year(), time.Month(), time.Day(), time.Hour(),
                       time.Minute(), time.Second());
}
}  // namespace

void Penalty::AddTo(std::vector<std::string>& texts, Kind kind) const {
    texts.push_back(Written(time));
    const std::string why = "Reason:" + WithoutMarks(reason), who = "By:" + WithoutMarks(name);
    texts.push_back(kind == Ban ? "Ban:Game." + who + afterPiece + why : why + afterPiece + who);
}

std::vector<Penalty> Penalty::Read(const std::vector<std::string>& texts, Kind kind) {
    std::vector<Penalty> found;
    for (std::size_t i = 1; i < texts.size(); i += 2) {
        const std::vector<std::string> pieces = Split(texts[i], afterPiece);
        const auto valueOf = [&](std::size_t piece) {  // by position, whatever its label is
            const std::vector<std::string> parts =
                piece < pieces.size() ? Split(pieces[piece], afterLabel) : std::vector<std::string>();
            return parts.size() > 1 ? parts[1] : "";
        };
        const std::size_t why = kind == Ban ? 2 : 0, who = 1;
        found.push_back({ReadTime(texts[i - 1]), valueOf(why), valueOf(who)});
    }
    return found;
}
