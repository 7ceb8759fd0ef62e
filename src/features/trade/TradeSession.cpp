// The one trade that a client can have at a time: who asked whom, and what the server tells about it.
#include "audio/AudioManager.h"
#include "base/Log.h"
#include "config/text/TextManager.h"
#include "features/cards/Cards.h"
#include "features/chat/Chat.h"
#include "features/people/People.h"
#include "features/trade/Trade.h"
#include "features/trade/TradeConfirmationUI.h"
#include "features/trade/TradeOverlayUI.h"
#include "features/trade/TradeVisualization.h"
#include "net/client/ControllerHelper.h"
#include "net/client/MessageReading.h"
#include "net/client/MessageTable.h"
#include "net/client/NetworkClient.h"
#include "net/requests/NetStrings.h"
#include "net/requests/TradeRequests.h"
#include "player/avatar/Player.h"
#include "player/avatar/remote/NetworkPlayers.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "services/analytics/NimbusAnalyticsHelper.h"
#include "ui/framework/RootUI.h"
#include "ui/hud/GameplayUI.h"
#include "ui/hud/NotificationController.h"
#include "ui/popups/Ask.h"
#include "ui/popups/InfoPopupUI.h"
#include "world/controller/WorldController.h"

using namespace MessageReading;

namespace {
struct Request {
    std::string playerId;
    bool isWorldTrade;
};
struct Session {
    std::string otherPlayerID;  // the partner, or who was asked
    bool iAmStarter = false;
    bool isWorldTrade = false;
    std::vector<Request> requests;  // of others, which wait for an answer
};
Session session;

const Request* RequestOf(const std::string& playerId) {
    const auto found = std::ranges::find(session.requests, playerId, &Request::playerId);
    return found == session.requests.end() ? nullptr : &*found;
}
Player* AvatarOf(const std::string& playerId) {
    Node* avatar = NetworkPlayers::GetOtherPlayerSceneObject(playerId);
    return avatar ? avatar->GetComponent<Player>() : nullptr;
}
std::string PartnerName() { return NetworkPlayers::GetNameWithId(session.otherPlayerID, true); }

// Who is refused isn't listed any longer: his request is over for the server, too.
void Refuse(const std::string& playerId) {
    std::erase_if(session.requests, [&](const Request& each) { return each.playerId == playerId; });
    OutgoingMessages::CancelTrade(playerId);
    if (Player* avatar = AvatarOf(playerId)) avatar->HideTradeBubble();
}
void RefuseAllBut(const std::string& playerId) {
    for (const Request& each : std::vector(session.requests))
        if (each.playerId != playerId) Refuse(each.playerId);
}

void Warn(const std::string& title, const std::string& text) {
    AudioManager::Play(SoundType::TradeWarning);
    InfoPopupUI::Say(title, text);
}

void CloseOverlay(bool instantly = false) {
    if (TradeOverlayUI* trade = TradeOverlayUI::Current()) trade->Close(instantly);
}
void ShowOwnCoins() {
    GameplayUI* display = ControllerHelper::gameplayUI;
    if (display && StaticPlayer::playerData) display->ForceSetBCAmount(Me().bc);
}

void AcceptTrade(const std::string& playerId) {
    const Request* request = RequestOf(playerId);
    if (!request || TradeOverlayUI::Current()) return;
    session.otherPlayerID = playerId;
    session.isWorldTrade = request->isWorldTrade;
    session.iAmStarter = false;
    RefuseAllBut(playerId);
    session.requests.clear();
    if (Player* avatar = AvatarOf(playerId)) avatar->HideTradeBubble();
    OutgoingMessages::AcceptTradeRequest(playerId);
    TradeOverlayUI::Open(PartnerName(), session.isWorldTrade);
}

// --------------------------------------------------------------------------------------------- what the server tells

void PlayerRequestedTrade(const std::string& playerId, bool isWorldTrade) {
    if (TradeOverlayUI::Current()) {
        if (playerId != session.otherPlayerID) return OutgoingMessages::CancelTrade(playerId);
        return OutgoingMessages::AcceptTradeRequest(playerId);  // both have asked each other
    }
    std::erase_if(session.requests, [&](const Request& each) { return each.playerId == playerId; });
    session.requests.push_back({playerId, isWorldTrade});
    if (ChatUI::IsMuted(playerId)) return Refuse(playerId);
    if (Player* avatar = AvatarOf(playerId)) avatar->ShowTradeBubble(playerId);
}

void TradeRequestWasValid(const std::string& partnerId, bool isValid) {
    if (isValid && partnerId == session.otherPlayerID) {
        NimbusAnalyticsHelper::TrackTrade("request");
        return TradeOverlayUI::Open(PartnerName(), session.isWorldTrade);
    }
    Warn(Text("TRADE_BLOCKED"),
         Text(NetworkPlayers::IsPlayerFishing(partnerId) ? "TRADE_FAIL_FISHING_OTHER" : "TRADE_FAIL_ALREADY"));
    session.isWorldTrade = false;
    session.otherPlayerID.clear();
    CloseOverlay();
}

void StartTrade(const std::string& starterId, const std::string& partnerId, bool isWorldTrade) {
    TradeOverlayUI* trade = TradeOverlayUI::Current();
    if (!trade) return;  // it was given up meanwhile, and the server hears of that
    const bool isMine = IsLocal(starterId) || IsLocal(partnerId);
    if (!isMine || isWorldTrade != session.isWorldTrade) {
        LogError("the server starts a trade that isn't the open one");
        return TradeUIUtility::CancelTrade(false, false);
    }
    RefuseAllBut(session.otherPlayerID);
    session.requests.clear();
    trade->StartTrade(session.iAmStarter);
    if (session.iAmStarter) NimbusAnalyticsHelper::TrackTrade("accceptRequest");  // as the service knows it
}

void PlayerCancelledTrade(const std::string& otherId, bool isTold = true) {
    if (otherId.empty() || IsLocal(otherId)) return TradeUIUtility::CancelTrade(false, false);
    if (Player* avatar = AvatarOf(otherId)) avatar->HideTradeBubble();
    std::erase_if(session.requests, [&](const Request& each) { return each.playerId == otherId; });
    if (otherId != session.otherPlayerID) return;
    if (TradeOverlayUI* trade = TradeOverlayUI::Current()) {
        const std::string name = trade->PartnerName();
        trade->Close(false);
        TradeConfirmationUI::CloseIfOpen();
        AudioManager::Play(SoundType::TradeWarning);
        if (isTold) InfoPopupUI::Say(Text("TRADE_CANCELLED"), Text("TRADE_FAIL_X_CANCELLED", {name}));
    }
    session.otherPlayerID.clear();
    ShowOwnCoins();
}

void TradeItemsAccepted(const TradeStatus& status) {
    const TradeOverlayUI* trade = TradeOverlayUI::Current();
    if (!trade) return;
    if (!trade->Matches(status)) return TradeUIUtility::CancelTrade(false, true);
    ControllerHelper::rootUI->Open(Screen::TradeConfirmationUI);
}

// The goods have changed hands, also when the window closed while the server's word was on its way.
void TradeCompleted(const TradeStatus& status) {
    PlayerData& player = Me();
    Player* avatar = Controller().player;
    const TradeOffer &given = status.Mine().offer, &taken = status.Theirs().offer;
    for (const TradeStack& stack : given.stacks) {
        player.RemoveItemsFromInventory(stack.key, stack.amount);
        if (avatar && player.GetCount(stack.key) == 0) avatar->StripItemOnInventoryRemove(stack.key);
    }
    for (const TradeStack& stack : taken.stacks) player.AddItemToInventory(stack.key, stack.amount, stack.record);
    const int coins = taken.coins - given.coins;
    if (coins > 0) player.AddRediDores(coins);
    if (coins < 0) player.UseRediDoresIfPossible(-coins);
    if (!status.AmIStarter())  // one of the two is enough
        NimbusAnalyticsHelper::TrackTrade("finished", taken.Keys(), given.Keys(), taken.coins, given.coins);

    const std::string partner = NetworkPlayers::GetNameWithId(status.Theirs().id, true);
    TradeConfirmationUI::CloseIfOpen();
    CloseOverlay();
    AudioManager::Play(SoundType::TradeSuccess);
    InfoPopupUI::Say(Text("TRADE_CONFIRMED"), Text("TRADE_WITH_X_COMPLETE", {partner}));
    TradeUIUtility::ClearUITradeVariables();
    ShowOwnCoins();
}

// --- Why it can't be

void TradeInventoriesWouldBeInvalid(const BSONObject& message) {
    TradeOverlayUI* trade = TradeOverlayUI::Current();
    if (!trade) return;
    enum Who { Starter, Partner, Both };
    constexpr int noSpace = 1, tooMuch = 4;
    const int reason = message[NetStrings::TradeInvalidReason].int32Value();
    const bool amIStarter = IsLocal(message["starterId"].stringValue());
    if (reason < noSpace || reason >= tooMuch + 3) {
        LogError("Unknown trade illegality state");
        return trade->Unlock("", {}, {});
    }
    const bool isAboutSpace = reason < tooMuch;
    const auto who = Who(isAboutSpace ? reason - noSpace : reason - tooMuch);
    const bool isMe = who == (amIStarter ? Starter : Partner);
    static constexpr const char* reasons[][3] = {{"NO_INVENTORY_YOU", "NO_INVENTORY_OTHER", "NO_INVENTORY_ANY"},
                                                 {"STACK_FULL_YOU", "STACK_FULL_OTHER", "STACK_FULL_ANY"}};
    const std::string text = Text(reasons[!isAboutSpace][who == Both ? 2 : !isMe]);
    const auto keysOf = [&](const char* name) {
        std::vector<InventoryKey> keys;
        if (const BSONValue* list = message.Find(name))
            for (const int key : list->int32ListValue()) keys.push_back(InventoryKey::IntToInventoryKey(key));
        return keys;
    };
    // What somebody has no room for lies on the other side.
    const auto forMe = keysOf(amIStarter ? NetStrings::TradeInvalidItemsForStarter
                                         : NetStrings::TradeInvalidItemsForPartner),
               forThem = keysOf(amIStarter ? NetStrings::TradeInvalidItemsForPartner
                                           : NetStrings::TradeInvalidItemsForStarter);
    const bool isMineLacking = who == Both || isMe, isTheirsLacking = who == Both || !isMe;
    trade->Unlock(text,
                  !isTheirsLacking ? std::vector<InventoryKey>()
                  : isAboutSpace   ? trade->mine.offer.Keys()
                                   : forThem,
                  !isMineLacking ? std::vector<InventoryKey>()
                  : isAboutSpace ? trade->theirs.offer.Keys()
                                 : forMe);
}

void TradeAccountIsTooNew(const BSONObject& message) {
    const BSONValue* id = message.Find("U");
    if (!id) return TradeUIUtility::CancelTrade(false, false);
    const bool isMe = IsLocal(id->stringValue());
    if (isMe)
        TradeUIUtility::CancelTrade(false, false);
    else
        PlayerCancelledTrade(id->stringValue(), false);
    const int level = Get(message, NetStrings::levelKey, 0), hours = Get(message, NetStrings::TimeInHours, 0);
    const std::string whose = Text(isMe ? "ACCOUNT_TOO_NEW_FEATURE_SELF" : "ACCOUNT_TOO_NEW_FEATURE_OTHER");
    Ask({.topic = Text("TRADE_FAILED"),
         .body = hours > 0   ? whose + " " + Text("TRADE_BLOCKED_ACCOUNT_AGE", {std::to_string(hours)})
                 : level > 0 ? Text("TRADE_BLOCKED_ACCOUNT_LEVEL", {std::to_string(level)})
                             : whose,
         .mode = PopupMode::ActionAndClose});
}

void HandleTradeCommand(const BSONObject& message) {
    const std::string command = message[NetStrings::TradeCommand].stringValue();
    const auto partner = [&] { return message[NetStrings::TradePartner].stringValue(); };
    if (command == NetStrings::CancelTrade)
        PlayerCancelledTrade(Get(message, NetStrings::TradePartner, std::string()));
    else if (command == NetStrings::AskTrade || command == NetStrings::AskWorldTrade)
        PlayerRequestedTrade(partner(), command == NetStrings::AskWorldTrade);
    else if (command == NetStrings::TradeRequestReply)
        TradeRequestWasValid(partner(), message[NetStrings::TradeRequestReplyValue].boolValue());
    else if (command == NetStrings::StartTrade)
        StartTrade(Id(message), partner(), message[NetStrings::isWorldTrade].boolValue());
    else if (command == NetStrings::TradeStatusUpdate && TradeOverlayUI::Current())
        TradeOverlayUI::Current()->RemoteTradeItemsChanged(TradeStatus(message));
    else if (command == NetStrings::TradeItemsAccepted)
        TradeItemsAccepted(TradeStatus(message));
    else if (command == NetStrings::TradeHasFinalizedItems)
        TradeConfirmationUI::PartnerConfirmedTrade();
    else if (command == NetStrings::CompletedTrade)
        TradeCompleted(TradeStatus(message));
    else if (command == NetStrings::TradeInventoriesWouldBeInvalid)
        TradeInventoriesWouldBeInvalid(message);
    else if (command == NetStrings::TradeAccountIsTooNew)
        TradeAccountIsTooNew(message);
}

// The lists are named by who gets them. The traders first see their windows close.
void HandleTradeVisualCompleted(const BSONObject& message) {
    constexpr float untilWindowsHaveClosed = 0.3f;
    const std::string starter = message["starterId"].stringValue(), partner = message["partnerId"].stringValue();
    const auto itemsIn = [&](const char* name) {
        std::vector<InventoryKey> items;
        for (const int key : message[name].int32ListValue())
            if (key != 0) items.push_back(InventoryKey::IntToInventoryKey(key));
        return items;
    };
    const auto show = [=, toPartner = itemsIn("partnerItems"), toStarter = itemsIn("starterItems")] {
        FlyTradedItems(starter, partner, toPartner);
        FlyTradedItems(partner, starter, toStarter);
    };
    if (IsLocal(starter) || IsLocal(partner))
        Client().CallLater(untilWindowsHaveClosed, show);
    else
        show();
}

const MessageTable table{{"Trade", Needs::World, HandleTradeCommand},
                         {"TVC", Needs::World, HandleTradeVisualCompleted}};

// Who leaves trades no more.
Object listener;
const bool isListening = (NetworkPlayers::left.Add(&listener,
                                                   [](const std::string& id) {
                                                       if (id == session.otherPlayerID || RequestOf(id))
                                                           PlayerCancelledTrade(id);
                                                   }),
                          true);
}  // namespace

// ------------------------------------------------------------------------------------------------- what others call

void TradeUIUtility::RequestTrade(const std::string& partnerId, bool isWorldTradeRequest) {
    const WorldController* world = ControllerHelper::worldController;
    if (TradeOverlayUI::Current() || !world || !world->player) return;
    if (world->player->IsFishing()) return Warn(Text("TRADE_BLOCKED"), Text("TRADE_FAIL_FISHING"));
    if (RequestOf(partnerId)) return AcceptTrade(partnerId);  // he had asked before
    RefuseAllBut("");
    session = {.otherPlayerID = partnerId, .iAmStarter = true, .isWorldTrade = isWorldTradeRequest};
    (isWorldTradeRequest ? OutgoingMessages::AskWorldTrade : OutgoingMessages::AskTrade)(partnerId);
    ControllerHelper::rootUI->Close(Screen::PlayerListsUI);  // the offers stand beside the belt
}

void TradeUIUtility::OfferWorldKey(Vector2i lock) {
    People::SelectForWorldTrade(lock, [](const std::string& id) { RequestTrade(id, true); });
}

void TradeUIUtility::CancelTrade(bool calledByOnDestroy, bool itemMismatchOnConfirm) {
    RefuseAllBut("");
    if (!session.otherPlayerID.empty()) {
        if (TradeOverlayUI::Current() && !calledByOnDestroy)
            Warn(Text(itemMismatchOnConfirm ? "TRADE_FAILED" : "TRADE_CANCELLED"),
                 Text(itemMismatchOnConfirm ? "TRADE_FAIL_INCORRECT_ITEMS" : "TRADE_FAIL_YOU_CANCELLED"));
        OutgoingMessages::CancelTrade(session.otherPlayerID);
    }
    ClearUITradeVariables();
    CloseOverlay(calledByOnDestroy);
    ShowOwnCoins();
}

void TradeUIUtility::ClearUITradeVariables() { session = {}; }

bool TradeUIUtility::IsOpen() { return TradeOverlayUI::Current(); }
bool TradeUIUtility::TakesTap(InventoryKey item) { return IsOpen() && TradeOverlayUI::Current()->TakesTap(item); }
int TradeUIUtility::Offered(InventoryKey item) {
    return IsOpen() ? TradeOverlayUI::Current()->mine.offer.AmountOf(item) : 0;
}
void TradeUIUtility::ForgetSelection() {
    if (IsOpen()) TradeOverlayUI::Current()->ForgetSelection();
}
void TradeUIUtility::ShowPanels(bool show) {
    if (IsOpen()) TradeOverlayUI::Current()->node->SetActive(show);
}
void TradeUIUtility::ItemsAreGone(InventoryKey item) {
    if (Offered(item) > Me().GetCount(item)) TradeOverlayUI::Current()->Offer(item, Me().GetCount(item));
}

// ------------------------------------------------------------------------------------------------------- the request

void TradeBubble::Accept() {
    const WorldController* world = ControllerHelper::worldController;
    const bool isBusy =
        NetworkPlayers::IsPlayerFishing(playerId) || !world || !world->player || world->player->IsFishing();
    if (isBusy) return Notify(NotificationType::NotAllowedToUseNow, NetworkPlayers::GetOtherPlayerMapPoint(playerId));
    AcceptTrade(playerId);
}
void TradeBubble::TimeIsUp() { Refuse(playerId); }
