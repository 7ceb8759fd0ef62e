// Worlds by what players think of them.
#pragma once
#include <string>
#include <vector>

#include "base/Time.h"
#include "model/bson/BSONValue.h"

class Server;
class World;

BSONObject Described(const World& world);  // as lists show it

// Of each week the world that players rated best in it; the newest comes first.
struct HonouredWorld {
    std::string name;
    DateTime monday;  // when its week began
};
std::vector<HonouredWorld> WorldsOfTheWeek(Server& server);
int WeekNumber(DateTime monday);  // since the calendar's beginning
