// The bar that runs out in worlds where players may stay only for a limited time.
#pragma once
#include <string>

#include "base/Time.h"

struct WorldTimeLeftBarUI {
    static void SetWorldTimeLeftBarValues(const std::string& title, DateTime start, DateTime end);
};
