/*
 * Asks for an amount with a slider, mostly of an item that goes from the inventory to a container,
 * a trade, the trash or the ground. The SetSliderFor functions build a request and pass it to
 * SetSliderForCustom, which keeps it in one place for the whole file. The refresh shows it, each
 * move of the slider redraws the amounts, and Finish runs the answer and then picks the next
 * screen. A request must be set before the slider opens, and it is emptied after the answer unless
 * that has set a new one.
 */
#include "ui/popups/SliderUI.h"

#include <algorithm>

#include "base/Numbers.h"
#include "base/Text.h"
#include "config/Limits.h"
#include "config/rules/Inventory.h"
#include "config/text/TextFormats.h"
#include "config/text/TextManager.h"
#include "engine/device/Window.h"
#include "net/client/ControllerHelper.h"
#include "ui/framework/RootUI.h"
#include "ui/inventory/InventoryControl.h"
#include "ui/sprites/UISpriteStorage.h"
#include "ui/widgets/GenericUIItemSlot.h"
#include "world/controller/WorldController.h"
#include "world/model/World.h"

namespace {
const ScreenMaker<SliderUI> maker{Screen::SliderUI};

SliderUI::Request request;
bool wasFilledAgain = false;  // by the answer to the last request

// The common part of the questions about items. The destination goes into the body as it is and
// under the slider with a colon. Both ways out lead to the same menu until SetMenuAfterOk or
// SetMenuAfterCancel says otherwise.
SliderUI::Request ForVerb(ItemActionVerb verb, InventoryKey item, int most, int initial, const std::string& destination,
                          SliderUI::Answer onOk, Screen menuAfterClose, int blackVeilLayer) {
    return {.item = item,
            .most = most,
            .initial = initial,
            .topic = TextManager::GetSelectFromInventoryTopic(verb),
            .body = FillIn(TextManager::GetSelectFromInventoryBody(verb), {destination}),
            .source = Text("YOUR_INVENTORY") + ":",
            .destination = destination + ":",
            .onOk = std::move(onOk),
            .menuAfterOk = menuAfterClose,
            .menuAfterCancel = menuAfterClose,
            .verb = verb,
            .blackVeilLayer = blackVeilLayer};
}

// Neither part may be more than one slot holds.
void VerifyAmounts() {
    // What exceeds a slot raises the minimum instead. If a slot holds 999 and there are 1200 with
    // a least of 0, least becomes 201 and most 999: taking 201 leaves 999, and taking 999 leaves
    // 201.
    const int fits = ConfigData::GetMaxItemsPerSlot(request.item);
    if (request.most <= fits) return;
    request.least += request.most - fits;
    request.most = fits;
}

std::string Number(int number) {
    if (request.formatting == SliderUI::NumberFormatting::Standard)
        return TextManager::SeparateThousandsWithSpaces(number);
    // The other format puts a dot before the last digit, so 125 reads "12.5".
    std::string digits = std::to_string(number);
    return digits.size() < 2 ? digits : digits.insert(digits.size() - 1, ".");
}

// Null while there is no root UI, so callers have to check.
SliderUI* Made() {
    return ControllerHelper::rootUI ? ControllerHelper::rootUI->GetUIElementOfType<SliderUI>() : nullptr;
}
}  // namespace

// --- What it asks

void SliderUI::SetSliderForCustom(Request newRequest) {
    request = std::move(newRequest);
    // Tells Finish that the request is a new one, in case an answer made this call.
    wasFilledAgain = true;
    // A plain number has no item and so no slot to fit into.
    if (request.item.blockType != BlockType::None) VerifyAmounts();
}

void SliderUI::SetSliderForStorage(InventoryKey item, int most, WorldItem container, BlockType storageItem,
                                   ItemActionVerb verb, Answer onOk, std::function<void()> onCancel,
                                   Screen menuAfterClose, int initial, int blackVeilLayer) {
    // Capped at the general slot size first; SetSliderForCustom then applies the limit of the item
    // itself.
    Request made = ForVerb(verb, item, std::min<int>(most, ConfigData::maxItemsPerSlot), initial,
                           TextManager::GetBlockTypeName(storageItem), std::move(onOk), menuAfterClose, blackVeilLayer);
    made.onCancel = std::move(onCancel);
    made.container = std::move(container);
    SetSliderForCustom(std::move(made));
}

void SliderUI::SetSliderForPick(InventoryKey item, int most, WorldItem container, BlockType storageItem,
                                ItemActionVerb verb, Answer onOk, std::function<void()> onCancel, Screen menuAfterClose,
                                int initial, int blackVeilLayer) {
    const bool isTrade = verb == ItemActionVerb::Trade;
    const std::string place = isTrade ? Text("TRADE_SLOT") : TextManager::GetBlockTypeName(storageItem);
    Request made = ForVerb(verb, item, most, initial, place, std::move(onOk), menuAfterClose, blackVeilLayer);
    // The title is that of a move whatever the verb, while the body still follows the verb, except
    // in a trade, which has its own.
    made.topic = TextManager::GetSelectFromInventoryTopic(ItemActionVerb::Move);
    if (isTrade) made.body = Text("TRADE_INVENTORY_RETURN");
    made.onCancel = std::move(onCancel);
    made.container = std::move(container);
    SetSliderForCustom(std::move(made));
}

void SliderUI::SetSliderForTrade(InventoryKey item, int most, int initial, Answer onOk, std::function<void()> onCancel,
                                 Screen menuAfterClose, int blackVeilLayer) {
    Request made = ForVerb(ItemActionVerb::Trade, item, most, initial, Text("TRADE_SLOT"), std::move(onOk),
                           menuAfterClose, blackVeilLayer);
    made.onCancel = std::move(onCancel);
    SetSliderForCustom(std::move(made));
}

void SliderUI::SetSliderForTrash(InventoryKey item, int most, Answer onOk, Screen menuAfterClose, int blackVeilLayer) {
    // Starts with the whole amount chosen, as dropping does, and has no action for a cancel.
    SetSliderForCustom(ForVerb(ItemActionVerb::Trash, item, most, most, Text("TRASH"), std::move(onOk), menuAfterClose,
                               blackVeilLayer));
}
void SliderUI::SetSliderForDrop(InventoryKey item, int most, Answer onOk, Screen menuAfterClose, int blackVeilLayer) {
    SetSliderForCustom(ForVerb(ItemActionVerb::Drop, item, most, most, Text("GROUND"), std::move(onOk), menuAfterClose,
                               blackVeilLayer));
}

// May still be called from within an answer, because Finish reads the menu after the answer has
// run.
void SliderUI::SetMenuAfterOk(Screen menu) { request.menuAfterOk = menu; }
void SliderUI::SetMenuAfterCancel(Screen menu) { request.menuAfterCancel = menu; }

// The amount chosen so far, for a question that is still open. Finish empties the request and with
// it onOk, so a missing onOk means that nothing is being asked.
std::optional<int> SliderUI::GetSliderValue() {
    const SliderUI* slider = Made();
    return slider && request.onOk ? std::optional(slider->Value()) : std::nullopt;
}

void SliderUI::CloseIfTrading() {
    SliderUI* slider = Made();
    // Closes without running onOk or onCancel. A hidden slider is left alone, since ClosePopup
    // toggles and would open it.
    if (request.verb == ItemActionVerb::Trade && slider && slider->tweenState != MenuTweenState::Hidden)
        slider->ClosePopup();
}

// --- What it shows

void SliderUI::FindOwnComponents() {
    itemSlot = FindComponent<GenericUIItemSlot>("ItemSlot");
    numberSlider = FindComponent<Slider>("SliderItems/Slider");
    numberSlider->handle = FindGameObject("SliderItems/Slider/Handle Slide Area/Handle")->rectangle;
    numberSlider->fill = FindGameObject("SliderItems/Slider/Fill Area/Fill")->rectangle;
    // Dragging reaches the texts and the positive button through this listener.
    numberSlider->changed.Add(this, [this](float) { NewSliderValueSet(); });
    OnClick("BottomItems/PositiveButton", &SliderUI::PositiveButtonClicked);
    OnClick("BottomItems/NegativeButton", &SliderUI::NegativeButtonClicked);
    OnClick("SliderItems/NextButton", &SliderUI::NextButtonPressed);
    OnClick("SliderItems/PrevButton", &SliderUI::PrevButtonPressed);
    // What fingers work with is larger on a small screen.
    for (const char* group : {"SliderItems", "BottomItems"})
        FindGameObject(group)->SetLocalScale({dpiFactor(), dpiFactor()});
}

void SliderUI::SetLocalizedTexts() {
    SetLabel("BottomItems/PositiveButton/PositiveText", Text("BUTTON_ACCEPT"));
    SetLabel("BottomItems/NegativeButton/NegativeText", Text("BUTTON_CANCEL"));
}

void SliderUI::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    blackVeilLayer = request.blackVeilLayer;
    SetLabel("TopItems/HeaderText", request.topic);
    FindComponent<Image>("TopItems/HeaderBG")->sprite = UISpriteStorage::GetMiscSprite(
        request.verb == ItemActionVerb::Trash ? MiscSprites::ItemDarkBGRed : MiscSprites::ItemDarkBG);
    const bool hasItem = request.item.blockType != BlockType::None;
    ShowIfAny("ItemNameText", hasItem ? TextManager::GetBlockTypeOrSeedName(request.item) : "");
    SetLabel("BodyText", request.body);
    ShowIfAny("SliderItems/SourceText", request.source);
    ShowIfAny("SliderItems/DestinationText", request.destination);
    itemSlot->node->SetActive(hasItem);
    if (hasItem) {
        const int size = GetSizeOfSlotInPixelsForTabletUI(int(Window::Size().x), int(Window::Size().y));
        itemSlot->UpdateItem(itemSlot->CalculateScales(node, visibleScale, size), request.item,
                             request.useInventory ? request.most : 0);
    }
    // Comes last because it redraws everything that depends on the amount, and a liveText then
    // replaces the body set above.
    SetNewMax(request.most);
}

void SliderUI::SetNewLimit(const std::string& text) {
    // Text that isn't a number leaves the range as it is.
    if (const auto limit = ParseInt32(text)) SetNewMax(*limit);
}

// More than two slots hold leaves no choice: the destination is full.
void SliderUI::SetNewMax(int newMax) {
    // The lower end can't pass the upper one. With 2100 items and slots of 999, least is 1101 and
    // most 999, so the range is 999 to 999.
    numberSlider->SetRange(float(std::min(request.least, newMax)), float(newMax), true);
    // A new limit also puts the slider back to the initial amount, whatever the player had chosen.
    numberSlider->SetValue(float(request.initial), false);
    NewSliderValueSet();
}

void SliderUI::NewSliderValueSet() {
    const int value = Value();
    SetLabel("SliderItems/Slider/Handle Slide Area/Handle/FloatingAmountText", Number(value));
    if (request.useInventory) {
        // Highest and least add up to the whole stock when the request began with a least of 0:
        // for 1200 items that is 999 + 201, so choosing 300 shows 900 left.
        SetLabel("SliderItems/YourAmountText", Number(int(numberSlider->Highest()) + request.least - value));
        SetLabel("SliderItems/TargetAmountText", Number(value));
    } else {
        SetLabel("SliderItems/YourAmountText", Text("MIN") + " " + Number(request.least));
        SetLabel("SliderItems/TargetAmountText", Text("MAX") + " " + Number(request.most));
    }
    if (!request.liveText.empty()) {
        // Without a formula the amount itself goes into the text.
        const int result = request.liveFormula ? request.liveFormula(request.item, value) : value;
        SetLabel("BodyText", FillIn(request.liveText, {std::to_string(result)}));
    }
    CheckAndSetStateForPositiveButton();
}

bool SliderUI::CheckAndSetStateForPositiveButton() {
    // SetNewLimit can stretch the slider beyond what the request allows. With a most of 10 and a
    // limit of 20, choosing 15 greys the button and the answer is refused.
    const bool isAccepted = Value() <= request.most;
    FindComponent<Image>("BottomItems/PositiveButton")->sprite = UISpriteStorage::GetGenericButtonSprite(
        isAccepted ? ButtonSprites::AcceptButton : ButtonSprites::InactiveButton);
    return isAccepted;
}

// --- The answer

void SliderUI::Step(int by) {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    // Goes through the slider, so the texts follow by way of its changed listener.
    numberSlider->SetValue(float(Value() + by));
}

void SliderUI::PositiveButtonClicked() {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    // Enter comes here as well, so the amount is checked at the press and not just by the look of
    // the button.
    if (!CheckAndSetStateForPositiveButton()) return;
    Finish(
        [onOk = request.onOk, this] {
            if (onOk) onOk(request.item, Value());
        },
        &Request::menuAfterOk);
}
void SliderUI::NegativeButtonClicked() {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    // Taken out of the request first, so it runs once and a refill can't destroy it while it is
    // running.
    Finish(std::exchange(request.onCancel, nullptr), &Request::menuAfterCancel);
}

// The answer comes first: it may name another screen to go on with, or fill the slider again.
void SliderUI::Finish(const std::function<void()>& answer, Screen Request::*next) {
    // Cleared before the answer runs, so that afterwards it speaks of this answer alone.
    wasFilledAgain = false;
    if (answer) answer();
    // Read after the answer, which may have changed it, and before the request is emptied, which
    // would lose it.
    const Screen menu = request.*next;
    // Emptying it lets go of the callbacks and the container. A request that the answer has just
    // made must stay.
    if (!wasFilledAgain) request = {};
    RootUI* root = ControllerHelper::rootUI;
    if (!root) return;
    const BaseMenuUI* shown = root->GetMenufromCache(menu);
    const bool isThere = shown && shown->IsActiveAndEnabled() && shown->tweenState == MenuTweenState::Visible;
    // If the next menu is already visible underneath, or isn't built, closing is enough; otherwise
    // the slider gives its place to that menu.
    isThere || !Screens::IsBuilt(menu) ? ClosePopup() : root->SwapToMenu(Screen::SliderUI, menu);
}

void SliderUI::ClosePopup() {
    if (RootUI* root = ControllerHelper::rootUI) root->OnOrOffMenu(Screen::SliderUI);
}

void SliderUI::SetPlayerMenuStatusIcon(bool iconOn) {
    // While a trade is open, closing the slider doesn't take the status icon away, as the player
    // is still in a menu.
    if (iconOn || !InventoryControl::IsTradeOpen()) BaseMenuUI::SetPlayerMenuStatusIcon(iconOn);
}

// A container that is gone counts as standing in the world's corner.
void SliderUI::Update() {
    // Returns at once, because the answer may have emptied or replaced the request that the lines
    // below read.
    if (WasEnterPressed()) return PositiveButtonClicked();
    const WorldController* controller = ControllerHelper::worldController;
    // Questions without a container aren't bound to a place, so walking away doesn't end them.
    if (!request.container || !controller || !controller->world) return;
    const auto place = controller->world->GetWorldItemDataMapPoint(request.container->itemId);
    // Counts as a Cancel, so onCancel runs and the menu for that case follows.
    if (ShouldCloseMenuByPlayerValues(place.value_or(Vector2i{}))) NegativeButtonClicked();
}
