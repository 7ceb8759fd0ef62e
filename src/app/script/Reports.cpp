// What was reported to the analytics services.
#include "app/script/Script.h"
#include "client/services/analytics/Analytics.h"

namespace {
std::string TextOf(const Analytics::Value& value) {
    if (const auto* text = std::get_if<std::string>(&value)) return *text;
    if (const auto* truth = std::get_if<bool>(&value)) return *truth ? "true" : "false";
    return std::to_string(std::get<std::int32_t>(value));
}

// "reported trade", or "reported settingsChange fps"
ScriptSight SeeReport(const ScriptStep&, const std::vector<std::string>& expected) {
    if (expected.empty()) throw ScriptFailure("reported what?");
    std::string seen;
    for (const Analytics::Event& event : Analytics::LastEvents()) {
        bool has = event.name == expected[0];
        std::string line = event.name;
        for (const auto& [name, value] : event.parameters) line += " " + name + "=" + TextOf(value);
        for (std::size_t i = 1; i < expected.size(); i++) has = has && line.find(expected[i]) != std::string::npos;
        if (has) return {true, line};
        seen = line;
    }
    return {false, seen.empty() ? "nothing" : "at last " + seen};
}

const ScriptCondition ENTRY{
    "reported", "reported friends action=sendRequest | that event was reported to analytics, with those values",
    SeeReport};
}  // namespace
