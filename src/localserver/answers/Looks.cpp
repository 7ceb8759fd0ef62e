#include "localserver/answers/Looks.h"

#include <set>

#include "localserver/Portrait.h"
#include "localserver/Server.h"
#include "model/bson/SimpleBSON.h"
#include "model/requests/Message.h"

ByteArray PublicRecordOf(const PlayerData& player) {
    PlayerData looks;
    looks.gender = player.gender;
    looks.skinColorIndex = player.skinColorIndex;
    looks.defaultFaceAnimationIndex = player.defaultFaceAnimationIndex;
    looks.hotSpotsBlockTypes = player.hotSpotsBlockTypes;
    if (!player.IsAdminOnUndercoverMode()) {
        looks.clanName = player.clanName;
        looks.clanTag = player.clanTag;
    }
    return SimpleBSON::Dump(looks.GetAsBSON()).value();
}

void SendLooks(Session& session, const char* id, const std::vector<std::string>& playerIds) {
    constexpr std::size_t most = 200;
    std::set<std::string_view> sought;
    std::vector<std::string> ids, names;
    Message answer(id);
    for (const std::string& playerId : playerIds) {
        if (sought.size() == most) break;
        const auto account = sought.insert(playerId).second ? session.server.FindReadableAccount(playerId) : nullptr;
        if (!account) continue;
        answer.Add(NetStrings::friendPlayerDatas + std::to_string(ids.size()), PublicRecordOf(account->record));
        ids.push_back(playerId);
        names.push_back(Portrait::NameInLists(*account));
    }
    session.Send(answer.Add(NetStrings::Success, true)
                     .Add(NetStrings::friendIDs, ids)
                     .Add(NetStrings::FriendRequestNames, names));
}
