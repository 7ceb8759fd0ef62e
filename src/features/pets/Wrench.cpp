#include "client/audio/AudioManager.h"
#include "features/pets/PetMenu.h"
#include "features/pets/PetScreens.h"
#include "features/pets/Pets.h"
#include "features/pets/WorldPet.h"
#include "model/config/Limits.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

bool Pets::UseWrench(Vector2 point, Vector2i mapPoint) {
    constexpr float touch = 0.16f;  // scene units: half a tile
    const WorldPet* nearest = nullptr;
    float distance = touch;
    for (const WorldPet* pet : WorldPet::All()) {
        const float own = Distance(pet->Center(), point);
        if (own > distance) continue;
        nearest = pet;
        distance = own;
    }
    for (const WorldPet* pet : WorldPet::All())
        if (!nearest && pet->Home() == mapPoint) nearest = pet;
    if (!nearest) return false;
    AudioManager::Play(SoundType::SelectionClick);
    const World& world = *SessionState::world;
    if (!world.DoesPlayerHaveRightToSetPet(StaticPlayer::playerData))
        PetScreen::Open(Screen::PetInfoLiteUI, nearest->id);
    else if (nearest->MayBeOpened())
        PetMenu::Open(nearest->id);
    return true;
}
