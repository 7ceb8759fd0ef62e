// What players choose for their device. Each setting is written into its field and the device's store, told to
// analytics, and takes effect at once or with the next world.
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
int Get(GameSetting setting);  // 1 for what is on, a volume, or the place of one of its names
void Set(GameSetting setting, int value);

bool NeedsNewWorld(GameSetting setting);                // to be seen
const char* KeyOf(GameSetting setting);                 // of its text
std::vector<std::string> NamesOf(GameSetting setting);  // of its values; empty for switches and volumes
bool IsVolume(GameSetting setting);
}  // namespace GameSettings
