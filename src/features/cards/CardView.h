// One playing card wherever one is seen: on the table, in a hand, a collection, a pack. It draws a value and keeps
// nothing of its own; it fits into whatever box it gets. In a layout: `Card | box 0 0 172 243 | card`.
//     view->Show({.card = card, .isLarge = true, .copies = 3});
//     view->Show({.back = player.selectedCardBack});
#pragma once
#include "engine/text/RichText.h"
#include "engine/ui/Widget.h"
#include "model/data/CardValues.h"

struct CardConfig;

struct CardFace {
    CollectionCardData card;  // without one it shows its back
    CardBacks back = CardBacks::Basic;
    bool isPlace = false;      // nothing but a place where a card may lie
    bool isOpponents = false;  // in the opponent's colours
    bool isGray = false;       // can't be played, isn't held
    bool isLarge = false;      // with what a small one has no room for: name, rarity, edition, number
    bool isNamed = false;      // its name above it, also over a back
    bool showsCost = false;    // below it
    bool isNew = false;
    int copies = 0;                        // written from 2; so many backs lie one upon the other
    std::string note;                      // in place of the cost; what belongs on an empty place
    std::optional<CardElements> elements;  // as they are now; without, as they are printed

    bool operator==(const CardFace&) const = default;
};

std::string NameOfCardBack(CardBacks back);

class CardView : public Widget {
public:
    static constexpr Vector2 size{344, 487};  // the measure of all that stands on it

    float turn = 0;             // degrees; the opponent's cards lie turned by 180, their numbers stay upright
    Color glow = Color::clear;  // around it
    float lift = 0;             // how far its shadow falls from it

    CardView() { isTouchTarget = true; }
    CardView(const CardView& other) : Widget(other) {}  // a copy is shown something of its own

    // Numbers that have changed since the last time pop and spark, when the card is still the same.
    void Show(const CardFace& newFace);
    const CardFace& Face() const { return face; }

    void Update() override;
    void Draw(DrawList& list, const Paint& paint) override;
    Vector2 PreferredSize(float) const override { return size; }

private:
    // On a card that is turned, whose letters are to be read: as the card lies, upright in its place there, or where it
    // is seen on others.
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
        int element;  // -1 for what is no element's number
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
    std::vector<Piece> behind, before;  // the picture stands between
    std::vector<Writing> writings;
    struct Change {      // of a number: it grows, is another one, and shrinks again
        float time = 0;  // that is left; at first it may wait for others
        bool isHigher = false;
        RichText before;
    };
    std::array<Change, 4> changes;
    float shine = 0;  // of a golden card, in degrees
};
