// Asks how many: of an item that goes somewhere, or a plain number. A caller sets it up, then opens it.
#pragma once
#include "config/text/ItemTexts.h"
#include "engine/ui/Slider.h"
#include "player/record/InventoryKey.h"
#include "ui/framework/PopupMenuUI.h"
#include "world/items/WorldItemBase.h"

class GenericUIItemSlot;

class SliderUI : public PopupMenuUI {
public:
    using Answer = std::function<void(InventoryKey, int)>;

    enum class NumberFormatting : std::uint8_t { Standard, IntToFrequency };  // the latter: 1234 is 123.4
    struct Request {
        InventoryKey item;
        int least = 0, most = 0, initial = 0;
        std::string topic, body, source, destination;  // the last two: where the two parts are
        Answer onOk;
        std::function<void()> onCancel;
        WorldItem container;  // the popup closes when the player leaves its reach
        Screen menuAfterOk = Screen::None, menuAfterCancel = Screen::None;
        bool useInventory = true;  // shows both parts of an amount, instead of the ends
        ItemActionVerb verb = ItemActionVerb::Pick;
        int blackVeilLayer = 0;
        NumberFormatting formatting = NumberFormatting::Standard;
        std::string liveText;  // shown as the body, with {0} for the formula's result
        std::function<int(InventoryKey, int)> liveFormula;
    };

    // --- What the next showing asks. The slider's value is the part that ends at the destination.
    static void SetSliderForCustom(Request request);
    // From the inventory into a container.
    static void SetSliderForStorage(InventoryKey item, int most, WorldItem container, BlockType storageItem,
                                    ItemActionVerb verb, Answer onOk, std::function<void()> onCancel,
                                    Screen menuAfterClose, int initial, int blackVeilLayer);
    // Between the inventory and a slot that is filled already. `most` is what both hold together.
    static void SetSliderForPick(InventoryKey item, int most, WorldItem container, BlockType storageItem,
                                 ItemActionVerb verb, Answer onOk, std::function<void()> onCancel,
                                 Screen menuAfterClose, int initial, int blackVeilLayer);
    static void SetSliderForTrade(InventoryKey item, int most, int initial, Answer onOk, std::function<void()> onCancel,
                                  Screen menuAfterClose = Screen::None, int blackVeilLayer = 0);
    // These begin with the whole stack.
    static void SetSliderForTrash(InventoryKey item, int most, Answer onOk, Screen menuAfterClose = Screen::None,
                                  int blackVeilLayer = 0);
    static void SetSliderForDrop(InventoryKey item, int most, Answer onOk, Screen menuAfterClose = Screen::None,
                                 int blackVeilLayer = 0);

    // --- While it asks
    static void SetMenuAfterOk(Screen menu);
    static void SetMenuAfterCancel(Screen menu);
    static std::optional<int> GetSliderValue();  // none when nobody waits for an answer
    static void CloseIfTrading();                // without an answer
    void SetNewLimit(const std::string& text);   // of the slider alone: OK takes no more than before

    void PositiveButtonClicked();
    void NegativeButtonClicked();
    void NextButtonPressed() { Step(1); }
    void PrevButtonPressed() { Step(-1); }
    void ClosePopup();

    void FindOwnComponents() override;
    void SetLocalizedTexts() override;
    void DoVisualRefresh() override;
    void SetPlayerMenuStatusIcon(bool iconOn) override;
    void HardwareBackButtonPressed() override { NegativeButtonClicked(); }
    void OnMisclick() override {}
    void Update() override;

private:
    float ScaleForScreen() const override { return globalScaleFactorForMenus(); }
    int Value() const { return int(numberSlider->Value()); }
    void SetNewMax(int newMax);
    void Step(int by);
    void NewSliderValueSet();
    bool CheckAndSetStateForPositiveButton();
    void Finish(const std::function<void()>& answer, Screen Request::*next);
    Ref<Slider> numberSlider;
    Ref<GenericUIItemSlot> itemSlot;
};
