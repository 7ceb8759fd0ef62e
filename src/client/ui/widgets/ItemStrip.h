// The player's items of one kind, side by side at the top of a machine's screen. One of them is chosen, or all at once.
// In a layout: `use ItemStrip`.
//     strip->chosen.Add(this, [this] { ShowFish(strip->Chosen()); });
//     strip->Show(fish);
#pragma once
#include <functional>
#include <vector>

#include "client/ui/framework/BaseMenuUI.h"
#include "model/player/InventoryKey.h"

class ItemStrip : public Component {
public:
    Signal<> chosen;                                              // by the player, by Show or by ChooseAll
    std::function<void(Node& slot, InventoryKey item)> decorate;  // called for each slot, without an item if it's empty

    void Show(std::vector<InventoryKey> newItems);  // keeps the choice if it is in the list, or chooses the first item
    void ChooseFirst(InventoryKey item) { choice = item; }  // before the list is shown
    void ChooseAll();                                       // until one is tapped, or the list is shown again
    void Forget();                                          // the next Show chooses the first item

    const std::vector<InventoryKey>& Items() const { return items; }
    InventoryKey Chosen() const { return choice; }  // none without items
    bool AreAllChosen() const { return areAllChosen; }

private:
    void Choose(InventoryKey item);
    void Fill();
    std::vector<InventoryKey> items;
    InventoryKey choice;
    bool areAllChosen = false;
};
