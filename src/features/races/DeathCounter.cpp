// How often each player may die in this world. The limit is the world's, not the counter's.
#include "client/session/MessageReading.h"
#include "client/ui/items/ItemSettingsUI.h"
#include "model/config/Limits.h"
#include "model/config/text/TextManager.h"
#include "model/requests/PlacedItemRequests.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
class ItemDeathCounterUI : public ItemSettingsUI {
    std::string Body() const override { return Text("DEATHS_ALLOWED_BEFORE_RESPAWN"); }
    void Fill(Form& form) override {
        deaths = CurrentWorld().playerMaxDeathsCount;  // without what a perk adds for this player
        form.Number("DEATH_COUNT", deaths, ConfigData::playerMinDeathCount, ConfigData::playerMaxDeathCount);
    }
    void AcceptPressed() override {
        if (opening && MayChange() && deaths != CurrentWorld().playerMaxDeathsCount) {
            CurrentWorld().SetPlayerMaxDeathsCount(deaths);
            OutgoingMessages::SendUpdateDeathCounterMessage(opening->mapPoint, deaths);
        }
        Close();
    }
    std::int32_t deaths = 0;
};
const ScreenMaker<ItemDeathCounterUI> ENTRY{Screen::ItemDeathCounterUI};
}  // namespace
