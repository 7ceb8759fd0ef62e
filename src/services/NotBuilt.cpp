/*
 * Gives both service steps bodies that only report their names.
 */
#include "base/NotBuilt.h"

#include "services/Services.h"

void Services::SetUpNotifications() { NotBuilt("Services::SetUpNotifications"); }
void Services::Start() { NotBuilt("Services::Start"); }
