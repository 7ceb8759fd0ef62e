// The end of a match: the winner and the rewards. In the season the winning streak, the points and the league change
// one after the other, and a new rank is shown before the player leaves.
#include <algorithm>

#include "base/EnumNames.h"
#include "client/audio/AudioManager.h"
#include "client/looks/AvatarCopy.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/sprites/CardSprites.h"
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

using namespace MultiplayerMinigameUtility;
using Reason = MultiplayerMinigameExitReason;

namespace {
using CardSeasonData::winsForBonus;
constexpr float fade = 0.25f;

void FadeTo(Node* piece, float alpha) { Tweens::Alpha(piece->rectangle, alpha, fade).With(Ease::Linear); }
void Pop(Node* piece) {
    piece->SetLocalScale({1.8f, 1.8f});
    Tweens::Scale(piece, {1, 1}, 0.4f).With(Ease::BackOut);
}

// Opponents who leave during the match lose, and aren't available for a rematch.
constexpr std::pair<Reason, const char*> departures[] = {
    {Reason::OpponentLeft, "YOUR_OPPONENT_LEFT"},
    {Reason::Disconnected, "YOUR_OPPONENT_DISCONNECTED_FROM_MATCH"},
    {Reason::Forfeit, "YOUR_OPPONENT_GAVE_UP"}};
const char* DepartureFor(Reason reason) {
    const auto* found = std::ranges::find(departures, reason, &std::pair<Reason, const char*>::first);
    return found == std::end(departures) ? nullptr : found->second;
}
// The key of a text; null if no reason has to be given.
const char* WhyItIsOver(const CardMatch& match, const CardStep& end) {
    if (const char* departure = DepartureFor(end.reason)) return departure;
    if (match.type == MultiplayerMinigameType::CardGameAITournament) return "CARD_GAME_NO_POINTS";
    const int loser = 1 - end.player;
    if (match.status->IsFull() || match.status->sides[std::size_t(loser)].deck > 0) return nullptr;
    return loser == match.Me() ? "CARD_GAME_YOUR_CARDS_RAN_OUT" : "CARD_GAME_OPPONENT_CARDS_RAN_OUT";
}

void TrackEnd(const CardMatch& match, const CardStep& end) {
    const std::string reason(NameOf(end.reason));
    const bool hasWon = end.player == match.Me();
    if (!IsTournamentGame(match.type)) return NimbusAnalyticsHelper::TrackCardGamePVPEnd(match.type, reason, hasWon);
    const PlayerData& me = *StaticPlayer::playerData;
    NimbusAnalyticsHelper::TrackCardGameTournamentEnd(
        match.type, reason, hasWon, me.GetCardLeague(),
        CardSeasonData::GetCardPlayerRankFromScore(me.cardGameSkillLevel).rank,
        match.season ? match.season->ratingAfter - match.season->ratingBefore : 0, me.cardSeasonWinStreak);
}
}  // namespace

void CardGameUI::ShowResult(const CardStep& end) {
    isResultShown = true;
    ShowEmotes(false);
    RootUI& root = *ControllerHelper::rootUI;  // the question whether to leave is now pointless
    if (root.GetTopMostMenuItem() == Screen::BluePopupUI) root.Close(Screen::BluePopupUI);
    table->CloseZoom();
    for (const Panel& panel : panels) {
        panel.glow->SetActive(false);
        panel.seconds->node->SetActive(false);
    }
    ShowOutcome(end.player == shown->Me());
    const char* info = WhyItIsOver(*shown, end);
    SetLabel("Result/Panel/Outcome/Info", info ? Text(info) : "");
    OfferRematch(!DepartureFor(end.reason) && !IsTournamentGame(shown->type));
    FindGameObject("Result/Panel/Outcome/Stakes")->SetActive(false);  // both may follow later
    FindGameObject("Result/Season")->SetActive(false);
    ShowNews();
    TrackEnd(*shown, end);
}

void CardGameUI::ShowOutcome(bool hasWon) {
    Node* result = FindGameObject("Result");
    result->SetActive(true);
    result->rectangle->alpha = 0;
    FadeTo(result, 1);
    Node* panel = FindGameObject("Result/Panel");
    panel->SetLocalScale({0.6f, 0.6f});
    Tweens::Scale(panel, {1, 1}, 0.35f).With(Ease::BackOut);

    FindComponent<Image>("Result/Panel/Ribbon")->SetSprite(hasWon ? "ui/ribbon-blue" : "ui/ribbon-red");
    SetLabel("Result/Panel/Title", Text(hasWon ? "CARD_GAME_RESULT_WINNER" : "CARD_GAME_RESULT_DEFEAT"));
    FindGameObject("Result/Rank")->SetActive(false);
    Node* outcome = FindGameObject("Result/Panel/Outcome");
    outcome->SetActive(true);
    outcome->rectangle->alpha = 1;
    auto* figure = FindComponent<Figure>(outcome, "Figure");
    figure->Avatar().Wear(LooksOf(*StaticPlayer::playerData));
    figure->Avatar().Repeat(hasWon ? AnimationNames::Dance : AnimationNames::Depressed, 1, 0.4f);
    SetLabel("Result/Panel/Outcome/Name", OwnName());
    SetLabel("Result/Panel/Outcome/CapturedText", Text("CARD_GAME_CAPTURED_CARDS"));
    SetLabel("Result/Panel/Outcome/Own", std::to_string(shown->status->Count(shown->Me())));
    SetLabel("Result/Panel/Outcome/Opponents", std::to_string(shown->status->Count(1 - shown->Me())));
    AudioManager::Play(hasWon ? SoundType::CardGameYouWin : SoundType::CardGameOpponentWin);
    ScreenParticles::Play(panel, hasWon ? "CardVictory" : "CardDefeat");
}

// Shows the stake that a rematch would cost again.
void CardGameUI::OfferRematch(bool isPossible) {
    FindGameObject("Result/Rematch")->SetActive(isPossible);
    Rectangle* exit = FindGameObject("Result/Exit")->rectangle;
    exit->SetPivot({isPossible ? 1.0f : 0.5f, 0});
    exit->SetAnchoredPosition({isPossible ? -20.0f : 0.0f, 48});
    const bool hasStake = shown->wager > 0;
    FindGameObject("Result/Rematch/Stake")->SetActive(hasStake);
    if (hasStake) SetLabel("Result/Rematch/Stake/Amount", TextManager::SeparateThousandsWithSpaces(shown->wager));
    FindGameObject("Result/Rematch/Text")->rectangle->SetOffsets({20, 8}, {hasStake ? -170.0f : -20.0f, -8});
}

// Shows what arrives after the result: stakes, points, and the opponent's wish for a rematch.
void CardGameUI::ShowNews() {
    if (!isResultShown) return;
    Node *stakes = FindGameObject("Result/Panel/Outcome/Stakes"), *season = FindGameObject("Result/Season");
    if (shown->stakes != 0 && !stakes->IsActiveSelf()) {
        stakes->SetActive(true);
        FindComponent<Label>(stakes, "Text")->SetText(Text(shown->stakes > 0 ? "STAKES_WON" : "STAKES_LOST") + ":");
        FindComponent<Label>(stakes, "Amount")
            ->SetText(TextManager::SeparateThousandsWithSpaces(std::abs(shown->stakes)));
    }
    if (shown->season && !season->IsActiveSelf() && !FindGameObject("Result/Rank")->IsActiveSelf()) ShowSeason();
    auto* button = FindComponent<Button>("Result/Rematch");
    if (!button->node->IsActiveSelf()) return;
    const bool canPay = shown->stakes == 0 || shown->wager <= StaticPlayer::playerData->bc;  // once settled
    const char* obstacle = canPay ? shown->whyNoRematch : "CARD_GAME_WAGER_CANT_AFFORD_SELF";
    button->interactable = !obstacle && !hasAskedForRematch;
    if (obstacle)
        SetLabel("Result/Panel/Outcome/Info", Text(obstacle));
    else if (shown->wantsOpponentRematch && !hasAskedForRematch)
        SetLabel("Result/Panel/Outcome/Info", Text("YOUR_OPPONENT_READY_REMATCH"));
}

void CardGameUI::Rematch() {
    if (shown->whyNoRematch || std::exchange(hasAskedForRematch, true)) return;
    SetLabel("Result/Panel/Outcome/Info", Text("CARD_GAME_WAITING_FOR_OPPONENT"));
    CardMatches::AskForRematch();
}

// ------------------------------------------------------------------------------------------------------------- season

void CardGameUI::ShowSeason() {
    const CardSeasonResult& season = *shown->season;
    const bool hasWon = shown->status->winner == shown->Me();
    const int change = season.ratingAfter - season.ratingBefore,
              points = change - std::clamp(season.bonus, 0, std::max(change, 0));
    FindGameObject("Result/Season")->SetActive(true);
    FindGameObject("Result/Season")->rectangle->alpha = 1;
    SetLabel("Result/Season/DustText", Text("CARD_DUST"));
    SetLabel("Result/Season/Dust", season.dust > 0 ? "+" + std::to_string(season.dust) : "0");
    SetLabel("Result/Season/PointsText", Text("GAINED_POINTS"));
    SetLabel("Result/Season/Points",
             hasWon ? fmt::format("<#93f610>{:+}</color>", points) : fmt::format("<#FF5151>{}</color>", points));
    SetLabel("Result/Season/StreakText", Text("WIN_STREAK"));
    SetLabel("Result/Season/Bonus/Points", fmt::format("<#93f610>{:+}</color>", season.bonus));
    FindGameObject("Result/Season/Bonus")->SetActive(false);
    FindGameObject("Result/Season/Wins")->rectangle->alpha = 1;
    FindGameObject("Result/Season/NewLeague")->SetActive(false);
    FindGameObject("Result/Season/Leagues")->rectangle->alpha = 1;
    ShowWins(season.streakBefore);
    ShowPoints(season.ratingBefore);
    StopRoutine(seasonCount);
    seasonCount = StartRoutine(CountSeason(season, hasWon));
}

Routine CardGameUI::CountSeason(CardSeasonResult season, bool hasWon) {
    constexpr float before = 0.8f, counting = 1;
    co_await Wait::Seconds(before);
    co_await CountWins(std::min(season.streakBefore, winsForBonus), hasWon);
    if (season.bonus > 0) {
        FadeTo(FindGameObject("Result/Season/Wins"), 0);
        co_await Wait::Seconds(fade);
        Node* bonus = FindGameObject("Result/Season/Bonus");
        bonus->SetActive(true);
        Pop(bonus);
        ScreenParticles::Play(bonus, "CardStreak");
        AudioManager::Play(SoundType::CardGameTournamentWinningStreakBonus);
        co_await Wait::Seconds(2 * fade);
    }
    for (float time = 0; time < counting; time += Clock::deltaTime) {
        const int points = season.ratingBefore + int(float(season.ratingAfter - season.ratingBefore) * time / counting);
        if (CardSeasonData::GetCardLeagueFromRating(points) != shownLeague) {
            co_await ChangeLeague(points);
        }
        ShowPoints(points);
        co_await Wait::NextFrame();
    }
    if (CardSeasonData::GetCardLeagueFromRating(season.ratingAfter) != shownLeague) {
        co_await ChangeLeague(season.ratingAfter);
    }
    ShowPoints(season.ratingAfter);
}

// A victory ticks the next box; a defeat empties them one by one.
Routine CardGameUI::CountWins(int from, bool hasWon) {
    constexpr float each = 0.4f;
    const int to = hasWon ? std::min(from + 1, winsForBonus) : 0;
    for (int wins = from; wins != to;) {
        const int box = hasWon ? ++wins : wins--;
        ShowWins(wins);
        ScreenParticles::Play(FindGameObject(fmt::format("Result/Season/Wins/Win{}", box)),
                              hasWon ? "CardStreak" : "CardStreakLost");
        AudioManager::Play(hasWon ? SoundType::CardGameTournamentWinningStreakWin
                                  : SoundType::CardGameTournamentWinningStreakLose);
        co_await Wait::Seconds(each);
    }
}
void CardGameUI::ShowWins(int wins) {
    for (int i = 1; i <= winsForBonus; i++)
        FindComponent<Image>(fmt::format("Result/Season/Wins/Win{}", i))
            ->SetSprite(i <= wins ? "ui/misc/CardTrue" : "ui/misc/CardFalse");
}

void CardGameUI::ShowPoints(int points) {
    const CardLeagues league = CardSeasonData::GetCardLeagueFromRating(points);
    const int least = CardSeasonData::GetCardLeagueMinRating(league),
              most = CardSeasonData::GetCardLeagueMaxRating(league);
    const bool isLast = most == 0;
    Node* leagues = FindGameObject("Result/Season/Leagues");
    FindComponent<Label>(leagues, "Total")
        ->SetText(isLast ? std::to_string(points) : fmt::format("{} / {}", points, most));
    FindComponent<Progressbar>(leagues, "Bar")->SetProgress(isLast ? 1 : float(points - least) / float(most - least));
    FindComponent<Image>(leagues, "League")->sprite = CardSprites::GetLeagueSprite(league);
    FindGameObject(leagues, "NextLeague")->SetActive(!isLast);
    FindComponent<Image>(leagues, "NextLeague")->sprite =
        CardSprites::GetLeagueSprite(isLast ? league : CardLeagues(int(league) + 1));
    shownLeague = league;
}

// CountSeason waits for it.
Routine CardGameUI::ChangeLeague(int points) {
    const CardLeagues before = shownLeague, league = CardSeasonData::GetCardLeagueFromRating(points);
    Node* leagues = FindGameObject("Result/Season/Leagues");
    FadeTo(leagues, 0);
    co_await Wait::Seconds(fade);
    ShowPoints(points);
    FadeTo(leagues, 1);
    Pop(FindGameObject(leagues, "League"));
    if (league > before) {
        const int dust = shown->season->dustOfLeague;  // only if it is reached for the first time
        FindGameObject("Result/Season/NewLeague")->SetActive(true);
        SetLabel("Result/Season/NewLeague", Text("LEAGUE_REACH") + " " + TextManager::GetCardLeagueName(league) +
                                                (dust > 0 ? fmt::format("  +{} {}", dust, Text("CARD_DUST")) : ""));
        ScreenParticles::Play(FindGameObject(leagues, "League"), "CardLeague");
        AudioManager::Play(CardSeasonData::GetCardLeagueMaxRating(league) == 0
                               ? SoundType::CardGameTournamentLastLeagueReach
                               : SoundType::CardGameTournamentLeagueReach);
    }
    co_await Wait::Seconds(2 * fade);
}

// --------------------------------------------------------------------------------------------------------------- rank

void CardGameUI::LeaveResult() {
    if (!shown || !shown->season) return CardMatches::Leave();
    const CardRank before = CardSeasonData::GetCardPlayerRankFromScore(shown->season->skillBefore),
                   after = CardSeasonData::GetCardPlayerRankFromScore(shown->season->skillAfter);
    if (after <= before) return CardMatches::Leave();
    shown->season->skillBefore = shown->season->skillAfter;  // so that the next tap leaves
    StopRoutine(seasonCount);
    seasonCount = StartRoutine(RaiseRank(before, after));
}

void CardGameUI::ShowRank(CardRank rank) {
    const Sprite* badge = CardSprites::GetPlayerRankSprite(rank.rank);
    const std::string tier = rank.tier > 0 ? std::to_string(rank.tier) : "";
    FindComponent<Image>("Result/Rank/Badge")->sprite = badge;
    SetLabel("Result/Rank/Badge/Tier", tier);
    SetLabel("Result/Rank/Name", NameOfCardRank(rank));
    FindComponent<Image>("Own/Rank")->sprite = badge;
    SetLabel("Own/Rank/Tier", tier);
}

Routine CardGameUI::RaiseRank(CardRank before, CardRank after) {
    constexpr float isSeen = 0.8f;
    FadeTo(FindGameObject("Result/Panel/Outcome"), 0);
    FadeTo(FindGameObject("Result/Season"), 0);
    co_await Wait::Seconds(fade);
    FindGameObject("Result/Panel/Outcome")->SetActive(false);
    FindGameObject("Result/Season")->SetActive(false);
    FindComponent<Image>("Result/Panel/Ribbon")->SetSprite("ui/ribbon-blue");
    SetLabel("Result/Panel/Title", Text("RANK_UP"));
    Node* rank = FindGameObject("Result/Rank");
    rank->SetActive(true);
    rank->rectangle->alpha = 0;
    FadeTo(rank, 1);
    ShowRank(before);
    co_await Wait::Seconds(isSeen);
    // From the second tier of a rank on, only the number on the badge changes.
    const bool isTier = after.tier > 1;
    Node* changing = FindGameObject(isTier ? "Result/Rank/Badge/Tier" : "Result/Rank/Badge");
    FadeTo(changing, 0);
    co_await Wait::Seconds(fade);
    ShowRank(after);
    FadeTo(changing, 1);
    Pop(changing);
    ScreenParticles::Play(changing, "CardLeague");
    AudioManager::Play(isTier ? SoundType::CardGameLegendTierUp : SoundType::CardGameRankUp);
}
