// A player's bans and warnings, for the staff. Each is sent as two texts: the time, and the reason with the name.
#pragma once
#include <string>
#include <vector>

#include "base/Time.h"

struct Penalty {
    enum Kind : bool { Warning, Ban };

    DateTime time;
    std::string reason;
    std::string name;  // who gave it; in a staff member's own list, who received it

    void AddTo(std::vector<std::string>& texts, Kind kind) const;
    static std::vector<Penalty> Read(const std::vector<std::string>& texts, Kind kind);  // in the same order
};
