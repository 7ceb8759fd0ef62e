// Chests, safes, wardrobes, fridges.
#include "client/ui/framework/Rows.h"
#include "engine/ui/Layouts.h"
#include "features/containers/ContainerUI.h"
#include "model/requests/ContainerRequests.h"

namespace {
class ItemStorageUI : public ContainerUI {
    IStorage& Chest() const { return *Item<IStorage>(); }

    bool Exists(const Opening& wanted) const override { return As<IStorage>(wanted.item) != nullptr; }
    std::vector<ItemSlot> Slots() const override { return Chest().slots; }
    int Capacity() const override { return std::min(Chest().maxStorageItems, mostSlots); }
    bool Accepts(InventoryKey key) const override { return Chest().IsAllowedToStoreItem(key); }
    void Put(int slot, const ItemSlot& added) override {
        std::vector<ItemSlot>& slots = Chest().slots;
        if (slot < int(slots.size()))
            slots[std::size_t(slot)].amount = std::int16_t(slots[std::size_t(slot)].amount + added.amount);
        else
            slots.push_back(added);
    }
    void Leave(int slot, int amount) override {
        std::vector<ItemSlot>& slots = Chest().slots;
        slots[std::size_t(slot)].amount = std::int16_t(amount);
        if (amount == 0) slots.erase(slots.begin() + slot);
    }
    // A few slots are centred; many scroll, and the first one that doesn't fit is partly visible.
    void Arrange() override {
        const Node* first = RowsOf("Slots/Slot")[0];
        Layout* row = first ? first->Parent()->rectangle->layout : nullptr;
        if (!row) return;
        const auto shown = float(RowsOf("Slots/Slot").Count());
        row->spacing.x = shown > 10 ? 4 : 12;
        const float slot = first->rectangle->Width() + row->spacing.x;
        const float window = FindGameObject("Slots")->rectangle->Width();
        row->padding.left = std::max(0.0f, (window - slot * shown + row->spacing.x) / 2);
    }
    void SendMove() const override {
        OutgoingMessages::SendAdjustStorageAndInventoryMessage(opening->mapPoint, Chest(), PlayerTool::WrenchTool);
    }
};
const ScreenMaker<ItemStorageUI> ENTRY{Screen::ItemStorageUI};
}  // namespace
