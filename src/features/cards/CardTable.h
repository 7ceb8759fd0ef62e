// The table of a match with everything on it: it shows the match as it is, and lets cards fly from one place to
// another. Only a card in flight is hidden at its destination.
#pragma once
#include "base/Signal.h"
#include "engine/ui/TouchArea.h"
#include "features/cards/CardMatch.h"
#include "features/cards/CardView.h"

struct CardPlace {
    enum Kind { Board, Hand, Deck, Effect, Pile, Showcase };
    Kind kind = Board;
    bool isOpponents = false;  // always false on the board
    int index = 0;             // on the board, in the hand

    static CardPlace Of(const MultiplayerCardGameStatus::Move& move, bool isOpponents = false);  // where its card goes
    bool operator==(const CardPlace&) const = default;
};

namespace CardMotions {
// How cards move: seconds, how high they rise on their way, how much larger they are there, and whether they stop to be
// seen.
struct Motion {
    float seconds, rise, growth;
    bool isShown = false;
};
inline constexpr Motion deal{0.35f, 60, 0.1f}, play{0.35f, 90, 0.25f}, discard{0.35f, 40, 0}, show{1.1f, 0, 0, true},
    announce{1.2f, 0, 0, true};  // gives time to read the opponent's card
inline constexpr float landing = 0.2f, turning = 0.4f, duel = 0.6f, zoom = 0.15f;
}  // namespace CardMotions

class CardTable : public Component {
public:
    Signal<int> handPressed;        // a finger touches a card in the player's hand
    Signal<int> placeTapped;        // on the board
    Signal<CardType> slotReleased;  // the player's effect or pile
    struct UnderWay {               // the player's move that the server hasn't answered yet
        MultiplayerCardGameStatus::Move move;
        int handIndex = -1;
    };
    std::optional<UnderWay> underWay;
    int selected = -1;       // in the player's hand
    bool isPlaying = false;  // from the first turn on; until then the whole hand is in colour
    bool isOwnTurn = false;  // colours the hand; false until the turn's banner has gone

    void LayOut(const CardMatch& newMatch);  // for a new match
    void Clear();                            // removes all cards
    Routine DropDecks();                     // card by card; the decks are hidden until then
    void Refresh();                          // after the match or one of the above has changed

    // Lets a card fly from one place to another, where it appears when it has landed.
    void Fly(const CardFace& face, CardPlace from, CardPlace to, const CardMotions::Motion& motion, float delay = 0);
    void TakeBack(int handIndex, CardPlace from);  // a card that couldn't be played there
    void Turn(int slot, float delay);              // a captured card towards its new owner, after the duel
    void ShowDuel(int attacker, int defender);
    int CountOf(bool isOpponents) const;  // cards on the board that belong to that side
    bool IsZoomed() const { return zoomTime > 0; }
    void CloseZoom();

    CardFace FaceOf(const CollectionCardData& card, bool isOpponents) const;
    std::vector<CollectionCardData> HandOf(bool isOpponents) const;  // without the card in `underWay`
    Node* NodeAt(CardPlace place) const;

    CardTable() = default;
    CardTable(const CardTable&) = delete;
    void Awake() override;
    void LateUpdate() override;  // after the routines that let cards fly

private:
    struct Spot {
        Vector2 center;
        float scale = 0, turn = 0;
    };
    struct Seat {  // a place with its card
        CardView* view = nullptr;
        CardPlace place;
        float landing = 0, x = 0;
        float turnFrom = 0, turnTo = 0, turnTime = 0;  // of a captured card; time is negative while it waits
        bool isOpponents = false;
    };
    struct Flight {
        CardView* view;
        CardPlace from, to;
        CardMotions::Motion motion;
        float time;  // negative while it waits
        Spot start;
    };
    Spot SpotOf(CardPlace place) const;
    Spot SpotOf(const Flight& flight) const;
    Vector2 Half() const { return node->rectangle->Size() / 2; }
    Seat& Make(CardPlace place);
    Seat* Find(CardPlace place) const;
    int InFlightTo(CardPlace::Kind kind, bool isOpponents) const;
    void Put(const Seat& seat, const Spot& spot) const;
    void RefreshHand(bool isOpponents);
    void RefreshPlaces();
    void RefreshSides(bool isOpponents);
    void ShowTargets();
    void Follow(Seat& seat);
    void Press(CardPlace place);
    void Release(CardPlace place);
    void StepZoom();
    static CardFace Enlarged(CardFace face);
    void Shift(bool isOpponents, int index, int by);

    const CardMatch* match = nullptr;
    std::vector<std::unique_ptr<Seat>> seats;
    std::vector<Flight> flights;
    std::vector<CardView*> spare;  // from finished flights, for the next ones
    std::array<std::vector<CollectionCardData>, 2> shownHands;
    Ref<Node> places, cards, above, veil;
    std::optional<CardPlace> pressed, enlarged;
    double pressedSince = 0;
    CardView* zoomed = nullptr;
    int deckHeight = 0;  // cards that have already dropped onto each deck
    float zoomTime = 0;  // 0 to 1
    bool zoomOpens = false;
    Spot zoomFrom;
};
