#include "base/Settings.h"

#include "base/Files.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Text.h"

// One setting per line: kind (i, f, s), key and value, separated by tabs; "\n", "\t" and "\\" are escaped.
namespace {
std::string Escape(const std::string& text) {
    return ReplaceAll(ReplaceAll(ReplaceAll(text, "\\", "\\\\"), "\n", "\\n"), "\t", "\\t");
}

std::string Unescape(std::string_view text) {
    std::string result;
    for (std::size_t i = 0; i < text.size(); i++) {
        if (text[i] != '\\' || i + 1 == text.size()) {
            result += text[i];
            continue;
        }
        const char next = text[++i];
        result += next == 'n' ? '\n' : next == 't' ? '\t' : next;
    }
    return result;
}
}  // namespace

Settings& Settings::Device() {
    static Settings device;
    return device;
}

void Settings::Open(const std::filesystem::path& path) {
    file = path;
    values.clear();
    changed = false;
    const auto bytes = ReadKeptFile(path);
    if (!bytes) return;
    int number = 0;
    for (const std::string& line : Split(std::string(bytes->begin(), bytes->end()), '\n')) {
        number++;
        if (line.empty()) continue;
        const auto cells = Split(line, '\t');
        const auto whole = cells.size() == 3 ? ParseInt32(cells[2]) : std::nullopt;
        const auto decimal = cells.size() == 3 ? ParseFloat(cells[2]) : std::nullopt;
        if (cells.size() == 3 && cells[0] == "s")
            values[Unescape(cells[1])] = Unescape(cells[2]);
        else if (whole && cells[0] == "i")
            values[Unescape(cells[1])] = *whole;
        else if (decimal && cells[0] == "f")
            values[Unescape(cells[1])] = *decimal;
        else
            LogWarning("{}:{}: not a setting, ignored", path.string(), number);
    }
}

int Settings::GetInt(const std::string& key, int otherwise) const {
    const auto found = values.find(key);
    const int* value = found == values.end() ? nullptr : std::get_if<int>(&found->second);
    return value ? *value : otherwise;
}

float Settings::GetFloat(const std::string& key, float otherwise) const {
    const auto found = values.find(key);
    const float* value = found == values.end() ? nullptr : std::get_if<float>(&found->second);
    return value ? *value : otherwise;
}

std::string Settings::GetString(const std::string& key, const std::string& otherwise) const {
    const auto found = values.find(key);
    const std::string* value = found == values.end() ? nullptr : std::get_if<std::string>(&found->second);
    return value ? *value : otherwise;
}

void Settings::Set(const std::string& key, Value value) {
    const auto found = values.find(key);
    if (found != values.end() && found->second == value) return;
    values[key] = std::move(value);
    changed = true;
}

bool Settings::Save() {
    if (!changed || file.empty()) return true;
    std::string text;
    for (const auto& [key, value] : values) {
        if (const int* whole = std::get_if<int>(&value)) text += fmt::format("i\t{}\t{}\n", Escape(key), *whole);
        if (const float* decimal = std::get_if<float>(&value))
            text += fmt::format("f\t{}\t{}\n", Escape(key), *decimal);
        if (const auto* words = std::get_if<std::string>(&value))
            text += fmt::format("s\t{}\t{}\n", Escape(key), Escape(*words));
    }
    if (!WriteFile(file, text)) return false;
    changed = false;
    return true;
}
