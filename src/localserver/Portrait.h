// What others see of a player, besides what all players have:
//     const PortraitPart ENTRY{AddFishing};
#pragma once
#include "base/Entry.h"

class Message;
class Session;

struct PortraitPart {
    void (*add)(const Session& session, Message& portrait);
    Entered<PortraitPart> entered{this};
};
