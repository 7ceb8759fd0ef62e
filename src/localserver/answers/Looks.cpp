#include "localserver/answers/Looks.h"

#include "localserver/Server.h"
#include "model/bson/SimpleBSON.h"
#include "model/requests/Message.h"

void SendLooks(Session& session, const char* id, const std::vector<std::string>& playerIds) {
    constexpr std::size_t most = 200;
    std::vector<std::string> ids, names;
    Message answer(id);
    for (const std::string& playerId : playerIds) {
        const auto account = ids.size() < most ? session.server.FindAccount(playerId) : nullptr;
        if (!account) continue;
        const PlayerData& from = account->record;
        PlayerData looks;
        looks.gender = from.gender;
        looks.skinColorIndex = from.skinColorIndex;
        looks.defaultFaceAnimationIndex = from.defaultFaceAnimationIndex;
        looks.hotSpotsBlockTypes = from.hotSpotsBlockTypes;
        looks.clanName = from.clanName;
        looks.clanTag = from.clanTag;
        answer.Add(NetStrings::friendPlayerDatas + std::to_string(ids.size()),
                   SimpleBSON::Dump(looks.GetAsBSON()).value());
        ids.push_back(playerId);
        names.push_back(account->name);
    }
    session.Send(answer.Add(NetStrings::Success, true)
                     .Add(NetStrings::friendIDs, ids)
                     .Add(NetStrings::FriendRequestNames, names)
                     .Document());
}
