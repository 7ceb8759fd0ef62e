#pragma once
#include <functional>
#include <string>

#include "client/ui/framework/PopupMenuUI.h"

struct SliderUIForBanDuration {
    static void SetSliderForBanDuration(int most, const std::string& reason, const std::string& recommendedTime,
                                        std::function<void(int)> chosen);
};

// Whoever was sent out of a world reads so in the main menu, and may report that world.
class KickedFromWorldPopupUI : public PopupMenuUI {
public:
    static void SetKickedFromWorldPopupUIValues(const std::string& world, const std::string& topicText,
                                                const std::string& bodyText);
};

class MainMenuReportPopupUI : public PopupMenuUI {
public:
    static void SetMainMenuReportPopupUIValues(const std::string& title, const std::string& world);
};

// Where a player reports another, or a world.
struct ReportPopupUI {
    struct ReportInfo {
        std::string playerID, playerName, reason, message, worldOrGlobal;
        bool fromChat = false, worldReport = false;
    };
    static void SetReportedPlayerInfo(const ReportInfo& info, int blackVeilLayer);
};
