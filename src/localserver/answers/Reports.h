// What players report to the staff: a list for each day.
#pragma once
#include "model/data/PlayerReport.h"

class Session;

// By that player, now. Ignored if they have already reported too much today.
void FileReport(Session& session, PlayerReport report);
