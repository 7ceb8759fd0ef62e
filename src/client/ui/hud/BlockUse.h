// Helpers for taps on blocks' bubbles. They need a world with an avatar in it.
#pragma once
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/session/Here.h"
#include "client/ui/hud/BlockButton.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/popups/Ask.h"
#include "client/world/WorldController.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

namespace BlockUse {
using namespace Here;
template <class T>
std::shared_ptr<T> ItemAt(Vector2i mapPoint) {
    return std::dynamic_pointer_cast<T>(CurrentWorld().GetWorldItemData(mapPoint));
}
inline BlockType BlockAt(Vector2i mapPoint) { return CurrentWorld().GetBlockType(mapPoint); }
bool IsInOwnClansWorld(Vector2i = {});
void Open(Screen screen);
void Play(SoundType sound);
std::int64_t Now();  // the server's time, in ticks

// Shows a note that says why, and returns false: the bubble stays.
bool Refuse(NotificationType why, Vector2i mapPoint, const NotificationController::Parameters& parameters = {});

// The tap of a block whose screen serves one visitor at a time.
template <Screen screen>
bool OpenForOne(Vector2i mapPoint) {
    PlacedItemUI::Open(screen, mapPoint, Use::Alone);
    return true;
}

std::string NameOfPortal(const WorldItemBase& item);
// "Activate the ...?", for portals that a group opens.
enum class Ribbon : std::uint8_t { Red, Blue };
void AskToActivate(BlockType portal, const std::string& body, Ribbon ribbon, PopupEvent activate);
std::string Highlighted(const std::string& text);
}  // namespace BlockUse
