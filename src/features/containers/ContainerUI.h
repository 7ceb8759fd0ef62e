// The base of screens that show a container above the player's inventory: chests, gift boxes, displays. Taps on a free
// slot and on an item, in either order, put the item in; a tap on a full slot takes it out. Each move changes the
// inventory and `opening->item` at once, and sends all of the item's data to the server, whose echoes arrive too late
// to wait for.
#pragma once
#include "client/ui/items/PlacedItemUI.h"
#include "engine/ui/Image.h"
#include "model/items/Containers.h"

enum class SoundType : std::int32_t;

class ContainerUI : public PlacedItemUI {
public:
    void FindOwnComponents() override;
    void Update() override;

protected:
    static constexpr int mostSlots = 20;  // whatever a document says

    // --- Defined by each kind. There are no gaps between slots.
    virtual std::vector<ItemSlot> Slots() const = 0;
    virtual int Capacity() const { return 1; }
    virtual bool TakesStacks() const { return true; }
    virtual bool Accepts(InventoryKey key) const = 0;
    virtual void Put(int slot, const ItemSlot& added) = 0;  // into a free slot, or to more of the same
    virtual void Leave(int slot, int amount) = 0;           // 0 empties it
    virtual void SendMove() const = 0;

    void Show() override;
    virtual void Fill();       // after each move, too
    virtual void Arrange() {}  // the same, and whenever its size changes
    void Ended() override;
    void OnWindowResized() override;

private:
    void Tap(int slot);
    void ChooseItem();
    void AskToStore(InventoryKey key);
    void Store(InventoryKey key, int amount, int slot);
    void AskToTake(int slot);
    void Take(InventoryKey key, int slot, int left);
    void HaveMoved(SoundType sound);
    void StopWaiting();

    Node* SlotAt(int index) const;
    void Place();
    void KeepInventoryInReach();
    void ShowFreeSlot() const;
    void Glow();

    bool isWaiting = false;    // for an item of the inventory
    Ref<Node> placeOfDisplay;  // keeps the HUD's place among the screens, where others come and go meanwhile
    Ref<Image> freeSlotFrame;  // of the first free slot
    float glowTime = 0, placedHeight = 0;
};
