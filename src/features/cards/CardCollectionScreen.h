// The home of the card game: all cards, their backs, the two decks, and the season with its matches.
#pragma once
#include "client/ui/framework/PopupMenuUI.h"
#include "features/cards/CardAlbum.h"
#include "features/cards/CardList.h"

class CardView;
struct CardFace;

class CardCollectionScreen : public PopupMenuUI {
public:
    using View = CardCollectionUI::CollectionView;

    static CardCollectionScreen* Current();  // null if it hasn't been created yet
    static inline View viewOnOpen = View::OwnedCards;
    static inline int veilLayer = 0;

    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    int GetBlackVeilLayer() const override { return veilLayer; }
    void HardwareBackButtonPressed() override;
    void Update() override;
    void HideCompleted() override;

    // --- The cards (CardCollectionUI.cpp)
    void Show(View newView);
    void ShowCards();
    void ShowDecks();
    void FlyIntoDeck(const CardView& card);  // from where the card is shown

    // --- The season (CardSeasonView.cpp)
    void ShowOwnLeague();
    bool ShowRating(const std::string& bar);
    void ShowSeason();
    void ShowStandings(const std::vector<CardStanding>& places, const std::optional<CardStanding>& own);
    void EndSearch();
    bool IsSearching() const { return node->IsActive() && view == View::Matchmaking; }
    void Estimate(int seconds);

private:
    void BindFilters();
    void ShadeFilters();
    CardFace FaceAt(int index) const;
    void Turn(int pages);
    void OpenCard(int index);
    void OpenDeckCard(CollectionCardData card);
    void LeaveDeck();
    void GoBack();
    bool IsDeckView() const { return view == View::BuildDeckBasic || view == View::BuildDeckAdvanced; }
    CardDeckType Deck() const { return view == View::BuildDeckBasic ? CardDeckType::Basic : CardDeckType::Advanced; }

    void BindSeason();
    void AskForStandings();
    void Play(MultiplayerMinigameType game);
    void Claim();
    void CancelSearch();
    void ShowTimes();

    View view = View::OwnedCards;
    CardFilter filter;
    std::vector<CollectionCardData> cards;
    int page = 0;

    std::int64_t standingsOf = 0;  // the season last requested
    double standingsAsked = 0;
    bool wasBattleHour = false;
    bool isTold = false;  // the switch for notices of battle hours
    std::int64_t shownSeason = 0;
    MultiplayerMinigameType searched{};    // the game to find an opponent for
    View searchedFrom = View::Tournament;  // shown again after the search
    bool isSearchDue = false;              // the request hasn't been sent yet
    double searchEnds = 0;                 // an estimate; 0 until the server has answered
};
