// Who may pull a lever, and what a puzzle's right answer is.
#include "base/Numbers.h"
#include "base/Text.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/items/ItemSettingsUI.h"
#include "client/view/GenericStorage.h"
#include "model/config/text/TextManager.h"
#include "model/items/Wiring.h"
#include "model/requests/PlacedItemRequests.h"

namespace {
class ItemWiringTriggerUI : public ItemSettingsUI {
    std::string Header() const override { return Text("X_SETTINGS", {Text("TRIGGER")}); }
    std::string Body() const override { return Text("X_STATE", {Text("TRIGGER")}) + ":"; }

protected:
    void Fill(Form& form) override {
        bool& canEveryoneUse = Edit<IWiringTrigger>().canEveryoneUse;
        form.Switch("ANYONE_CAN_USE", canEveryoneUse).Says([&canEveryoneUse] {
            return Text(canEveryoneUse ? "ANYONE_CAN_USE" : "ONLY_YOU_CAN_USE");
        });
    }
    void Write(WorldItemBase& item) const override {
        ItemSettingsUI::Write(item);
        if (item.blockType == BlockType::WiringTriggerButton) item.isAnimationOn = false;  // it springs back
    }
};

// Only the server knows what the conditions mean. The screen stays open wherever the player goes.
class ItemWiringTriggerCustomUI : public ItemWiringTriggerUI {
    static constexpr int mostLetters = 200;

    bool StaysWhenFar() const override { return true; }

    static std::string Join(const std::vector<std::int32_t>& numbers) {
        return fmt::format("{}", fmt::join(numbers, ","));
    }
    // What isn't a number counts as -1.
    static std::vector<std::int32_t> Split(const std::string& text) {
        std::vector<std::int32_t> numbers;
        if (text.empty()) return numbers;
        for (std::size_t start = 0; start <= text.size();) {
            const std::size_t end = std::min(text.find(',', start), text.size());
            numbers.push_back(ParseInt32(std::string_view(text).substr(start, end - start)).value_or(-1));
            start = end + 1;
        }
        return numbers;
    }

    void Fill(Form& form) override {
        ItemWiringTriggerUI::Fill(form);
        const auto& pad = Edit<IWiringTriggerCustom>();
        lists = {Join(pad.conditions1), Join(pad.conditions2), Join(pad.conditions3)};
        for (std::size_t i = 0; i < lists.size(); i++)
            form.Line("CONDITIONS_X", lists[i], mostLetters).Says([i] {
                return Text("CONDITIONS_X", {std::to_string(i + 1)});
            });
    }
    void Collect() const override {
        auto& pad = Edit<IWiringTriggerCustom>();
        pad.conditions1 = Split(lists[0]);
        pad.conditions2 = Split(lists[1]);
        pad.conditions3 = Split(lists[2]);
    }
    std::array<std::string, 3> lists;
};

// Hits turn it from one state to the next; it is on while it is in the state chosen here.
class ItemWiringTriggerPuzzleUI : public ItemWiringTriggerUI {
    void Fill(Form& form) override {
        using enum BlockDirection;
        ItemWiringTriggerUI::Fill(form);
        const auto& puzzle = Edit<IWiringTriggerPuzzle>();
        correct = BlockDirection(puzzle.correctState);
        std::vector<std::pair<BlockDirection, const Sprite*>> pictures;
        GenericStorage* storage = ControllerHelper::genericStorage;
        for (const BlockDirection state : {None, Center, Up, Down, Right, Left})
            if (int(state) < puzzle.maxStates)
                pictures.emplace_back(state, storage ? storage->GetBlockUISprite(puzzle.blockType, state) : nullptr);
        form.Pick("CORRECT_STATE", correct, pictures);
    }
    void Collect() const override { Edit<IWiringTriggerPuzzle>().SetCorrectState(int(correct)); }
    void Send(const WorldItemBase& item) const override {
        ItemWiringTriggerUI::Send(item);
        OutgoingMessages::SendWiringTriggerItemItemUpdateMessage(opening->mapPoint, item, true);
    }
    BlockDirection correct = BlockDirection::None;
};

const ScreenMaker<ItemWiringTriggerUI> ENTRY{Screen::ItemWiringTriggerUI};
const ScreenMaker<ItemWiringTriggerCustomUI> ENTRY{Screen::ItemWiringTriggerCustomUI};
const ScreenMaker<ItemWiringTriggerPuzzleUI> puzzle{Screen::ItemWiringTriggerPuzzleUI};
}  // namespace
