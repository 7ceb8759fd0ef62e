#include "client/ui/items/TimedMachineUI.h"

#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/sprites/UISpriteStorage.h"
#include "client/ui/widgets/FollowBag.h"
#include "client/ui/widgets/Progressbar.h"
#include "client/ui/widgets/TopLevelSlotWithProgress.h"
#include "features/shop/Shop.h"
#include "model/config/Economy.h"
#include "model/config/NotificationType.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/items/Machines.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/requests/CraftRequests.h"
#include "model/requests/NetStrings.h"
#include "model/world/World.h"

using namespace MessageReading;

std::string TimedMachineUI::Gems(int amount) { return TextManager::SeparateThousandsWithSpaces(amount); }

std::string TimedMachineUI::InColor(BlockType type) {
    return "<#bcf910>" + TextManager::GetBlockTypeName(type) + "</color>";
}

const MachineData* TimedMachineUI::Machine() const {
    return opening ? As<MachineData>(CurrentWorld().GetWorldItemData(opening->mapPoint)) : nullptr;
}

void TimedMachineUI::ShowWork(const char* working, const char* finished) {
    const MachineData* machine = Machine();
    isAtWork = machine && machine->GetIsSomethingIn();
    hasFinished = isAtWork && machine->HasFinished();
    SetLabel("Body/Work/State", hasFinished ? Text(finished) : Exclaimed(Text(working)));
    FindComponent<Image>("Body/Work/Finish")->sprite =
        UISpriteStorage::GetGenericButtonSprite(hasFinished ? ButtonSprites::GreenButton : ButtonSprites::BlueButton);
    SetLabel("Body/Work/Finish/Text", hasFinished ? Text("COLLECT") : "");
    FindGameObject("Body/Work/Finish/Price")->SetActive(!hasFinished);
    ShowTime();
}

void TimedMachineUI::ShowProgressIn(const Rows& rows, const std::function<bool(int)>& isInWork) const {
    const MachineData* machine = Machine();
    for (int i = 0; i < rows.Count() && machine; i++) {
        auto* slot = rows[i]->GetComponent<TopLevelSlotWithProgress>();
        isInWork(i) ? slot->SetProgress(machine->GetProgress()) : slot->HideProgress();
    }
}

void TimedMachineUI::RegisterListeners() {
    FollowBag(*this, [this] {
        if (opening) ShowMachine();
    });
}

void TimedMachineUI::Update() {
    PlacedItemUI::Update();
    if (otherWork) ShowBusy();
    const MachineData* machine = isAtWork && !hasFinished ? Machine() : nullptr;
    if (!machine) return;
    machine->HasFinished() ? ShowMachine() : ShowTime();
}
void TimedMachineUI::ShowTime() {
    const MachineData* machine = Machine();
    if (!isAtWork || !machine) return;
    FindComponent<Progressbar>("Body/Work/Progress")->SetProgress(machine->GetProgress());
    const TimeSpan left{machine->GetTimeLeftInTicks()};
    SetLabel("Body/Work/TimeLeft",
             hasFinished ? "" : Text("TIME_LEFT_PREFIX") + " " + TextManager::ParseTimespan(left));
    SetLabel("Body/Work/Finish/Price", Text("FINISH_NOW_FOR") + " " + Gems(machine->GetHurryPrice()));
}

// --- Busy with something else

void TimedMachineUI::TellThatItIsBusy(Busy busy) {
    const MachineData* machine = Machine();
    if (!machine) return;
    if (machine->HasFinished())
        return Ask({.topic = Text("COLLECT_FIRST"),
                    .body = Text(busy.collectFirst, {InColor(machine->itemInWork)}),
                    .yes = Text("CLOSE"),
                    .mode = PopupMode::JustAction,
                    .analyticsKey = "COLLECT_FIRST"});
    otherWork = std::move(busy);
    Node* window = FindGameObject("Busy/Window");
    SetLabel("Busy/Window/Topic/Text", Text(otherWork->topic));
    SetLabel("Busy/Window/Reason", Text(otherWork->reason));
    SetLabel("Busy/Window/Product", TextManager::GetBlockTypeName(machine->itemInWork));
    SetLabel("Busy/Window/Question", Text(otherWork->question));
    Rows::OnPress(*window, "Close", [this] { CloseBusy(); });
    Rows::OnPress(*window, "Finish", [this] {
        const MachineData* now = Machine();
        const auto hurry = now && !now->HasFinished() && otherWork ? otherWork->hurry : nullptr;
        const int price = now ? now->GetHurryPrice() : 0;
        CloseBusy();
        if (hurry) PayNow(price, hurry);
    });
    FindGameObject("Busy")->SetActive(true);
    window->SetLocalScale({globalHiddenScale, globalHiddenScale});
    notice.Drop();
    notice = Tweens::Scale(window, {1, 1}, defaultScaleSpeed).With(Ease::BackOut);
    ShowBusy();
}
void TimedMachineUI::ShowBusy() {
    const MachineData* machine = Machine();
    if (!machine || !machine->GetIsSomethingIn()) return CloseBusy();
    const bool isReady = machine->HasFinished();
    const TimeSpan left{machine->GetTimeLeftInTicks()};
    FindComponent<Progressbar>("Busy/Window/Progress")->SetProgress(machine->GetProgress());
    SetLabel("Busy/Window/TimeLeft", isReady ? Exclaimed(Text(otherWork->finished)) : TextManager::ParseTimespan(left));
    SetLabel("Busy/Window/Finish/Price", Gems(machine->GetHurryPrice()));
    FindGameObject("Busy/Window/Finish")->SetActive(!isReady);
    FindGameObject("Busy/Window/Question")->SetActive(!isReady);
}
void TimedMachineUI::CloseBusy() {
    if (!std::exchange(otherWork, std::nullopt)) return;
    notice.Drop();
    notice = Tweens::Scale(FindGameObject("Busy/Window"), {globalHiddenScale, globalHiddenScale}, defaultScaleSpeed)
                 .WhenDone(this, [this] { FindGameObject("Busy")->SetActive(false); });
}
void TimedMachineUI::DoVisualRefresh() {
    CloseBusy();
    notice.FinishNow();  // it was about the previous machine
    PlacedItemUI::DoVisualRefresh();
}
void TimedMachineUI::HardwareBackButtonPressed() {
    if (!otherWork) return PlacedItemUI::HardwareBackButtonPressed();
    Press([this] { CloseBusy(); });
}

// --- Gems and room

void TimedMachineUI::Wait(const char* text) { LoadingScreenController::ShowLoading(Text(text), {.fullScreen = false}); }
void TimedMachineUI::Make(Offer offer) {
    if (!Me().DoesPlayerHaveEnoughFor(offer.price)) return Shop::OfferMoreGems(Currency::Gem, offer.tooDear);
    Ask({.topic = Text(offer.topic),
         .body = offer.body,
         .yes = Text(offer.yes),
         .no = Text(offer.no),
         .pays = true,
         .onYes =
             [wait = offer.wait, request = std::move(offer.request)] {
                 Wait(wait);
                 request();
             },
         .analyticsKey = offer.topic});
}

std::function<void()> TimedMachineUI::HurryRequest() const {
    const MachineData* now = Machine();
    if (!now) return [] {};
    return [p = opening->mapPoint, item = InventoryKey(now->itemInWork)] {
        if (const auto* machine = As<MachineData>(CurrentWorld().GetWorldItemData(p)))
            OutgoingMessages::SendSkipWaitingTimeMessage(p, *machine, item);
    };
}
void TimedMachineUI::AskToHurry(const char* question) {
    const MachineData* machine = Machine();
    if (!machine) return;
    const int price = machine->GetHurryPrice();
    Make({.price = price,
          .body = Text(question, {InColor(machine->itemInWork), Gems(price)}),
          .request = HurryRequest()});
}

void TimedMachineUI::PayNow(int price, const std::function<void()>& request) {
    if (!Me().DoesPlayerHaveEnoughFor(price)) return Shop::OfferMoreGems();
    Wait("PURCHASING");
    request();
}

bool TimedMachineUI::FindsRoom(InventoryKey item, int amount) {
    const auto refuse = [](const char* topic, const std::string& body) {
        Ask({.topic = Text(topic), .body = body, .mode = PopupMode::JustAction, .analyticsKey = topic});
        return false;
    };
    switch (Me().CanPlayerPick(item, amount)) {
        case PickUpResult::All: return true;
        case PickUpResult::NoSpace: return refuse("INVENTORY_FULL", Text("INVENTORY_FULL_LONG"));
        case PickUpResult::Partial: return refuse("STACK_FULL", HowToMakeRoom(Me(), item, amount));
        default: Say(NotificationType::StackFull, FindGameObject("Body/Work/Finish")); return false;
    }
}

// --- The server's answers

bool TimedMachineUI::HasSucceeded(const BSONObject& answer) {
    LoadingScreenController::HideLoading();
    if (!Get(answer, NetStrings::Success, false)) return false;
    if (answer.ContainsKey(NetStrings::WorldItemBase)) CurrentWorld().WorldItemUpdate(answer);
    return true;
}
int TimedMachineUI::TakeGems(const BSONObject& answer) {
    const int price = std::max(0, Get(answer, NetStrings::ActualGemsCharged, 0));
    if (price > 0) Me().UseGemsIfPossible(price);
    return price;
}
void TimedMachineUI::Refresh(Screen screen) {
    const RootUI* screens = ControllerHelper::rootUI;
    auto* machine = screens ? dynamic_cast<TimedMachineUI*>(screens->GetMenufromCache(screen)) : nullptr;
    if (machine && machine->opening) machine->ShowMachine();
}
