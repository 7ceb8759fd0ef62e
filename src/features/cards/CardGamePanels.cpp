// What stands around the table of a match: the two players, their time and their cards; and the result at the end.
#include <algorithm>
#include <numbers>

#include "base/EnumNames.h"
#include "client/audio/AudioManager.h"
#include "client/looks/AvatarCopy.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/sprites/CardSprites.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/Figure.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/ui/widgets/ScreenParticles.h"
#include "engine/scene/Clock.h"
#include "engine/tween/Tween.h"
#include "features/cards/CardGameUI.h"
#include "features/cards/RankNames.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/config/text/ValueNames.h"
#include "model/data/CardSeasonData.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/CardRequests.h"

using namespace MultiplayerMinigameUtility;
using Reason = MultiplayerMinigameExitReason;

namespace {
constexpr Color normalTime{0.45f, 0.85f, 0.45f}, warningTime{0.98f, 0.8f, 0.3f}, endingTime{0.95f, 0.35f, 0.3f};
constexpr int countdown = 10;
constexpr float narrowTable = 738, wideTable = 1170;

std::string OwnName() {
    const PlayerData& me = *StaticPlayer::playerData;
    return me.adminWantsToGoUndercoverMode ? me.adminsNameOnUndercoverMode : StaticPlayer::theRealPlayername;
}
}  // namespace

// -------------------------------------------------------------------------------------------------------------- the
// players

void CardGameUI::ShowPlayers() {
    const auto show = [&](const std::string& panel, const std::string& name, const std::optional<PlayerFaceData>& looks,
                          int skill) {
        SetLabel(panel + "/Name", name);
        auto* figure = FindComponent<Figure>(panel + "/Figure");
        if (looks)
            figure->Avatar().Wear(*looks);
        else
            figure->Clear();
        Node* rank = FindGameObject(panel + "/Rank");
        rank->SetActive(skill >= 0);
        const CardRank shownRank = CardSeasonData::GetCardPlayerRankFromScore(skill);
        rank->GetComponent<Image>()->sprite = CardSprites::GetPlayerRankSprite(shownRank.rank);
        SetLabel(panel + "/Rank/Tier", shownRank.tier > 0 ? std::to_string(shownRank.tier) : "");
    };
    for (const Panel& panel : panels) {
        panel.glow->SetActive(false);
        panel.seconds->node->SetActive(false);
        panel.time->SetProgress(1);
    }
    const auto match = CardMatches::Current();
    const PlayerData& me = *StaticPlayer::playerData;
    const PlayerFaceData own = LooksOf(me);
    show("Own", OwnName(), own, me.cardGameSkillLevel);
    if (!match) {
        show("Opponent", Text("WAITING_FOR_PLAYERS"), std::nullopt, -1);
    } else if (match->opponent.IsComputer()) {  // it plays with the player's own cards, and clothes
        show("Opponent", match->opponent.name, own, 0);
    } else {
        show("Opponent", match->opponent.name, match->opponent.looks, match->opponent.skillLevel);
    }
    const bool isAdvanced = match && match->status && !match->status->IsBasic();
    FindGameObject("EndTurn")->SetActive(isAdvanced);
    FindGameObject("Board")->rectangle->SetWidth(isAdvanced ? wideTable : narrowTable);
    FindGameObject("Waiting")->SetActive(!match || !match->status);
    FindGameObject("Result")->SetActive(false);
    FindGameObject("Banner")->SetActive(false);
    ShowCounts();
}

void CardGameUI::ShowCounts() {
    const bool hasTable = shown && shown->status;
    SetLabel("Own/Count", hasTable ? std::to_string(table->CountOf(false)) : "0");
    SetLabel("Opponent/Count", hasTable ? std::to_string(table->CountOf(true)) : "0");
    for (const bool isOpponents : {false, true}) {
        const int player = hasTable ? (isOpponents ? 1 - shown->Me() : shown->Me()) : 0;
        const std::string deck = hasTable ? std::to_string(shown->status->sides[std::size_t(player)].deck) : "";
        SetLabel(isOpponents ? "OpponentsDeck" : "OwnDeck", deck);
    }
}

void CardGameUI::ShowOpponentsEmote(int index) {
    const RootUI* root = ControllerHelper::rootUI;
    auto* screen = root ? dynamic_cast<CardGameUI*>(root->GetMenufromCache(Screen::CardGameUI)) : nullptr;
    if (screen && screen->shown && StaticPlayer::playerData->cardGameBodyExpressionsEnabled)
        screen->ShowEmote(true, index);
}
void CardGameUI::ShowEmote(bool isOpponents, int index) {
    const auto& emotes = CardConfigData::playerBodyExpressionsAtCardGameUI;
    if (index < 0 || index >= int(emotes.size())) return;
    AvatarCopy& avatar = FindComponent<Figure>(isOpponents ? "Opponent/Figure" : "Own/Figure")->Avatar();
    avatar.PlayMainAnimation(emotes[std::size_t(index)]);
    avatar.CallLater(avatar.PlayTimeOf(emotes[std::size_t(index)]),
                     [&avatar] { avatar.PlayMainAnimation(AnimationNames::Idle); });
}

// The own turn ends by itself, once.
void CardGameUI::ShowTimer() {
    if (!shown->status || shown->hasEnded || turnBegan == 0 || isBannerShown) return;
    const bool isMine = table->isOwnTurn;
    const Panel &panel = panels[!isMine], &other = panels[isMine];
    const float left = std::max(turnTime - float(Clock::time - turnBegan), 0.0f);
    panel.time->SetProgress(left / turnTime);
    panel.time->barImage->color = left <= 10 ? endingTime : left <= 20 ? warningTime : normalTime;
    panel.glow->SetActive(true);
    other.glow->SetActive(false);
    other.seconds->node->SetActive(false);
    const int second = int(std::ceil(left));
    panel.seconds->node->SetActive(second <= countdown && !isTurnEnded);
    if (second != lastSecond && second <= countdown) {
        panel.seconds->SetText(std::to_string(second));
        panel.seconds->node->SetLocalScale({1.4f, 1.4f});
        Tweens::Scale(panel.seconds->node, {1, 1}, 0.3f).With(Ease::QuadOut);
        if (isMine && !isTurnEnded)
            AudioManager::Play(second == 0 ? SoundType::CardGameNumericTimerZero
                                           : SoundType::CardGameNumericTimerChange);
    }
    lastSecond = second;
    if (left <= 0 && isMine) EndTurn();

    // With nothing left to play the button asks for itself.
    if (shown->status->IsBasic()) return;
    const auto& hand = shown->status->sides[std::size_t(shown->Me())].hand;
    const bool canPlay = std::ranges::any_of(
        hand, [&](const CollectionCardData& card) { return shown->status->CanPlay(card.cardType); });
    const bool asks = isMine && !canPlay && !isTurnEnded && !table->underWay;
    const float size = asks ? 1 + 0.05f * float(std::sin(Clock::time * 5)) : 1;
    FindGameObject("EndTurn")->SetLocalScale({size, size});
    FindComponent<Button>("EndTurn")->interactable = isMine && !isTurnEnded;
}

// --------------------------------------------------------------------------------------------------------------- the
// result

void CardGameUI::ShowResult(const CardStep& end) {
    const CardMatch& match = *shown;
    const auto& status = *match.status;
    const bool hasWon = end.player == match.Me(), isSeason = IsTournamentGame(match.type);
    isResultShown = true;
    ShowEmotes(false);
    RootUI& root = *ControllerHelper::rootUI;  // nobody needs to be asked any longer whether he is sure
    if (root.GetTopMostMenuItem() == Screen::BluePopupUI) root.Close(Screen::BluePopupUI);
    table->CloseZoom();
    for (const Panel& panel : panels) {
        panel.glow->SetActive(false);
        panel.seconds->node->SetActive(false);
    }
    Node* result = FindGameObject("Result");
    result->SetActive(true);
    result->rectangle->alpha = 0;
    Tweens::Alpha(result->rectangle, 1, 0.3f).With(Ease::Linear);
    Node* panel = FindGameObject("Result/Panel");
    panel->SetLocalScale({0.6f, 0.6f});
    Tweens::Scale(panel, {1, 1}, 0.35f).With(Ease::BackOut);

    FindComponent<Image>("Result/Panel/Ribbon")->SetSprite(hasWon ? "ui/ribbon-blue" : "ui/ribbon-red");
    SetLabel("Result/Panel/Title", Text(hasWon ? "CARD_GAME_RESULT_WINNER" : "CARD_GAME_RESULT_DEFEAT"));
    auto* figure = FindComponent<Figure>("Result/Panel/Figure");
    figure->Avatar().Wear(LooksOf(*StaticPlayer::playerData));
    figure->Avatar().Repeat(hasWon ? AnimationNames::Dance : AnimationNames::Depressed, 1, 0.4f);
    SetLabel("Result/Panel/Name", OwnName());
    SetLabel("Result/Panel/CapturedText", Text("CARD_GAME_CAPTURED_CARDS"));
    SetLabel("Result/Panel/Own", std::to_string(status.Count(match.Me())));
    SetLabel("Result/Panel/Opponents", std::to_string(status.Count(1 - match.Me())));
    AudioManager::Play(hasWon ? SoundType::CardGameYouWin : SoundType::CardGameOpponentWin);
    ScreenParticles::Play(panel, hasWon ? "CardVictory" : "CardDefeat");

    const bool hasGone =
        end.reason == Reason::OpponentLeft || end.reason == Reason::Disconnected || end.reason == Reason::Forfeit;
    const int loser = 1 - end.player;
    const char* info = end.reason == Reason::OpponentLeft   ? "YOUR_OPPONENT_LEFT"
                       : end.reason == Reason::Disconnected ? "YOUR_OPPONENT_DISCONNECTED_FROM_MATCH"
                       : end.reason == Reason::Forfeit      ? "YOUR_OPPONENT_GAVE_UP"
                       : status.IsFull() || status.sides[std::size_t(loser)].deck > 0 ? nullptr
                       : hasWon ? "CARD_GAME_OPPONENT_CARDS_RAN_OUT"
                                : "CARD_GAME_YOUR_CARDS_RAN_OUT";
    SetLabel("Result/Panel/Info", info ? Text(info) : "");
    const bool mayPlayAgain = !hasGone && !isSeason;
    FindGameObject("Result/Rematch")->SetActive(mayPlayAgain);
    Rectangle* exit = FindGameObject("Result/Exit")->rectangle;
    exit->SetPivot({mayPlayAgain ? 1.0f : 0.5f, 0});
    exit->SetAnchoredPosition({mayPlayAgain ? -20.0f : 0.0f, 48});
    FindComponent<Button>("Result/Rematch")->interactable = true;
    FindGameObject("Result/Panel/Stakes")->SetActive(false);  // they may come later
    FindGameObject("Result/Season")->SetActive(isSeason);
    const std::string reason(NameOf(end.reason));
    if (!isSeason) return NimbusAnalyticsHelper::TrackCardGamePVPEnd(match.type, reason, hasWon);
    const PlayerData& me = *StaticPlayer::playerData;
    NimbusAnalyticsHelper::TrackCardGameTournamentEnd(
        match.type, reason, hasWon, me.GetCardLeague(),
        CardSeasonData::GetCardPlayerRankFromScore(me.cardGameSkillLevel).rank,
        match.season ? match.season->ratingAfter - match.season->ratingBefore : 0, me.cardSeasonWinStreak);
    ShowSeason(hasWon);
}

void CardGameUI::ShowSeason(bool hasWon) {
    if (!shown->season) return FindGameObject("Result/Season")->SetActive(false);
    const CardSeasonResult& season = *shown->season;
    const int change = season.ratingAfter - season.ratingBefore;
    SetLabel("Result/Season/DustText", Text("CARD_DUST"));
    SetLabel("Result/Season/Dust", "+" + std::to_string(season.dust));
    SetLabel("Result/Season/PointsText", Text("GAINED_POINTS"));
    SetLabel("Result/Season/Points", fmt::format("<{}>{:+}</color>", change < 0 ? "#FF5151" : "#93f610", change));
    SetLabel("Result/Season/StreakText", Text("WIN_STREAK"));
    SetLabel("Result/Season/Bonus", season.bonus > 0 ? "<#93f610>+" + std::to_string(season.bonus) + "</color>" : "");
    const int streak = hasWon ? season.streakBefore + 1 : 0;
    for (int i = 1; i <= 3; i++) {
        const std::string box = fmt::format("Result/Season/Win{}", i);
        FindComponent<Image>(box)->SetSprite(i <= streak ? "ui/misc/CardTrue" : "ui/misc/CardFalse");
        if (i == std::min(streak, 3)) ScreenParticles::Play(FindGameObject(box), "CardStreak");
    }
    AudioManager::Play(season.bonus > 0 ? SoundType::CardGameTournamentWinningStreakBonus
                       : hasWon         ? SoundType::CardGameTournamentWinningStreakWin
                                        : SoundType::CardGameTournamentWinningStreakLose);
    FindGameObject("Result/Season/NewLeague")->SetActive(false);
    shownLeague = CardSeasonData::GetCardLeagueFromRating(season.ratingBefore);
    ShowPoints(season.ratingBefore);
    StartRoutine(CountPoints(season.ratingBefore, season.ratingAfter));
}

Routine CardGameUI::CountPoints(int from, int to) {
    constexpr float before = 0.8f, counting = 1;
    co_await Wait::Seconds(before);
    for (float time = 0; time < counting; time += Clock::deltaTime) {
        ShowPoints(from + int(float(to - from) * time / counting));
        co_await Wait::NextFrame();
    }
    ShowPoints(to);
}

void CardGameUI::ShowPoints(int points) {
    const CardLeagues league = CardSeasonData::GetCardLeagueFromRating(points);
    const int least = CardSeasonData::GetCardLeagueMinRating(league),
              most = CardSeasonData::GetCardLeagueMaxRating(league);
    const bool isLast = most == 0;
    SetLabel("Result/Season/Total", isLast ? std::to_string(points) : fmt::format("{} / {}", points, most));
    FindComponent<Progressbar>("Result/Season/Bar")
        ->SetProgress(isLast ? 1 : float(points - least) / float(most - least));
    FindComponent<Image>("Result/Season/League")->sprite = CardSprites::GetLeagueSprite(league);
    FindGameObject("Result/Season/NextLeague")->SetActive(!isLast);
    FindComponent<Image>("Result/Season/NextLeague")->sprite =
        CardSprites::GetLeagueSprite(isLast ? league : CardLeagues(int(league) + 1));
    if (league > shownLeague) {
        Node* icon = FindGameObject("Result/Season/League");
        icon->SetLocalScale({1.8f, 1.8f});
        Tweens::Scale(icon, {1, 1}, 0.4f).With(Ease::BackOut);
        FindGameObject("Result/Season/NewLeague")->SetActive(true);
        SetLabel("Result/Season/NewLeague", Text("LEAGUE_REACH") + " " + TextManager::GetCardLeagueName(league));
        ScreenParticles::Play(icon, "CardLeague");
        AudioManager::Play(isLast ? SoundType::CardGameTournamentLastLeagueReach
                                  : SoundType::CardGameTournamentLeagueReach);
    }
    shownLeague = league;
}

// ---------------------------------------------------------------------------------------------------- and another
// match?

// What comes after the result: the stakes, and what the opponent wants.
void CardGameUI::ShowRematch() {
    if (!isResultShown) return;
    Node* stakes = FindGameObject("Result/Panel/Stakes");
    if (shown->stakes != 0 && !stakes->IsActiveSelf()) {
        stakes->SetActive(true);
        SetLabel("Result/Panel/Stakes/Text", Text(shown->stakes > 0 ? "STAKES_WON" : "STAKES_LOST") + ":");
        SetLabel("Result/Panel/Stakes/Amount", TextManager::SeparateThousandsWithSpaces(std::abs(shown->stakes)));
    }
    auto* button = FindComponent<Button>("Result/Rematch");
    if (!button->node->IsActiveSelf() || !button->interactable) return;
    if (shown->isRematchRefused) {
        button->interactable = false;
        SetLabel("Result/Panel/Info", Text("YOUR_OPPONENT_REFUSED_REMATCH"));
    } else if (shown->wantsOpponentRematch) {
        SetLabel("Result/Panel/Info", Text("YOUR_OPPONENT_READY_REMATCH"));
    }
}

void CardGameUI::Rematch() {
    if (shown->isRematchRefused || std::exchange(hasAskedForRematch, true)) return;
    if (shown->opponent.IsComputer()) {  // it is always ready
        const MultiplayerMinigameType type = shown->type;
        return OutgoingMessages::SendMultiplayerMinigameMatchmakingRequest(type);
    }
    SetLabel("Result/Panel/Info", Text("CARD_GAME_WAITING_FOR_OPPONENT"));
    FindComponent<Button>("Result/Rematch")->interactable = false;
    CardMatches::AskForRematch();
}

// A new rank is worth a look of its own, before one goes.
void CardGameUI::LeaveResult() {
    if (!shown) return CardMatches::Leave();
    if (shown->season) {
        const CardRank before = CardSeasonData::GetCardPlayerRankFromScore(shown->season->skillBefore),
                       after = CardSeasonData::GetCardPlayerRankFromScore(shown->season->skillAfter);
        if (after > before) {
            shown->season->skillBefore = shown->season->skillAfter;
            Node* season = FindGameObject("Result/Season");
            season->SetActive(false);
            FindComponent<Image>("Result/Panel/Ribbon")->SetSprite("ui/ribbon-blue");
            SetLabel("Result/Panel/Title", Text("RANK_UP"));
            SetLabel("Result/Panel/Info", NameOfCardRank(after));
            FindComponent<Image>("Own/Rank")->sprite = CardSprites::GetPlayerRankSprite(after.rank);
            ScreenParticles::Play(FindGameObject("Result/Panel"), "CardLeague");
            return AudioManager::Play(after.tier > 1 ? SoundType::CardGameLegendTierUp : SoundType::CardGameRankUp);
        }
    }
    CardMatches::Leave();
}
