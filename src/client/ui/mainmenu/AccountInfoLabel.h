// The strip at the top of the screen with the player's name and what they own. The shop and prizes bring it into view.
#pragma once
#include "client/ui/framework/BaseMenuUI.h"

class AccountInfoLabel : public BaseMenuUI {
public:
    static AccountInfoLabel* Instance();  // the latest one, or null

    void SetInfo();  // updates everything
    void SetAsVIP(bool b);

    using BaseMenuUI::DoHideAnimation;
    using BaseMenuUI::DoShowAnimation;
    void DoShowAnimation();
    void DoHideAnimation(float delay);
    void StartHide();  // in two seconds

    void FindOwnComponents() override;
    void SetupMenu(int width, int height) override;
    void OnMisclick() override {}
    void OnEnable() override;
    void OnDisable() override;

private:
    Routine SlideIn();
    Vector2 HiddenPlace() const;

    Ref<Label> accountInfoText, diamondsCountText, inventoryCountInfoText, rediDoresCountText;
    Ref<Node> rediDoresImage;  // its children are effects
    RoutineHandle waitingToHide;
    Tween slidingIn;  // separate from `menuTween`, which may already be waiting to hide the strip again
};
