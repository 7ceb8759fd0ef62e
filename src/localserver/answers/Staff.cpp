#include "localserver/answers/Staff.h"

#include "base/Log.h"
#include "localserver/Allowance.h"
#include "localserver/Server.h"

namespace {
struct Warnings {
    Allowance ofEach{1, 3600};
};
}  // namespace

void AnswerStaff(Session& session, const BSONObject& request) {
    const std::string id = request["ID"].stringValue();
    const PlayerData& player = session.account->record;
    for (const StaffRequest* each : Entered<StaffRequest>::All()) {
        if (id != each->id) continue;
        const bool isAllowed = each->least == AdminStatus::Admin ? player.IsPlayerCurrentlyAdmin() : player.IsStaff();
        if (isAllowed) return each->answer(session, request);
        if (session.server.Of<Warnings>().ofEach.Use(player.playerId))
            LogWarning("{} is not on the staff and may not request {}", session.account->name, id);
        return;
    }
}
