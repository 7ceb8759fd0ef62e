#include "client/ui/widgets/ItemStrip.h"

#include <algorithm>

#include "client/ui/framework/Rows.h"
#include "client/ui/widgets/GenericUIItemSlot.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
const LayoutWord ENTRY{"item-strip", [](Node& piece, const Words&) { piece.GetOrAddComponent<ItemStrip>(); }};
}

void ItemStrip::Show(std::vector<InventoryKey> newItems) {
    items = std::move(newItems);
    if (std::ranges::find(items, choice) == items.end()) {
        choice = items.empty() ? InventoryKey() : items.front();
        BaseMenuUI::FindComponent<ScrollView>(node, "List")->SetNormalizedPosition({0, 0});
    }
    Choose(choice);
}
void ItemStrip::ChooseAll() {
    areAllChosen = true;
    Fill();
    chosen.Call();
}
void ItemStrip::Forget() { choice = {}; }

void ItemStrip::Choose(InventoryKey item) {
    choice = item;
    areAllChosen = false;
    Fill();
    chosen.Call();
}

// Empty slots fill up the strip.
void ItemStrip::Fill() {
    auto* screen = node->GetComponentInParent<BaseMenuUI>();
    ForceLayout(screen->node->rectangle);
    const auto* list = BaseMenuUI::FindComponent<ScrollView>(node, "List");
    Node* pattern = BaseMenuUI::FindGameObject(node, "List/Slot");
    const float gap = list->content->layout->spacing.x;
    const int places = int((list->node->rectangle->Width() + gap) / (pattern->rectangle->Width() + gap));
    const PlayerData* me = StaticPlayer::playerData.Get();
    Rows::Of(pattern).Show(std::max(places, int(items.size())), [&](Node& slot, int i) {
        auto* piece = slot.GetComponent<GenericUIItemSlot>();
        const bool isFull = i < int(items.size());
        const InventoryKey item = isFull ? items[std::size_t(i)] : InventoryKey();
        isFull ? piece->Show(item, me ? me->GetCount(item) : 1) : piece->ShowEmpty();
        BaseMenuUI::FindGameObject(&slot, "Selected")->SetActive(isFull && (areAllChosen || item == choice));
        if (decorate) decorate(slot, item);
        if (isFull) piece->tapped.Add(this, [this, screen, item] { screen->Press([this, item] { Choose(item); }); });
    });
}
