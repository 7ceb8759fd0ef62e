// The loading screen over scene changes and waits for the server. If there is none, these functions do nothing.
#pragma once
#include <string>

class LoadingScreen;

namespace LoadingScreenController {
LoadingScreen* GetInstance();  // null before the title scene has made it

struct Look {
    bool fullScreen = true;
    std::string worldName;  // the world that is being entered; empty keeps the earlier one
    float offsetY = 0;      // moves text and ring, not the veil
    bool showBlackVeil = true;
};
void ShowLoading(const std::string& text = "", const Look& look = {});  // no text means "Loading"
void SetText(const std::string& text, bool addDots = true);
void HideLoading();

bool IsLoading();  // even while it is still invisible
bool IsFullScreen();
bool IsSceneLoading();
}  // namespace LoadingScreenController
