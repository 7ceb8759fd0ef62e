#pragma once
#include <functional>
#include <map>
#include <string>

#include "base/Entry.h"
#include "base/Vectors.h"
#include "engine/scene/Node.h"
#include "model/bson/BSONValue.h"

class PlayerData;
class TextLabel;
struct ILockWorld;
enum class ClanFaction : std::int32_t;
enum class ClanMemberRank : std::int32_t;
enum class PlayerAuthorityLevel : std::int32_t;

enum class StatusIconType : std::int32_t { None, InMenus, Typing, Trading, CardGame };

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
    // Nothing happens to those who have no tag.
    void UpdatePlayerEntryValues(const std::string& playerId, const Entry& entry);
    // Also in their record, and there without any tags.
    static void UpdatePlayerEntryClanValues(const std::string& playerId, const BSONObject& message);
    void UpdateRightsIconsOnWorldLockUpdate(const ILockWorld* lock);
    void UpdateFlag(const std::string& playerId, const std::string& userName, std::int16_t countryCode);
    void UpdateStatusIcon(const std::string& playerId, int statusIcon);
    void UpdateMyStatusIcon(StatusIconType icon);  // also tells the server
    void SetVIPColorInName(const std::string& playerId);
    StatusIconType GetPlayerStatusIconType(const std::string& playerId) const;
    void ShowMine(bool show);  // a bubble over the avatar would cover half of it
    void ShowAllWrenches();
    void HideAllWrenches();

    static Color ColorOf(const Entry& entry);  // of the name: staff before VIPs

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

// A tab of the players' lists: who is in this world, the friends, the clan. It enters itself, with a layout of the same
// name that fills the frame:
//     const PlayerListTabMaker<FriendsTab> ENTRY{{.layout = "FriendsTab", .place = 1, .analyticsKey =
//     "Friends"}};
class PlayerListTab : public Component {
public:
    virtual std::string Title() const = 0;
    virtual void Refresh() = 0;                     // when it is shown, and again and again while it is
    virtual float SecondsToRefresh() const = 0;     // until the next time
    virtual bool HasNews() const { return false; }  // a badge on its header, unless it is shown
};

struct PlayerListTabKind {
    const char* layout;
    int place;  // from the left
    PlayerListTab* (*make)(Node& tab) = nullptr;
};
void EnterPlayerListTab(const PlayerListTabKind& kind);

template <class T>
struct PlayerListTabMaker {
    explicit PlayerListTabMaker(PlayerListTabKind kind) {
        kind.make = [](Node& tab) -> PlayerListTab* { return tab.AddComponent<T>(); };
        EnterPlayerListTab(kind);
    }
};

namespace People {
// The menu of all that one may do with another player, beside the finger that asked for it. The record is what is known
// of them, null when they aren't here. Of oneself there is none. About what was said staff have more to say than
// others, and a report quotes it.
void ShowActions(const std::string& id, const std::string& name, const PlayerData* record,
                 const std::string& said = {});

// What others may know about a player, also about oneself.
void ShowInfo(const std::string& id, const std::string& name);

void ChoosePerks(int slot = -1);  // from the player's own sheet, for one of its slots
void RefreshPerks();              // the local player's have changed

void RefreshLists();  // what the open lists show has changed

// Lets the player choose another one in this world. The id is told once the list closes.
void SelectForWorldTrade(Vector2i worldLock, std::function<void(const std::string& id)> chosen);
void SelectForClanInvite(std::function<void(const std::string& id)> chosen);
}  // namespace People
