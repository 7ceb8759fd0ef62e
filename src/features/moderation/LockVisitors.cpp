// A list of visitors, with which the owner of a world's lock can kick or ban them.
#include <algorithm>
#include <map>

#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/PlayerRow.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "model/config/text/TextManager.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerIdName.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/StaffRequests.h"

using namespace MessageReading;

namespace {
enum class Fate : std::uint8_t { Stays, Kicked, Banned };  // banned players are kicked, too

class LockBanKickUI : public PlacedItemUI {
    struct Visitor {
        std::string id, name;
        const char* role = nullptr;  // most players with a role can't be chosen here
        bool IsProtected() const { return role && std::string_view(role) != "INFLUENCER"; }
    };

    void FindOwnComponents() override {
        OnPress("PositiveButton", &LockBanKickUI::SendAway);
        OnPress("NegativeButton", &LockBanKickUI::Close);
        OnPress("All", &LockBanKickUI::TurnAll);
    }
    void SetPlayerMenuStatusIcon(bool) override {}

    void Show() override {
        blackVeilLayer = LayerAboveOthers();
        SetLabel("HeaderText", Text("KICK_OR_BAN", {TextManager::GetBlockTypeName(opening->item->blockType)}));
        fates.clear();
        all = Fate::Stays;
        OnTab({"Tabs/Kick", "Tabs/Ban"}, [this](int tab) {
            chosen = tab == 0 ? Fate::Kicked : Fate::Banned;
            LookAround();
        });
    }
    void Update() override {
        PlacedItemUI::Update();
        if (opening && Clock::unscaledTime > nextLook) LookAround();
    }

    void LookAround() {
        nextLook = Clock::unscaledTime + listUpdateIntervalFast;
        const auto& lock = *Item<LockData>();
        const auto isIn = [](const std::vector<std::string>& list, const std::string& id) {
            return std::ranges::find(list, id, PlayerIdNameHelper::GetPlayerIdFromCombined) != list.end();
        };
        std::vector<PlayerIdName> others = NetworkPlayers::GetPlayerIdAndNameOfOtherPlayers();
        std::ranges::sort(others, PlayerIdNameHelper::ComesBefore, &PlayerIdName::playerName);

        const bool sharesRights = isIn(lock.playersWhoHaveAccessToLock, Me().playerId);
        visitors = {{Me().playerId, StaticPlayer::playerName, sharesRights ? "FULL_RIGHTS" : "OWNER"}};
        std::vector<Visitor> minor, guests;
        for (const auto& [id, name] : others) {
            if (id == lock.playerWhoOwnsLockId || isIn(lock.playersWhoHaveAccessToLock, id))
                visitors.push_back({id, name, id == lock.playerWhoOwnsLockId ? "OWNER" : "FULL_RIGHTS"});
            else if (isIn(lock.playersWhoHaveMinorAccessToLock, id))
                minor.push_back({id, name, "MINOR_RIGHTS"});
            else
                guests.push_back({id, name, RoleOf(NetworkPlayers::GetNetworkPlayerData(id))});
        }
        visitors.insert(visitors.end(), minor.begin(), minor.end());
        visitors.insert(visitors.end(), guests.begin(), guests.end());
        DecideOnAll();  // also for those who have just arrived
        ShowRows();
    }
    static const char* RoleOf(const PlayerData* player) {
        switch (player ? player->playerAdminStatus : AdminStatus::None) {
            case AdminStatus::Admin: return "ADMIN";
            case AdminStatus::Moderator: return "MOD";
            case AdminStatus::Influencer: return "INFLUENCER";
            default: return nullptr;
        }
    }

    bool IsSentAway(const std::string& id) { return fates[id] >= chosen; }
    void DecideOnAll() {
        for (const Visitor& each : visitors)
            if (!each.IsProtected()) fates[each.id] = std::max(fates[each.id], all);
    }

    void ShowRows() {
        const bool isBan = chosen == Fate::Banned, isAll = all >= chosen;
        SetLabel("All/Text", Text(isBan ? isAll ? "BAN_NONE" : "BAN_ALL" : isAll ? "KICK_NONE" : "KICK_ALL"));
        FindComponent<Image>("All/Switch")->sprite = UISpriteStorage::GetToggleIcon(isAll);
        RowsOf("People/Row").Show(int(visitors.size()), [&](Node& row, int i) {
            const Visitor& each = visitors[std::size_t(i)];
            PlayerRow shown{.name = each.name,
                            .record = IsLocal(each.id) ? &Me() : NetworkPlayers::GetNetworkPlayerData(each.id),
                            .status = each.role ? "(" + Text(each.role) + ")" : Text(isBan ? "BAN" : "KICK")};
            if (!each.role) shown.tapped = [this, id = each.id] { Turn(id); };
            ShowPlayer(row, i, shown);
            FindGameObject(&row, "Switch")->SetActive(!each.role);
            FindComponent<Image>(&row, "Switch")->sprite = UISpriteStorage::GetToggleIcon(IsSentAway(each.id));
        });
    }

    // After taking back a ban, the player will still be kicked.
    void Turn(const std::string& id) {
        const bool isSentAway = IsSentAway(id);
        fates[id] = !isSentAway ? chosen : chosen == Fate::Banned ? Fate::Kicked : Fate::Stays;
        if (all >= chosen) all = chosen == Fate::Banned ? Fate::Kicked : Fate::Stays;
        ShowRows();
    }
    void TurnAll() {
        if (all < chosen) {
            all = chosen;
            DecideOnAll();
        } else {
            all = chosen == Fate::Banned ? Fate::Kicked : Fate::Stays;
            for (auto& [id, fate] : fates) fate = std::min(fate, all);
        }
        ShowRows();
    }

    void SendAway() {
        for (const Visitor& each : visitors)
            if (fates[each.id] == Fate::Banned) OutgoingMessages::BanAndKickPlayer(each.id);
        for (const Visitor& each : visitors)
            if (fates[each.id] != Fate::Stays) OutgoingMessages::KickPlayer(each.id);
        Close();
    }

    std::vector<Visitor> visitors;
    std::map<std::string, Fate> fates;  // by the player's id
    Fate chosen = Fate::Kicked;         // the effect of a tap
    Fate all = Fate::Stays;             // for everybody, including players who arrive later
    double nextLook = 0;
};
const ScreenMaker<LockBanKickUI> ENTRY{Screen::LockBanKickUI};
}  // namespace
