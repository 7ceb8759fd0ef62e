// Requests that only staff may make. Each entry names the lowest rank; from anybody else they are ignored.
//     const StaffRequest ENTRY[] = {{"WarnPlayer", AdminStatus::Moderator, AnswerWarning}};
#pragma once
#include "localserver/RequestTable.h"
#include "model/player/PlayerEnums.h"

class Account;

void AnswerStaff(Session& session, const BSONObject& request);

void EquipStaff(Account& account);  // only admins have a hammer

struct StaffRequest {
    const char* id;
    AdminStatus least;
    RequestTable::Answer answer;
    RequestTable row{{id, AnswerStaff}};
    Entered<StaffRequest> entered{this};
};
