// Questions to the player, in worlds and in the main menu. Each keeps its own answers, waits until its popup is free,
// and ends with its scene, so one may ask from anywhere, also in an answer:
//     Ask({.topic = Text("SELL"), .body = body, .onYes = [this] { Sell(); }});
//     AskAmount({.item = key, .most = 999, .onYes = [](int amount) { Drop(amount); }});
//     AskText({.topic = Text("ENTER_PASSWORD"), .onYes = [](const std::string& text) { Try(text); }});
#pragma once
#include <functional>
#include <string>

#include "config/text/ItemTexts.h"
#include "player/record/InventoryKey.h"
#include "ui/framework/Screen.h"
#include "ui/popups/PopupEvents.h"

struct Sprite;

struct Question {
    enum class Look : std::uint8_t { Plain, WithIcon, Warning };

    std::string topic, body;
    std::string yes, no;  // the buttons' texts; without one they say "OK" and "Cancel"
    PopupMode mode = PopupMode::OkAndCancel;
    PopupEvent onYes, onNo;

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

struct AmountQuestion {
    InventoryKey item;  // none for a plain number
    int least = 1, most = 1;
    int initial = -1;  // or all of them
    std::string topic, body;
    std::function<void(int amount)> onYes;
    std::function<void()> onNo;
    ItemActionVerb verb = ItemActionVerb::Pick;
    Screen givesWay = Screen::None;
};
void AskAmount(AmountQuestion question);

struct TextQuestion {
    std::string topic, bodyTop, bodyBottom;
    std::string initial;
    std::string yes, no;  // "Accept" and "Cancel"
    std::function<void(const std::string& text)> onYes;
    std::function<void()> onNo;
    Screen givesWay = Screen::None;
};
void AskText(TextQuestion question);
