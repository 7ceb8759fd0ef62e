// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "ui/moderation/MainMenuModerationPopups.h"
#include "ui/moderation/ReportPopupUI.h"

// clang-format off
void KickedFromWorldPopupUI::SetKickedFromWorldPopupUIValues(const std::string&, const std::string&, const std::string&) { NotBuilt("KickedFromWorldPopupUI::SetKickedFromWorldPopupUIValues"); }
void MainMenuReportPopupUI::SetMainMenuReportPopupUIValues(const std::string&, const std::string&) { NotBuilt("MainMenuReportPopupUI::SetMainMenuReportPopupUIValues"); }
void ReportPopupUI::SetReportedPlayerInfo(const ReportInfo&, int) { NotBuilt("ReportPopupUI::SetReportedPlayerInfo"); }
