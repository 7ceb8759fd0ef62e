// The popups, with texts that the game really says.
#include "app/script/ScreenSample.h"
#include "base/Text.h"
#include "config/text/TextManager.h"
#include "engine/device/Window.h"
#include "ui/popups/ActionPopupUI.h"
#include "ui/popups/BluePopupUI.h"
#include "ui/popups/PopupUI.h"
#include "ui/popups/SimpleInputUI.h"
#include "ui/popups/SliderUI.h"

namespace {
constexpr InventoryKey soil{BlockType::SoilBlock, InventoryItemType::Block};
std::string Text(const char* key) { return TextManager::GetLocalizedText(key); }

// clang-format off
const ScreenSample samples[] = {
    {Screen::PopupUI, [] {
        PopupUI::SetPopupValue(PopupMode::OkAndCancelAndClose, Text("SUPERHERO_INACTIVE"),
                               FillIn(Text("INFO_BLUE_PORTAL_ACTIVATE"), {"10", "Blue Particle"}), "", "", {}, {}, 0);
    }},
    {Screen::BluePopupUI, [] {
        BluePopupUI::SetPopupValue(PopupMode::OkAndCancel, "", Text("REALLY_EXIT"),
                                   Text("PROGRESS_LOST_EXIT_PROMPT_DEEPNETHER"), "", "", {}, {},
                                   {.okTimer = 3, .useRedRibbon = true});
    }},
    {Screen::BluePopupWithIconUI, [] {
        BluePopupWithIconUI::SetPopupValue({.topic = Text("SHOP"), .body = Text("CONSUME_ITEM_CONFIRMATION"),
                                            .positive = "2500", .extras = {.useBlueRibbon = true, .useGems = true},
                                            .icon = Sprites::Find("blocks/SmallChest")});
    }},
    {Screen::BluePopupUIForWarnings, [] {
        BluePopupUIForWarnings::SetPopupValue({.mode = PopupMode::JustAction, .topic = Text("YOU_RECEIVED_WARNING"),
                                               .body = "Digging under other players' houses",
                                               .positive = Text("I_WILL_BEHAVE"), .bodyTop = Text("REASON") + ":",
                                               .bodyBottom = Text("PAY_ATTENTION_WARNING")});
    }},
    {Screen::SliderUI, [] { SliderUI::SetSliderForTrash(soil, 999, {}); }, "trash"},
    {Screen::SliderUI, [] {
        SliderUI::SetSliderForPick(soil, 1300, nullptr, BlockType::SmallChest, ItemActionVerb::Pick, {}, {},
                                   Screen::None, 301, 0);
    }, "move"},
    {Screen::SliderUI, [] {
        SliderUI::SetSliderForCustom({.least = 880, .most = 1080, .initial = 955,
                                      .topic = TextManager::GetBlockTypeName(BlockType::AmateurRadio),
                                      .useInventory = false, .formatting = SliderUI::NumberFormatting::IntToFrequency});
    }, "number"},
    {Screen::SimpleInputUI, [] {
        SimpleInputUI::SetSimpleInputUIValues({.header = Text("ENTER_PASSWORD"),
                                               .bodyTop = Text("PORTAL_REQUIRES_PASSWORD"), .blackVeilLayer = 0});
    }},
    {Screen::ActionPopupUI, [] {
        ActionPopupUI::SetActionPopupUI({Window::Size().x, 0}, TextManager::GetBlockTypeOrSeedName(soil),
                                        {{Text("TRASH"), ButtonIconSprites::Trash, [] {}, ButtonSprites::NegativeButtonFloat},
                                         {Text("DROP"), ButtonIconSprites::Drop, [] {}},
                                         {Text("INFO"), ButtonIconSprites::Info}});
    }},
};
// clang-format on
}  // namespace
