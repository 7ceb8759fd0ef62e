#include "client/ui/popups/SliderUI.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/world/WorldController.h"
#include "engine/device/Window.h"
#include "engine/ui/InputField.h"
#include "model/config/rules/Inventory.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/world/World.h"

namespace {
// An amount of a currency, of up to ten digits, can also be typed.
class LargeValueSliderUI : public SliderUI {
public:
    void FindOwnComponents() override;
    void SetLocalizedTexts() override {
        SliderUI::SetLocalizedTexts();
        SetLabel("TopInfoText", Text("USE_SLIDER_OR_TYPE") + ":");
    }

private:
    void ShowAmount() override;
    void TakeTyped(bool isFinished);
    Ref<InputField> inputField;
};

const ScreenMaker<SliderUI> ENTRY{Screen::SliderUI};
const ScreenMaker<LargeValueSliderUI> ENTRY{Screen::LargeValueSliderUI};
}  // namespace

void SliderUI::CloseIfTrading() {
    const RootUI* root = ControllerHelper::rootUI;
    for (const Screen popup : {Screen::SliderUI, Screen::LargeValueSliderUI}) {
        auto* slider = root ? dynamic_cast<SliderUI*>(root->GetMenufromCache(popup)) : nullptr;
        if (slider && slider->request->verb == ItemActionVerb::Trade && slider->tweenState != MenuTweenState::Hidden)
            slider->Close();
    }
}

// --- What it shows

void SliderUI::FindOwnComponents() {
    itemSlot = FindComponent<GenericUIItemSlot>("ItemSlot");
    numberSlider = FindComponent<Slider>("SliderItems/Slider");
    numberSlider->handle = FindGameObject("SliderItems/Slider/Handle Slide Area/Handle")->rectangle;
    numberSlider->fill = FindGameObject("SliderItems/Slider/Fill Area/Fill")->rectangle;
    numberSlider->changed.Add(this, [this](double) { ShowAmount(); });
    OnClick("BottomItems/PositiveButton", &SliderUI::PositiveButtonClicked);
    OnClick("BottomItems/NegativeButton", &SliderUI::NegativeButtonClicked);
    OnPress("SliderItems/NextButton", [this] { Step(1); });
    OnPress("SliderItems/PrevButton", [this] { Step(-1); });
    // The controls are larger on a small screen.
    for (const char* group : {"SliderItems", "BottomItems"})
        FindGameObject(group)->SetLocalScale({dpiFactor(), dpiFactor()});
}

void SliderUI::SetLocalizedTexts() {
    SetLabel("BottomItems/PositiveButton/PositiveText", Text("BUTTON_ACCEPT"));
    SetLabel("BottomItems/NegativeButton/NegativeText", Text("BUTTON_CANCEL"));
}

void SliderUI::DoVisualRefresh() {
    QueuedPopupUI::DoVisualRefresh();
    const AmountQuestion& asked = *request;
    const auto named = [](const std::string& place) { return place.empty() ? place : place + ":"; };
    const bool destroys = asked.verb == ItemActionVerb::Trash;
    SetLabel("TopItems/HeaderText", asked.topic);
    FindComponent<Image>("TopItems/HeaderBG")->sprite =
        UISpriteStorage::GetMiscSprite(destroys ? MiscSprites::ItemDarkBGRed : MiscSprites::ItemDarkBG);
    FindComponent<Image>("BottomItems/PositiveButton")->sprite = UISpriteStorage::GetGenericButtonSprite(
        destroys ? ButtonSprites::NegativeButtonFloat : ButtonSprites::AcceptButton);
    const bool hasItem = !asked.item.IsNone();
    ShowIfAny("ItemNameText", hasItem ? TextManager::GetBlockTypeOrSeedName(asked.item) : "");
    SetLabel("BodyText", asked.body);
    ShowIfAny("SliderItems/SourceText", named(asked.source));
    ShowIfAny("SliderItems/DestinationText", named(asked.destination));

    int least = asked.least, most = asked.most;
    if (hasItem) {  // neither place takes more than one slot holds
        const int fits = ConfigData::GetMaxItemsPerSlot(asked.item);
        if (asked.isSplit) least = std::max(least, most - fits);
        most = std::min(most, fits);
    }
    // If the total is more than two slots can hold, there is no choice: the destination gets a full slot.
    numberSlider->SetRange(std::min(least, most), most, true);
    numberSlider->SetValue(asked.initial, false);
    ShowItem();
    ShowAmount();
}

void SliderUI::ShowItem() {
    const bool hasItem = !request->item.IsNone();
    itemSlot->node->SetActive(hasItem);
    if (!hasItem) return;
    const int size = GetSizeOfSlotInPixelsForTabletUI(int(Window::Size().y));
    itemSlot->UpdateItem(itemSlot->CalculateScales(node, visibleScale, size), request->item,
                         request->isSplit ? int(numberSlider->Highest()) : 0);
}
void SliderUI::OnWindowResized() {
    if (tweenState != MenuTweenState::Hidden) {
        visibleScale = ScaleForScreen();
        ShowItem();
    }
    PopupMenuUI::OnWindowResized();
}

std::string SliderUI::Number(int number) const {
    if (!request->isFrequency) return TextManager::SeparateThousandsWithSpaces(number);
    std::string digits = std::to_string(number);
    return digits.size() < 2 ? digits : digits.insert(digits.size() - 1, ".");
}

void SliderUI::ShowAmount() {
    const int value = Value();
    SetLabel("SliderItems/Slider/Handle Slide Area/Handle/FloatingAmountText", Number(value));
    const std::string lowest = Text("MIN") + " " + Number(int(numberSlider->Lowest())),
                      highest = Text("MAX") + " " + Number(int(numberSlider->Highest()));
    SetLabel("SliderItems/YourAmountText", request->isSplit ? Number(request->most - value) : lowest);
    SetLabel("SliderItems/TargetAmountText", request->isSplit ? Number(value) : highest);
    if (request->bodyFor) SetLabel("BodyText", request->bodyFor(value));
}

void SliderUI::SetPlayerMenuStatusIcon(bool iconOn) {
    if (iconOn || !InventoryControl::IsTradeOpen()) BaseMenuUI::SetPlayerMenuStatusIcon(iconOn);
}

// A container that has disappeared counts as being in the corner of the world, out of reach.
void SliderUI::Update() {
    QueuedPopupUI::Update();
    const WorldController* controller = ControllerHelper::worldController;
    if (!request->container || !controller || !controller->world) return;
    const auto place = controller->world->GetWorldItemDataMapPoint(request->container->itemId);
    if (ShouldCloseMenuByPlayerValues(place.value_or(Vector2i{}))) NegativeButtonClicked();
}

// --- Typing

void LargeValueSliderUI::FindOwnComponents() {
    SliderUI::FindOwnComponents();
    inputField = FindComponent<InputField>("InputField");
    inputField->content = InputField::Content::Digits;
    inputField->longest = 10;  // enough for every amount
    inputField->startsAnew = true;
    inputField->changed.Add(this, [this](const std::string&) { TakeTyped(false); });
    inputField->ended.Add(this, [this](const std::string&) { TakeTyped(true); });
}

// While the player is typing, only amounts within the range count. At the end, the slider takes the nearest one.
void LargeValueSliderUI::TakeTyped(bool isFinished) {
    const auto typed = ParseInteger(inputField->Text());
    const auto amount = double(typed.value_or(Value()));
    if (isFinished || (amount >= numberSlider->Lowest() && amount <= numberSlider->Highest()))
        numberSlider->SetValue(amount);
    if (isFinished) ShowAmount();
}

void LargeValueSliderUI::ShowAmount() {
    SliderUI::ShowAmount();
    if (!inputField->HasKeyboard()) inputField->SetText(std::to_string(Value()), false);
}
