// What a weapon or something worn is worth in a fight, as a row of pictures with numbers; a tap on one names it. In a
// layout: `use BattleStatsUI`.
//     FindComponent<BattleStatsUI>("Stats")->UpdateInfo(item);
#pragma once
#include "client/ui/framework/BaseMenuUI.h"
#include "model/player/InventoryKey.h"

class BattleStatsUI : public Component {
public:
    void UpdateInfo(InventoryKey item);

private:
    // The name is what the tooltip says.
    void ShowSlot(const std::string& slot, const std::string& number, const std::string& name);
};
