// What a weapon or something worn is worth in a fight, as a row of pictures with numbers; a tap on one names it. In a
// layout: `use BattleStatsUI`.
//     FindComponent<BattleStatsUI>("Stats")->UpdateInfo(item);
#pragma once
#include "player/record/InventoryKey.h"
#include "ui/framework/BaseMenuUI.h"

class BattleStatsUI : public Component {
public:
    void UpdateInfo(InventoryKey item);

private:
    // The name is what the tooltip says.
    void ShowSlot(const std::string& slot, const std::string& number, const std::string& name);
};
