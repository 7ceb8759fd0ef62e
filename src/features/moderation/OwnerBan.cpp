// Bans several players from the game at once: the owners of this world or a part of it, and those here with rights from
// them.
#include <algorithm>

#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/MessageReading.h"
#include "client/ui/popups/Ask.h"
#include "features/chat/Chat.h"
#include "features/moderation/StaffTools.h"
#include "model/config/text/TextManager.h"
#include "model/data/PlayerReport.h"
#include "model/items/Locks.h"
#include "model/player/PlayerIdName.h"
#include "model/requests/StaffRequests.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
// Everybody once, with their highest right.
struct Holders {
    struct Group {
        const char* right;  // a text's key
        std::vector<PlayerIdName> players;
    };
    std::array<Group, 3> groups{{{"OWNER", {}}, {"FULL_RIGHTS", {}}, {"MINOR_RIGHTS", {}}}};

    explicit Holders(const World& world) {
        std::vector<const LockData*> locks{world.lockWorldDataHelper.get()};
        for (const auto& lock : world.lockSmallDataHelper) locks.push_back(lock.get());
        std::erase(locks, nullptr);
        for (const LockData* each : locks) Add(0, {each->playerWhoOwnsLockId, each->playerWhoOwnsLockName});
        for (const LockData* each : locks) AddPresent(1, each->playersWhoHaveAccessToLock);
        for (const LockData* each : locks) AddPresent(2, each->playersWhoHaveMinorAccessToLock);
    }

    std::vector<PlayerIdName> All() const {
        std::vector<PlayerIdName> all;
        for (const Group& each : groups) all.insert(all.end(), each.players.begin(), each.players.end());
        return all;
    }
    std::string Description() const {  // a line for each right
        std::string text;
        for (const Group& each : groups) {
            if (each.players.empty()) continue;
            text += (text.empty() ? "" : "\n") + Text(each.right) + ":";
            for (const PlayerIdName& player : each.players)
                text += (&player == &each.players.front() ? " " : ", ") + player.playerName;
        }
        return text;
    }

private:
    void Add(std::size_t group, const PlayerIdName& player) {
        const auto isKnown = [&](const Group& each) {
            return std::ranges::find(each.players, player.playerId, &PlayerIdName::playerId) != each.players.end();
        };
        if (!player.playerId.empty() && !IsLocal(player.playerId) && std::ranges::none_of(groups, isKnown))
            groups[group].players.push_back(player);
    }
    void AddPresent(std::size_t group, const std::vector<std::string>& entries) {
        for (const std::string& each : entries) {
            const std::string id(PlayerIdNameHelper::GetPlayerIdFromCombined(each));
            if (NetworkPlayers::IsPlayerInWorld(id)) Add(group, {id, NetworkPlayers::GetNameWithId(id, false)});
        }
    }
};
}  // namespace

void BanOwners() {
    const Holders holders(CurrentWorld());
    if (holders.All().empty()) return TellWhyNot("BAN_OWNERS", Text("NOBODY_OWNS_THIS"));
    AskReason(Text("BAN_REASON_TITLE"), [holders](const ReportReason& reason) {
        const auto ban = [all = holders.All(), why = Text(reason.text)](int seconds) {
            for (const PlayerIdName& each : all) {
                ChatUI::SendLogMessage(Text("BANNED_X_FROM_GAME", {each.playerName}));
                OutgoingMessages::BanAndKickPlayerFromGame(each.playerId, why, seconds);
            }
            CloseStaffTools();
        };
        AskBanTime(reason, ban, holders.Description());
    });
}
