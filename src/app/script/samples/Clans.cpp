// A clan of level 3, half full, as its leader sees it.
#include "app/script/ScreenSample.h"
#include "base/Bytes.h"
#include "client/looks/AvatarCopy.h"
#include "client/session/MessageTable.h"
#include "model/bson/BSONValue.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"

namespace {
void HearOfClan() {
    constexpr int count = 8;
    PlayerData& me = *StaticPlayer::playerData;
    if (me.IsInClan()) return;
    me.clanId = 77;
    me.clanMemberRank = ClanMemberRank::Leader;
    me.clanFaction = ClanFaction::Light;
    me.clanTag = "OWL";
    me.clanMemberLevel = 2;
    me.clanMemberXP = 50'000;
    me.gems = 12'345;
    std::vector<std::int32_t> numbers, sizes;
    std::vector<std::string> names;
    ByteArray faces;
    for (int i = 0; i < count; i++) {
        const ByteArray face = (i == 0 ? LooksOf(me) : FirstOutfit(i % 2 ? Gender::Female : Gender::Male)).Bytes();
        numbers.insert(numbers.end(), {i == 0 ? 6 : 5 - i / 2, 3 - i / 3, i % 3 != 2});
        names.insert(names.end(),
                     {i == 0 ? me.playerId : "member" + std::to_string(i), "Owl " + std::to_string(i + 1)});
        sizes.push_back(int(face.size()));
        Append(faces, face);
    }
    BSONObject news;
    news.Set(NetStrings::Success, true);
    news.Set(NetStrings::clanName, "Stone Owls");
    news.Set(NetStrings::WorldNameKey, "OWLSNEST");
    news.Set(NetStrings::clanInfo, "We dig at night and sleep in the sun.");
    news.Set(NetStrings::clanLevel, 3);
    news.Set(NetStrings::clanFaction, 1);
    news.Set(NetStrings::clanXPProgress, 4'200'000);
    news.Set(NetStrings::clanGemProgress, 500'000);
    news.Set(NetStrings::clanMemberRawInts, numbers);
    news.Set(NetStrings::clanMemberIDsNames, names);
    news.Set(NetStrings::clanMemberFaceMetaData, sizes);
    news.Set(NetStrings::clanMemberFaces, faces);
    MessageTable::Find("CMDM")->handle(news);
}

const ScreenSample ENTRY[] = {{Screen::ClanTotemUI, HearOfClan},
                              {Screen::PersonalClanStatsUI, HearOfClan},
                              {Screen::OtherPlayerClanStatsUI, HearOfClan},
                              {Screen::PlayerListsUI, HearOfClan, "clan"}};
}  // namespace
