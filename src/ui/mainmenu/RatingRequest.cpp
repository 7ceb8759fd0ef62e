#include "ui/mainmenu/RatingRequest.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Settings.h"
#include "config/text/TextManager.h"
#include "net/transport/BrindleTime.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "services/store/Store.h"
#include "ui/popups/SimpleBluePopupUI.h"

using TextManager::GetLocalizedText;

namespace {
constexpr int startsBetween = 30, firstWait = 3, secondWait = 7, laterWait = 12;  // the waits in days

int TimesAsked() { return Settings::Device().GetInt("TimesAskedToRate"); }
}  // namespace

bool RatingRequest::CheckRateUsMessage() {
    const DateTime now = BrindleTime::Get();
    if (!IsDue(now, StaticPlayer::playerData->accountAge)) return false;
    SimpleBluePopupUI::SetImageCustomSize({326, 153}, {0, -197});
    SimpleBluePopupUI* popup =
        SimpleBluePopupUI::SetupAndShow("SUPPORT_BY_RATING", GetLocalizedText("SUPPORT_BY_RATING"),
                                        GetLocalizedText("SUPPORT_BY_RATING_LONG"), "rateStars");
    if (!popup) return false;
    popup->SetupButtons(DoRating, GetLocalizedText("RATE") + "!", RateLater, GetLocalizedText(DeclineTextKey()));
    popup->DoVisualRefresh();
    NoteAsked(now);
    return true;
}

bool RatingRequest::IsDue(DateTime now, DateTime accountMade) {
    const Settings& settings = Settings::Device();
    if (settings.GetInt("StopAskRating") >= 1 || settings.GetInt("HasRatedUs") != 0) return false;
    const auto lastAsked = ParseInteger(settings.GetString("LastTimeAskedToRateUs"));
    const DateTime since = TimesAsked() > 0 && lastAsked ? DateTime::FromTicks(*lastAsked) : accountMade;
    return settings.GetInt("StartupCount") >= startsBetween &&
           (now - since).TotalDays() >= settings.GetInt("TimeToWaitRating", firstWait);
}

const char* RatingRequest::DeclineTextKey() { return TimesAsked() < 2 ? "NOT_NOW" : "NO_THANKS"; }

void RatingRequest::NoteAsked(DateTime now) {
    Settings& settings = Settings::Device();
    settings.SetInt("TimeToWaitRating", TimesAsked() == 0 ? secondWait : laterWait);
    settings.SetInt("TimesAskedToRate", TimesAsked() + 1);
    settings.SetInt("StartupCount", 0);
    settings.SetString("LastTimeAskedToRateUs", std::to_string(now.ticks));
    settings.Save();
}

void RatingRequest::DoRating() {
    Settings::Device().SetInt("HasRatedUs", 1);
    Settings::Device().Save();
    Store::OpenOwnPage();
}

void RatingRequest::RateLater() {
    if (TimesAsked() <= 2) return;
    Settings::Device().SetInt("StopAskRating", 1);
    Settings::Device().Save();
    LogInfo("Will not Ask again until after uninstall");
}
