// Who is in this world: its owner and those with rights first, then staff, then everybody else.
#include <algorithm>

#include "client/avatar/remote/NetworkPlayers.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/widgets/PlayerRow.h"
#include "features/people/People.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerAuthorityLevelHelper.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerIdName.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
struct Standing {
    const char* key;  // of the text next to the name
    bool (*holds)(PlayerAuthorityLevel level, const PlayerData& player);
    bool isHiddenUndercover = false;
};
using enum PlayerAuthorityLevel;
constexpr Standing standings[] = {
    {"OWNER", [](PlayerAuthorityLevel level, const PlayerData&) { return level == WorldOwner; }},
    {"HAS_FULL_RIGHTS", [](PlayerAuthorityLevel level, const PlayerData&) { return level == WorldRights; }},
    {"HAS_MINOR_RIGHTS", [](PlayerAuthorityLevel level, const PlayerData&) { return level == WorldMinorRights; }},
    {"ADMIN", [](PlayerAuthorityLevel, const PlayerData& player) { return player.IsPlayerCurrentlyAdmin(); }, true},
    {"MOD", [](PlayerAuthorityLevel, const PlayerData& player) { return player.IsPlayerCurrentlyMod(); }, true},
    {"INFLUENCER", [](PlayerAuthorityLevel, const PlayerData& player) { return player.IsPlayerCurrentlyInfluencer(); }},
};

struct Person {
    std::string id, name;
    const PlayerData* record;
    std::ptrdiff_t standing;  // the first that applies; past the end for everybody else

    Person(const std::string& id, const std::string& name, const PlayerData* record)
        : id(id), name(name), record(record), standing(std::ssize(standings)) {
        const World* world = SessionState::world;
        if (!record || !world) return;
        const PlayerAuthorityLevel level = PlayerAuthorityLevelHelper::GetAuthorityLevelForNormalPlayer(
            id, record->clanId != 0 && record->clanId == world->clanID, record->clanMemberRank,
            world->lockWorldDataHelper.get());
        standing = std::ranges::find_if(standings, [&](const Standing& each) { return each.holds(level, *record); }) -
                   standings;
    }
    std::string Status() const {
        if (standing == std::ssize(standings)) return "";
        const Standing& held = standings[standing];
        return held.isHiddenUndercover && record->IsAdminOnUndercoverMode() ? "" : "(" + Text(held.key) + ")";
    }
};

std::vector<Person> PeopleHere() {
    std::vector<Person> people;
    if (const PlayerData* me = StaticPlayer::playerData)
        people.emplace_back(me->playerId, StaticPlayer::theRealPlayername, me);
    for (const PlayerIdName& other : NetworkPlayers::GetPlayerIdAndNameOfOtherPlayers())
        people.emplace_back(other.playerId, NetworkPlayers::GetNameWithId(other.playerId, true),
                            NetworkPlayers::GetNetworkPlayerData(other.playerId));
    std::ranges::stable_sort(people, [](const Person& a, const Person& b) {
        return a.standing != b.standing ? a.standing < b.standing : PlayerIdNameHelper::ComesBefore(a.name, b.name);
    });
    return people;
}

class WorldPlayersTab : public PlayerListTab {
    std::string Title() const override { return Text("WORLD"); }
    float SecondsToRefresh() const override { return BaseMenuUI::listUpdateIntervalFast; }
    void Refresh() override {
        const std::vector<Person> people = PeopleHere();
        Rows::Of(BaseMenuUI::FindGameObject(node, "List/Row")).Show(int(people.size()), [&](Node& row, int i) {
            const Person& person = people[std::size_t(i)];
            PlayerRow shown{.name = person.name, .record = person.record, .status = person.Status()};
            if (person.record != StaticPlayer::playerData.Get())
                shown.tapped = [id = person.id, name = person.name] {
                    People::ShowActions(id, name, NetworkPlayers::GetNetworkPlayerData(id));
                };
            ShowPlayer(row, i, shown);
        });
    }
};
const PlayerListTabMaker<WorldPlayersTab> ENTRY{{.layout = "WorldPlayersTab", .place = 0}};
}  // namespace
