// What the player holds of a kind, side by side at the top of a machine's screen. One of them is chosen, or all at
// once. In a layout: `use ItemStrip`.
//     strip->chosen.Add(this, [this] { ShowFish(strip->Chosen()); });
//     strip->Show(fish);
#pragma once
#include <functional>
#include <vector>

#include "client/ui/framework/BaseMenuUI.h"
#include "model/player/InventoryKey.h"

class ItemStrip : public Component {
public:
    Signal<> chosen;                                              // also when a new list needs a new choice
    std::function<void(Node& slot, InventoryKey item)> decorate;  // what a screen adds to each slot; none: an empty one

    void Show(std::vector<InventoryKey> newItems);  // what was chosen stays so while it is there; else it's the first
    void ChooseFirst(InventoryKey item) { choice = item; }  // before the list is shown
    void ChooseAll();                                       // until one is tapped, or the list is shown anew
    void Forget();                                          // the next list begins with its first one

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
