// What players report to the staff: a list for each day.
#pragma once
#include "model/data/PlayerReport.h"

class Session;

// From that player, now. Whoever has told enough today isn't heard.
void FileReport(Session& session, PlayerReport report);
