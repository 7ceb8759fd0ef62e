// Questions to the player, in worlds and in the main menu. Each keeps its own answers, waits until its popup is free,
// and ends with its scene, so one may ask from anywhere, also in an answer:
//     Ask({.topic = Text("SELL"), .body = body, .onYes = [this] { Sell(); }});
//     AskAmount({.item = key, .most = 999, .onYes = [](int amount) { Drop(amount); }});
//     AskText({.topic = Text("ENTER_PASSWORD"), .onYes = [](const std::string& text) { Try(text); }});
// They stand above the screen that asks, which waits below; only one that is named in `givesWay` hides.
#pragma once
#include <functional>
#include <string>

#include "client/ui/framework/Screen.h"
#include "client/ui/popups/PopupEvents.h"
#include "model/config/text/ItemTexts.h"
#include "model/items/WorldItemBase.h"
#include "model/player/InventoryKey.h"

struct Sprite;

struct Question {
    enum class Look : std::uint8_t {
        Plain,
        WithClose,  // and a cross in its corner where the mode has one
        WithIcon,
        Warning,   // what staff have to say
        Grave,     // nothing to do by accident, such as leaving one's clan
        Picture,   // `icon`, as large as the popup allows
        LongText,  // it scrolls, and one can only close it
    };

    std::string topic, body;
    std::string yes, no;    // the buttons' texts; without one they say "OK" and "Cancel"
    bool destroys = false;  // what can't be had back: the answer yes is red
    bool pays = false;      // yes costs something, or counts for good: the Enter key doesn't say it
    PopupMode mode = PopupMode::OkAndCancel;
    PopupEvent onYes, onNo;  // a notice with one button answers yes

    Look look = Look::Plain;
    std::string bodyTop, bodyBottom;  // of a warning
    const Sprite* icon = nullptr;
    float okTimer = 0;                                 // seconds until OK can be pressed
    bool useBlueRibbon = false, useRedRibbon = false;  // under the header
    bool useGems = false;                              // OK is a price in gems
    std::string analyticsKey;
    Screen givesWay = Screen::None;  // it hides for the question
};
void Ask(Question question);
// What the player wanted can't be: a sound says so, and a notice why. `topic` is the key of its title.
void TellWhyNot(const char* topic, const std::string& reason, Screen givesWay = Screen::None);

struct AmountQuestion {
    InventoryKey item;  // none for a plain number
    int least = 1, most = 1;
    int initial = -1;         // or all of them
    std::string topic, body;  // an item's have those of the verb
    std::function<void(int amount)> onYes;
    std::function<void()> onNo;
    ItemActionVerb verb = ItemActionVerb::Pick;
    Screen givesWay = Screen::None;

    // An amount is split between two places, which `most` counts together: neither takes more than a slot holds.
    std::string source, destination;                 // without them the inventory, and where the verb leads
    WorldItem container;                             // one of the places; out of its reach the popup gives up
    bool isSplit = true;                             // without, the ends are shown; so they are for a plain number
    std::function<std::string(int amount)> bodyFor;  // changes with the amount
    bool isFrequency = false;                        // 1234 is shown as 123.4
    bool isMoney = false;                            // it can also be typed; `most` is what the player has
    bool pays = false;                               // at once: the Enter key doesn't say yes
};
void AskAmount(AmountQuestion question);

struct TextQuestion {
    std::string topic, bodyTop, bodyBottom;
    std::string initial;
    std::string yes, no;  // "Accept" and "Cancel"
    std::function<void(const std::string& text)> onYes;
    std::function<void()> onNo;
    Screen givesWay = Screen::None;
    bool isConfirmation = false;  // the initial text cannot be changed
};
void AskText(TextQuestion question);
