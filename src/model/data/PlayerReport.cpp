#include "model/data/PlayerReport.h"

#include "base/Text.h"

namespace {
constexpr char betweenFields = ';', afterReport = '~';
constexpr std::string PlayerReport::*fields[] = {
    &PlayerReport::place,      &PlayerReport::reason,       &PlayerReport::message,   &PlayerReport::note,
    &PlayerReport::reporterId, &PlayerReport::reporterName, &PlayerReport::time,      &PlayerReport::day,
    &PlayerReport::resolution, &PlayerReport::targetId,     &PlayerReport::targetName};
}  // namespace

std::string PlayerReport::Fitting(std::string_view text) {
    std::u32string letters = ToCharacters(text);
    std::erase_if(letters, [](char32_t letter) { return letter == betweenFields || letter == afterReport; });
    if (letters.size() > longestText) {
        letters.resize(longestText);
        const std::size_t tag = letters.find_last_of(U"<>");  // removes half an emoji at the end
        if (tag != std::u32string::npos && letters[tag] == U'<') letters.resize(tag);
    }
    return FromCharacters(letters);
}

std::string PlayerReport::Written() const {
    std::string text;
    for (const auto field : fields) {
        if (field != fields[0]) text += betweenFields;
        text += Fitting(this->*field);
    }
    return text + afterReport;
}

std::vector<PlayerReport> PlayerReport::Read(std::string_view text) {
    std::vector<PlayerReport> reports;
    for (std::size_t end; (end = text.find(afterReport)) != std::string_view::npos; text.remove_prefix(end + 1)) {
        const std::vector<std::string> parts = Split(text.substr(0, end), betweenFields);
        if (parts.size() < std::size(fields)) continue;
        PlayerReport& report = reports.emplace_back();
        for (std::size_t i = 0; i < std::size(fields); i++) report.*fields[i] = parts[i];
    }
    return reports;
}
