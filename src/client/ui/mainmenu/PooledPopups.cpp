// Popups and bubbles of which several may be seen at once. They come from the pools, and go back there by themselves.
#include "base/Text.h"
#include "client/ui/mainmenu/DisplayMetricsUtil.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuPoolManager.h"
#include "client/ui/mainmenu/MainMenuPopup.h"
#include "client/ui/mainmenu/MainMenuTextBubbleScript.h"
#include "engine/device/Window.h"
#include "model/config/text/ItemTexts.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/data/ItemPacks.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
const std::map<Popup, MainMenuPiece> layouts = {
    {Popup::NotEnoughDiamonds, MainMenuPiece::PopupWithOneButtonAndClose},
    {Popup::NotEnoughSpace, MainMenuPiece::PopupWithOneButtonAndClose},
    {Popup::BuyPack, MainMenuPiece::PopupWithScrollGroup},
    {Popup::RandomPack, MainMenuPiece::PopupWithRandomBoxes},
    {Popup::Message, MainMenuPiece::PopupWithDescriptionAndClose},
};

void OfferGems(MainMenuPopup::Content& content, const ItemPack& pack) {
    content.title = Text("NOT_ENOUGH_GEMS");
    content.subtitle1 =
        Text("NOT_ENOUGH_GEMS_TO_BUY_X", {"<#bcf910>" + TextManager::GetItemPackTitle(pack.id) + "</color>"});
    content.positiveAction = &MainMenuPopup::GetMoreMoneyClicked;
    content.positiveLabel = Text("GET_MORE");
    content.icon = "ui/hud/Gem";
}

void OfferSlots(MainMenuPopup::Content& content, const ItemPack& pack) {
    constexpr int gemsForSlot = 1000;
    const int slots = StaticPlayer::playerData->inventorySlots,
              needed = pack.numberOfRandomDropsBucket1 + pack.numberOfRandomDropsBucket2;
    content.inventorySlots = needed - slots;
    content.price = content.inventorySlots * gemsForSlot;
    content.title = Text("NOT_ENOUGH_INVENTORY_SPACE");
    content.subtitle1 =
        Text("THIS_PACK_NEEDS_X_SLOTS_HAVE_Y", {fmt::format("<#5DF060>{}</color>", needed), std::to_string(slots)});
    content.subtitle2 = Text("BUY_INVENTORY_PROMPT", {"10"});
    content.positiveAction = &MainMenuPopup::GetMoreInventoryClicked;
    content.positiveLabel = TextManager::SeparateThousandsWithSpaces(content.price);
    content.icon = "ui/misc/Plus";
}
}  // namespace

void MainMenuLogic::CreatePopup(Popup popupType, const ItemPack* pack, const std::string& title,
                                const std::string& message) {
    Node* piece = layouts.contains(popupType) ? MainMenuPoolManager::Get(layouts.at(popupType)) : nullptr;
    BaseMenuUI* popup = piece ? piece->GetComponent<BaseMenuUI>() : nullptr;
    if (!popup) return;
    livePopups.emplace_back(popup);
    popup->Init(transformPopups, int(Window::Size().x), int(Window::Size().y));
    piece->SetSiblingIndex(transformPopups->ChildCount() - 1);
    if (auto* plain = dynamic_cast<MainMenuPopup*>(popup)) {
        MainMenuPopup::Content& content = plain->content = {};
        content.type = popupType;
        content.pack = pack;
        if (popupType == Popup::Message) content.title = title, content.description = message;
        if (popupType == Popup::NotEnoughDiamonds && pack) OfferGems(content, *pack);
        if (popupType == Popup::NotEnoughSpace && pack) OfferSlots(content, *pack);
        ShowBlackVeil(false, 0);
    }
    popup->ShowMenu(false);
}

void MainMenuLogic::RemovePopup(const BaseMenuUI* popup) {
    std::erase_if(livePopups, [&](const Ref<BaseMenuUI>& each) { return each.Get() == popup; });
}

// The account's forms are only forgotten: they close by their own buttons.
void MainMenuLogic::RemoveLastPopup(bool doInstant) {
    if (livePopups.empty()) return;
    auto* last = dynamic_cast<MainMenuPopup*>(livePopups.back().Get());
    livePopups.pop_back();
    if (last) last->HideMenu(doInstant);
}
void MainMenuLogic::RemoveAllPopups() {
    while (!livePopups.empty()) RemoveLastPopup(true);
}

// --- Bubbles

Node* MainMenuLogic::GetHelperBubble(const std::string& text, Vector2 position) {
    Node* bubble = MainMenuPoolManager::Get(MainMenuPiece::HelperBubble);
    if (bubble) ModifyBubble(bubble, transformHelperBubbles, text, position);
    return bubble;
}

void MainMenuLogic::ModifyBubble(Node* bubble, Node* newParent, const std::string& text, Vector2 position) {
    const float scale = DisplayMetricsUtil::GetScale(DisplayMetricsUtil::UIElement::HelperBubble);
    bubble->SetParent(newParent, false);
    bubble->SetLocalScale({scale, scale});
    bubble->SetLocalRotation(0);
    if (auto* script = bubble->GetComponent<MainMenuTextBubbleScript>()) script->Setup(text, position);
}

Vector2 MainMenuLogic::GetRectPivot(const Rectangle& rectangle) {
    const Rect place = rectangle.OnScreen();
    return {place.x + place.width, place.Center().y};
}
