// What a phone offers besides the game: its store, rewarded videos, social services, notifications.
#pragma once

namespace Services {
void Start();               // each of them once
void SetUpNotifications();  // those that call the player back while the game is closed
}  // namespace Services
