// Lists of players, as somebody with many friends sees them.
#include "features/people/People.h"

#include "app/script/ScreenSample.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"

namespace {
const ScreenSample samples[] = {
    {Screen::PlayerInfoLiteUI, [] { People::ShowInfo(StaticPlayer::playerData->playerId, "Ann"); }},
    {Screen::SelectPlayerFromWorldUI, [] { People::SelectForClanInvite([](const std::string&) {}); }},
};
}  // namespace
