// The wrench, which opens menus for players and placed items.
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/world/Wrench.h"
#include "features/people/People.h"
#include "features/pets/Pets.h"

// Players take precedence over whatever is behind them, and a pet over its basket.
void Player::ToolWrenchAction(Vector2 point, Vector2i mapPoint) {
    const std::string other = NetworkPlayers::GetNearEnoughPlayerIdFromTouchPosition(point, mapPoint);
    if (other.empty()) return Pets::UseWrench(point, mapPoint) ? void() : Wrench::UseOn(mapPoint);
    AudioManager::Play(SoundType::SelectionClick);
    People::ShowActions(other, NetworkPlayers::GetNameWithId(other, true), NetworkPlayers::GetNetworkPlayerData(other));
}
