// Reports, and the message for players who were kicked out.
#include "features/moderation/Moderation.h"

#include "app/script/ScreenSample.h"
#include "model/config/text/TextManager.h"

namespace {
const ScreenSample ENTRY[] = {
    {Screen::ReportPopupUI, [] { Reports::AboutWorld("THEMEADOW"); }},
    {Screen::KickedFromWorldPopupUI,
     [] {
         KickedFromWorldPopupUI::SetKickedFromWorldPopupUIValues("THEMEADOW", Text("BANNED"),
                                                                 Text("BANNED_FROM_THE_WORLD"));
     }},
    {Screen::MainMenuReportPopupUI,
     [] { MainMenuReportPopupUI::SetMainMenuReportPopupUIValues(Text("REPORT_WORLD"), "THEMEADOW"); }},
};
}  // namespace
