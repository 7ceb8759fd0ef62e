#include "client/services/Reminders.h"

#include "base/Numbers.h"
#include "base/Settings.h"
#include "model/config/Device.h"
#include "model/config/Times.h"
#include "model/config/text/TextManager.h"
#include "model/transport/BrindleTime.h"

namespace {
class Schedules : public Reminders::Notifier {
public:
    void Schedule(std::vector<Reminders::Reminder> reminders) override { last = std::move(reminders); }
    std::vector<Reminders::Reminder> last;
} kept;
Reminders::Notifier* current = &kept;

// The ticks of a date are in the low 62 bits; the next bit says that it is universal time.
constexpr std::int64_t universal = std::int64_t(1) << 62;
DateTime FromBinary(const std::string& text, DateTime otherwise) {
    const auto number = ParseInteger(text);
    return number ? DateTime::FromTicks(*number & (universal - 1)) : otherwise;
}
}  // namespace

void Reminders::SetNotifier(Notifier* notifier) { current = notifier ? notifier : &kept; }
const std::vector<Reminders::Reminder>& Reminders::LastSchedule() { return kept.last; }

void Reminders::Renew() {
    Settings& settings = Settings::Device();
    if (settings.GetInt(ConfigData::isLocalPushNotificationsRequested) == 0) {  // the first start only asks for them
        settings.SetInt(ConfigData::isLocalPushNotificationsRequested, 1);
        settings.Save();
        return;
    }
    const DateTime now = BrindleTime::Get();
    const std::string first = settings.GetString(ConfigData::localPushNotificationsFirstInitTime);
    const bool isNew =
        FromBinary(first, now) + TimeSpan::FromDays(ConfigData::minorLocalPushNotificationScheduleAfterDays) >= now;
    std::vector<Reminder> reminders;
    for (const int seconds : isNew ? std::span<const int>(ConfigData::localPushNotificationScheduleAfterSeconds)
                                   : std::span<const int>(ConfigData::laterLocalPushNotificationScheduleAfterSeconds))
        reminders.push_back({Text("PUSH_LOCAL_TITLE"), Text("PUSH_LOCAL_MESSAGE"), seconds});
    current->Schedule(std::move(reminders));
    if (settings.GetInt(ConfigData::localPushNotificationsFirstInitDone) != 0) return;
    settings.SetString(ConfigData::localPushNotificationsFirstInitTime, std::to_string(now.ticks | universal));
    settings.SetInt(ConfigData::localPushNotificationsFirstInitDone, 1);
    settings.Save();
}
