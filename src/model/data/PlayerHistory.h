// The bans and warnings of a player, as staff read them. Each travels as two texts: when, and why and who.
#pragma once
#include <string>
#include <vector>

#include "base/Time.h"

struct Penalty {
    enum Kind : bool { Warning, Ban };

    DateTime time;
    std::string reason;
    std::string name;  // who gave it; in the list of who gives them, who got it

    void AddTo(std::vector<std::string>& texts, Kind kind) const;
    static std::vector<Penalty> Read(const std::vector<std::string>& texts, Kind kind);  // in the same order
};
