// Others see over a player's head that a match or a challenge is on the screen.
#include "features/cards/Cards.h"
#include "net/client/ControllerHelper.h"
#include "ui/framework/RootUI.h"

bool MultiplayerMinigameUtility::DoesLocalPlayerRequireCardGameIcon() {
    const RootUI* root = ControllerHelper::rootUI;
    for (const Screen screen : {Screen::CardGameUI, Screen::CardChallengePopupUI}) {
        const BaseMenuUI* made = root ? root->GetMenufromCache(screen) : nullptr;
        if (made && made->node->IsActiveSelf()) return true;
    }
    return false;
}
