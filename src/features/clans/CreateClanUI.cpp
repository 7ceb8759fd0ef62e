// Founding a clan, and editing its description. Name and tag count once the server has confirmed that they are free.
#include "base/Log.h"
#include "base/Text.h"
#include "client/avatar/NameTags.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/RefusalReason.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/InfoPopupUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/TypeInTurn.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "features/clans/MyClan.h"
#include "features/shop/Shop.h"
#include "model/config/Economy.h"
#include "model/config/Limits.h"
#include "model/config/rules/Clans.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/NameValidity.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/requests/ClanRequests.h"
#include "model/requests/NetStrings.h"
#include "model/transport/BrindleTime.h"
#include "model/transport/SessionState.h"
#include "model/world/ClanFounding.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
constexpr int price = ConfigData::clanFoundingPrice;

const char* ComplaintAbout(NameValidity validity) {
    switch (validity) {
        case NameValidity::IsNull: return "INPUT_VALIDITY_EMPTY";
        case NameValidity::TooShort: return "INPUT_VALIDITY_SHORT";
        case NameValidity::TooLong: return "INPUT_VALIDITY_LONG";
        case NameValidity::ContainsIllegalChars: return "INPUT_VALIDITY_ILLEGALCHARS";
        case NameValidity::Banned:
        case NameValidity::NotValid: return "INPUT_VALIDITY_BANNED";
        case NameValidity::ReservedName: return "INPUT_VALIDITY_TAKEN";
        default: return "INPUT_VALIDITY_INVALID";
    }
}

class CreateClanUI : public PopupMenuUI {
public:
    inline static bool creating = true;

    // A text that must be unique in the game.
    struct Unique {
        const char *piece, *title;
        int longest;
        NameValidity (*validate)(std::string_view text);
        void (*ask)(const std::string& text);
        std::string text;
        bool isFree = false;
        int answersDue = 0;  // only the last one is about this text
    };
    Unique name{"Names/ClanName", "CLAN_NAME", ClanValidator::maxClanNameLength, ClanValidator::ValidateClanName,
                OutgoingMessages::SendClanNameAvailabilityMessage};
    Unique tag{"Names/ClanTag", "CLAN_TAG", ClanValidator::maxClanTagLength, ClanValidator::ValidateClanTag,
               OutgoingMessages::SendClanTagAvailabilityMessage};

    void TakeAnswer(Unique& unique, bool isFree) {
        if (--unique.answersDue != 0 || !creating || tweenState == MenuTweenState::Hidden) return;
        if (unique.validate(unique.text) != NameValidity::Ok) return;  // this text was never sent to the server
        unique.isFree = isFree;
        ShowTitle(unique, isFree ? nullptr : ComplaintAbout(NameValidity::ReservedName));
        ShowWhatIsMissing();
    }
    void TakeResult(const BSONObject& message);

private:
    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void Update() override;
    void HardwareBackButtonPressed() override {
        Press([this] { GoBack(); });
    }
    void GoBack() { ControllerHelper::rootUI->SwapToMenu(screen, Screen::PlayerListsUI, true); }

    InputField* FieldOf(const std::string& piece) { return FindComponent<InputField>(piece + "/Field"); }
    void Check(Unique& unique, const std::string& typed);
    void CheckInfo(const std::string& typed);
    void Choose(ClanFaction chosen);
    void ShowTitle(const Unique& unique, const char* complaint);
    void ShowInfoTitle(const char* complaint);
    void ShowWhatIsMissing();
    void Accept();
    void AskToFound();

    ClanFaction faction = ClanFaction::None;
    std::string info;
    bool isInfoValid = true;
};
const ScreenMaker<CreateClanUI> ENTRY{Screen::CreateClanUI};

void CreateClanUI::FindOwnComponents() {
    OnPress("PositiveButton", &CreateClanUI::Accept);
    OnPress("NegativeButton", &CreateClanUI::GoBack);
    OnPress("Faction/Light", [this] { Choose(ClanFaction::Light); });
    OnPress("Faction/Dark", [this] { Choose(ClanFaction::Dark); });
    for (Unique* unique : {&name, &tag}) {
        FieldOf(unique->piece)->longest = unique->longest;
        FieldOf(unique->piece)->ended.Add(this, [this, unique](const std::string& typed) { Check(*unique, typed); });
    }
    InputField* text = FieldOf("ClanInfo");
    text->longest = ClanValidator::maxClanInfoLength;
    text->severalLines = true;
    text->ended.Add(this, [this](const std::string& typed) { CheckInfo(typed); });
    TypeInTurn({FieldOf(name.piece), FieldOf(tag.piece), text});
}

void CreateClanUI::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    const PlayerData& me = Me();
    name.text = creating ? "" : me.clanName;
    tag.text = creating ? "" : me.clanTag;
    info = creating ? "" : MyClan::Get().info;
    isInfoValid = true;
    for (Unique* unique : {&name, &tag}) {
        unique->isFree = !creating;
        FieldOf(unique->piece)->SetText(unique->text, false);
        FieldOf(unique->piece)->interactable = creating;
        ShowTitle(*unique, nullptr);
    }
    FieldOf("ClanInfo")->SetText(info, false);
    ShowInfoTitle(nullptr);
    SetLabel("HeaderText", Text(creating ? "CREATE_CLAN" : "EDIT_CLAN"));
    SetLabel("PositiveButton/PositiveText",
             creating ? TextManager::SeparateThousandsWithSpaces(price) : Text("ACCEPT"));
    FindGameObject("PositiveButton/Gem")->SetActive(creating);
    faction = creating ? ClanFaction::None : me.clanFaction;
    ShowWhatIsMissing();
}

void CreateClanUI::ShowTitle(const Unique& unique, const char* complaint) {
    Label* title =
        SetLabel(std::string(unique.piece) + "/Title",
                 complaint   ? Text(complaint)
                 : !creating ? Text(unique.title)
                             : fmt::format("{} ({}-{} {})", Text(unique.title), ClanValidator::minClanNameLength,
                                           unique.longest, ToLower(Text("CHARACTERS"))));
    title->color = complaint ? Color::FromBytes(200, 40, 40) : Color::FromBytes(138, 90, 58);
}
void CreateClanUI::ShowInfoTitle(const char* complaint) {
    Label* title = SetLabel("ClanInfo/Title",
                            complaint ? Text(complaint)
                                      : fmt::format("{} ({} {})", Text("CLAN_DESCRIPTION"),
                                                    ClanValidator::maxClanInfoLength, ToLower(Text("CHARACTERS"))));
    title->color = complaint ? Color::FromBytes(200, 40, 40) : Color::FromBytes(138, 90, 58);
}

void CreateClanUI::Check(Unique& unique, const std::string& typed) {
    if (!creating) return;
    const std::string text(Trim(typed));
    FieldOf(unique.piece)->SetText(text, false);
    if (text == unique.text && unique.isFree) return;
    unique.text = text;
    unique.isFree = false;
    const NameValidity validity = unique.validate(text);
    ShowTitle(unique, text.empty() || validity == NameValidity::Ok ? nullptr : ComplaintAbout(validity));
    if (validity == NameValidity::Ok) {
        unique.answersDue++;
        unique.ask(text);
    }
    ShowWhatIsMissing();
}
void CreateClanUI::CheckInfo(const std::string& typed) {
    info = typed;
    const NameValidity validity = ClanValidator::ValidateClanInfo(info);
    isInfoValid = validity == NameValidity::Ok;
    if (isInfoValid) FieldOf("ClanInfo")->SetText(info, false);
    ShowInfoTitle(isInfoValid ? nullptr : ComplaintAbout(validity));
    ShowWhatIsMissing();
}
void CreateClanUI::Choose(ClanFaction chosen) {
    faction = chosen;
    ShowWhatIsMissing();
}

void CreateClanUI::ShowWhatIsMissing() {
    FindGameObject("Names/ClanName/Arrows")->SetActive(!name.isFree);
    FindGameObject("Names/ClanTag/Arrows")->SetActive(!tag.isFree);
    FindGameObject("Faction/Arrows")->SetActive(faction == ClanFaction::None);
    for (const auto& [side, button] :
         {std::pair{ClanFaction::Light, "Faction/Light"}, std::pair{ClanFaction::Dark, "Faction/Dark"}}) {
        FindGameObject(std::string(button) + "/Chosen")->SetActive(faction == side);
        FindComponent<Button>(button)->interactable = creating;  // can't be changed after the clan is founded
    }
    const bool isReady = name.isFree && tag.isFree && isInfoValid && faction != ClanFaction::None;
    auto* button = FindComponent<Button>("PositiveButton");
    button->interactable = isReady;
    button->node->GetComponent<Image>()->sprite =
        UISpriteStorage::GetGenericButtonSprite(isReady ? ButtonSprites::AcceptButton : ButtonSprites::InactiveButton);
}

// The arrows jump away from their field and back, once a second.
void CreateClanUI::Update() {
    PopupMenuUI::Update();
    const double second = BrindleTime::Get().ticks % TimeSpan::ticksPerSecond / double(TimeSpan::ticksPerSecond);
    const float share = float(std::abs(second * 2 - 1)), way = 25 * share * share * (3 - 2 * share);
    for (const char* piece : {"Names/ClanName/Arrows", "Names/ClanTag/Arrows", "Faction/Arrows"}) {
        Node* arrows = FindGameObject(piece);
        if (!arrows->IsActiveSelf()) continue;
        constexpr float distance = 20;
        FindGameObject(arrows, "Left")->rectangle->SetAnchoredPosition({-distance - way, 0});
        FindGameObject(arrows, "Right")->rectangle->SetAnchoredPosition({distance + way, 0});
    }
}

// --- Sending it

void CreateClanUI::Accept() {
    if (creating) return AskToFound();
    if (info != MyClan::Get().info) OutgoingMessages::SendClanInfoEdit(Me().clanId, info);
    GoBack();
}

void CreateClanUI::AskToFound() {
    if (!Me().DoesPlayerHaveEnoughFor(price)) return Shop::OfferMoreGems();
    Ask({.topic = Text("CREATE_CLAN_PROMPT"),
         .body = Text("X_WILL_BE_TURNED_INTO_Y", {TextManager::GetBlockTypeName(BlockType::LockWorld),
                                                  TextManager::GetBlockTypeName(BlockType::LockClan)}) +
                 "\n\n" + Text("PROCEED"),
         .pays = true,
         .onYes = [this] {
             ShowClanWait("LOADING_CREATING_CLAN");
             OutgoingMessages::SendCreateClanMessage(name.text, tag.text, faction, info);
         }});
}

void CreateClanUI::TakeResult(const BSONObject& message) {
    LoadingScreenController::HideLoading();
    const int clanId = Get(message, NetStrings::clanID, 0);
    if (!Get(message, NetStrings::Success, false) || clanId < 1) {
        const std::string reason = RefusalReason(message, "");
        return Ask({.topic = Text("ERROR"),
                    .body = Text("CLAN_CREATION_FAILED") + (reason.empty() ? "." : ":\n" + reason),
                    .mode = PopupMode::JustAction});
    }
    PlayerData& me = Me();
    me.UseGemsIfPossible(price);
    me.ClanJoined();
    BSONObject values;
    values.Set(NetStrings::clanID, clanId);
    values.Set(NetStrings::clanMemberRank, ClanMemberRank::Leader);
    values.Set(NetStrings::clanName, name.text);
    values.Set(NetStrings::clanTag, tag.text);
    values.Set(NetStrings::clanFaction, faction);
    PlayerNamesManager::UpdatePlayerEntryClanValues(me.playerId, values);
    me.currentClanLevel = 1;
    MyClan& clan = MyClan::Get();
    clan.name = name.text;
    clan.info = info;
    if (const World* world = SessionState::world) clan.world = world->worldName;
    LogInfo("Clan {} with tag {} created successfully", name.text, tag.text);
    NimbusAnalyticsHelper::TrackClanCreate(faction);
    MetriskAnalytics::TrackInAppPurchase("ClanCreate" + std::string(NameOf(faction)), "clanCreate", 1, price, "Gem");
    MyClan::AskForAll();
    GoBack();
    InfoPopupUI::Say(Text("CLAN_FOUNDED"), Text("CLAN_FOUNDED_INFO"));
    if (InventoryControl* drawer = Drawer()) drawer->ShowItems();
}

// --- From the server

template <auto CreateClanUI::*unique>
void HandleAvailability(const BSONObject& message) {
    if (CreateClanUI* screen = MadeScreen<CreateClanUI>())
        screen->TakeAnswer(screen->*unique, Get(message, NetStrings::Success, false));
}
void HandleCreation(const BSONObject& message) {
    if (CreateClanUI* screen = MadeScreen<CreateClanUI>()) screen->TakeResult(message);
}
const MessageTable ENTRY{{"CnA", Needs::Nothing, HandleAvailability<&CreateClanUI::name>},
                         {"CtA", Needs::Nothing, HandleAvailability<&CreateClanUI::tag>},
                         {"CreateClan", Needs::Nothing, HandleCreation}};

void Open(bool creates) {
    CreateClanUI::creating = creates;
    ControllerHelper::rootUI->SwapToMenu(Screen::PlayerListsUI, Screen::CreateClanUI);
}
}  // namespace

bool CreateClan::CanPlayerCreateClanHere() {
    return SessionState::world && ReasonAgainstFounding(*SessionState::world, Me()) == FoundingObstacle::None;
}

void CreateClan::Press(Node& button) {
    const World* world = SessionState::world;
    if (!world) return;
    const auto refuse = [&](NotificationType type, const std::vector<std::string>& words = {}) {
        if (NotificationController* notices = ControllerHelper::notificationController)
            notices->MakeUINotification(type, &button, words);
    };
    switch (ReasonAgainstFounding(*world, Me())) {
        using enum FoundingObstacle;
        case None: return Open(true);
        case OthersWorld:
            return refuse(NotificationType::LockedBy, {world->GetOwnerOfTheMapPoint(world->playerStartPosition)});
        case NoWorldLock: return refuse(NotificationType::WorldLockRequired);
        case LevelTooLow:
            return refuse(NotificationType::GenericExperienceLevelTooLow,
                          {std::to_string(int(ConfigData::clanLeaderXPLevelLimit))});
        case AlreadyInClan: return;  // the list shows that clan
    }
}
void CreateClan::EditInfo() {
    if (ConfigData::IsClanInfoEditAllowedForClanMemberRank(Me().clanMemberRank)) Open(false);
}
