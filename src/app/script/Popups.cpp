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
#include "ui/popups/Ask.h"

namespace {
constexpr InventoryKey soil{BlockType::SoilBlock, InventoryItemType::Block};

// clang-format off
const std::map<std::string, std::pair<Screen, void (*)()>> samples = {
    {"question", {Screen::PopupUI, [] {
        Ask({.topic = Text("SUPERHERO_INACTIVE"), .body = Text("INFO_BLUE_PORTAL_ACTIVATE", {"10", "Blue Particle"}),
             .mode = PopupMode::OkAndCancelAndClose, .look = Question::Look::WithClose});
    }}},
    {"countdown", {Screen::BluePopupUI, [] {
        Ask({.topic = Text("REALLY_EXIT"), .body = Text("PROGRESS_LOST_EXIT_PROMPT_DEEPNETHER"), .okTimer = 3, .useRedRibbon = true});
    }}},
    {"price", {Screen::BluePopupWithIconUI, [] {
        Ask({.topic = Text("SHOP"), .body = Text("CONSUME_ITEM_CONFIRMATION"), .yes = "2500", .look = Question::Look::WithIcon,
             .icon = Sprites::Find("blocks/SmallChest"), .useBlueRibbon = true, .useGems = true});
    }}},
    {"warning", {Screen::BluePopupUIForWarnings, [] {
        Ask({.topic = Text("YOU_RECEIVED_WARNING"), .body = "Digging under other players' houses", .yes = Text("I_WILL_BEHAVE"),
             .mode = PopupMode::JustAction, .look = Question::Look::Warning, .bodyTop = Text("REASON") + ":",
             .bodyBottom = Text("PAY_ATTENTION_WARNING")});
    }}},
    {"trash", {Screen::SliderUI, [] { AskAmount({.item = soil, .most = 999, .verb = ItemActionVerb::Trash}); }}},
    {"move", {Screen::SliderUI, [] {
        AskAmount({.item = soil, .most = 1300, .initial = 301, .verb = ItemActionVerb::Move,
                   .destination = TextManager::GetBlockTypeName(BlockType::SmallChest)});
    }}},
    {"number", {Screen::SliderUI, [] {
        AskAmount({.least = 880, .most = 1080, .initial = 955, .topic = TextManager::GetBlockTypeName(BlockType::AmateurRadio),
                   .isFrequency = true});
    }}},
    {"password", {Screen::SimpleInputUI, [] {
        AskText({.topic = Text("ENTER_PASSWORD"), .bodyTop = Text("PORTAL_REQUIRES_PASSWORD")});
    }}},
    {"actions", {Screen::ActionPopupUI, [] {
        ActionPopupUI::SetActionPopupUI({Window::Size().x, 0}, TextManager::GetBlockTypeOrSeedName(soil),
                                        {{Text("TRASH"), ButtonIconSprites::Trash, [] {}, ButtonSprites::NegativeButtonFloat},
                                         {Text("DROP"), ButtonIconSprites::Drop, [] {}},
                                         {Text("INFO"), ButtonIconSprites::Info}});
        ControllerHelper::rootUI->Open(Screen::ActionPopupUI);
    }}},
};
// clang-format on

// "popup trash"; the step ends when it stands still. "popup entry" opens the line in which players type.
bool Popup(ScriptStep& step) {
    const RootUI* root = ControllerHelper::rootUI;
    if (!root) throw ScriptFailure("no world is shown");
    if (step.Word(1) == "entry") return BrindleInputField::Open(), true;
    const auto sample = samples.find(step.Word(1));
    if (sample == samples.end()) throw ScriptFailure("there is no popup \"" + step.Word(1) + "\"");
    const auto& [screen, open] = sample->second;
    if (step.frame == 0) open();
    return root->GetTopMostMenuItem() == screen && !root->IsMenuAnimating(screen) && !root->IsAnyBlackVeilTweening();
}

const ScriptVerb popup{"popup", Popup};
}  // namespace
