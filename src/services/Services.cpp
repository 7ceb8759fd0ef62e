/*
 * Fetches the remote tuning on the first Start only, and renews the reminders at each
 * SetUpNotifications.
 */
#include "services/Services.h"

#include <utility>

#include "services/Reminders.h"
#include "services/RemoteTuning.h"

void Services::Start() {
    static bool hasStarted = false;
    if (!std::exchange(hasStarted, true)) RemoteTuning::Fetch();
}
void Services::SetUpNotifications() { Reminders::Renew(); }
