// The menu behind the gear button. The band at the top describes this world (WorldInformation.cpp); the buttons in the
// middle lead to the player's own pages and out of the world; the band at the bottom leads back.
#pragma once
#include "base/Time.h"
#include "client/ui/framework/BaseMenuUI.h"

class OptionsMenuUI : public BaseMenuUI {
public:
    static void UseAlphaTweens() { fadesNextTime = true; }  // its next show or hide animation fades, too

    // --- What changes while the menu is open
    void UpdateWorldTag();
    void SetRatingText();
    void AddFavoriteWorldFailed();

    Node* GetShopButtonTransform() const { return node->Find("MidGroup/ShopButton"); }
    Node* GetExitWorldButtonTransform() const { return node->Find("MidGroup/ButtonExitWorld"); }

    void FindOwnComponents() override;
    void SetLocalizedTexts() override;
    void SetupMenu(int width, int height) override;
    bool DoesMenuNeedBlackVeil() const override { return true; }
    void DoVisualRefresh() override;
    Routine DoShowAnimation(bool doInstant) override;
    Routine DoHideAnimation(bool doInstant) override;
    void HardwareBackButtonPressed() override;
    void OnMisclick() override {}
    void Update() override;  // makes the button for free gems pulsate

private:
    void OnPress(std::string_view path, std::function<void()> handler);  // with the guard, and the click's sound
    static void MakeRing(Node* background);

    // --- Coming and going
    void FitScreen();
    void PlaceGroups(bool shown);
    void OptionsMenuUIAnimation(bool show, bool forced);

    // --- The ways to other screens
    void ShowWays();
    void ShowBadges();
    void ShowTutorialStep();
    void GoTo(Screen next);
    void EnterShopButtonClicked();
    void WatchGemAdButtonPressed();
    void ReportWorldButtonPressed();
    void ExitWorldButtonClicked();
    static void ExitWorld(const std::string& newWorldName);

    // --- This world
    void FindWorldInformation();
    void ShowWorldInformation();
    void SetCurrentWorldText();
    void SetFavoriteButtonStatus();
    void ShowFavorite(const char* picture, Color ring);
    void SetWorldAsFavorite();
    Routine ShowInventoryFullNotification();
    void RateButtonClicked();
    void TagButtonClicked();
    void DisableBattlesClicked();
    void ShowNotice(const std::string& text, float x);

    inline static bool fadesNextTime = false;
    Ref<Rectangle> topGroup, midGroup, bottomGroup, floatNotification;
    Ref<Node> worldInformation;
    Ref<Button> gemAdButton;
    float midScale = 1;
    float rateButtonXWithTag = 0, rateTextXWithTag = 0;
    Tween topGroupTween, bottomGroupTween, fade, noticeFade;
    RoutineHandle inventoryFullNotificationRoutine;
    DateTime lastGemAdButtonScaleAnimationTime;
};
