// The values of a weapon or wearable in a fight, as a row of pictures with numbers; a tap on one shows its name. In a
// layout: `use BattleStatsUI`.
//     FindComponent<BattleStatsUI>("Stats")->UpdateInfo(item);
#pragma once
#include "client/ui/framework/BaseMenuUI.h"
#include "model/player/InventoryKey.h"

class BattleStatsUI : public Component {
public:
    void UpdateInfo(InventoryKey item);

private:
    // `name` is the text of the tooltip.
    void ShowSlot(const std::string& slot, const std::string& number, const std::string& name);
};
