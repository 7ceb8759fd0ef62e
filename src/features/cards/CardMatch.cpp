#include "features/cards/CardMatch.h"

#include "base/EnumNames.h"
#include "base/Log.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/looks/AvatarCopy.h"
#include "client/looks/PlayerRequests.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/SceneLoader.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/popups/InfoPopupUI.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "features/cards/Cards.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/CardRequests.h"

using namespace MultiplayerMinigameUtility;
using Reason = MultiplayerMinigameExitReason;

namespace {
std::shared_ptr<CardMatch> match;
std::optional<double> searchCancelled;  // when, by the real clock

void CloseScreen() {
    if (RootUI* root = ControllerHelper::rootUI) root->Close(Screen::CardGameUI);
}
// Matches and cancelled searches don't outlive the world: a player who reconnects is led back to the match.
const WorldScreensListener ENTRY{nullptr, [] {
                                     CardMatches::Forget();
                                     searchCancelled.reset();
                                 }};
}  // namespace

std::shared_ptr<CardMatch> CardMatches::Current() { return match; }

void CardMatches::NoteSearch(bool isOn) { searchCancelled = isOn ? std::nullopt : std::optional(Clock::unscaledTime); }
bool CardMatches::WasSearchCancelled(double secondsAgo) {
    return searchCancelled && Clock::unscaledTime - *searchCancelled < secondsAgo;
}

bool CardMatches::IsPlayerAvailable() {
    const WorldController* world = ControllerHelper::worldController;
    return world && world->player && !InventoryControl::IsTradeOpen() && !IsPlayingMinigame();
}

CardOpponent CardMatches::OpponentNamed(const std::string& id) {
    CardOpponent opponent{.id = id, .name = NetworkPlayers::GetNameWithId(id, false)};
    if (const PlayerData* record = NetworkPlayers::GetNetworkPlayerData(id)) {
        opponent.looks = LooksOf(*record);
        opponent.skillLevel = record->cardGameSkillLevel;
    }
    return opponent;
}

void CardMatches::Show(std::shared_ptr<CardMatch> newMatch) {
    match = std::move(newMatch);
    if (RootUI* root = ControllerHelper::rootUI) root->Open(Screen::CardGameUI);
}

void CardMatches::Prepare(MultiplayerMinigameType type, CardOpponent opponent, int wager) {
    if (!IsCardGame(type) || opponent.id.empty()) return Fail(Reason::InvalidGameSetup);
    if (!ControllerHelper::rootUI || !IsPlayerAvailable()) return Fail(Reason::LocalPlayerUnavailable);
    PlayerRequests::RefuseAll();  // others who have asked needn't wait
    auto newMatch = std::make_shared<CardMatch>();
    newMatch->type = type;
    newMatch->opponent = std::move(opponent);
    newMatch->wager = wager;
    Show(std::move(newMatch));
    OutgoingMessages::SendMultiplayerMinigameReadyToPlay(type);
}

void CardMatches::Fail(Reason reason) {
    LogInfo("No card match: {}", NameOf(reason));
    OutgoingMessages::CancelAnyMultiplayerMinigame();
    Drop();
    std::string name(NameOf(reason));
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::toupper(letter)); });
    AudioManager::Play(SoundType::TradeWarning);
    const std::string key = "MINIGAME_FAIL_REASON_" + name;
    InfoPopupUI::Say(Text("GAME_OVER"),
                     Text(TextManager::LocalizationKeyExists(key) ? key : "MINIGAME_FAIL_REASON_UNKNOWN"));
}

void CardMatches::Leave() {
    if (!match) return CloseScreen();
    const bool leavesWorld = match->leavesWorldAfter;
    Drop();
    OutgoingMessages::CancelAnyMultiplayerMinigame();
    if (leavesWorld) SceneLoader::PlayerLeftWorldForMainMenu();
}
void CardMatches::Forget() { match.reset(); }
void CardMatches::Drop() {
    match.reset();
    CloseScreen();
}

void CardMatches::AskForRematch() {
    if (!match) return;
    const std::string& id = match->opponent.id;
    if (match->opponent.IsComputer()) {  // which always agrees
        NoteSearch(true);
        return OutgoingMessages::SendMultiplayerMinigameMatchmakingRequest(match->type);
    }
    if (match->wantsOpponentRematch)
        OutgoingMessages::AcceptMultiplayerMinigameRequest(match->type, match->wager, id, true);
    else
        OutgoingMessages::SendMultiplayerMinigameRematchRequest(match->type, match->wager, id);
    NimbusAnalyticsHelper::TrackCardGamePVPRematch(match->type, match->wantsOpponentRematch ? "accepted" : "requested");
}

bool MultiplayerMinigameUtility::KeepsPlayerInWorld() {
    if (!match || !match->status || !IsTournamentGame(match->type)) return false;
    match->leavesWorldAfter = true;
    return true;
}
