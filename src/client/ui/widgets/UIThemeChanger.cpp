// Dresses a picture up for the season. In a layout, `themed title/Logo` shows "title/LogoXmas" while that event runs,
// when there is such a picture.
#include "base/EnumNames.h"
#include "engine/draw/OptionalSprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutFile.h"
#include "model/config/rules/ItemPackCalendar.h"
#include "model/data/EventDates.h"

namespace {
constexpr WorldRandomEventType eventsWithTheme[] = {
    WorldRandomEventType::ValentinesDay, WorldRandomEventType::EasterEggHunt,  WorldRandomEventType::StPatricks,
    WorldRandomEventType::Summer,        WorldRandomEventType::HalloweenTower, WorldRandomEventType::XmasSnowflakes};

const Sprite* PictureOfSeason(const std::string& name) {
    for (const WorldRandomEventType event : eventsWithTheme) {
        if (!EventDates::IsEventActive(event)) continue;
        const ThemeTypes theme = ConfigData::GetThemeTypeByWorldRandomEventType(event);
        const Sprite* dressed = Sprites::FindOptional(name + std::string(NameOf(theme)));
        return dressed ? dressed : Sprites::Find(name);
    }
    return Sprites::Find(name);
}
const LayoutWord ENTRY{"themed", [](Node& piece, const Words& words) {
                           piece.GetOrAddComponent<Image>()->sprite = PictureOfSeason(words[0]);
                       }};
}  // namespace
