#include "client/ui/mainmenu/RatingRequest.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Settings.h"
#include "client/services/store/Store.h"
#include "client/ui/popups/Announce.h"
#include "model/config/Device.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"

namespace {
constexpr int startsBetween = 30, firstWait = 3, secondWait = 7, laterWait = 12;  // the waits in days

int TimesAsked() { return Settings::Device().GetInt(ConfigData::timesAskedToRateKey); }
}  // namespace

bool RatingRequest::CheckRateUsMessage() {
    const DateTime now = BrindleTime::Get();
    if (!Store::HasOwnPage() || !IsDue(now, StaticPlayer::playerData->accountAge)) return false;
    Announce({.topic = Text("SUPPORT_BY_RATING"),
              .body = Text("SUPPORT_BY_RATING_LONG"),
              .pictures = {"ui/achievements/StarGold"},
              .yes = Exclaimed(Text("RATE")),
              .no = Text(DeclineTextKey()),
              .onYes = DoRating,
              .onNo = RateLater,
              .analyticsKey = "SUPPORT_BY_RATING"});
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
