// Makes room for everything that hangs over heads: speech, the texts of signs, requests, names. Each item computes its
// place as if it were alone, passes it to `Place` in every frame in which it is visible, and is drawn `Shift` away from
// there.
//
// Buttons over tiles don't move, as fingers aim at them; nor do signs and faces. Everything else stays on the screen
// and clear of the heads-up display. The newest words hang lowest, and push up what they would cover. Names are placed
// last, those of companions after those of players: above the head or, if there is no room, under the feet.
#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "base/Vectors.h"

class Hanging {
public:
    enum class Kind : std::uint8_t { Fixed, Request, Words, Name, CompanionsName };

    explicit Hanging(Kind kind);
    Hanging(const Hanging& other) : Hanging(other.kind) {}
    Hanging& operator=(const Hanging&) = delete;
    ~Hanging();

    void Renew();  // called for new words: makes them the newest
    // In screen pixels. `underFeet` is how far below that there is an alternative place, for names and words.
    void Place(const Rect& alone, float underFeet = 0);
    Vector2 Shift() const { return shift; }
    bool IsInSight() const { return isInSight; }  // false if its speaker is beyond the screen's edge

private:
    friend struct OverHeads;
    void GoTowards(Vector2 place, float seconds);
    Kind kind;
    bool isPlaced = false, isInSight = true;
    bool hasPlace = false;  // in the last frame; an item without one doesn't slide to its first place
    std::uint32_t age = 0;  // a running number: the newest has the highest
    Rect alone;
    float underFeet = 0;
    Vector2 shift, target;
    float secondsLeft = 0;  // until `shift` reaches `target`
};

struct OverHeads {
    struct Screen {
        Rect free;                  // without the bar at the top
        std::vector<Rect> atSides;  // the display's buttons, in columns on the left and right
        Rect belt;                  // the drawer at the bottom, while it is closed
    };
    // Called once a frame, for everything placed since the last call.
    static void Arrange(const Screen& screen, float seconds);
    // The size of the font's pixels, in screen pixels: a whole number, for sharp letters, unless capital letters would
    // be less than a millimetre high.
    static float FontPixel(float wanted);
    // Moves a passing text clear of the heads-up display.
    static Rect ClearOfDisplay(Rect box);
};
