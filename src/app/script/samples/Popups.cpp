// The popups, with texts from the game.
#include "app/script/ScreenSample.h"
#include "client/ui/popups/ActionPopupUI.h"
#include "client/ui/popups/Announce.h"
#include "client/ui/popups/Ask.h"
#include "engine/device/Window.h"
#include "features/rewards/Rewards.h"
#include "model/config/text/TextManager.h"

namespace {
constexpr InventoryKey soil{BlockType::SoilBlock, InventoryItemType::Block};

// clang-format off
const ScreenSample ENTRY[] = {
    {Screen::PopupUI, [] {
        Ask({.topic = Text("SUPERHERO_INACTIVE"), .body = Text("INFO_BLUE_PORTAL_ACTIVATE", {"10", "Blue Particle"}),
             .mode = PopupMode::OkAndCancelAndClose, .look = Question::Look::WithClose});
    }},
    {Screen::BluePopupUI, [] {
        Ask({.topic = Text("REALLY_EXIT"), .body = Text("PROGRESS_LOST_EXIT_PROMPT_DEEPNETHER"), .okTimer = 3, .useRedRibbon = true});
    }},
    {Screen::BluePopupWithIconUI, [] {
        Ask({.topic = Text("SHOP"), .body = Text("CONSUME_ITEM_CONFIRMATION"), .yes = "2500", .look = Question::Look::WithIcon,
             .icon = Sprites::Find("blocks/SmallChest"), .useBlueRibbon = true, .useGems = true});
    }},
    {Screen::BluePopupUIForWarnings, [] {
        Ask({.topic = Text("YOU_RECEIVED_WARNING"), .body = "Digging under other players' houses", .yes = Text("I_WILL_BEHAVE"),
             .mode = PopupMode::JustAction, .look = Question::Look::Warning, .bodyTop = Text("REASON") + ":",
             .bodyBottom = Text("PAY_ATTENTION_WARNING")});
    }},
    {Screen::WarningPopupUI, [] {
        Ask({.topic = Text("WARNING"), .body = Text("WARNING_CLAN_LEAVE", {"Stone Owls"}), .yes = Text("LEAVE"), .look = Question::Look::Grave,
             .okTimer = 5});
    }},
    {Screen::ImagePopupUI, [] {
        Ask({.topic = Text("MAINTENANCE_BREAK"), .body = Text("OOPS_ERROR"), .look = Question::Look::Picture,
             .icon = Sprites::Find("blocks/SmallChest")});
    }},
    {Screen::WallOfTextPopupUI, [] {
        std::string body;
        for (const char* key : {"PROGRESS_LOST_EXIT_PROMPT", "PROGRESS_LOST_EXIT_PROMPT_NETHER", "PAY_ATTENTION_WARNING"})
            for (int i = 0; i < 4; i++) body += Text(key) + "\n\n";
        Ask({.topic = Text("WARNING"), .body = body, .look = Question::Look::LongText});
    }},
    {Screen::SimpleBluePopupUI, [] {
        Announce({.topic = Text("SUPPORT_BY_RATING"), .body = Text("SUPPORT_BY_RATING_LONG"), .ribbon = Text("FREE_GEMS"),
                  .pictures = {"ui/achievements/StarGold"}, .yes = Exclaimed(Text("RATE")), .no = Text("NOT_NOW")});
    }},
    {Screen::GenericClaimPopupUI, [] {
        GenericClaimPopupUI::Show({.item = soil, .amount = 1500, .hasFanfare = true,
                                   .secondItem = {BlockType::SoilBlock, InventoryItemType::Seed}, .xp = 250});
    }, "items"},
    {Screen::GenericClaimPopupUI, [] {
        GenericClaimPopupUI::Show({.reward = RewardClaimType::Gems, .amount = 10000, .mode = PopupMode::OkAndCancel,
                                   .topic = Text("FREE_GEMS")});
    }, "gems"},
    {Screen::GenericClaimPopupUI, [] {
        GenericClaimPopupUI::Show({.reward = RewardClaimType::VIP, .amount = 3, .topic = Text("HERE_IS_YOUR_PRIZE"),
                                   .positiveText = Text("CLAIM"), .hasFanfare = true});
    }, "vip"},
    {Screen::LargeValueSliderUI, [] {
        AskAmount({.least = 0, .most = 2147483647, .initial = 1234567890, .topic = Text("TRADE_BC"),
                   .body = Text("CHOOSE_OFFER_BC_AMOUNT"), .source = Text("YOUR_INVENTORY"), .destination = Text("TRADE_SLOT"),
                   .isMoney = true});
    }},
    {Screen::SliderUI, [] { AskAmount({.item = soil, .most = 999, .verb = ItemActionVerb::Trash}); }, "trash"},
    {Screen::SliderUI, [] {
        AskAmount({.item = soil, .most = 1300, .initial = 301, .verb = ItemActionVerb::Move,
                   .destination = TextManager::GetBlockTypeName(BlockType::SmallChest)});
    }, "move"},
    {Screen::SliderUI, [] {
        AskAmount({.least = 880, .most = 1080, .initial = 955, .topic = TextManager::GetBlockTypeName(BlockType::AmateurRadio),
                   .isFrequency = true});
    }, "number"},
    {Screen::SimpleInputUI, [] {
        AskText({.topic = Text("ENTER_PASSWORD"), .bodyTop = Text("PORTAL_REQUIRES_PASSWORD"), .initial = "0123456789"});
    }},
    {Screen::ActionPopupUI, [] {
        ActionPopupUI::SetActionPopupUI({Window::Size().x, 0}, TextManager::GetBlockTypeOrSeedName(soil),
                                        {{Text("TRASH"), ButtonIconSprites::Trash, [] {}, ButtonSprites::NegativeButtonFloat},
                                         {Text("DROP"), ButtonIconSprites::Drop, [] {}},
                                         {Text("INFO"), ButtonIconSprites::Info}});
    }, "item"},
    {Screen::ActionPopupUI, [] {
        std::vector<ActionPopupUI::Entry> entries;
        for (const char* key : {"POPUP_PLAYER_INFO", "POPUP_ADD_FRIEND", "GAME_REQUEST", "POPUP_TRADE", "KICK", "BAN", "SUMMON",
                                "POPUP_MUTE", "REPORT"})
            entries.push_back({Text(key), ButtonIconSprites::Info, [] {}});
        ActionPopupUI::SetActionPopupUI({Window::Size().x - 20, Window::Size().y / 3}, "Ann", std::move(entries));
    }, "player"},
};
// clang-format on
}  // namespace
