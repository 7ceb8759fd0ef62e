// Others see over a player's head that a match or a challenge is on the screen.
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "features/cards/Cards.h"

bool MultiplayerMinigameUtility::DoesLocalPlayerRequireCardGameIcon() {
    const RootUI* root = ControllerHelper::rootUI;
    for (const Screen screen : {Screen::CardGameUI, Screen::CardChallengePopupUI}) {
        const BaseMenuUI* made = root ? root->GetMenufromCache(screen) : nullptr;
        if (made && made->node->IsActiveSelf()) return true;
    }
    return false;
}
