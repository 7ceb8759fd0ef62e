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

    static CardCollectionScreen* Current();  // null when it wasn't made yet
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
    void FlyIntoDeck(const CardView& card);  // from where it is seen now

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

    std::int64_t standingsOf = 0;  // season that was asked for last
    double standingsAsked = 0;
    bool wasBattleHour = false;
    bool isTold = false;  // of battle hours, also in the world
    std::int64_t shownSeason = 0;
    MultiplayerMinigameType searched{};    // the game for which an opponent is looked for
    View searchedFrom = View::Tournament;  // where the search leads back to
    bool isSearchDue = false;              // the server has still to be asked
    double searchEnds = 0;                 // as far as one can say; 0 until the server has answered
};
