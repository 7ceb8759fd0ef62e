// The one trade that a client can have at a time: who asked whom, and what the server tells about it.
#include <set>

#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/looks/PlayerRequests.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/InfoPopupUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/world/WorldController.h"
#include "features/chat/Chat.h"
#include "features/people/People.h"
#include "features/trade/Trade.h"
#include "features/trade/TradeConfirmationUI.h"
#include "features/trade/TradeOverlayUI.h"
#include "features/trade/TradeVisualization.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/requests/TradeRequests.h"

using namespace MessageReading;

namespace {
struct Session {
    std::string otherPlayerID;  // the partner, or the player who was asked
    bool iAmStarter = false;
    bool isWorldTrade = false;
    std::set<std::string> sellersOfWorlds;  // among the players who have asked
};
Session session;
const WorldScreensListener ENTRY{nullptr, TradeUIUtility::ClearUITradeVariables};

void TapOnRequest(const std::string& playerId);
PlayerRequests requests{ButtonIconSprites::Trade, "X_WANTS_TO_TRADE", TapOnRequest, OutgoingMessages::CancelTrade};
std::string PartnerName() { return NetworkPlayers::GetNameWithId(session.otherPlayerID, true); }

void Warn(const std::string& title, const std::string& text) {
    AudioManager::Play(SoundType::TradeWarning);
    InfoPopupUI::Say(title, text);
}

void CloseOverlay(bool instantly = false) {
    if (TradeOverlayUI* trade = TradeOverlayUI::Current()) trade->Close(instantly);
}

void AcceptTrade(const std::string& playerId) {
    if (!requests.Has(playerId) || TradeOverlayUI::Current()) return;
    session.otherPlayerID = playerId;
    session.isWorldTrade = session.sellersOfWorlds.contains(playerId);
    session.iAmStarter = false;
    requests.RefuseAllBut(playerId);
    requests.End(playerId);
    OutgoingMessages::AcceptTradeRequest(playerId);
    TradeOverlayUI::Open(PartnerName(), session.isWorldTrade);
}

void TapOnRequest(const std::string& playerId) {
    const WorldController* world = ControllerHelper::worldController;
    const bool isBusy =
        NetworkPlayers::IsPlayerFishing(playerId) || !world || !world->player || world->player->IsFishing();
    if (isBusy) return Notify(NotificationType::NotAllowedToUseNow, NetworkPlayers::GetOtherPlayerMapPoint(playerId));
    AcceptTrade(playerId);
}

// ----------------------------------------------------------------------------------------------- the server's messages

void PlayerRequestedTrade(const std::string& playerId, bool isWorldTrade) {
    if (TradeOverlayUI::Current()) {  // other requests are ignored
        if (playerId == session.otherPlayerID) OutgoingMessages::AcceptTradeRequest(playerId);  // both have asked
        return;
    }
    if (ChatUI::IsMuted(playerId)) return OutgoingMessages::CancelTrade(playerId);
    session.sellersOfWorlds.erase(playerId);
    if (isWorldTrade) session.sellersOfWorlds.insert(playerId);
    requests.Add(playerId);
}

void TradeRequestWasValid(const std::string& partnerId, bool isValid) {
    if (partnerId != session.otherPlayerID) return;  // cancelled, or another player was asked
    if (isValid) {
        NimbusAnalyticsHelper::TrackTrade("request");
        return TradeOverlayUI::Open(PartnerName(), session.isWorldTrade);
    }
    Warn(Text("TRADE_BLOCKED"),
         Text(NetworkPlayers::IsPlayerFishing(partnerId) ? "TRADE_FAIL_FISHING_OTHER" : "TRADE_FAIL_ALREADY"));
    session.isWorldTrade = false;
    CloseOverlay();
}

void StartTrade(const std::string& starterId, const std::string& partnerId, bool isWorldTrade) {
    TradeOverlayUI* trade = TradeOverlayUI::Current();
    if (!trade) return;  // cancelled in the meantime, which the server will be told
    const bool isMine = IsLocal(starterId) || IsLocal(partnerId);
    if (!isMine || isWorldTrade != session.isWorldTrade) {
        if (isMine)
            LogError("Server sent world trade but TradeUIUtility says it's a reglar trade, cancel.");
        else
            LogError("Neither {} or {} matches own player ID: {} in StartTrade!", starterId, partnerId, Me().playerId);
        return TradeUIUtility::CancelTrade(false, false);
    }
    requests.RefuseAllBut(session.otherPlayerID);
    requests.End(session.otherPlayerID);
    trade->StartTrade(session.iAmStarter);
    if (session.iAmStarter) NimbusAnalyticsHelper::TrackTrade("accceptRequest");  // spelt as in the analytics service
}

void PlayerCancelledTrade(const std::string& otherId, bool isTold = true) {
    if (otherId.empty() || IsLocal(otherId)) return TradeUIUtility::CancelTrade(false, false);
    requests.End(otherId);
    if (otherId != session.otherPlayerID) return;
    if (TradeOverlayUI* trade = TradeOverlayUI::Current()) {
        const std::string name = trade->PartnerName();
        trade->Close(false);
        TradeConfirmationUI::CloseIfOpen();
        AudioManager::Play(SoundType::TradeWarning);
        if (isTold) InfoPopupUI::Say(Text("TRADE_CANCELLED"), Text("TRADE_FAIL_X_CANCELLED", {name}));
    }
    OutgoingMessages::CancelTrade(otherId);
    session.otherPlayerID.clear();
}

void TradeItemsAccepted(const TradeStatus& status) {
    const TradeOverlayUI* trade = TradeOverlayUI::Current();
    if (!trade) return;
    if (!trade->Matches(status)) return TradeUIUtility::CancelTrade(false, true);
    ControllerHelper::rootUI->Open(Screen::TradeConfirmationUI);
}

// The goods have changed hands, even if the window was closed before this message arrived.
void TradeCompleted(const TradeStatus& status) {
    PlayerData& player = Me();
    const TradeOffer &given = status.Mine().offer, &taken = status.Theirs().offer;
    for (const TradeStack& stack : given.stacks) HandOver(stack.key, stack.amount);
    for (const TradeStack& stack : taken.stacks) player.AddItemToInventory(stack.key, stack.amount, stack.record);
    const int coins = taken.coins - given.coins;
    if (coins > 0) player.AddRediDores(coins);
    if (coins < 0) player.UseRediDoresIfPossible(-coins);
    if (!status.AmIStarter())  // one of the two is enough
        NimbusAnalyticsHelper::TrackTrade("finished", taken.Slots(), given.Slots(), taken.coins, given.coins);

    const std::string partner = NetworkPlayers::GetNameWithId(status.Theirs().id, true);
    TradeConfirmationUI::CloseIfOpen();
    CloseOverlay();
    AudioManager::Play(SoundType::TradeSuccess);
    InfoPopupUI::Say(Text("TRADE_CONFIRMED"), Text("TRADE_WITH_X_COMPLETE", {partner}));
    TradeUIUtility::ClearUITradeVariables();
}

// --- Why a trade isn't possible

// Items that a player has no room for are marked in the other player's offer.
void TradeInventoriesWouldBeInvalid(const BSONObject& message) {
    const auto obstacle = ReadNews<TradeObstacle>(message);
    TradeOverlayUI* trade = TradeOverlayUI::Current();
    if (!trade) return;
    using enum TradeObstacle::Reason;
    const auto state = obstacle.reason;
    if (state <= None || state > BothPlayersWouldHaveTooMuch) {
        LogError("Unknown trade illegality state");
        return trade->Unlock("", {}, {});
    }
    const bool isAboutSlots = state <= BothPlayersNotEnoughSpace,
               isAboutBoth = state == BothPlayersNotEnoughSpace || state == BothPlayersWouldHaveTooMuch,
               isAboutStarter = state == StarterHasNotEnoughSpace || state == StarterWouldHaveTooMuch,
               amIStarter = IsLocal(obstacle.starterId), isAboutMe = isAboutStarter == amIStarter;
    static constexpr const char *slotTexts[] = {"NO_INVENTORY_ANY", "NO_INVENTORY_YOU", "NO_INVENTORY_OTHER"},
                                *stackTexts[] = {"STACK_FULL_ANY", "STACK_FULL_YOU", "STACK_FULL_OTHER"};
    const int who = isAboutBoth ? 0 : isAboutMe ? 1 : 2;

    const auto tooManyFor = [&](bool isStarter) {
        std::vector<InventoryKey> keys;
        for (const int key : isStarter ? obstacle.tooManyForStarter : obstacle.tooManyForPartner)
            keys.push_back(InventoryKey::IntToInventoryKey(key));
        return keys;
    };
    std::vector<InventoryKey> myProblems, theirProblems;
    if (isAboutBoth || isAboutMe) theirProblems = isAboutSlots ? trade->theirs.offer.Keys() : tooManyFor(amIStarter);
    if (isAboutBoth || !isAboutMe) myProblems = isAboutSlots ? trade->mine.offer.Keys() : tooManyFor(!amIStarter);
    trade->Unlock(Text((isAboutSlots ? slotTexts : stackTexts)[who]), std::move(myProblems), std::move(theirProblems));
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

std::string PartnerIn(const BSONObject& message) { return message[NetStrings::TradePartner].stringValue(); }

void HandleTradeCommand(const BSONObject& message) {
    using Message = const BSONObject&;
    struct Command {
        const char* name;
        void (*handle)(Message);
    };
    static constexpr Command commands[] = {
        {NetStrings::CancelTrade,
         [](Message m) { PlayerCancelledTrade(Get(m, NetStrings::TradePartner, std::string())); }},
        {NetStrings::AskTrade, [](Message m) { PlayerRequestedTrade(PartnerIn(m), false); }},
        {NetStrings::AskWorldTrade, [](Message m) { PlayerRequestedTrade(PartnerIn(m), true); }},
        {NetStrings::TradeRequestReply,
         [](Message m) { TradeRequestWasValid(PartnerIn(m), m[NetStrings::TradeRequestReplyValue].boolValue()); }},
        {NetStrings::StartTrade,
         [](Message m) { StartTrade(Id(m), PartnerIn(m), m[NetStrings::isWorldTrade].boolValue()); }},
        {NetStrings::TradeStatusUpdate,
         [](Message m) {
             if (TradeOverlayUI* trade = TradeOverlayUI::Current())
                 trade->RemoteTradeItemsChanged(ReadNews<TradeStatus>(m));
         }},
        {NetStrings::TradeItemsAccepted, [](Message m) { TradeItemsAccepted(ReadNews<TradeStatus>(m)); }},
        {NetStrings::TradeHasFinalizedItems, [](Message) { TradeConfirmationUI::PartnerConfirmedTrade(); }},
        {NetStrings::CompletedTrade, [](Message m) { TradeCompleted(ReadNews<TradeStatus>(m)); }},
        {NetStrings::TradeInventoriesWouldBeInvalid, TradeInventoriesWouldBeInvalid},
        {NetStrings::TradeAccountIsTooNew, TradeAccountIsTooNew}};
    const std::string name = message[NetStrings::TradeCommand].stringValue();
    const auto command = std::ranges::find(commands, name, &Command::name);
    if (command != std::end(commands)) command->handle(message);
}

// The lists are named after the players who get them. For the traders, the windows close first.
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

const MessageTable ENTRY{{"Trade", Needs::World, HandleTradeCommand},
                         {"TVC", Needs::World, HandleTradeVisualCompleted}};

// A player who leaves the world cancels the trade.
Object listener;
const bool isListening = (NetworkPlayers::left.Add(&listener,
                                                   [](const std::string& id) {
                                                       if (id == session.otherPlayerID || requests.Has(id))
                                                           PlayerCancelledTrade(id);
                                                   }),
                          true);
}  // namespace

// --------------------------------------------------------------------------------------------------- for other sources

void TradeUIUtility::RequestTrade(const std::string& partnerId, bool isWorldTradeRequest) {
    const WorldController* world = ControllerHelper::worldController;
    if (TradeOverlayUI::Current() || !world || !world->player) return;
    if (world->player->IsFishing()) return Warn(Text("TRADE_BLOCKED"), Text("TRADE_FAIL_FISHING"));
    if (requests.Has(partnerId)) {  // this player has already asked
        AcceptTrade(partnerId);
    } else {
        requests.RefuseAllBut();
        session = {.otherPlayerID = partnerId, .iAmStarter = true, .isWorldTrade = isWorldTradeRequest};
        (isWorldTradeRequest ? OutgoingMessages::AskWorldTrade : OutgoingMessages::AskTrade)(partnerId);
    }
    // Closes the list or the lock's screen where the partner was chosen, as it would cover the offers.
    for (const Screen cover : {Screen::PlayerListsUI, Screen::ItemLockWorldUI}) ControllerHelper::rootUI->Close(cover);
}

void TradeUIUtility::OfferWorldKey(Vector2i lock) {
    People::SelectForWorldTrade(lock, [](const std::string& id) { RequestTrade(id, true); });
}

void TradeUIUtility::CancelTrade(bool calledByOnDestroy, bool itemMismatchOnConfirm) {
    requests.RefuseAllBut();
    if (!session.otherPlayerID.empty()) {
        if (TradeOverlayUI::Current() && !calledByOnDestroy)
            Warn(Text(itemMismatchOnConfirm ? "TRADE_FAILED" : "TRADE_CANCELLED"),
                 Text(itemMismatchOnConfirm ? "TRADE_FAIL_INCORRECT_ITEMS" : "TRADE_FAIL_YOU_CANCELLED"));
        OutgoingMessages::CancelTrade(session.otherPlayerID);
    }
    ClearUITradeVariables();
    CloseOverlay(calledByOnDestroy);
}

void TradeUIUtility::ClearUITradeVariables() { session = {}; }

bool TradeUIUtility::IsOpen() { return TradeOverlayUI::Current(); }
bool TradeUIUtility::TakesTap(InventoryKey item) { return IsOpen() && TradeOverlayUI::Current()->TakesTap(item); }
int TradeUIUtility::Offered(InventoryKey item) {
    return IsOpen() ? TradeOverlayUI::Current()->mine.offer.AmountOf(item) : 0;
}
int TradeUIUtility::OfferedCoins() { return IsOpen() ? TradeOverlayUI::Current()->mine.offer.coins : 0; }
void TradeUIUtility::ForgetSelection() {
    if (IsOpen()) TradeOverlayUI::Current()->ForgetSelection();
}
void TradeUIUtility::ShowPanels(bool show) {
    if (IsOpen()) TradeOverlayUI::Current()->node->SetActive(show);
}
void TradeUIUtility::ItemsAreGone(InventoryKey item) {
    if (Offered(item) > 0) TradeOverlayUI::Current()->Offer(item, 0);
}
