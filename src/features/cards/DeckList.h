// The cards of a deck in a list, a row for each kind. It moves from the deck that it shows to the next one: what is new
// grows in, what is gone shrinks away; a higher count comes down on its row, a lower one flies off.
//     deck->tapped.Add(this, [this](CollectionCardData card) { Remove(card); });
//     deck->MoveTo(player.basicDeck);
// In a layout:
//     Deck | use DeckList | fill 20
#pragma once
#include "base/Signal.h"
#include "engine/text/RichText.h"
#include "engine/ui/Widget.h"
#include "model/player/CollectionCardData.h"

// One row: a strip of the card, its name, what it costs, and how many there are.
class DeckRow : public Widget {
public:
    static constexpr Vector2 size{560, 102};
    float countScale = 1, countAlpha = 1;

    DeckRow() { isTouchTarget = true; }
    DeckRow(const DeckRow& other) : Widget(other) {}
    void Show(const CollectionCardData& card);
    void Draw(DrawList& list, const Paint& paint) override;
    Vector2 PreferredSize(float) const override { return size; }

private:
    CollectionCardData shown;
    const Sprite *background = nullptr, *border = nullptr, *pip = nullptr;
    RichText name, count;
};

class DeckList : public Component {
public:
    Signal<CollectionCardData> tapped;  // one copy of the card

    void Show(std::vector<CollectionCardData> deck);  // at once
    void MoveTo(std::vector<CollectionCardData> deck);
    void Wait(float seconds);  // before it moves: the new card is still on its way
    bool IsMoving() const { return isMoving; }
    Vector2 PlaceOf(const CollectionCardData& card) const;  // on the screen, where the list shows it or goes on to it

    void Update() override;
    void OnDisable() override { time = 1; }  // it is there when the list is seen again

private:
    struct Entry {
        CollectionCardData card;
        int before, after;  // copies
    };
    void Fill();
    void ShowTime();
    void Spark();                          // where a count changes
    std::vector<CollectionCardData> deck;  // that it shows, or moves to
    std::vector<Entry> entries;
    float time = 1;  // of the move, 0 to 1; negative while it waits
    bool isMoving = false;
};
