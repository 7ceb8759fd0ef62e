// The actions for another player: the same list for chat lines, the wrench and the lists of players.
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/popups/ActionPopupUI.h"
#include "engine/device/Input.h"
#include "features/cards/Cards.h"
#include "features/chat/Chat.h"
#include "features/friends/Friends.h"
#include "features/moderation/Moderation.h"
#include "features/people/People.h"
#include "features/trade/Trade.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/PowersOver.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/StaffRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
using Entry = ActionPopupUI::Entry;

Entry Friendship(const std::string& id, const std::string& name) {
    if (FriendsUI::IsFriend(id))
        return {Text("POPUP_REMOVE_FRIEND"), ButtonIconSprites::RemoveFriend,
                [=] { FriendsUI::AskToRemoveFriend(id, name, "POPUP_REMOVE_FRIEND"); }};
    return {Text("POPUP_ADD_FRIEND"), ButtonIconSprites::AddFriend, [=] { FriendsUI::AddFriend(id); }};
}

Entry Muting(const std::string& id, const std::string& name, const PlayerData* record) {
    const bool isMuted = ChatUI::IsMuted(id);
    Entry entry{Text(isMuted ? "POPUP_UNMUTE" : "POPUP_MUTE"),
                isMuted ? ButtonIconSprites::Unmute : ButtonIconSprites::Mute};
    if (!record || !record->IsPlayerCurrentlyAdmin()) entry.action = [=] { ChatUI::Mute(id, name, !isMuted); };
    return entry;
}

void AddPowers(std::vector<Entry>& entries, const std::string& id, const PlayerData& record) {
    const World* world = SessionState::world;
    if (!world) return;
    const PowersOver powers(*StaticPlayer::playerData, &record, world->lockWorldDataHelper.get(), world->clanID);
    if (powers.canRemove) {
        entries.push_back({Text("KICK"), ButtonIconSprites::Kick, [=] { OutgoingMessages::KickPlayer(id); }});
        entries.push_back({Text("BAN"), ButtonIconSprites::Ban, [=] { OutgoingMessages::BanAndKickPlayer(id); }});
    }
    if (powers.canSummon)
        entries.push_back(
            {Text("SUMMON"), ButtonIconSprites::Summon, [=] { OutgoingMessages::SummonPlayerToLocation(id); }});
}
}  // namespace

// Entries without an action are dimmed: the player lacks what they need, such as a deck of cards.
void People::ShowActions(const std::string& id, const std::string& name, const PlayerData* record,
                         const std::string& said) {
    if (!StaticPlayer::playerData || id == StaticPlayer::playerData->playerId) return;
    const bool isModerating = !said.empty() && StaticPlayer::IsModOrAdmin();
    std::vector<Entry> entries{{Text("POPUP_PLAYER_INFO"), ButtonIconSprites::Info, [=] { ShowInfo(id, name); }}};
    if (!isModerating) {
        entries.push_back(Friendship(id, name));
        entries.push_back({Text("GAME_REQUEST"), ButtonIconSprites::Challenge});
        if (CardChallenges::CanChallenge(id)) entries.back().action = [=] { CardChallenges::Challenge(id); };
        entries.push_back({Text("POPUP_TRADE"), ButtonIconSprites::Trade});
        if (record) entries.back().action = [=] { TradeUIUtility::RequestTrade(id, false); };
    }
    if (record) AddPowers(entries, id, *record);
    entries.push_back(Muting(id, name, record));
    entries.push_back({Text("REPORT"), ButtonIconSprites::Report});
    if (!record || !record->IsPlayerCurrentlyAdmin() || !StaticPlayer::playerData->IsPlayerCurrentlyMod())
        entries.back().action = [=] { Reports::AboutPlayer(id, name, said); };
    if (isModerating) {
        entries.push_back({Text("WARN"), ButtonIconSprites::Report, [=] { StaffActions::Warn(id, name); }});
        entries.push_back(
            {Text("BAN_FROM_GAME"), ButtonIconSprites::Ban, [=] { StaffActions::BanFromGame(id, name); }});
    }
    ActionPopupUI::SetActionPopupUI(Input::PointerPosition(), name, std::move(entries));
    ControllerHelper::rootUI->Open(Screen::ActionPopupUI);
}
