// The icon above a player's head that tells others of a match or a challenge on the screen.
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "features/cards/Cards.h"

// Screens that are still closing don't count, or the icon would stay forever.
bool MultiplayerMinigameUtility::DoesLocalPlayerRequireCardGameIcon() {
    const RootUI* root = ControllerHelper::rootUI;
    return root && (root->DoesOrderOfMenusContain(Screen::CardGameUI) ||
                    root->DoesOrderOfMenusContain(Screen::CardChallengePopupUI));
}
