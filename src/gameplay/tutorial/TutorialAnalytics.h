// How far new players get with their first world.
#pragma once

namespace TutorialAnalytics {
enum class Step { EnterMainMenu, Input, InvalidWorld, WorldExists, NewWorld, GoIntoWorld };
void Record(Step step);
}  // namespace TutorialAnalytics
