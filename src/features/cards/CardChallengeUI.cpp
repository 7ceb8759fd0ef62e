// A challenge, from the first request until the match begins or is refused, and the popup that shows both players the
// terms. The challenger chooses them; the other player accepts.
#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/looks/AvatarCopy.h"
#include "client/looks/PlayerRequests.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/InfoPopupUI.h"
#include "client/ui/sprites/CardSprites.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/DropDown.h"
#include "client/ui/widgets/Figure.h"
#include "engine/scene/Clock.h"
#include "features/cards/CardMatch.h"
#include "features/cards/Cards.h"
#include "features/cards/Challenges.h"
#include "features/cards/RankNames.h"
#include "features/chat/Chat.h"
#include "model/config/Limits.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerIdName.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/CardRequests.h"

using Type = MultiplayerMinigameType;

namespace {
struct Challenge {
    std::string otherId;  // who was challenged, or whose challenge was accepted
    bool isMine = false;
    bool isOpen = false;        // the popup shows it
    bool isOtherReady = false;  // has the popup open; if the other is the challenger: has confirmed the terms
    bool hasAsked = false;      // this player has agreed, and waits for the other
    float timeToRead = 0;       // seconds after a change of terms, so that no tap meant for the old ones accepts them
    CardChallenges::Terms terms;
};
Challenge challenge;

void TapOnRequest(const std::string& id);
PlayerRequests requests{ButtonIconSprites::Challenge, "X_WANTS_TO_PLAY_CARDS", TapOnRequest,
                        OutgoingMessages::CancelMultiplayerChallenge};

bool HasSomeDeck() { return StaticPlayer::playerData && StaticPlayer::playerData->CanSendMultiplayerMinigameRequest(); }

void SayWhyNoMatch(const char* reason) {
    AudioManager::Play(SoundType::TradeWarning);
    InfoPopupUI::Say(Text("GAME_REQUEST_BLOCKED"), Text(reason));
}

// Shown above the player's own head, as the other player may be off screen.
void Tell(const std::string& news) {
    if (const Player* avatar = LocalAvatar())
        MessageReading::Notify(NotificationType::Custom, avatar->currentPlayerMapPoint, {news});
}

class CardChallengePopupUI : public PopupMenuUI {
public:
    void FindOwnComponents() override {
        OnPress("PositiveButton", &CardChallengePopupUI::Agree);
        OnPress("NegativeButton", &CardChallengePopupUI::Decline);
    }
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override {
        Press([this] { Decline(); });
    }
    void OnMisclick() override {}             // an accidental tap outside doesn't decline
    void HideMenu(bool doInstant) override {  // however it is closed, the other player is told
        if (challenge.isOpen && (doInstant || tweenState == MenuTweenState::Visible)) End();
        PopupMenuUI::HideMenu(doInstant);
    }
    void Update() override {
        PopupMenuUI::Update();
        if (!challenge.isOpen) return Close();  // called off, or the match begins
        if (challenge.timeToRead > 0 && (challenge.timeToRead -= Clock::unscaledDeltaTime) <= 0) Refresh();
    }
    void Refresh();

private:
    void ShowPlayer(const char* column, const std::string& name, const PlayerData& record);
    void ShowChoices();
    void ShowTerms();
    void ShowState(const char* obstacle);
    bool DoesEnterConfirm() const override { return challenge.terms.wager <= 0; }
    static const char* WhatHinders(const PlayerData& other);
    static bool IsGameKnown() { return challenge.terms.type != Type::None; }
    static CardDeckType Deck() {
        return challenge.terms.type == Type::CardGameBasic ? CardDeckType::Basic : CardDeckType::Advanced;
    }
    void Agree();
    void Decline() {
        End();
        Close();
    }
    static void End() {
        requests.Refuse(challenge.otherId);
        challenge = {};
    }
    void Change() {
        challenge.hasAsked = false;
        OutgoingMessages::SendMultiplayerChallengeUpdate(challenge.terms.type, challenge.terms.wager,
                                                         challenge.otherId);
        Refresh();
    }
};
const ScreenMaker<CardChallengePopupUI> ENTRY{Screen::CardChallengePopupUI};

void RefreshChallenge() {
    auto* popup = MadeScreen<CardChallengePopupUI>();
    if (popup && popup->node->IsActive() && challenge.isOpen) popup->Refresh();
}
void OpenChallenge() {
    challenge.isOpen = true;
    ControllerHelper::rootUI->Open(Screen::CardChallengePopupUI);
    RefreshChallenge();
}

void CardChallengePopupUI::ShowPlayer(const char* column, const std::string& name, const PlayerData& record) {
    Node* player = FindGameObject(column);
    FindComponent<Label>(player, "Name")->SetText(name);
    FindComponent<Figure>(player, "Figure")->Avatar().Wear(LooksOf(record));
    const CardRank rank = CardSeasonData::GetCardPlayerRankFromScore(record.cardGameSkillLevel);
    FindComponent<Image>(player, "Crest")->sprite = CardSprites::GetPlayerRankSprite(rank.rank);
    FindComponent<Label>(player, "Crest/Tier")->SetText(rank.tier > 0 ? std::to_string(rank.tier) : "");
    FindComponent<Label>(player, "Rank")->SetText(NameOfCardRank(rank));
}

void CardChallengePopupUI::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    const PlayerData* other = NetworkPlayers::GetNetworkPlayerData(challenge.otherId);
    if (!other) return;  // has just left; the server will say so
    ShowPlayer("Players/Own", StaticPlayer::theRealPlayername, *StaticPlayer::playerData);
    ShowPlayer("Players/Other", NetworkPlayers::GetNameWithId(challenge.otherId, false), *other);
    Refresh();
}

std::string NameOfGame(Type type) {
    return Text(type == Type::CardGameBasic ? "CARD_GAME_TYPE_BASIC" : "CARD_GAME_TYPE_ADVANCED");
}
std::string NameOfStake(int stake) {
    return stake == 0 ? Text("CARD_GAME_FREE")
                      : Text("CARD_GAME_STAKE", {TextManager::SeparateThousandsWithSpaces(stake)});
}

void CardChallengePopupUI::Refresh() {
    const PlayerData* other = NetworkPlayers::GetNetworkPlayerData(challenge.otherId);
    if (!other) return;
    const auto power = [](const PlayerData& player) {
        return IsGameKnown() ? Text("DECK_VALUE", {std::to_string(player.GetCardDeckValue(Deck()))}) : "";
    };
    SetLabel("Players/Own/Power", power(*StaticPlayer::playerData));
    SetLabel("Players/Other/Power", power(*other));
    SetLabel("PositiveButton/PositiveText", Text(challenge.isMine ? "ACCEPT" : "BUTTON_READY"));
    SetLabel("NegativeButton/NegativeText", Text(challenge.isMine ? "CANCEL" : "DECLINE"));
    FindGameObject("Choice")->SetActive(challenge.isMine);
    FindGameObject("Rules")->SetActive(!challenge.isMine);
    if (challenge.isMine) ShowChoices();
    ShowTerms();
    ShowState(IsGameKnown() ? WhatHinders(*other) : nullptr);
}

void CardChallengePopupUI::ShowChoices() {
    const CardChallenges::Terms& terms = challenge.terms;
    OnChoice("Choice/Game", {NameOfGame(Type::CardGameBasic), NameOfGame(Type::CardGameAdvanced)},
             terms.type == Type::CardGameBasic ? 0 : 1, [this](int chosen) {
                 challenge.terms.type = chosen == 0 ? Type::CardGameBasic : Type::CardGameAdvanced;
                 Change();
             });
    std::vector<std::string> stakes{NameOfStake(0)};
    int chosenStake = 0;
    for (const int each : terms.wagers) {
        if (each == CardChallenges::Stake()) chosenStake = int(stakes.size());
        stakes.push_back(NameOfStake(each));
    }
    OnChoice("Choice/Stake", stakes, chosenStake, [this](int chosen) {
        challenge.terms.wager = chosen == 0 ? 0 : challenge.terms.wagers[std::size_t(chosen - 1)];
        Change();
    });
}

void CardChallengePopupUI::ShowTerms() {
    const int stake = CardChallenges::Stake(), houseCut = std::max(challenge.terms.houseCut, 0);
    SetLabel("Rules",
             IsGameKnown() ? NameOfGame(challenge.terms.type) + " - " + NameOfStake(stake) : Text("PLEASE_WAIT"));
    const std::string prize =
        TextManager::SeparateThousandsWithSpaces(CardConfigData::GetCardGameWinnerRediDoresForWager(stake, houseCut));
    SetLabel("Prize", stake > 0 ? Text("CARD_GAME_WAGER_INFO", {prize, std::to_string(houseCut)}) : "");
}

// The key of the text with the reason; null if nothing prevents the match.
const char* CardChallengePopupUI::WhatHinders(const PlayerData& other) {
    const PlayerData& me = *StaticPlayer::playerData;
    const int stake = CardChallenges::Stake(), othersPower = other.GetCardDeckValue(Deck());
    const int mostPower = (Deck() == CardDeckType::Basic ? ConfigData::basicDeck : ConfigData::advancedDeck).power;
    const bool canOtherPay =
        !challenge.isMine || stake == 0 || std::ranges::count(challenge.terms.opponentsWagers, stake) > 0;
    if (!me.IsCardDeckComplete(Deck())) return "CARD_GAME_NO_DECK_SELF";
    if (othersPower < 1 || othersPower > mostPower) return "CARD_GAME_NO_DECK_OPPONENT";
    if (stake > me.bc) return "CARD_GAME_WAGER_CANT_AFFORD_SELF";
    return canOtherPay ? nullptr : "CARD_GAME_WAGER_CANT_AFFORD_OPPONENT";
}

void CardChallengePopupUI::ShowState(const char* obstacle) {
    const bool isOtherReady = challenge.isOtherReady && challenge.timeToRead <= 0,
               isReady = IsGameKnown() && !obstacle && isOtherReady && !challenge.hasAsked;
    FindComponent<Button>("PositiveButton")->interactable = isReady;
    const char* state = obstacle                             ? obstacle
                        : isReady && !challenge.isMine       ? "CARD_GAME_START_WHEN_READY"
                        : isReady                            ? "CARD_GAME_CHOOSE_RULES"
                        : !challenge.isMine && !isOtherReady ? "CARD_GAME_WAITING_FOR_OPPONENT_SET_RULES"
                                                             : "CARD_GAME_WAITING_FOR_OPPONENT";
    SetLabel("Info", Text(state))->color = obstacle ? Color::FromBytes(176, 71, 47) : Color::FromBytes(138, 90, 58);
}

void CardChallengePopupUI::Agree() {
    const auto& [type, wager, houseCut, wagers, opponentsWagers] = challenge.terms;
    if (type == Type::None || challenge.hasAsked) return;
    challenge.hasAsked = true;
    if (challenge.isMine)
        OutgoingMessages::SendMultiplayerMinigameRequest(type, std::max(wager, 0), challenge.otherId);
    else
        OutgoingMessages::AcceptMultiplayerMinigameRequest(type, std::max(wager, 0), challenge.otherId, false);
    Refresh();
}

void AcceptChallenge(const std::string& id) {
    if (!HasSomeDeck()) {  // the other player is told, too
        requests.Refuse(id);
        return TellWhyNot("CARD_INVALID_DECK", Text("CARD_GAME_NO_DECK_SELF"));
    }
    if (challenge.isOpen || !CardMatches::IsPlayerAvailable()) return requests.Refuse(id);
    requests.End(id);
    PlayerRequests::RefuseAll();
    challenge = {.otherId = id};
    OutgoingMessages::AcceptMultiplayerChallengeRequest(id);
    OpenChallenge();
}
void TapOnRequest(const std::string& id) {
    const bool isBusy = NetworkPlayers::IsPlayerFishing(id) || IsPlayingMinigame();
    if (isBusy)
        return MessageReading::Notify(NotificationType::NotAllowedToUseNow, NetworkPlayers::GetOtherPlayerMapPoint(id));
    AcceptChallenge(id);
}
const WorldScreensListener ENTRY{nullptr, [] { challenge = {}; }};
}  // namespace

// --------------------------------------------------------------------------------------------------- for other sources

namespace {
// The game that both have a deck for, preferably the basic one.
Type GameWith(const std::string& id) {
    const PlayerData *me = StaticPlayer::playerData, *other = NetworkPlayers::GetNetworkPlayerData(id);
    const auto canPlay = [&](CardDeckType deck, ConfigData::DeckLimits limits) {
        const int power = other ? other->GetCardDeckValue(deck) : 0;
        return power >= 1 && power <= limits.power && me->IsCardDeckComplete(deck);
    };
    return canPlay(CardDeckType::Basic, ConfigData::basicDeck)         ? Type::CardGameBasic
           : canPlay(CardDeckType::Advanced, ConfigData::advancedDeck) ? Type::CardGameAdvanced
                                                                       : Type::None;
}
}  // namespace
bool CardChallenges::CanChallenge(const std::string& id) { return GameWith(id) != Type::None; }
void CardChallenges::Challenge(const std::string& id) {
    if (!CardMatches::IsPlayerAvailable()) return SayWhyNoMatch("GAME_REQUEST_FAIL_BUSY");
    if (requests.Has(id)) return AcceptChallenge(id);
    const Type game = GameWith(id);
    if (game == Type::None) return SayWhyNoMatch("GAME_REQUEST_FAIL_ALREADY");  // a deck has just changed
    PlayerRequests::RefuseAll();
    challenge = {.otherId = id, .isMine = true};
    OutgoingMessages::SendMultiplayerChallengeRequest(game, id);
    Tell(Text("CHALLENGE_SENT", {NetworkPlayers::GetNameWithId(id, false)}));
    ControllerHelper::rootUI->Close(Screen::PlayerListsUI);  // the list of players, which would hide them
}
void CardChallenges::RefuseAll() { requests.RefuseAllBut(); }

// ----------------------------------------------------------------------------------------------- the server's messages

void CardChallenges::Received(const std::string& from) {
    // If this player can't answer, the challenge is declined at once, so that the other needn't wait.
    if (challenge.isOpen || !CardMatches::IsPlayerAvailable() || CardMatches::Current() || ChatUI::IsMuted(from))
        return requests.Refuse(from);
    if (challenge.isMine && challenge.otherId == from) return AcceptChallenge(from);  // both have challenged each other
    requests.Add(from);
}

void CardChallenges::Answered(const std::string& by, bool isPossible, const Terms& terms) {
    if (isPossible && challenge.isMine && by == challenge.otherId) {
        if (!CardMatches::IsPlayerAvailable()) {  // busy with something else by now
            requests.Refuse(by);
            challenge = {};
            return;
        }
        challenge.terms = terms;
        return OpenChallenge();
    }
    if (by != challenge.otherId) return;
    SayWhyNoMatch(NetworkPlayers::IsPlayerFishing(by) ? "TRADE_FAIL_FISHING_OTHER" : "GAME_REQUEST_FAIL_ALREADY");
    challenge = {};
}

void CardChallenges::Accepted(const std::string& by, bool isPossible, const Terms& terms) {
    if (!challenge.isOpen) return;
    if (!isPossible) {
        challenge = {};
        return SayWhyNoMatch("GAME_REQUEST_FAIL_ALREADY");
    }
    if (MessageReading::IsLocal(by))
        Changed(terms);
    else if (by == challenge.otherId)
        challenge.isOtherReady = true;
    RefreshChallenge();
}

void CardChallenges::Changed(const Terms& terms) {
    if (challenge.isMine) return;
    challenge.isOtherReady = challenge.hasAsked = false;
    const auto before = std::pair(challenge.terms.type, Stake());
    challenge.terms.type = terms.type;
    if (terms.wager >= 0) challenge.terms.wager = terms.wager;
    if (before != std::pair(challenge.terms.type, Stake())) challenge.timeToRead = 2;
    if (terms.houseCut >= 0) challenge.terms.houseCut = terms.houseCut;
    RefreshChallenge();
}

void CardChallenges::Cancelled(const std::string& by) {
    requests.End(by);
    if (by != challenge.otherId) return;
    const bool wasAnswered = std::exchange(challenge, {}).isOpen;
    AudioManager::Play(SoundType::TradeWarning);
    InfoPopupUI::Say(Text("GAME_REQUEST_FAIL_CANCELLED"),
                     Text(wasAnswered ? "GAME_REQUEST_FAIL_REJECTED" : "CHALLENGE_UNANSWERED"));
}

void CardChallenges::GameRequested(const std::string& by, const Terms& terms) {
    if (!challenge.isOpen || challenge.isMine || by != challenge.otherId) return;
    Changed(terms);
    challenge.isOtherReady = true;
    RefreshChallenge();
}
void CardChallenges::GameRequestAnswered(const std::string& by, bool isPossible) {
    if (isPossible || by != challenge.otherId) return;
    challenge.hasAsked = false;  // the terms can be changed again
    RefreshChallenge();
    TellWhyNot("OOPS", Text("CARD_REFUSED"));
}
int CardChallenges::Stake() { return std::max(challenge.terms.wager, 0); }
bool CardChallenges::HasAgreed() { return challenge.isOpen && !challenge.isMine && challenge.hasAsked; }
void CardChallenges::Forget() {
    challenge = {};
    requests.RefuseAllBut();
}

void CardRehearsal::ShowChallenge() {
    CardMatches::Forget();  // a match would end it
    const auto others = NetworkPlayers::GetPlayerIdAndNameOfOtherPlayers();
    challenge = {.otherId = others.empty() ? "somebody" : others.front().playerId};
    challenge.terms = {.type = Type::CardGameBasic, .wager = 10, .houseCut = 5, .wagers = {0, 10}};
    challenge.isOpen = true;
}
