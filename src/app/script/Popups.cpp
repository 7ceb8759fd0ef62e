// Opens each of the world's popups with texts that the game really says, without the long way that leads to it.
#include <map>

#include "app/script/Script.h"
#include "base/Text.h"
#include "config/text/TextManager.h"
#include "engine/device/Window.h"
#include "net/client/ControllerHelper.h"
#include "ui/framework/BrindleInputField.h"
#include "ui/framework/RootUI.h"
#include "ui/popups/ActionPopupUI.h"
#include "ui/popups/BluePopupUI.h"
#include "ui/popups/PopupUI.h"
#include "ui/popups/SimpleInputUI.h"
#include "ui/popups/SliderUI.h"

namespace {
constexpr InventoryKey soil{BlockType::SoilBlock, InventoryItemType::Block};
std::string Text(const char* key) { return TextManager::GetLocalizedText(key); }

struct Sample {
    Screen screen;
    void (*fill)();
};
// clang-format off
const std::map<std::string, Sample> samples = {
    {"question", {Screen::PopupUI, [] {
        PopupUI::SetPopupValue(PopupMode::OkAndCancelAndClose, Text("SUPERHERO_INACTIVE"),
                               FillIn(Text("INFO_BLUE_PORTAL_ACTIVATE"), {"10", "Blue Particle"}), "", "", {}, {}, 0);
    }}},
    {"countdown", {Screen::BluePopupUI, [] {
        BluePopupUI::SetPopupValue(PopupMode::OkAndCancel, "", Text("REALLY_EXIT"),
                                   Text("PROGRESS_LOST_EXIT_PROMPT_DEEPNETHER"), "", "", {}, {},
                                   {.okTimer = 3, .useRedRibbon = true});
    }}},
    {"price", {Screen::BluePopupWithIconUI, [] {
        BluePopupWithIconUI::SetPopupValue({.topic = Text("SHOP"), .body = Text("CONSUME_ITEM_CONFIRMATION"),
                                            .positive = "2500", .extras = {.useBlueRibbon = true, .useGems = true},
                                            .icon = Sprites::Find("blocks/SmallChest")});
    }}},
    {"warning", {Screen::BluePopupUIForWarnings, [] {
        BluePopupUIForWarnings::SetPopupValue({.mode = PopupMode::JustAction, .topic = Text("YOU_RECEIVED_WARNING"),
                                               .body = "Digging under other players' houses",
                                               .positive = Text("I_WILL_BEHAVE"), .bodyTop = Text("REASON") + ":",
                                               .bodyBottom = Text("PAY_ATTENTION_WARNING")});
    }}},
    {"trash", {Screen::SliderUI, [] { SliderUI::SetSliderForTrash(soil, 999, {}); }}},
    {"move", {Screen::SliderUI, [] {
        SliderUI::SetSliderForPick(soil, 1300, nullptr, BlockType::SmallChest, ItemActionVerb::Pick, {}, {},
                                   Screen::None, 301, 0);
    }}},
    {"number", {Screen::SliderUI, [] {
        SliderUI::SetSliderForCustom({.least = 880, .most = 1080, .initial = 955,
                                      .topic = TextManager::GetBlockTypeName(BlockType::AmateurRadio),
                                      .useInventory = false, .formatting = SliderUI::NumberFormatting::IntToFrequency});
    }}},
    {"password", {Screen::SimpleInputUI, [] {
        SimpleInputUI::SetSimpleInputUIValues({.header = Text("ENTER_PASSWORD"),
                                               .bodyTop = Text("PORTAL_REQUIRES_PASSWORD"), .blackVeilLayer = 0});
    }}},
    {"actions", {Screen::ActionPopupUI, [] {
        ActionPopupUI::SetActionPopupUI({Window::Size().x, 0}, TextManager::GetBlockTypeOrSeedName(soil),
                                        {{Text("TRASH"), ButtonIconSprites::Trash, [] {}, ButtonSprites::NegativeButtonFloat},
                                         {Text("DROP"), ButtonIconSprites::Drop, [] {}},
                                         {Text("INFO"), ButtonIconSprites::Info}});
    }}},
};
// clang-format on

// "popup trash"; the step ends when it stands still. "popup entry" opens the line in which players type.
bool Popup(ScriptStep& step) {
    RootUI* root = ControllerHelper::rootUI;
    if (!root) throw ScriptFailure("no world is shown");
    if (step.Word(1) == "entry") return BrindleInputField::Open(), true;
    const auto sample = samples.find(step.Word(1));
    if (sample == samples.end()) throw ScriptFailure("there is no popup \"" + step.Word(1) + "\"");
    if (step.frame == 0) {
        sample->second.fill();
        root->OnOrOffMenu(sample->second.screen);
    }
    return !root->IsMenuAnimating(sample->second.screen) && !root->IsAnyBlackVeilTweening();
}

const ScriptVerb popup{"popup",
                       "popup trash | a popup is open: question, countdown, price, warning, trash, move, number, "
                       "password, actions, or the text entry",
                       Popup};
}  // namespace
