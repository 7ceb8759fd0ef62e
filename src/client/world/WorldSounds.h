// For screens with music of their own, when they close.
#pragma once

void BringWorldsSoundsBack();  // an event's music takes precedence; ignored once the player has left
