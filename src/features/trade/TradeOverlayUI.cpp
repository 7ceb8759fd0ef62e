#include "features/trade/TradeOverlayUI.h"

#include "client/audio/AudioManager.h"
#include "client/avatar/NameTags.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/ui/items/ItemInfoUI.h"
#include "client/ui/mainmenu/DisplayMetricsUtil.h"
#include "client/ui/popups/ActionPopupUI.h"
#include "client/ui/popups/InfoPopupUI.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/popups/SliderUI.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "client/ui/widgets/TapAndHoldGesture.h"
#include "engine/device/Window.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "features/cards/Cards.h"
#include "features/trade/Trade.h"
#include "features/trade/TradeConfirmationUI.h"
#include "model/config/rules/Inventory.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/requests/TradeRequests.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
Ref<TradeOverlayUI> current;

GenericUIItemSlot* SlotOf(Node* panel, int index) {
    return BaseMenuUI::FindComponent<GenericUIItemSlot>(panel, "Slot" + std::to_string(index + 1));
}
void SetText(Node* panel, const char* label, const std::string& text) {
    BaseMenuUI::FindComponent<Label>(panel, label)->SetText(text);
}
void ShowSign(StatusIconType sign) {
    if (PlayerNamesManager* names = ControllerHelper::playerNamesManager) names->UpdateMyStatusIcon(sign);
}
std::string Accept() { return "<#9BD43DFF>" + Text("ACCEPT") + "</color>"; }
std::string Colored(const std::string& name) { return "<#E7E38FFF>" + name + "</color>"; }
}  // namespace

TradeOverlayUI* TradeOverlayUI::Current() { return current; }

// ------------------------------------------------------------------------------------------------ opening and closing

void TradeOverlayUI::Open(const std::string& partnerName, bool isWorldTrade) {
    InventoryControl* drawer = Drawer();
    if (current || !drawer) return;
    CardChallenges::RefuseAll();
    Node* place = CreatePiece("TradeOverlay", drawer->node);
    current = place->AddComponent<TradeOverlayUI>();
    TradeOverlayUI& trade = *current;
    trade.partnerName = partnerName;
    trade.isWorldTrade = isWorldTrade;
    const auto lock = isWorldTrade ? CurrentWorld().lockWorldDataHelper : nullptr;
    trade.mine.hasWorldKey = lock && lock->playerWhoOwnsLockId == Me().playerId;
    trade.theirs.hasWorldKey = lock && !trade.mine.hasWorldKey;
    trade.mine.status = Text("SELECT_ITEMS_TRADE");
    trade.theirs.status = Text("WAITING_FOR_X_TO_ACCEPT_TRADING", {Colored(partnerName)});
    trade.mine.panel = trade.MakePanel(trade.mine, true);
    trade.theirs.panel = trade.MakePanel(trade.theirs, false);
    trade.PlacePanels();
    if (Canvas* canvas = place->GetComponentInParent<Canvas>())
        canvas->resized.Add(&trade, [&trade, drawer](Vector2) {
            drawer->FitToWindow();
            trade.PlacePanels();
        });
    trade.Refresh();
    drawer->TradeHasOpened();
    ShowSign(StatusIconType::Trading);
}

// The panels are between the ends of the belt and the edges of the screen, and scaled like the belt. The HUD keeps its
// scale until the trade is over, even if the window changes.
void TradeOverlayUI::PlacePanels() {
    constexpr float slotInLayout = 64, margin = 10;
    const Vector2 window = Window::Size();
    const int slotSize = ScreenScale::GetSizeOfSlotInPixelsForTabletUI(int(window.y));
    const float display = node->Scale().x, scale = float(slotSize) / slotInLayout / display,
                edge = (window.x / 2 - DisplayMetricsUtil::NotchWidth()) / display - margin * scale;
    for (const Side* side : {&mine, &theirs}) {
        side->panel->SetLocalScale({scale, scale});
        const float width = side->panel->rectangle->Size().x * scale;
        side->panel->rectangle->SetAnchoredPosition(
            {side == &mine ? -edge : edge - width, -float(Drawer()->GetBeltHeight()) / display});
    }
}

Node* TradeOverlayUI::MakePanel(Side& side, bool isMine) {
    Node* panel = Layouts::Load("TradePanel", node);
    panel->name = isMine ? "Mine" : "Theirs";
    for (int i = 0; i < TradeOffer::mostStacks; i++) {
        GenericUIItemSlot* slot = SlotOf(panel, i);
        SetText(slot->node, "TapToAddText", Text("TAP_TO_ADD_ITEMS"));
        slot->tapped.Add(this, [this, &side, isMine, i, slot] {
            isMine ? TapSlot(i) : ShowDetails(side, i, slot->node->rectangle->OnScreen().Center());
        });
        if (isMine) continue;
        Button* button = BaseMenuUI::FindComponent<Button>(slot->node, "Button");
        for (const bool isDown : {true, false})
            (isDown ? button->down : button->up).Add(this, [&side, i, slot, isDown](const PointerEvent& event) {
                HoldSlot(side, i, slot->node, event, isDown, false);
            });
    }
    Rows::OnPress(*panel, "Coins", [this, isMine, panel] {
        if (isMine) return AskForCoins();
        ShowOverUI::Show(panel->Find("Coins")->rectangle->OnScreen().Center(), {}, "",
                         Text("X_OFFERS_Y",
                              {partnerName, TextManager::SeparateThousandsWithSpaces(theirs.offer.coins) + " " +
                                                TextManager::GetCurrencyText(Currency::RediDore, theirs.offer.coins)}));
    });
    BaseMenuUI::FindComponent<Image>(panel, "Action")->sprite =
        UISpriteStorage::GetGenericButtonSprite(isMine ? ButtonSprites::DeclineButton : ButtonSprites::AcceptButton);
    SetText(panel, "Action/Text", Text(isMine ? "CANCEL" : "ACCEPT"));
    Rows::OnPress(*panel, "Action", [this, isMine] { isMine ? TradeUIUtility::CancelTrade(false, false) : Lock(); });
    return panel;
}

void TradeOverlayUI::Close(bool instantly) {
    SliderUI::CloseIfTrading();
    current = nullptr;
    Destroy(node);
    if (instantly) return;  // the whole HUD is closing
    if (InventoryControl* drawer = Drawer()) drawer->TradeHasClosed();
    ShowSign(StatusIconType::None);
}

// ------------------------------------------------------------------------------------------------------------- looks

const TradeStack* TradeOverlayUI::StackIn(const Side& side, int slot) {
    const int index = slot - side.hasWorldKey;
    return index >= 0 && index < int(side.offer.stacks.size()) ? &side.offer.stacks[std::size_t(index)] : nullptr;
}

void TradeOverlayUI::ShowSlot(const Side& side, int index, GenericUIItemSlot& slot) {
    const TradeStack* stack = StackIn(side, index);
    if (IsKeySlot(side, index))
        InventoryControl::AdjustKeySlot(slot.node);
    else if (stack)
        InventoryControl::AdjustSlot(slot.node, stack->key, stack->amount);
    else
        InventoryControl::AdjustScaleSlot(slot.node);
    const bool isProblem = stack && std::ranges::count(side.problems, stack->key) > 0;
    Image* mark = BaseMenuUI::FindComponent<Image>(slot.node, "Mark");
    mark->node->SetActive(side.isLocked || isProblem);
    mark->sprite =
        UISpriteStorage::GetMiscSprite(isProblem ? MiscSprites::TradeIconError : MiscSprites::TradeIconConfirmed);
    if (side.isLocked || isProblem)
        BaseMenuUI::FindComponent<Image>(slot.node, "Button")->sprite =
            UISpriteStorage::GetTradeStatusSlotSprite(!isProblem, stack ? stack->key : InventoryKey());
}

void TradeOverlayUI::RefreshSide(const Side& side) {
    SetText(side.panel, "StatusText", side.status);
    const int coins = side.offer.coins;
    SetText(side.panel, "Coins/Text",
            coins != 0 ? Text("X_BC_OFFERED", {TextManager::SeparateThousandsWithSpaces(coins)})
                       : Text(&side == &mine ? "OFFER_BYTE_COINS" : "NO_BC_OFFERED"));
    if (&side == &theirs)  // there is nothing to press before they offer some
        BaseMenuUI::FindComponent<Image>(side.panel, "Coins")->sprite = UISpriteStorage::GetGenericButtonSprite(
            coins != 0 ? ButtonSprites::OrangeButtonFloat : ButtonSprites::InactiveButtonFloat);
    for (int i = 0; i < TradeOffer::mostStacks; i++) {
        GenericUIItemSlot* slot = SlotOf(side.panel, i);
        ShowSlot(side, i, *slot);
        slot->node->Find("TapToAddText")->SetActive(&side == &mine && i == FirstFreeSlot());
    }
}

void TradeOverlayUI::Refresh() {
    RefreshSide(mine);
    RefreshSide(theirs);
    auto* lock = BaseMenuUI::FindComponent<Button>(theirs.panel, "Action");
    lock->interactable = tradeActuallyStarted && !mine.isLocked;
    BaseMenuUI::FindComponent<Image>(theirs.panel, "Action")->sprite = UISpriteStorage::GetGenericButtonSprite(
        lock->interactable ? ButtonSprites::AcceptButton : ButtonSprites::InactiveButton);
    if (InventoryControl* drawer = Drawer()) drawer->ForceRefreshInventory();
}

void TradeOverlayUI::Update() {
    if (current.Get() == this) KeepToBag();
    constexpr double secondsOfGlow = 2.8;
    for (int i = 0; i < TradeOffer::mostStacks; i++) {
        Node* glow = SlotOf(mine.panel, i)->node->Find("Selected");
        glow->SetActive(i == glowingSlot);
        const double wave = std::cos(Clock::unscaledTime * 2 * std::numbers::pi / secondsOfGlow);
        glow->GetComponent<Image>()->SetAlpha(float(0.75 + 0.25 * wave));
    }
}

void TradeOverlayUI::ShowDetails(const Side& side, int index, Vector2 place) {
    if (IsKeySlot(side, index))
        ShowOverUI::Show(place, {BlockType::WorldKey, InventoryItemType::Block},
                         Text("OWNERSHIP_OF_X", {CurrentWorld().worldName}));
    else if (const TradeStack* stack = StackIn(side, index))
        ShowOverUI::Show(place, stack->key, stack->record);
}

void TradeOverlayUI::HoldSlot(const Side& side, int index, Node* slot, const PointerEvent& event, bool isDown,
                              bool isMine) {
    ShowOverUI::Hide();
    const TradeStack* stack = StackIn(side, index);
    RootUI* root = ControllerHelper::rootUI;
    if (!stack || !root) return;
    const auto offerInformation = [key = stack->key, isMine, place = slot->rectangle->OnScreen().Center()] {
        const auto show = [key, isMine] {
            ItemInfoUI::SetItemInfoValues(key, !isMine, 1);
            ControllerHelper::rootUI->Open(Screen::ItemInfoUI);
        };
        ActionPopupUI::SetActionPopupUI(place, TextManager::GetBlockTypeOrSeedName(key),
                                        {{Text("ITEM_INFO"), ButtonIconSprites::Info, show}});
        ControllerHelper::rootUI->Open(Screen::ActionPopupUI);
    };
    constexpr float movement = 75;
    if (root->GetTapAndHoldObject()->Triggered(event, isDown, movement, offerInformation)) offerInformation();
}

// -------------------------------------------------------------------------------------------------- the player's offer

void TradeOverlayUI::Offer(InventoryKey item, int amount) {
    const int before = mine.offer.AmountOf(item);
    ForgetSelection();
    if (amount == before || (before == 0 && FirstFreeSlot() >= TradeOffer::mostStacks)) return Refresh();
    mine.offer.Set(item, amount, Me().GetInventoryData(item));
    mine.status = Text("WHEN_READY_PRESS", {Accept()});
    if (!FreeLocks(true))
        AudioManager::Play(amount < before ? SoundType::TradeTakeItemFromSlot : SoundType::TradeAddItemToSlot);
    SendOffer();
    Refresh();
}

void TradeOverlayUI::OfferCoins(int amount) {
    if (mine.offer.coins == amount) return;
    mine.offer.coins = amount;
    if (!FreeLocks(true)) AudioManager::Play(SoundType::TradeTakeItemFromSlot);
    SendOffer();
    Refresh();
}

// Potions may be drunk and coins thrown into wells during a trade: reduces the offer to what the player still has.
void TradeOverlayUI::KeepToBag() {
    for (const TradeStack& stack : mine.offer.stacks)
        if (const int held = Me().GetCount(stack.key); held < stack.amount) return Offer(stack.key, held);
    if (mine.offer.coins > Me().bc) OfferCoins(Me().bc);
}

void TradeOverlayUI::SendOffer() {
    if (!tradeActuallyStarted) return;
    OutgoingMessages::TradeOffer offer{.byteCoins = mine.offer.coins,
                                       .items = mine.offer.Slots(),
                                       .isWorldTrade = isWorldTrade,
                                       .iAmKeyOwner = mine.hasWorldKey};
    for (const TradeStack& stack : mine.offer.stacks) offer.amounts.push_back(stack.amount);
    offer.amounts.resize(TradeOffer::mostStacks);
    OutgoingMessages::UpdateMyTradeItems(offer);
}

// The player can tap an item first, or the slot for it.
bool TradeOverlayUI::TakesTap(InventoryKey item) {
    if (ConfigData::IsBlockUntradeable(item.blockType)) {
        ControllerHelper::notificationController->MakeUINotification(NotificationType::ItemCantBeTraded,
                                                                     Drawer()->FindSlot(item));
        return true;
    }
    if (isWaiting) {
        AskForAmount(item);
        return true;
    }
    glowingSlot = SlotFor(item);
    return false;  // the tap selects it
}

// The slot where the item is, or would go; -1 if nothing can be added.
int TradeOverlayUI::SlotFor(InventoryKey item) const {
    const auto offered = std::ranges::find(mine.offer.stacks, item, &TradeStack::key);
    if (offered == mine.offer.stacks.end()) return FirstFreeSlot() < TradeOffer::mostStacks ? FirstFreeSlot() : -1;
    return Me().GetCount(item) > 1 ? int(offered - mine.offer.stacks.begin()) + mine.hasWorldKey : -1;
}

void TradeOverlayUI::ForgetSelection() {
    glowingSlot = -1;
    isWaiting = false;
}

void TradeOverlayUI::TapSlot(int index) {
    const InventoryKey selected = Drawer()->GetCurrentSelection();
    const TradeStack* stack = StackIn(mine, index);
    if (IsKeySlot(mine, index)) {
        ShowDetails(mine, index, SlotOf(mine.panel, index)->node->rectangle->OnScreen().Center());
    } else if (!selected.IsNone() && (!stack || stack->key == selected)) {
        Drawer()->ResetInventorySelection();
        isWaiting = true;
        TakesTap(selected);
    } else if (!stack) {
        isWaiting = !isWaiting;
        glowingSlot = isWaiting ? FirstFreeSlot() : -1;
    } else if (Me().GetCount(stack->key) <= 1) {
        Offer(stack->key, 0);
    } else {
        AskForAmount(stack->key);
    }
}

// Reconsidering an offer counts as a change, so that the partner can't agree to it in the meantime.
void TradeOverlayUI::ThinkAgain() {
    FreeLocks(true);
    SendOffer();
    Refresh();
}

void TradeOverlayUI::AskForAmount(InventoryKey item) {
    const int held = Me().GetCount(item), offered = mine.offer.AmountOf(item);
    if (held == 1 || SlotFor(item) < 0) return Offer(item, 1);
    ThinkAgain();
    glowingSlot = SlotFor(item);
    const Ref<TradeOverlayUI> trade = this;
    AskAmount({.item = item,
               .least = 0,
               .most = held,
               .initial = offered,
               .onYes =
                   [trade, item](int amount) {
                       if (trade) trade->Offer(item, amount);
                   },
               .onNo =
                   [trade] {
                       if (trade) trade->ForgetSelection();
                   },
               .verb = ItemActionVerb::Trade});
}

void TradeOverlayUI::AskForCoins() {
    ThinkAgain();
    const Ref<TradeOverlayUI> trade = this;
    AskAmount({.least = 0,
               .most = Me().bc,
               .initial = mine.offer.coins,
               .topic = Text("TRADE_BC"),
               .body = Text("CHOOSE_OFFER_BC_AMOUNT"),
               .onYes =
                   [trade](int amount) {
                       if (trade) trade->OfferCoins(amount);
                   },
               .source = Text("YOUR_BALANCE"),
               .destination = Text("TRADE_OFFER"),
               .isMoney = true});
}

// -------------------------------------------------------------------------------------------------------------- locks

void TradeOverlayUI::Lock() {
    if (mine.isLocked) return;
    mine.isLocked = true;
    mine.problems.clear();
    mine.status = Text("WAITING_ACCEPT_DEAL");
    ForgetSelection();
    OutgoingMessages::LockTradeItems();
    AudioManager::Play(SoundType::TradeAccept);
    Refresh();
}

// Any change unlocks both sides, and both players have to check again.
bool TradeOverlayUI::FreeLocks(bool changedByMe) {
    mine.problems.clear();
    theirs.problems.clear();
    if (!mine.isLocked && !theirs.isLocked) return false;
    mine.isLocked = theirs.isLocked = false;
    if (!changedByMe) AudioManager::Play(SoundType::TradeWarning);
    InfoPopupUI::Say(Text("DEAL_CHANGED"), Text("PRESS_AGAIN_TO_CONFIRM", {Text("ACCEPT")}));
    mine.status = Text("DEAL_CHANGED_CONFIRM", {Accept()});
    return true;
}

void TradeOverlayUI::Unlock(const std::string& reason, std::vector<InventoryKey> myProblems,
                            std::vector<InventoryKey> theirProblems) {
    mine.isLocked = theirs.isLocked = false;
    mine.problems = std::move(myProblems);
    theirs.problems = std::move(theirProblems);
    mine.status = Text("WHEN_READY_PRESS", {Accept()});
    AudioManager::Play(SoundType::TradeWarning);
    InfoPopupUI::Say(Text("TRADE_FAILED"), reason);
    Refresh();
}

// -------------------------------------------------------------------------------------------------------- the partner

void TradeOverlayUI::StartTrade(bool sendsEmptyOffer) {
    tradeActuallyStarted = true;
    theirs.status = Text("PLAYERS_OFFER", {Colored(partnerName)});
    if (sendsEmptyOffer || !mine.offer.IsEmpty()) SendOffer();
    AudioManager::Play(SoundType::TradePopup);
    Refresh();
}

void TradeOverlayUI::RemoteTradeItemsChanged(const TradeStatus& status) {
    if (status.isLockTrade != isWorldTrade) return TradeUIUtility::CancelTrade(false, false);
    const bool isTheirOfferTheSame = status.Theirs().offer == theirs.offer;
    if (isTheirOfferTheSame && status.Theirs().state == TraderState::ItemsLocked) {
        if (!std::exchange(theirs.isLocked, true)) AudioManager::Play(SoundType::TradeAccept);
    } else if (!isTheirOfferTheSame || status.Mine().state != TraderState::ItemsLocked) {
        theirs.offer = status.Theirs().offer;
        // The server may have received our lock before it knew of their change. Sending our offer again takes the lock
        // back.
        if (FreeLocks(false)) SendOffer();
        TradeConfirmationUI::TradeItemsWereChanged();
        if (!current) return;
    }
    Refresh();
}

bool TradeOverlayUI::Matches(const TradeStatus& status) const {
    return status.isLockTrade == isWorldTrade && status.Mine().offer == mine.offer &&
           status.Theirs().offer == theirs.offer;
}
