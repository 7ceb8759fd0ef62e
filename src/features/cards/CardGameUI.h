// The screen of a match: the table between the two players, whose turn it is and how long, and at the end who has won.
// It shows the match's steps one after the other (CardMatch.h); a step is a routine of its own, so a bad one doesn't
// hold up the others.
#pragma once
#include "client/ui/framework/BaseMenuUI.h"
#include "client/ui/widgets/Progressbar.h"
#include "features/cards/CardTable.h"

struct CardRank;

class CardGameUI : public BaseMenuUI {
public:
    static constexpr float turnTime = 40;  // seconds, from the end of the banner
    static constexpr float closedTable = 400;

    static void ShowOpponentsEmote(int index);

    bool MayPlay() const;  // it is the player's turn, and everything so far has been shown
    const CardTable* Table() const { return table; }

    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    Routine DoShowAnimation(bool doInstant) override;
    Routine DoHideAnimation(bool doInstant) override;
    void HardwareBackButtonPressed() override;
    void OnMisclick() override {}
    void Update() override;
    void OnDisable() override;

private:
    using Step = std::shared_ptr<const CardStep>;

    // --- Steps (CardGameUI.cpp)
    Routine LayTable(Step step);
    Routine Begin(Step step);
    Routine Draw(Step step);
    Routine Discard(Step step);
    Routine PlayMove(Step step);
    Routine PassTurn(Step step);
    Routine Refuse(Step step);
    Routine End(Step step);
    Routine ShowTurn(bool isOpponents);
    void TakeBack();
    void ShowCause(const CardStep& draw) const;
    bool IsOpponent(int player) const;

    // --- What the player does (CardGameInput.cpp)
    void Choose(int handIndex);
    void Play(CardType wanted, int slot = -1);  // the chosen card, if it is of that type
    void EndTurn();
    void AskToLeave();
    void ShowEmotes(bool open);
    void PlayEmote(int index);
    void SwitchEmotes();

    // --- Around the table (CardGamePanels.cpp)
    void ShowPlayers();
    void ShowEmote(bool isOpponents, int index);
    void PointTo(bool isOpponents);  // whose turn begins
    void ShowTimer();
    void ShowCounts();
    std::string OwnName() const;

    // --- The result (CardGameResult.cpp)
    void ShowResult(const CardStep& end);
    void ShowOutcome(bool hasWon);
    void OfferRematch(bool isPossible);
    void ShowNews();
    void ShowSeason();
    Routine CountSeason(CardSeasonResult season, bool hasWon);
    Routine CountWins(int from, bool hasWon);
    Routine ChangeLeague(int points);
    void ShowWins(int wins);
    void ShowPoints(int points);
    void ShowRank(CardRank rank);
    Routine RaiseRank(CardRank before, CardRank after);
    void LeaveResult();
    void Rematch();

    std::shared_ptr<CardMatch> shown;  // the match on the table
    Ref<CardTable> table;
    struct Panel {
        Ref<Node> glow;
        Ref<Label> seconds;
        Ref<Progressbar> time;
    };
    std::array<Panel, 2> panels;  // the player's own, and the opponent's
    RoutineHandle step, seasonCount;
    std::array<double, 2> drawsUntil{};  // when each side's last card has landed
    bool isBannerShown = false, isTurnEnded = false, isResultShown = false, hasAskedForRematch = false;
    double turnBegan = 0;  // in game seconds; 0 before the first one
    int lastSecond = 0;
    CardLeagues shownLeague{};
};
