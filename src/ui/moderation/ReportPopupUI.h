// Where a player reports another, or a world.
#pragma once
#include <string>

struct ReportPopupUI {
    struct ReportInfo {
        std::string playerID, playerName, reason, message, worldOrGlobal;
        bool fromChat = false, worldReport = false;
    };
    static void SetReportedPlayerInfo(const ReportInfo& info, int blackVeilLayer);
};
