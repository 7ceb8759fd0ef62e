// The cards of a deck in a list, with a row for each kind. Changes are animated: new rows grow in, removed ones shrink
// away, a higher count drops onto its row, and a lower one flies off.
//     deck->tapped.Add(this, [this](CollectionCardData card) { Remove(card); });
//     deck->MoveTo(player.basicDeck);
// In a layout:
//     Deck | use DeckList | fill 20
#pragma once
#include "base/Signal.h"
#include "engine/text/RichText.h"
#include "engine/ui/Widget.h"
#include "model/player/CollectionCardData.h"

// One row: a strip of the card, with its name, cost and count.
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

    void Show(std::vector<CollectionCardData> deck);  // without animation
    void MoveTo(std::vector<CollectionCardData> deck);
    void Wait(float seconds);  // before the animation, while the new card is still in flight
    bool IsMoving() const { return isMoving; }
    Vector2 PlaceOf(const CollectionCardData& card) const;  // on the screen, within the visible part of the list

    void Update() override;
    void OnDisable() override { time = 1; }  // the animation is over when the list is shown again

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
    float time = 1;  // of the animation, 0 to 1; negative while it waits
    bool isMoving = false;
};
