// Others see over a player's head that a match or a challenge is on the screen.
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "features/cards/Cards.h"

// What still shrinks away doesn't count: the icon would stay for good.
bool MultiplayerMinigameUtility::DoesLocalPlayerRequireCardGameIcon() {
    const RootUI* root = ControllerHelper::rootUI;
    return root && (root->DoesOrderOfMenusContain(Screen::CardGameUI) ||
                    root->DoesOrderOfMenusContain(Screen::CardChallengePopupUI));
}
