// A playing card, wherever one is shown: on the table, in a hand, a collection or a pack. It only draws the value that
// it is given, and fits into any box. In a layout: `Card | box 0 0 172 243 | card`.
//     view->Show({.card = card, .isLarge = true, .copies = 3});
//     view->Show({.back = player.selectedCardBack});
#pragma once
#include "engine/text/RichText.h"
#include "engine/ui/Widget.h"
#include "model/data/CardValues.h"

struct CardConfig;

struct CardFace {
    CollectionCardData card;  // if there is none, the back is shown
    CardBacks back = CardBacks::Basic;
    bool isPlace = false;      // only the empty place for a card
    bool isOpponents = false;  // in the opponent's colours
    bool isGray = false;       // can't be played, or isn't owned
    bool isLarge = false;      // also shows name, rarity, edition and number
    bool isNamed = false;      // its name above it, even over a back
    bool showsCost = false;    // below it
    bool isNew = false;
    int copies = 0;                        // shown from 2; for backs, the height of the stack
    std::string note;                      // in place of the cost; on an empty place, what belongs there
    std::optional<CardElements> elements;  // the current ones; if empty, the printed ones

    bool operator==(const CardFace&) const = default;
};

std::string NameOfCardBack(CardBacks back);

class CardView : public Widget {
public:
    static constexpr Vector2 size{344, 487};  // the units for everything on the card

    float turn = 0;             // degrees; the opponent's cards are turned by 180, but their numbers stay upright
    Color glow = Color::clear;  // around it
    float lift = 0;             // distance of its shadow

    CardView() { isTouchTarget = true; }
    CardView(const CardView& other) : Widget(other) {}  // a copy has to be shown a card itself

    // If the card is still the same, numbers that have changed since the last call pop and spark.
    void Show(const CardFace& newFace);
    const CardFace& Face() const { return face; }

    void Update() override;
    void Draw(DrawList& list, const Paint& paint) override;
    Vector2 PreferredSize(float) const override { return size; }

private:
    // How a piece of an upside-down card is drawn: turned with the card, upright in its place on the card, or where it
    // is on other cards.
    enum class Lies : std::uint8_t { AsCard, Upright, Apart };
    struct Piece {
        const Sprite* sprite;
        Rect place;
        Color tint;
        Lies lies;
        bool isMirrored;
    };
    struct Writing {
        RichText text;
        Rect place;
        int element;  // -1 if it isn't an element's number
        Lies lies;
    };
    void Put(const Sprite* sprite, const Rect& place, Color tint = {}, Lies lies = Lies::AsCard,
             bool isMirrored = false);
    void Write(const std::string& text, const Rect& place, float height, int element = -1, Lies lies = Lies::Upright,
               bool wraps = false);
    void LayOutFront();
    void LayOutCharacter(const CardConfig& config);
    void LayOutRule(const CardConfig& config);
    void LayOutMarks();
    void LayOutName(const std::string& name);
    void Spark(CardElement element);
    void DrawPicture(DrawList& list, const Paint& paint, const Affine& card, ColorShift shift) const;

    CardFace face;
    std::vector<Piece> behind, before;  // the picture is drawn between them
    std::vector<Writing> writings;
    struct Change {      // of a number: it grows, changes, and shrinks again
        float time = 0;  // remaining; longer than the change if it waits for others
        bool isHigher = false;
        RichText before;
    };
    std::array<Change, 4> changes;
    float shine = 0;  // of a golden card, in degrees
};
