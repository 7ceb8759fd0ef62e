#pragma once
#include <map>
#include <string>

#include "engine/scene/Node.h"
#include "model/bson/BSONValue.h"
#include "model/requests/SocialRequests.h"

class TextLabel;
struct ILockWorld;
enum class ClanFaction : std::int32_t;
enum class ClanMemberRank : std::int32_t;
enum class PlayerAuthorityLevel : std::int32_t;

// The name tags over avatars: rights, flag, name, clan, and what the player is busy with. The rights follow from the
// world's lock.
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

    void Awake() override;

    void AddNewPlayerNameEntry(const std::string& playerId, Node* avatar, bool isVIP);
    void RemovePlayerNameEntry(const std::string& playerId);
    // Players without a tag are ignored.
    void UpdatePlayerEntryValues(const std::string& playerId, const Entry& entry);
    void WriteAgain(const std::string& playerId);  // after a change of shoes: one suit hides the name
    // Also updates the player's record, even if there is no tag.
    static void UpdatePlayerEntryClanValues(const std::string& playerId, const BSONObject& message);
    void UpdateRightsIconsOnWorldLockUpdate(const ILockWorld* lock);
    void UpdateFlag(const std::string& playerId, const std::string& userName, std::int16_t countryCode);
    void UpdateStatusIcon(const std::string& playerId, int statusIcon);
    void UpdateMyStatusIcon(StatusIconType icon);  // also tells the server
    void SetVIPColorInName(const std::string& playerId);
    void ShowMine(bool show);  // hidden when a button over the avatar would cover half of it
    void ShowAllWrenches();
    void HideAllWrenches();

    static Color ColorOf(const Entry& entry);  // of the name; staff ranks come before VIPs

private:
    struct Tag {
        Ref<TextLabel> label;
        Entry entry;
        PlayerAuthorityLevel rights{};
        StatusIconType status = StatusIconType::None;
    };
    static void Write(const Tag& tag);
    Tag* Find(const std::string& playerId);

    std::map<std::string, Tag> tags;  // by the player's id
};
