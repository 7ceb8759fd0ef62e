#include "localserver/answers/Staff.h"

#include "localserver/Session.h"

void AnswerStaff(Session& session, const BSONObject& request) {
    const std::string id = request["ID"].stringValue();
    const PlayerData& player = session.account->record;
    for (const StaffRequest* each : Entered<StaffRequest>::All()) {
        if (id != each->id) continue;
        const bool isAllowed = each->least == AdminStatus::Admin ? player.IsPlayerCurrentlyAdmin() : player.IsStaff();
        if (isAllowed) return each->answer(session, request);
        return session.Complain(player.playerId + " doesn't belong to the staff, and may not ask for " + id);
    }
}
