#include "ui/mainmenu/RatingRequest.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Settings.h"
#include "config/Device.h"
#include "config/text/TextManager.h"
#include "net/transport/BrindleTime.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "services/store/Store.h"
#include "ui/popups/SimpleBluePopupUI.h"

using TextManager::GetLocalizedText;

namespace {
constexpr int startsBetween = 30, firstWait = 3, secondWait = 7, laterWait = 12;  // the waits in days

int TimesAsked() { return Settings::Device().GetInt(ConfigData::timesAskedToRateKey); }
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
    if (settings.GetInt(ConfigData::stopAskRatingKey) >= 1 || settings.GetInt(ConfigData::hasRatedUsKey) != 0)
        return false;
    const auto lastAsked = ParseInteger(settings.GetString(ConfigData::lastTimeAskedToRateUsKey));
    const DateTime since = TimesAsked() > 0 && lastAsked ? DateTime::FromTicks(*lastAsked) : accountMade;
    return settings.GetInt(ConfigData::startupCountKey) >= startsBetween &&
           (now - since).TotalDays() >= settings.GetInt(ConfigData::timeToWaitRatingKey, firstWait);
}

const char* RatingRequest::DeclineTextKey() { return TimesAsked() < 2 ? "NOT_NOW" : "NO_THANKS"; }

void RatingRequest::NoteAsked(DateTime now) {
    Settings& settings = Settings::Device();
    settings.SetInt(ConfigData::timeToWaitRatingKey, TimesAsked() == 0 ? secondWait : laterWait);
    settings.SetInt(ConfigData::timesAskedToRateKey, TimesAsked() + 1);
    settings.SetInt(ConfigData::startupCountKey, 0);
    settings.SetString(ConfigData::lastTimeAskedToRateUsKey, std::to_string(now.ticks));
    settings.Save();
}

void RatingRequest::DoRating() {
    Settings::Device().SetInt(ConfigData::hasRatedUsKey, 1);
    Settings::Device().Save();
    Store::OpenOwnPage();
}

void RatingRequest::RateLater() {
    if (TimesAsked() <= 2) return;
    Settings::Device().SetInt(ConfigData::stopAskRatingKey, 1);
    Settings::Device().Save();
    LogInfo("Will not Ask again until after uninstall");
}
