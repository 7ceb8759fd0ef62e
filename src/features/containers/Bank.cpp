// The player's bank: the same in every world with a safe box. Its contents are kept by the server; each request waits
// for the answer, which changes the inventory and brings the new contents.
#include "base/Log.h"
#include "client/avatar/LocalAvatar.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/Patience.h"
#include "client/session/RefusalReason.h"
#include "client/ui/framework/FindScreen.h"
#include "client/ui/framework/PopupMenuUI.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/hud/BlockButton.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "engine/scene/Clock.h"
#include "features/containers/Containers.h"
#include "features/containers/Moves.h"
#include "features/shop/Shop.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Inventory.h"
#include "model/config/rules/Prices.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/player/BankItemData.h"
#include "model/player/PlayerData.h"
#include "model/requests/ContainerRequests.h"
#include "model/requests/NetStrings.h"

using namespace MessageReading;

namespace {
using ConfigData::mostBankSlots;

class Bank : public PopupMenuUI {
public:
    void Take(std::vector<BankItemData> contents) {
        const int room = Me().bankSlots;
        if (int(contents.size()) > room) LogWarning("the bank holds {} items in {} slots", contents.size(), room);
        items = std::move(contents);
    }

    void ShowContents() {
        const int slots = Me().bankSlots;
        const bool isNew = slots < 1;
        items.resize(std::size_t(std::clamp(slots, 0, mostBankSlots)));
        ShowPart(isNew ? "BodyText" : "Slots");
        FindGameObject("Buy")->SetActive(isNew);
        const auto isFree = [](const BankItemData& item) { return item.ik.IsNone() || item.amount < 1; };
        const auto firstFree = int(std::ranges::find_if(items, isFree) - items.begin());
        RowsOf("Slots/Slot").Show(isNew ? 0 : mostBankSlots, [&](Node& row, int i) {
            const bool isOwn = i < int(items.size());
            auto* slot = row.GetComponent<GenericUIItemSlot>();
            isOwn && !isFree(items[std::size_t(i)]) ? slot->Show(items[std::size_t(i)].ik, items[std::size_t(i)].amount)
                                                    : slot->ShowEmpty();
            auto* hint = FindComponent<Label>(&row, "TapToAddText");
            hint->SetText(Text("TAP_TO_ADD"));
            hint->node->SetActive(isOwn && i == firstFree);
            FindGameObject(&row, "Plus")->SetActive(i == slots);
            FindGameObject(&row, "Lock")->SetActive(i > slots);
            row.rectangle->alpha = i > slots ? 0.5f : 1;
            slot->tapped.Add(this, [this, i] { Press([this, i] { Tap(i); }); });
        });
    }

private:
    void FindOwnComponents() override {
        OnPress("NegativeButton", &Bank::Close);
        OnPress("Buy/Button", &Bank::BuySlots);
        const std::string name = TextManager::GetBlockTypeName(BlockType::SafeBox);
        const int first = ConfigData::GetNextBankSlotsAmount(0);
        SetLabel("HeaderText", name);
        SetLabel("BodyText", Text("BANK_INFO_LONG", {name}) + "\n\n" + Text("BANK_INFO_BOT", {std::to_string(first)}));
        SetLabel("Buy/Button/Text", Text("BUY_SLOTS", {std::to_string(first)}));
        SetLabel("Buy/Button/Price",
                 TextManager::SeparateThousandsWithSpaces(ConfigData::GetBankSlotAmountCost(first)));
    }

    void DoVisualRefresh() override {
        PopupMenuUI::DoVisualRefresh();
        safe = ItemSafeBoxUI::currentMapPoint;
        items.clear();
        ShowContents();
        if (Me().bankSlots < 1) return;
        Wait("LOADING");
        OutgoingMessages::SendGetBankItemsMessage(safe);
    }

    void Update() override {
        PopupMenuUI::Update();
        if (waitsUntil == 0 || Clock::unscaledTime < waitsUntil) return;
        waitsUntil = 0;
        Close();
        TellWhyNot("ERROR", Text("CONNECTION_LOST"));
    }

    void ShowPart(std::string_view shown) {
        for (const char* part : {"BodyText", "Slots", "Loading"}) FindGameObject(part)->SetActive(part == shown);
        waitsUntil = shown == "Loading" ? Clock::unscaledTime + double(Patience::usual) : 0;
    }
    void Wait(const char* text) {
        ShowPart("Loading");
        FindGameObject("Buy")->SetActive(false);
        SetLabel("Loading/Text", Text(text) + "...");
    }

    void Tap(int index) {
        if (index == Me().bankSlots) return BuySlots();
        if (index >= int(items.size())) return;
        const BankItemData item = items[std::size_t(index)];
        if (item.ik.IsNone() || item.amount < 1) return ChooseItem();
        const int all = item.amount + Me().GetCount(item.ik);
        if (all == 1 || ConfigData::GetMaxItemsPerSlot(item.ik) == 1) return Take(item.ik, item.amount, index);
        AskAmount({.item = item.ik,
                   .least = 0,
                   .most = all,
                   .initial = item.amount,
                   .onYes = [=, this](int left) { Change(item, left, index); },
                   .verb = ItemActionVerb::Move,
                   .destination = TextManager::GetBlockTypeName(BlockType::SafeBox)});
    }

    void ChooseItem() {
        SelectItemFromInventoryUI::Show(
            {.header = Text("SELECT_ITEM_TO_BANK"),
             .offers = [](InventoryKey key) { return ConfigData::IsValidForBankStorage(key.blockType); },
             .onPicked =
                 [this](InventoryKey key, const InventoryRecord& record, int amount) {
                     Wait("SENDING");
                     OutgoingMessages::SendAddItemToBankMessage(safe, key, record, amount);
                 },
             .topic = Text("BANK_STORE_ITEM"),
             .body = Text("BANK_ITEM_MOVE_INFO"),
             .destination = TextManager::GetBlockTypeName(BlockType::SafeBox)});
    }
    void Take(InventoryKey key, int amount, int index) {
        if (!Moves::HasRoomFor(key, amount, RowsOf("Slots/Slot")[index])) return;
        Wait("RECEIVING");
        OutgoingMessages::SendTakeItemsFromBankMessage(safe, key, amount, index);
    }
    // `left` is what stays in the bank. It may be more than before.
    void Change(const BankItemData& item, int left, int index) {
        if (left == item.amount) return;
        if (left == 0) return Take(item.ik, item.amount, index);
        if (left < item.amount && !Moves::HasRoomFor(item.ik, item.amount - left, RowsOf("Slots/Slot")[index])) return;
        Wait("LOADING");
        OutgoingMessages::SendModifyBankItemsAmountMessage(safe, item.ik, left, index);
    }

    void BuySlots() {
        const int slots = Me().bankSlots, next = ConfigData::GetNextBankSlotsAmount(slots),
                  price = ConfigData::GetBankSlotAmountCost(next);
        if (next < 1 || price < 1) return;
        Ask({.topic = Text("CONFIRM_PURCHASE"),
             .body = Text("PROMPT_BUY_BANK_SLOTS", {std::to_string(next - slots)}),
             .yes = TextManager::SeparateThousandsWithSpaces(price),
             .onYes =
                 [=, this] {
                     if (Me().gems < price) return Shop::OfferMoreGems();
                     Wait("UPGRADING");
                     OutgoingMessages::SendGetBuyBankSlotsMessage(safe, next);
                 },
             .useGems = true});
    }

    Vector2i safe;
    std::vector<BankItemData> items;  // one for each slot that the player has
    double waitsUntil = 0;            // for an answer
};
const ScreenMaker<Bank> ENTRY{Screen::ItemSafeBoxUI};

void Remember(Vector2i safe) { ItemSafeBoxUI::currentMapPoint = safe; }
const BlockButton ENTRY{{BlockType::SafeBox},
                        {.picture = "Safe", .screen = Screen::ItemSafeBoxUI, .prepare = Remember}};

// --- The server's answers

void HaveStored(const BSONObject& message) {
    if (message.ContainsKey(NetStrings::InventoryKey))
        HandOver(Item(message), std::min(Me().GetCount(Item(message)), Get(message, NetStrings::Amount, 1)));
}
void HaveTaken(const BSONObject& message) {
    if (message.ContainsKey(NetStrings::InventoryKey))
        Me().AddItemToInventory(Item(message), Get(message, NetStrings::Amount, 1), RecordIfAny(message));
}
void HaveChanged(const BSONObject& message) {  // the amount is what the player has now
    if (!message.ContainsKey(NetStrings::InventoryKey)) return;
    const InventoryKey key = Item(message);
    const int more = std::max(0, Get(message, NetStrings::Amount, 1)) - Me().GetCount(key);
    if (more > 0) Me().AddItemToInventory(key, more);
    if (more < 0) HandOver(key, -more);
}
void HaveBought(const BSONObject& message) {
    if (!message.ContainsKey(NetStrings::Amount)) return;
    const int slots = message[NetStrings::Amount].int32Value(), price = Get(message, NetStrings::GemAmount, 0);
    if (price > 0) {
        Me().UseGemsIfPossible(price);
        MetriskAnalytics::TrackInAppPurchase("Slots" + std::to_string(slots), "buyBankSlots", 1, price, "Gem");
    }
    Me().bankSlots = std::int16_t(std::clamp(slots, 0, mostBankSlots));
}

template <void (*apply)(const BSONObject&)>
void HandleBank(const BSONObject& message) {
    if (!Get(message, NetStrings::Success, false)) {
        Bank* bank = ShownScreen<Bank>();
        if (!bank) return;
        bank->Close();
        return Ask({.topic = Text("ERROR"),
                    .body = RefusalReason(message),
                    .yes = Text("CLOSE"),
                    .mode = PopupMode::JustAction,
                    .analyticsKey = "ERROR"});
    }
    apply(message);
    Bank* bank = ShownScreen<Bank>();
    if (!bank) return;
    if (const BSONValue* contents = message.Find(NetStrings::bankRawData)) {
        bool success = true;
        auto items = BankItemData::ParseRawValueArrayFromBSON(SimpleBSON::Load(contents->binaryValue()), success);
        bank->Take(std::move(items).value_or(std::vector<BankItemData>()));
    }
    bank->ShowContents();
}
void Nothing(const BSONObject&) {}

const MessageTable ENTRY{{"GBank", Needs::World, HandleBank<Nothing>},
                         {"ABank", Needs::World, HandleBank<HaveStored>},
                         {"TBank", Needs::World, HandleBank<HaveTaken>},
                         {"MBank", Needs::World, HandleBank<HaveChanged>},
                         {"BBank", Needs::World, HandleBank<HaveBought>}};
}  // namespace
