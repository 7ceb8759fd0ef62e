#include "localserver/Options.h"

#include <algorithm>
#include <fmt/format.h>

bool ServerOption::Set(const std::string& name, const std::string& value) {
    for (const ServerOption* each : Entered<ServerOption>::All()) {
        const std::string_view own(each->name);
        if (name == "--" + std::string(own.substr(0, own.find(' ')))) return each->set(value);
    }
    return false;
}

bool ServerOption::ReadSwitch(const std::string& value, bool& isOn) {
    if (value == "yes" || value == "no") isOn = value == "yes";
    return value == "yes" || value == "no";
}

std::string ServerOption::Help() {
    std::vector<std::string> lines;
    for (const ServerOption* each : Entered<ServerOption>::All())
        lines.push_back(fmt::format("  --{:<16}  {}\n", each->name, each->help));
    std::ranges::sort(lines);
    return fmt::format("{}", fmt::join(lines, ""));
}
