// The end of a run: a title at the top, the gains in the middle, and at the bottom the only button, which leaves the
// world. The layout for each kind of run uses ResultsFrame and puts its own pieces into "Middle"; they shrink together
// when they don't fit.
//     void DoVisualRefresh() override {
//         ResultsUI::DoVisualRefresh();
//         ShowTitle(Text("LOOT_COLLECTED"), Outcome::Success);
//         ShowPrizes("Middle/Prizes/Prize", loot);
//     }
#pragma once
#include "client/ui/framework/BaseMenuUI.h"
#include "model/world/CollectableData.h"

class ResultsUI : public BaseMenuUI {
public:
    enum class Outcome : std::uint8_t { Success, Neutral, Failure };
    // What the button does. It needn't close the screen, which disappears with the world.
    inline static std::function<void()> leave;

    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override;
    void OnMisclick() override {}
    Routine DoShowAnimation(bool doInstant) override;
    Routine DoHideAnimation(bool doInstant) override;

protected:
    void ShowTitle(const std::string& text, Outcome outcome);
    // A row of prizes, in frames that depend on their rarity. `slot` is the row's PrizeSlot in the layout. A tap on a
    // prize shows its name.
    void ShowPrizes(std::string_view slot, const std::vector<CollectableData>& prizes);
    void ShowAvatarDying(std::string_view figure);  // the player's own, lying on the ground

private:
    float FittingScale() const;
    void Slide(bool show);
};
