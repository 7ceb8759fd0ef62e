// Whether the welcome scene asks the player's age: only in one region, which two web services tell. Asked once for each
// device; whoever cannot be placed is asked.
#include "base/Settings.h"
#include "config/Device.h"
#include "config/Process.h"
#include "net/client/startup/TitleScreenLogic.h"

void TitleScreenLogic::CheckAgeView() {
    const int known = Settings::Device().GetInt(ConfigData::shouldShowAgeViewSaveKey, -1);
    if (known != -1) return DecideAgeView(known == 1, false);
    DecideAgeView(true, ConfigData::checkIPURI.empty());
}

void TitleScreenLogic::DecideAgeView(bool ask, bool save) {
    if (save) {
        Settings::Device().SetInt(ConfigData::shouldShowAgeViewSaveKey, ask);
        Settings::Device().Save();
    }
    ConfigData::showAgeViewAtStartUp = ask;
    waitingAgeViewAnswer = false;
}
