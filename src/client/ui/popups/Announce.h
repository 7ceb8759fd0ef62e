// News for the player, under a large picture and with up to two buttons; in worlds and in the main menu:
//     Announce({.topic = Text("THANK_YOU"), .body = body, .pictures = {"ui/store/Gem"}, .yes = Text("CLOSE")});
// It waits until its popup is free, as questions do.
#pragma once
#include <string>
#include <vector>

#include "client/ui/popups/PopupEvents.h"
#include "client/ui/popups/PrizeFlight.h"

struct Announcement {
    std::string topic, body, bottom1, bottom2;
    std::string ribbon;                 // across the top
    std::vector<std::string> pictures;  // by name; several are shown in turn
    std::string yes, no;                // the buttons' texts. Without any it is closed by a tap beside it
    PopupEvent onYes, onNo, onClosed;
    std::string analyticsKey;
    bool isPrize = false;             // it comes and goes with a fanfare and stars
    std::vector<PrizeFlight> prizes;  // they fly when the answer is yes
    PopupEvent onPrizesArrived;
};
void Announce(Announcement announcement);
