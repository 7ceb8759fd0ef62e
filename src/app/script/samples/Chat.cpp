#include "features/chat/Chat.h"

#include "app/script/ScreenSample.h"
#include "model/player/InventoryRecords.h"
#include "model/transport/BrindleTime.h"

namespace {
const ScreenSample note{Screen::MessageItemUI, [] {
                            const auto found = std::make_shared<MessageBottleInventoryData>();
                            found->creationTicks = BrindleTime::Get().ticks;
                            found->sendername = "Ann";
                            found->worldname = "ISLAND";
                            found->topic = "Help";
                            found->message =
                                "I am on an island without a pickaxe. Whoever finds this, please bring one!";
                            MessageItemUI::messageData = found;
                        }};
}  // namespace
