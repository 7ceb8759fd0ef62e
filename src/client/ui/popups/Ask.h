// Questions to the player, in worlds and in the main menu. Each has its own callbacks, waits until its popup is free,
// and ends with its scene, so it can be asked anywhere, even in the callback of another:
//     Ask({.topic = Text("SELL"), .body = body, .onYes = [this] { Sell(); }});
//     AskAmount({.item = key, .most = 999, .onYes = [](int amount) { Drop(amount); }});
//     AskText({.topic = Text("ENTER_PASSWORD"), .onYes = [](const std::string& text) { Try(text); }});
// They appear over the screen that asks, which stays open unless it is named in `givesWay`.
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
        WithClose,  // with a cross in its corner if the mode has one
        WithIcon,
        Warning,   // from the staff
        Grave,     // for what mustn't happen by accident, such as leaving one's clan
        Picture,   // `icon`, as large as the popup allows
        LongText,  // scrolls, and can only be closed
    };

    std::string topic, body;
    std::string yes, no;    // the buttons' texts; by default "OK" and "Cancel"
    bool destroys = false;  // yes destroys something that can't be recovered: its button is red
    bool pays = false;      // yes costs something, or can't be undone: the Enter key doesn't press it
    PopupMode mode = PopupMode::OkAndCancel;
    PopupEvent onYes, onNo;  // a notice with one button answers yes

    Look look = Look::Plain;
    std::string bodyTop, bodyBottom;  // of a warning
    const Sprite* icon = nullptr;
    float okTimer = 0;                                 // seconds until OK can be pressed
    bool useBlueRibbon = false, useRedRibbon = false;  // under the header
    bool useGems = false;                              // OK is a price in gems
    std::string analyticsKey;
    Screen givesWay = Screen::None;  // the screen that hides for the question
};
void Ask(Question question);
// Plays a sound of refusal, and shows a notice with the reason. `topic` is the key of its title.
void TellWhyNot(const char* topic, const std::string& reason, Screen givesWay = Screen::None);

struct AmountQuestion {
    InventoryKey item;  // none for a plain number
    int least = 1, most = 1;
    int initial = -1;         // by default `most`
    std::string topic, body;  // for an item, by default those of the verb
    std::function<void(int amount)> onYes;
    std::function<void()> onNo;
    ItemActionVerb verb = ItemActionVerb::Pick;
    Screen givesWay = Screen::None;

    // An amount is split between two places. `most` is the total of both, and neither takes more than a slot holds.
    std::string source, destination;                 // by default the inventory, and a place that fits the verb
    WorldItem container;                             // one of the places; the popup closes when it is out of reach
    bool isSplit = true;                             // false shows both ends of the range, as for a plain number
    std::function<std::string(int amount)> bodyFor;  // changes with the amount
    bool isFrequency = false;                        // 1234 is shown as 123.4
    bool isMoney = false;                            // it can also be typed; `most` is what the player has
    bool pays = false;                               // at once, so the Enter key doesn't press yes
};
void AskAmount(AmountQuestion question);

struct TextQuestion {
    std::string topic, bodyTop, bodyBottom;
    std::string initial;
    std::string yes, no;  // by default "Accept" and "Cancel"
    std::function<void(const std::string& text)> onYes;
    std::function<void()> onNo;
    Screen givesWay = Screen::None;
    bool isConfirmation = false;  // the initial text cannot be changed
};
void AskText(TextQuestion question);
