#include "client/ui/hud/ExperienceBar.h"

#include "client/session/ControllerHelper.h"
#include "client/ui/hud/GameplayUI.h"

void ShowExperienceBar(bool shows) {
    const GameplayUI* display = ControllerHelper::gameplayUI;
    if (!display) return;
    for (const char* part : {"XPBar", "XPStar", "XPLevel"})
        if (Node* piece = display->node->Find(std::string("-- Top Items --/") + part)) piece->SetActive(shows);
}
