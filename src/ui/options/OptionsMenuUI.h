// The menu behind the gear: what this world is, and the ways to the player's own pages and out of the world.
#pragma once
#include "ui/framework/PopupMenuUI.h"

class OptionsMenuUI : public PopupMenuUI {
public:
    void UpdateWorldTag();  // it has changed while the menu is open
    void SetRatingText();
    Node* GetShopButtonTransform() const { return FindGameObject("Buttons/Shop"); }
    Node* GetExitWorldButtonTransform() const { return FindGameObject("Bottom/ExitWorld"); }

    void FindOwnComponents() override;
    void SetLocalizedTexts() override;
    void RegisterListeners() override;
    void RemoveListeners() override;
    void DoVisualRefresh() override;
    void HardwareBackButtonPressed() override { ClosePopup(); }
    void OnMisclick() override {}

private:
    void ClosePopup();
    void GoTo(Screen screen);
    void SetCurrentWorldText();
    void SetFavoriteButtonStatus();
    void FavoriteButtonClicked();
    void AddFavoriteWorldFailed();
    void RateButtonClicked();
    void TagButtonClicked();
    void DisableBattlesClicked();
    void ExitWorldButtonClicked();
    static void ExitWorld(const std::string& newWorldName);
    void ShowNote(const std::string& text);  // for two seconds

    Ref<Label> note;
    Tween noteTween;
};
