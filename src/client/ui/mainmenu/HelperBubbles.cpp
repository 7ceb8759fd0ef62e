// Bubbles that explain something in the main menu. They come from the pool, and go back there by themselves.
#include "client/ui/mainmenu/DisplayMetricsUtil.h"
#include "client/ui/mainmenu/MainMenuLogic.h"
#include "client/ui/mainmenu/MainMenuPoolManager.h"
#include "client/ui/mainmenu/MainMenuTextBubbleScript.h"
