#pragma once
#include <string>

#include "engine/scene/Component.h"
#include "net/bson/BSONValue.h"

struct ILockWorld;
enum class ClanFaction : std::int32_t;
enum class ClanMemberRank : std::int32_t;
enum class PlayerAuthorityLevel : std::int32_t;

enum class StatusIconType : std::int32_t { None, InMenus, Typing, Trading, CardGame };

// The name tags over avatars: rights, flag, name, clan, and what the player is busy with.
class PlayerNamesManager : public Component {
public:
    using StatusIconType = ::StatusIconType;
    struct Entry {
        ClanMemberRank clanMemberRank{};
        ClanFaction clanFaction{};
        std::string name, clanTag;
        int clanId = 0;
        std::int16_t countryCode = -1;  // numeric, or negative for none
        bool isVIP = false, isAdmin = false, isMod = false, isInfluencer = false;
    };
    bool areWrenchesVisible = false;

    void AddNewPlayerNameEntry(const std::string& playerId, Node* avatar, bool isVIP);
    void RemovePlayerNameEntry(const std::string& playerId);
    void UpdatePlayerEntryValues(const std::string& playerId, const Entry& entry);
    void UpdatePlayerEntryClanValues(const std::string& playerId, const BSONObject& message);
    void UpdateRightsIcon(const std::string& playerId, const std::string& userName, PlayerAuthorityLevel level);
    void UpdateRightsIconsOnWorldLockUpdate(const ILockWorld* lock);
    void UpdateFlag(const std::string& playerId, const std::string& userName, std::int16_t countryCode);
    void UpdateStatusIcon(const std::string& playerId, int statusIcon);
    void UpdateMyStatusIcon(StatusIconType icon);  // also tells the server
    void SetVIPStatus(const std::string& playerId, bool isVIP);
    void SetVIPColorInName(const std::string& playerId);
    StatusIconType GetPlayerStatusIconType(const std::string& playerId) const;
    void ShowAllWrenches();
    void HideAllWrenches();
};

// The lists of friends and of the clan, as others see them. Both mark their news on the heads-up display.
struct PlayerListsUI {
    static void ClearValues();  // forgets who is who, when a world ends
};

class PlayerData;

namespace People {
// Opens the menu of all that one may do with a player, beside the finger. Without a record he isn't in this world.
void ShowActions(const std::string& playerId, const std::string& name, const PlayerData* record);
}  // namespace People
