#include "ui/popups/SliderUI.h"

#include <algorithm>
#include <cmath>

#include "base/Text.h"
#include "config/rules/Inventory.h"
#include "config/rules/ItemKinds.h"
#include "config/text/TextFormats.h"
#include "config/text/TextManager.h"
#include "engine/ui/Image.h"
#include "net/client/ControllerHelper.h"
#include "ui/framework/RootUI.h"
#include "ui/inventory/InventoryControl.h"
#include "world/controller/WorldController.h"
#include "world/model/World.h"

namespace {
const ScreenMaker<SliderUI> maker{Screen::SliderUI};

SliderUI::Request request;
bool isTrade = false;

struct Verb {
    const char *topic, *body;
};
constexpr Verb verbs[] = {{"STORE_ITEMS", "INV_STORE"},      {"TAKE_ITEMS", "INV_PICK"},
                          {"TRADE_ITEMS", "INV_OFFER"},      {"TRASH_ITEMS", "INV_TRASH_PROMPT"},
                          {"DROP_ITEMS", "INV_DROP_PROMPT"}, {"MOVE_ITEMS", "INV_MODIFY"}};

std::string Text(const char* key) { return TextManager::GetLocalizedText(key); }

SliderUI::Request ForVerb(ItemActionVerb verb, InventoryKey item, int most, int initial, const std::string& destination,
                          SliderUI::Answer onOk) {
    SliderUI::Request made;
    made.item = item;
    made.most = most;
    made.initial = initial;
    made.topic = ToUpper(Text(verbs[std::size_t(verb)].topic));
    made.body = FillIn(Text(verbs[std::size_t(verb)].body), {destination});
    made.source = Text("YOUR_INVENTORY") + ":";
    made.destination = destination + ":";
    made.onOk = std::move(onOk);
    made.isWarning = verb == ItemActionVerb::Trash;
    return made;
}

std::string Number(int number) {
    if (request.formatting == SliderUI::NumberFormatting::Standard)
        return TextManager::SeparateThousandsWithSpaces(number);
    std::string digits = std::to_string(number);
    return digits.size() < 2 ? digits : digits.insert(digits.size() - 1, ".");
}
}  // namespace

// Neither part may be more than one slot holds.
void SliderUI::SetSliderForCustom(Request newRequest) {
    request = std::move(newRequest);
    isTrade = false;
    if (!request.item.IsNone()) {
        const int fits = ConfigData::GetMaxItemsPerSlot(request.item);
        if (request.most > fits) {
            request.least += request.most - fits;
            request.most = fits;
        }
    }
    request.initial = std::clamp(request.initial, std::min(request.least, request.most), request.most);
}

void SliderUI::SetSliderForStorage(InventoryKey item, int most, WorldItem container, BlockType storageItem,
                                   ItemActionVerb verb, Answer onOk, std::function<void()> onCancel,
                                   Screen menuAfterClose, int initial, int blackVeilLayer) {
    Request made = ForVerb(verb, item, most, initial, TextManager::GetBlockTypeName(storageItem), std::move(onOk));
    made.onCancel = std::move(onCancel);
    made.container = std::move(container);
    made.menuAfterOk = made.menuAfterCancel = menuAfterClose;
    made.blackVeilLayer = blackVeilLayer;
    SetSliderForCustom(std::move(made));
}
void SliderUI::SetSliderForTrade(InventoryKey item, int most, int initial, Answer onOk,
                                 std::function<void()> onCancel) {
    Request made = ForVerb(ItemActionVerb::Trade, item, most, initial, Text("TRADE_SLOT"), std::move(onOk));
    made.onCancel = std::move(onCancel);
    SetSliderForCustom(std::move(made));
    isTrade = true;
}
void SliderUI::SetSliderForTrash(InventoryKey item, int most, Answer onOk) {
    SetSliderForCustom(ForVerb(ItemActionVerb::Trash, item, most, most, Text("TRASH"), std::move(onOk)));
}
void SliderUI::SetSliderForDrop(InventoryKey item, int most, Answer onOk) {
    SetSliderForCustom(ForVerb(ItemActionVerb::Drop, item, most, most, Text("GROUND"), std::move(onOk)));
}

void SliderUI::CloseIfTrading() {
    RootUI* root = ControllerHelper::rootUI;
    const BaseMenuUI* slider = root ? root->GetMenufromCache(Screen::SliderUI) : nullptr;
    if (isTrade && slider && slider->tweenState != MenuTweenState::Hidden) root->OnOrOffMenu(Screen::SliderUI);
}

void SliderUI::FindOwnComponents() {
    numberSlider = FindComponent<Slider>("SliderItems/Slider");
    numberSlider->handle = FindGameObject("SliderItems/Slider/Handle Slide Area/Handle")->rectangle;
    numberSlider->fill = FindGameObject("SliderItems/Slider/Fill Area/Fill")->rectangle;
    numberSlider->changed.Add(this, [this](float) { NewSliderValueSet(); });
    OnClick("BottomItems/PositiveButton", &SliderUI::PositiveButtonClicked);
    OnClick("BottomItems/NegativeButton", &SliderUI::NegativeButtonClicked);
    OnClick("SliderItems/NextButton", &SliderUI::NextButtonPressed);
    OnClick("SliderItems/PrevButton", &SliderUI::PrevButtonPressed);
}

void SliderUI::SetupMenu(int width, int height) {
    PopupMenuUI::SetupMenu(width, height);
    SetLabel("BottomItems/PositiveButton/PositiveText", Text("BUTTON_ACCEPT"));
    SetLabel("BottomItems/NegativeButton/NegativeText", Text("BUTTON_CANCEL"));
    const int size = GetSizeOfSlotInPixelsForTabletUI(width, height);
    itemSlot = RootUI::MakeItemSlot(size, FindGameObject("ItemSlotPosition"));
    itemSlot->SetLocalScale({1 / visibleScale, 1 / visibleScale});
    RootUI::ModifyItemSlot(itemSlot, SlotType::Storage);
}

int SliderUI::GetBlackVeilLayer() const { return request.blackVeilLayer; }

void SliderUI::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    const auto showIfAny = [this](const char* path, const std::string& text) {
        SetLabel(path, text)->node->SetActive(!text.empty());
    };
    const bool hasItem = !request.item.IsNone();
    SetLabel("TopItems/HeaderText", request.topic);
    FindComponent<Image>("TopItems/HeaderBG")->sprite =
        UISpriteStorage::GetMiscSprite(request.isWarning ? MiscSprites::ItemDarkBGRed : MiscSprites::ItemDarkBG);
    showIfAny("ItemNameText", hasItem ? TextManager::GetBlockTypeOrSeedName(request.item) : "");
    SetLabel("BodyText", request.body);
    showIfAny("SliderItems/SourceText", request.source);
    showIfAny("SliderItems/DestinationText", request.destination);
    itemSlot->SetActive(hasItem);
    if (hasItem) InventoryControl::AdjustSlot(itemSlot, request.item, request.useInventory ? request.most : 0);
    numberSlider->SetRange(float(request.least), float(request.most), true);
    numberSlider->SetValue(float(request.initial), false);
    NewSliderValueSet();
}

void SliderUI::NewSliderValueSet() {
    const int value = int(numberSlider->Value());
    SetLabel("SliderItems/Slider/Handle Slide Area/Handle/FloatingAmountText", Number(value));
    const bool moves = request.useInventory;
    SetLabel("SliderItems/YourAmountText",
             moves ? Number(request.most + request.least - value) : Text("MIN") + " " + Number(request.least));
    SetLabel("SliderItems/TargetAmountText", moves ? Number(value) : Text("MAX") + " " + Number(request.most));
    if (request.liveText.empty()) return;
    const int result = request.liveFormula ? request.liveFormula(request.item, value) : value;
    SetLabel("BodyText", FillIn(request.liveText, {std::to_string(result)}));
}

void SliderUI::Step(int by) {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    numberSlider->SetValue(numberSlider->Value() + float(by));
}

void SliderUI::PositiveButtonClicked() {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    const Request answered = std::exchange(request, {});
    if (answered.onOk) answered.onOk(answered.item, int(numberSlider->Value()));
    Close(answered.menuAfterOk);
}
void SliderUI::NegativeButtonClicked() {
    if (!ShouldWeHandleButtonPress()) return;
    PlayButtonClick();
    const Request answered = std::exchange(request, {});
    if (answered.onCancel) answered.onCancel();
    Close(answered.menuAfterCancel);
}
void SliderUI::Close(Screen next) {
    RootUI* root = ControllerHelper::rootUI;
    if (!root) return;
    const BaseMenuUI* shown = root->GetMenufromCache(next);
    const bool isThere = next == Screen::None || next == Screen::SliderUI ||
                         (shown && shown->IsActiveAndEnabled() && shown->tweenState == MenuTweenState::Visible);
    isThere ? root->OnOrOffMenu(Screen::SliderUI) : root->SwapToMenu(Screen::SliderUI, next);
}

void SliderUI::SetPlayerMenuStatusIcon(bool iconOn) {
    if (iconOn || !InventoryControl::IsTradeOpen()) BaseMenuUI::SetPlayerMenuStatusIcon(iconOn);
}

void SliderUI::Update() {
    const WorldController* controller = ControllerHelper::worldController;
    if (!request.container || !controller || !controller->world) return;
    const auto place = controller->world->GetWorldItemDataMapPoint(request.container->itemId);
    if (place && ShouldCloseMenuByPlayerValues(*place)) NegativeButtonClicked();
}
