// Asks how many: of an item that goes somewhere, or a plain number. A caller sets it up, then opens it.
#pragma once
#include "engine/ui/Slider.h"
#include "player/record/InventoryKey.h"
#include "ui/framework/PopupMenuUI.h"
#include "world/items/WorldItemBase.h"

enum class ItemActionVerb : std::uint8_t { Store, Pick, Trade, Trash, Drop, Move };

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
        bool isWarning = false;
        int blackVeilLayer = 0;
        NumberFormatting formatting = NumberFormatting::Standard;
        std::string liveText;  // shown as the body, with {0} for the formula's result
        std::function<int(InventoryKey, int)> liveFormula;
    };
    static void SetSliderForCustom(Request request);
    // Between the inventory and a container. `most` is what both hold together.
    static void SetSliderForStorage(InventoryKey item, int most, WorldItem container, BlockType storageItem,
                                    ItemActionVerb verb, Answer onOk, std::function<void()> onCancel,
                                    Screen menuAfterClose, int initial, int blackVeilLayer);
    static void SetSliderForTrade(InventoryKey item, int most, int initial, Answer onOk,
                                  std::function<void()> onCancel);
    static void SetSliderForTrash(InventoryKey item, int most, Answer onOk);
    static void SetSliderForDrop(InventoryKey item, int most, Answer onOk);
    static void CloseIfTrading();

    void PositiveButtonClicked();
    void NegativeButtonClicked();
    void NextButtonPressed() { Step(1); }
    void PrevButtonPressed() { Step(-1); }

    void FindOwnComponents() override;
    void SetupMenu(int width, int height) override;
    int GetBlackVeilLayer() const override;
    void DoVisualRefresh() override;
    void SetPlayerMenuStatusIcon(bool iconOn) override;
    void HardwareBackButtonPressed() override { NegativeButtonClicked(); }
    void OnMisclick() override {}
    void Update() override;

private:
    void Step(int by);
    void NewSliderValueSet();
    void Close(Screen next);
    Ref<Slider> numberSlider;
    Ref<Node> itemSlot;
};
