// Whoever was sent out of a world reads so in the main menu, and may report that world.
#pragma once
#include <string>

#include "ui/framework/PopupMenuUI.h"

class KickedFromWorldPopupUI : public PopupMenuUI {
public:
    static void SetKickedFromWorldPopupUIValues(const std::string& world, const std::string& topicText,
                                                const std::string& bodyText);
};

class MainMenuReportPopupUI : public PopupMenuUI {
public:
    static void SetMainMenuReportPopupUIValues(const std::string& title, const std::string& world);
};
