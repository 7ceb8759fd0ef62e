// The popups behind AskAmount: how many of an item go somewhere, or a plain number; and an amount of money.
#pragma once
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "engine/ui/Slider.h"

class GenericUIItemSlot;

class SliderUI : public QueuedPopupUI<AmountQuestion> {
public:
    static void CloseIfTrading();  // without an answer

    void PositiveButtonClicked() {
        Press([this] { Answer(request->onYes, Value()); });
    }
    void NegativeButtonClicked() {
        Press([this] { Answer(request->onNo); });
    }

    void FindOwnComponents() override;
    void SetLocalizedTexts() override;
    void DoVisualRefresh() override;
    void SetPlayerMenuStatusIcon(bool iconOn) override;
    void HardwareBackButtonPressed() override { NegativeButtonClicked(); }
    void OnMisclick() override {}
    void Update() override;
    bool DoesEnterConfirm() const override { return !request->pays; }

protected:
    int Value() const { return int(numberSlider->Value()); }
    virtual void ShowAmount();
    Ref<Slider> numberSlider;

private:
    float ScaleForScreen() const override { return globalScaleFactorForMenus(); }
    void OnWindowResized() override;
    void Step(int by) { numberSlider->SetValue(numberSlider->Value() + by); }
    void ShowItem();
    std::string Number(int number) const;
    Ref<GenericUIItemSlot> itemSlot;
};
