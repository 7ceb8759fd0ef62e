// The players with rights on a lock's land. The list is a copy until the player accepts the changes.
#include "features/locks/LockRights.h"

#include "client/avatar/remote/NetworkPlayers.h"
#include "client/looks/AvatarCopy.h"
#include "client/session/MessageReading.h"
#include "client/session/Reply.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Figure.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "model/config/Limits.h"
#include "model/config/text/TextManager.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerIdName.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/requests/PlacedItemRequests.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
bool editsFullRights = true;  // when the screen opens next

Reply looksTold;  // of players in other worlds
const MessageTable ENTRY{{"GLRLPD", Needs::Nothing, PassOn<looksTold>}};

std::string IdOf(const std::string& entry) { return std::string(PlayerIdNameHelper::GetPlayerIdFromCombined(entry)); }

class LockRightsUI : public PlacedItemUI {
    struct Person {
        std::string id, name;
        bool hasRights = false;
        std::string role;  // if this player's rights can't be changed here
    };

    void FindOwnComponents() override {
        OnPress("PositiveButton", [this] {
            if (!RefuseStaff()) Accept();
        });
        OnPress("NegativeButton", &LockRightsUI::Close);
        OnPress("Info", [this] { ExplainLockRights(isFull); });
    }

    void Show() override {
        blackVeilLayer = LayerAboveOthers();
        isFull = editsFullRights;
        const char* name = isFull ? "FULL_RIGHTS" : "MINOR_RIGHTS";
        SetLabel("HeaderText", Text(name));
        people.clear();
        looks.clear();
        const LockData& lock = *Item<LockData>();
        if (NetworkPlayers::IsPlayerInWorld(lock.playerWhoOwnsLockId))
            people.push_back({lock.playerWhoOwnsLockId, lock.playerWhoOwnsLockName, false, Text("OWNER")});
        for (const std::string& entry : ListOf(*Item<LockData>(), isFull))
            people.push_back(
                {IdOf(entry), std::string(PlayerIdNameHelper::GetPlayerNameFromCombined(entry)), true, ""});
        looksTold = {this, [this](const BSONObject& reply) {
                         const auto ids = reply[NetStrings::friendIDs].stringListValue();
                         const auto records = Records(reply, ids.size());
                         for (std::size_t i = 0; i < records.size(); i++)
                             if (records[i]) looks[ids[i]] = LooksOf(*records[i]);
                         ShowRows();
                     }};
        AskForLooks();
        LookAround();
    }
    void Ended() override { looksTold = {}; }
    void Update() override {
        PlacedItemUI::Update();
        if (opening && Clock::unscaledTime > nextLook) LookAround();
    }

    static std::vector<std::string>& ListOf(LockData& lock, bool full) {
        return full ? lock.playersWhoHaveAccessToLock : lock.playersWhoHaveMinorAccessToLock;
    }

    // Players come, go and change their names. Those that were switched on or off stay in the list.
    void LookAround() {
        nextLook = Clock::unscaledTime + listUpdateIntervalSlow;
        auto& lock = *Item<LockData>();
        std::vector<PlayerIdName> others = NetworkPlayers::GetPlayerIdAndNameOfOtherPlayers();
        std::ranges::sort(others, {}, &PlayerIdName::playerName);
        for (const PlayerIdName& other : others) {
            const auto known = std::ranges::find(people, other.playerId, &Person::id);
            if (known == people.end())
                people.push_back({other.playerId, other.playerName, false, RoleOf(lock, other.playerId)});
            else
                known->name = other.playerName;
        }
        ShowRows();
    }
    std::string RoleOf(LockData& lock, const std::string& id) const {
        const bool hasOtherRights = std::ranges::find(ListOf(lock, !isFull), id, IdOf) != ListOf(lock, !isFull).end();
        return hasOtherRights ? Text(isFull ? "MINOR_RIGHTS" : "FULL_RIGHTS") : "";
    }

    void AskForLooks() {
        std::vector<std::string> absent;
        for (const Person& each : people)
            if (!NetworkPlayers::IsPlayerInWorld(each.id)) absent.push_back(each.id);
        if (!absent.empty()) OutgoingMessages::GetLockRightsPlayerDatas(opening->mapPoint, absent);
    }
    void ShowFace(Figure& face, const std::string& id) const {
        const PlayerData* record = IsLocal(id) ? &Me() : NetworkPlayers::GetNetworkPlayerData(id);
        const auto known = looks.find(id);
        if (record)
            face.ShowHead(LooksOf(*record));
        else if (known != looks.end())
            face.ShowHead(known->second);
        else
            face.Clear();
    }

    void ShowRows() {
        RowsOf("People/Row").Show(int(people.size()), [this](Node& row, int i) {
            const Person& person = people[std::size_t(i)];
            const bool isHere = NetworkPlayers::IsPlayerInWorld(person.id), isFixed = !person.role.empty();
            FindComponent<Label>(&row, "Name")->SetText(person.name);
            FindComponent<Label>(&row, "Place")->SetText(Text(isHere ? "IN_THIS_WORLD" : "NOT_PRESENT"));
            FindComponent<Label>(&row, "Role")->SetText(isFixed ? "(" + person.role + ")" : "");
            FindGameObject(&row, "Switch")->SetActive(!isFixed);
            FindComponent<Image>(&row, "Switch")->sprite = UISpriteStorage::GetToggleIcon(person.hasRights);
            ShowFace(*FindComponent<Figure>(&row, "Face"), person.id);
            Rows::OnPress(row, "Switch", [this, i] { Turn(people[std::size_t(i)]); });
        });
    }

    void Turn(Person& person) {
        if (RefuseStaff()) return;
        const auto count = std::ranges::count(people, true, &Person::hasRights);
        if (!person.hasRights && count >= ConfigData::lockRightsMaxPlayerAmount)
            return Say(NotificationType::LockRightsAmountLimitReached);
        person.hasRights = !person.hasRights;
        nextLook = Clock::unscaledTime + listUpdateIntervalSlow;
        ShowRows();
    }
    bool RefuseStaff() const {
        if (!Me().IsPlayerCurrentlyAdmin() || IsLocal(Item<LockData>()->playerWhoOwnsLockId)) return false;
        Say(NotificationType::NoRights);
        return true;
    }

    void Write(WorldItemBase& item) const override {
        std::vector<std::string>& list = ListOf(dynamic_cast<LockData&>(item), isFull);
        list.clear();
        for (const Person& each : people)
            if (each.hasRights) list.push_back(PlayerIdNameHelper::CombineIdAndName(each.id, each.name));
    }

    bool isFull = true;
    std::vector<Person> people;                   // those who had rights come first
    std::map<std::string, PlayerFaceData> looks;  // of players who aren't here
    double nextLook = 0;
};
const ScreenMaker<LockRightsUI> ENTRY{Screen::LockRightsUI};
}  // namespace

void EditLockRights(Vector2i lock, bool fullRights, std::function<void()> saved) {
    editsFullRights = fullRights;
    PlacedItemUI::Open(Screen::LockRightsUI, lock, Use::Shared, std::move(saved));
}

void ExplainLockRights(bool fullRights) {
    using enum BlockType;
    std::vector<std::string> untouchable;
    for (const BlockType type : {DisplayBlock, Mannequin, FAMFoodMachine, FAMEvolverator})
        untouchable.push_back(TextManager::GetBlockTypeName(type));
    Ask({.topic = Text(fullRights ? "FULL_RIGHTS" : "MINOR_RIGHTS"),
         .body = fullRights ? Text("FULL_RIGHTS_DESCRIPTION") : Text("MINOR_RIGHTS_FULL_DESCRIPTION", untouchable),
         .yes = Text("CLOSE"),
         .mode = PopupMode::JustAction});
}
