// The settings that players choose for their device. A new value is written to its field in ConfigData and to the
// device's store, reported to analytics, and takes effect at once or in the next world.
#pragma once
#include <string>
#include <vector>

// In the order in which they are shown.
enum class GameSetting {
    Controls,
    Audio,
    SfxVolume,
    Music,
    MusicVolume,
    Animations,
    Backgrounds,
    Weathers,
    Shadows,
    SlotSize,
    GameplayUIOffset,
    FPS,
    COUNT
};

namespace GameSettings {
int Get(GameSetting setting);  // 1 for a switch that is on, a volume, or an index into its names
void Set(GameSetting setting, int value);

bool NeedsNewWorld(GameSetting setting);                // to take effect
const char* KeyOf(GameSetting setting);                 // of its text
std::vector<std::string> NamesOf(GameSetting setting);  // of its values; empty for switches and volumes
bool IsVolume(GameSetting setting);
}  // namespace GameSettings
