#include "features/trade/TradeConfirmationUI.h"

#include "client/audio/AudioManager.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/popups/ShowOverUI.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "engine/scene/Clock.h"
#include "features/trade/Trade.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/requests/TradeRequests.h"

namespace {
constexpr float acceptWaitTimeInSeconds = 3;

std::string SlotPath(const char* row, int index) { return fmt::format("{}/Slot{}", row, index + 1); }
}  // namespace

void TradeConfirmationUI::FindOwnComponents() {
    OnPress("PositiveButton", &TradeConfirmationUI::Accept);
    OnPress("NegativeButton", &TradeConfirmationUI::Cancel);
    for (const Row* row : {&gives, &gets}) {
        const bool isMine = row == &gives;
        for (int i = 0; i < TradeOffer::mostStacks; i++) {
            auto* slot = FindComponent<GenericUIItemSlot>(SlotPath(row->name, i));
            const auto place = [slot] { return slot->node->rectangle->OnScreen().Center(); };
            slot->tapped.Add(this, [row, i, place] { TradeOverlayUI::ShowDetails(row->side, i, place()); });
            Button* button = FindComponent<Button>(slot->node, "Button");
            for (const bool isDown : {true, false})
                (isDown ? button->down : button->up).Add(this, [=](const PointerEvent& event) {
                    TradeOverlayUI::HoldSlot(row->side, i, slot->node, event, isDown, isMine);
                });
        }
        OnPress(std::string(row->name) + "/Coins", [this, row, isMine] {
            const int coins = row->side.offer.coins;
            ShowOverUI::Show(FindGameObject(std::string(row->name) + "/Coins")->rectangle->OnScreen().Center(), {},
                             fmt::format("{} {} {}", Text(isMine ? "YOU_GIVE" : "YOU_GET"),
                                         TextManager::SeparateThousandsWithSpaces(coins),
                                         TextManager::GetCurrencyText(Currency::RediDore, coins)),
                             TextManager::GetCurrencyText(Currency::RediDore, 0));
        });
    }
}

void TradeConfirmationUI::SetLocalizedTexts() {
    SetLabel("HeaderText", Text("TRADE_CONFIRMATION"));
    SetLabel("GiveText", Text("YOU_WILL_GIVE") + ":");
    SetLabel("GetText", Text("YOU_WILL_GET") + ":");
}

void TradeConfirmationUI::DoVisualRefresh() {
    PopupMenuUI::DoVisualRefresh();
    const TradeOverlayUI* trade = TradeOverlayUI::Current();
    for (Row* row : {&gives, &gets}) {
        row->side = !trade ? TradeOverlayUI::Side() : row == &gives ? trade->mine : trade->theirs;
        row->side.isLocked = row->isConfirmed = false;
    }
    acceptTimer = acceptWaitTimeInSeconds;
    Refresh();
}

void TradeConfirmationUI::Refresh() {
    ShowRow(gives);
    ShowRow(gets);
    const bool mayAccept = acceptTimer <= 0 && !gives.isConfirmed;
    auto* accept = FindComponent<Button>("PositiveButton");
    accept->interactable = mayAccept;
    FindComponent<Image>("PositiveButton")->sprite = UISpriteStorage::GetGenericButtonSprite(
        mayAccept ? ButtonSprites::AcceptButton : ButtonSprites::InactiveButton);
    SetLabel("PositiveButton/PositiveText",
             acceptTimer > 0 ? std::to_string(int(std::ceil(acceptTimer))) : Text("BUTTON_ACCEPT"));
}

void TradeConfirmationUI::ShowRow(const Row& row) {
    for (int i = 0; i < TradeOffer::mostStacks; i++)
        TradeOverlayUI::ShowSlot(row.side, i, *FindComponent<GenericUIItemSlot>(SlotPath(row.name, i)));
    Node* coins = FindGameObject(std::string(row.name) + "/Coins");
    coins->SetActive(row.side.offer.coins != 0);
    FindComponent<Label>(coins, "Text")->SetText(TextManager::SeparateThousandsWithSpaces(row.side.offer.coins));
    FindGameObject(coins, "Mark")->SetActive(row.isConfirmed);
}

void TradeConfirmationUI::Update() {
    BaseMenuUI::Update();
    PulseAmounts();
    if (acceptTimer <= 0 || tweenState != MenuTweenState::Visible) return;
    const int shown = int(std::ceil(acceptTimer));
    acceptTimer -= Clock::unscaledDeltaTime;
    if (int(std::ceil(acceptTimer)) != shown) Refresh();
}

// Draws attention to what the player will get: its numbers swell one after the other.
void TradeConfirmationUI::PulseAmounts() {
    constexpr double secondsOfEach = 0.35, pause = 0.5;
    std::vector<Label*> labels;
    for (int i = 0; i < TradeOffer::mostStacks; i++)
        if (const TradeStack* stack = TradeOverlayUI::StackIn(gets.side, i); stack && stack->amount > 1)
            labels.push_back(FindComponent<Label>(SlotPath(gets.name, i) + "/AmountText"));
    if (gets.side.offer.coins > 0) labels.push_back(FindComponent<Label>(std::string(gets.name) + "/Coins/Text"));
    if (labels.empty()) return;
    const double time = std::fmod(Clock::unscaledTime, secondsOfEach * double(labels.size()) + pause);
    for (std::size_t i = 0; i < labels.size(); i++) {
        const double part = std::clamp(time / secondsOfEach - double(i), 0.0, 1.0);
        const auto swell = float(std::sin(part * std::numbers::pi));
        labels[i]->node->SetLocalScale({1 + 0.75f * swell, 1 + 0.75f * swell});
        labels[i]->color = Color{1 - swell, 1, 1 - swell, 1};
    }
}

void TradeConfirmationUI::Confirm(Row& row) {
    row.isConfirmed = row.side.isLocked = true;
    if (!gives.isConfirmed || !gets.isConfirmed) AudioManager::Play(SoundType::TradeAccept);
    Refresh();
}

void TradeConfirmationUI::Accept() {
    OutgoingMessages::CommitTrade();
    Confirm(gives);
}
void TradeConfirmationUI::Cancel() {
    TradeUIUtility::CancelTrade(false, false);
    CloseIfOpen();
}

void TradeConfirmationUI::PartnerConfirmedTrade() {
    if (TradeConfirmationUI* shown = ShownScreen<TradeConfirmationUI>()) shown->Confirm(shown->gets);
}
void TradeConfirmationUI::TradeItemsWereChanged() {
    if (TradeConfirmationUI* shown = ShownScreen<TradeConfirmationUI>()) shown->Cancel();
}
void TradeConfirmationUI::CloseIfOpen() {
    if (TradeConfirmationUI* shown = ShownScreen<TradeConfirmationUI>()) shown->Close();
}

namespace {
const ScreenMaker<TradeConfirmationUI> ENTRY{Screen::TradeConfirmationUI};
}
