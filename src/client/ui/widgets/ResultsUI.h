// The end of a run: a title above, what it has brought in the middle, and below the one button, which leads away. Each
// kind's layout uses ResultsFrame and puts its own pieces into "Middle"; they shrink together when they don't fit.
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
    // What the button does. It never closes the screen: whoever leaves takes it along.
    inline static std::function<void()> leave;

    void FindOwnComponents() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override;
    void OnMisclick() override {}
    Routine DoShowAnimation(bool doInstant) override;
    Routine DoHideAnimation(bool doInstant) override;

protected:
    void ShowTitle(const std::string& text, Outcome outcome);
    // A row of frames by rarity, from the layout's PrizeSlot. A tap tells what it is.
    void ShowPrizes(std::string_view slot, const std::vector<CollectableData>& prizes);
    void ShowAvatarDying(std::string_view figure);  // the player's own, as it lay there

private:
    float FittingScale() const;
    void Slide(bool show);
};
