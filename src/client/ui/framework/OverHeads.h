// Makes room for all that hangs over heads: what people say, what signs tell, requests, names. Each computes its own
// place as if it were alone, tells it here in every frame in which it is seen, and is drawn as far from there as
// `Shift` says.
//
// Buttons over tiles stay, for fingers aim at them; so do signs and faces. Everything else keeps on the screen and
// clear of the display. The newest words hang lowest; what they would cover moves up. Names come last, those of
// companions after those of players: above, or else under the feet.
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

    void Renew();  // somebody speaks: these words are the newest now
    // In screen pixels. `underFeet` is how far below its place there is another one, for names and words.
    void Place(const Rect& alone, float underFeet = 0);
    Vector2 Shift() const { return shift; }
    bool IsInSight() const { return isInSight; }  // else its speaker is beyond the screen's edge

private:
    friend struct OverHeads;
    void GoTowards(Vector2 place, float seconds);
    Kind kind;
    bool isPlaced = false, isInSight = true;
    bool hasPlace = false;  // since the last frame; who has none yet begins at once where there is room
    std::uint32_t age = 0;  // grows: the newest has the highest
    Rect alone;
    float underFeet = 0;
    Vector2 shift, target;
    float secondsLeft = 0;  // until it is there
};

struct OverHeads {
    struct Screen {
        Rect free;                  // without the bar at the top
        std::vector<Rect> atSides;  // the display's buttons, which stand in columns left and right
        Rect belt;                  // the drawer in the middle below, while it is closed
    };
    // The frame's own call: all that were placed since the last one.
    static void Arrange(const Screen& screen, float seconds);
    // Where a passing text stands clear of the display that is shown.
    static Rect ClearOfDisplay(Rect box);
};
