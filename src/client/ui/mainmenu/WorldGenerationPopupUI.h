// Which kind of land a new world has. Some cost gems.
#pragma once
#include "client/ui/framework/PopupMenuUI.h"
#include "model/world/WorldEnums.h"

class WorldGenerationPopupUI : public PopupMenuUI {
public:
    static void SetWorldName(const std::string& name);  // before it shows
    void CreateButtonPressed(BasicWorldBiome biome);
    void CancelButtonPressed();

    void FindOwnComponents() override;
    void SetLocalizedTexts() override;
    int GetBlackVeilLayer() const override { return 1; }
    void SetPlayerMenuStatusIcon(bool) override {}
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override { CancelButtonPressed(); }
    void OnMisclick() override {}
    void Update() override;

private:
    void Mark(int index);
    int marked = 0;  // the biome that the enter key chooses; the arrows move it
};
