// What only the staff may ask for. Each entry names the least rank; for all others nothing happens.
//     const StaffRequest ENTRY[] = {{"WarnPlayer", AdminStatus::Moderator, AnswerWarning}};
#pragma once
#include "localserver/RequestTable.h"
#include "model/player/PlayerEnums.h"

void AnswerStaff(Session& session, const BSONObject& request);

struct StaffRequest {
    const char* id;
    AdminStatus least;
    RequestTable::Answer answer;
    RequestTable row{{id, AnswerStaff}};
    Entered<StaffRequest> entered{this};
};
