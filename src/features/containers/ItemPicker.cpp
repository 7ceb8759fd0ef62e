// The inventory as a grid, to choose an item to sell, to store in the bank, or to donate.
#include "client/session/MessageReading.h"
#include "client/ui/framework/Rows.h"
#include "client/ui/popups/Ask.h"
#include "client/ui/popups/QueuedPopupUI.h"
#include "client/ui/widgets/FollowBag.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "features/containers/Containers.h"
#include "model/config/text/TextManager.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerData.h"

using namespace MessageReading;

namespace {
class ItemPicker : public QueuedPopupUI<SelectItemFromInventoryUI::Request> {
public:
    void FindOwnComponents() override {
        OnPress("NegativeButton", &ItemPicker::Close);
        FollowBag(*this, [this] { ShowOffered(); });
    }

    void CheckForMisclick() override {}  // taps that miss an item mustn't close it

    void DoVisualRefresh() override {
        QueuedPopupUI::DoVisualRefresh();
        auto* header = FindComponent<Label>("HeaderText");
        if (header->Text() == request->header)  // players often sell or store several items in a row
            FindComponent<ScrollView>("Items")->SetNormalizedPosition(place);
        header->SetText(request->header);
        ShowOffered();
    }
    void HideMenu(bool doInstant) override {
        place = FindComponent<ScrollView>("Items")->NormalizedPosition();
        QueuedPopupUI::HideMenu(doInstant);
    }

private:
    void ShowOffered() {
        offered = Me().GetInventoryAsOrderedByInventoryItemType();
        if (request->offers) std::erase_if(offered, [this](InventoryKey key) { return !request->offers(key); });
        ShowIfAny("Nothing", offered.empty() ? Text("NO_ITEMS") : "");
        RowsOf("Items/Slot").ShowInTurn(int(offered.size()), [this](Node& row, int i) {
            const InventoryKey key = offered[std::size_t(i)];
            auto* slot = row.GetComponent<GenericUIItemSlot>();
            slot->Show(key, Me().GetCount(key));
            slot->tapped.Add(this, [this, key] { Press([this, key] { Choose(key); }); });
        });
    }

    void Choose(InventoryKey key) {
        const int held = Me().GetCount(key);
        if (held == 1) return Pick(key, 1);
        if (held < 1) return;  // gone in the meantime
        std::function<std::string(int)> bodyFor;
        if (request->bodyFor) bodyFor = [key, body = request->bodyFor](int amount) { return body(key, amount); };
        AskAmount({.item = key,
                   .least = 0,
                   .most = held,
                   .initial = 0,  // the player enters the amount; 0 leads back to the items
                   .topic = request->topic,
                   .body = request->body,
                   .onYes = [this, key](int amount) { Pick(key, amount); },
                   .verb = ItemActionVerb::Store,
                   .destination = request->destination.empty() ? request->header : request->destination,
                   .bodyFor = std::move(bodyFor)});
    }

    void Pick(InventoryKey key, int amount) {
        const InventoryRecord record = Me().GetInventoryData(key);
        const bool needsRecord =
            key.itemType != InventoryItemType::Seed && InventoryDataFactory::DoesEnumNeedDataClass(key.blockType);
        if (amount < 1 || !Me().CanTransfer(key, amount) || (needsRecord && !record)) return;
        Answer(request->onPicked, key, record, amount);
    }

    std::vector<InventoryKey> offered;
    Vector2 place;  // where the list was left
};
const ScreenMaker<ItemPicker> ENTRY{Screen::SelectItemFromInventoryUI};
}  // namespace

void SelectItemFromInventoryUI::Show(Request request) {
    ItemPicker::Queue(Screen::SelectItemFromInventoryUI, std::move(request));
}
