#include "client/services/Services.h"

#include <utility>

#include "client/services/Reminders.h"
#include "client/services/RemoteTuning.h"

void Services::Start() {
    static bool hasStarted = false;
    if (!std::exchange(hasStarted, true)) RemoteTuning::Fetch();
}
void Services::SetUpNotifications() { Reminders::Renew(); }
