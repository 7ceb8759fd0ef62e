// Notifications that invite the player back after days away. A phone shows them while the game is closed; a desktop has
// none, and only keeps the schedule.
#pragma once
#include <string>
#include <vector>

namespace Reminders {
struct Reminder {
    std::string title, text;
    int seconds;  // from now
};
// Replaces all earlier reminders by the new ones.
class Notifier {
public:
    virtual ~Notifier() = default;
    virtual void Schedule(std::vector<Reminder> reminders) = 0;
};
void SetNotifier(Notifier* notifier);         // null: the schedule is only kept
const std::vector<Reminder>& LastSchedule();  // of a desktop

void Renew();  // called at each start and return, so that the times count from then
}  // namespace Reminders
