// Which kind of land a new world has. Some cost gems.
#pragma once
#include "ui/framework/PopupMenuUI.h"
#include "world/model/WorldEnums.h"

class WorldGenerationPopupUI : public PopupMenuUI {
public:
    static void SetupValues(const std::string& worldName, const std::string& worldState);  // before it shows
    void CreateButtonPressed(BasicWorldBiome biome);
    void ClosePopup();

    void FindOwnComponents() override;
    void SetLocalizedTexts() override;
    int GetBlackVeilLayer() const override { return 1; }
    void SetPlayerMenuStatusIcon(bool) override {}
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override;
    void OnMisclick() override {}
};
