#include "features/chat/Chat.h"

#include "app/script/ScreenSample.h"
#include "model/player/InventoryRecords.h"
#include "model/transport/BrindleTime.h"

namespace {
void Find(const char* sender, const char* world, const char* topic, const char* message) {
    const auto found = std::make_shared<MessageBottleInventoryData>();
    found->creationTicks = BrindleTime::Get().ticks;
    found->sendername = sender;
    found->worldname = world;
    found->topic = topic;
    found->message = message;
    MessageItemUI::messageData = found;
}
const ScreenSample note{Screen::MessageItemUI, [] {
                            Find("Ann", "ISLAND", "Help",
                                 "I am on an island without a pickaxe. Whoever finds this, please bring one!");
                        }};
const ScreenSample nameless{Screen::MessageItemUI, [] { Find("", "", "", "Hello!"); }, "nameless"};
}  // namespace
