// How long a timed gate waits, holds, or stays on and off. Its data is in the wiring layer, and only changes with the
// server's answer.
#include "client/session/MessageReading.h"
#include "client/ui/items/ItemSettingsUI.h"
#include "engine/ui/InputField.h"
#include "model/config/text/TextManager.h"
#include "model/requests/PlacedItemRequests.h"
#include "model/world/WiringItem.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
constexpr int secondsOfADay = 24 * 60 * 60;

struct Duration {
    int hours = 0, minutes = 0, seconds = 1;

    void Set(int total) {
        total = std::clamp(total, 1, secondsOfADay);
        hours = total / 3600;
        minutes = total / 60 % 60;
        seconds = total % 60;
    }
    int Total() const { return hours * 3600 + minutes * 60 + seconds; }
    void Fit() { Set(Total()); }  // between a second and a day
};

class ItemTimerUI : public ItemSettingsUI {
    // The screen stays open wherever the player goes.
    bool StaysWhenFar() const override { return true; }

    BlockType Gate() const { return CurrentWorld().GetBlockWiringType(opening->mapPoint); }
    bool HasTwo() const { return Gate() == BlockType::WiringLogicGateTIMER; }
    bool Exists(const Opening& wanted) const override {
        return CurrentWorld().GetBlockWiringType(wanted.mapPoint) != BlockType::None;
    }

    void Show() override {
        SetLabel("HeaderText", TextManager::GetBlockTypeName(Gate()));
        SetLabel("BodyText", TextManager::GetBlockTypeDescription(Gate()));
        const WiringItem* gate = CurrentWorld().GetWiringItemData(opening->mapPoint);  // none before it is wired
        first.Set(gate ? gate->durationInSeconds : 1);
        second.Set(gate ? gate->offDurationInSeconds : 1);
        Refill();
    }
    void Fill(Form& form) override {
        const BlockType gate = Gate();
        Add(form,
            gate == BlockType::WiringLogicGateDELAYTIMER     ? "TIMER_DELAY_DURATION"
            : gate == BlockType::WiringLogicGateSIGNALHOLDER ? "TIMER_HOLD_DURATION"
                                                             : "TIMER_ON_DURATION",
            first);
        if (HasTwo()) Add(form, "TIMER_OFF_DURATION", second);
        form.Changed([this] {
            first.Fit();
            second.Fit();
        });
    }
    static void Add(Form& form, const char* caption, Duration& duration) {
        form.Note(Text(caption) + ":")
            .Number("HOURS", duration.hours, 0, 24)
            .Number("MINUTES", duration.minutes, 0, 59)
            .Number("SECONDS", duration.seconds, 0, 59);
    }

    void AcceptPressed() override {
        if (InputField* field = InputField::Current()) field->ReleaseKeyboard();  // what is being typed counts, too
        OutgoingMessages::SendWiringTimerItemValueUpdateMessage(opening->mapPoint, first.Total(), second.Total(),
                                                                HasTwo());
        Close();
    }

    Duration first, second;
};
const ScreenMaker<ItemTimerUI> ENTRY{Screen::ItemTimerUI};
}  // namespace
