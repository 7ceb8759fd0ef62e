#include <algorithm>

#include "client/audio/AudioManager.h"
#include "client/session/ControllerHelper.h"
#include "engine/device/Input.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "engine/ui/Thumbs.h"
#include "features/pets/PetMenu.h"
#include "features/pets/PetScreens.h"
#include "features/pets/Pets.h"
#include "features/pets/WorldPet.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
WorldPet* PetAt(Vector2 point) {
    constexpr float touch = 0.16f;  // scene units: half a tile
    WorldPet* nearest = nullptr;
    float distance = touch;
    for (WorldPet* pet : WorldPet::All()) {
        const float own = Distance(pet->Center(), point);
        if (own > distance) continue;
        nearest = pet;
        distance = own;
    }
    return nearest;
}
// Pets can be touched from afar, even where they walk next to a button.
const Background ENTRY{[](Vector2 screenPoint) {
    const Camera* eye = ControllerHelper::mainCamera;
    return eye && PetAt(eye->ScreenToScene(screenPoint));
}};
bool IsMine() { return SessionState::world->DoesPlayerHaveRightToSetPet(StaticPlayer::playerData); }

// Waits to see whether a finger that has just touched the pet is lifted again.
class ShortTap : public Component {
public:
    void Update() override {
        constexpr float longest = 0.25f;
        const bool isOver = std::ranges::all_of(
            Input::Touches(), [](const Input::Touch& touch) { return touch.phase == Input::Phase::Ended; });
        if (isOver) {
            AudioManager::Play(SoundType::SelectionClick);
            PetMenu::Open(node->GetComponent<WorldPet>()->id);
        }
        if (isOver || (seconds += Clock::unscaledDeltaTime) > longest) Destroy(this);
    }

private:
    float seconds = 0;
};
}  // namespace

bool Pets::AwaitShortTap(Vector2 point) {
    const WorldPet* pet = PetAt(point);
    if (!pet) return false;
    const bool begins = std::ranges::any_of(
        Input::Touches(), [](const Input::Touch& touch) { return touch.phase == Input::Phase::Began; });
    if (begins && IsMine() && pet->MayBeOpened()) pet->node->GetOrAddComponent<ShortTap>();
    return pet->node->GetComponent<ShortTap>() != nullptr;
}

bool Pets::UseWrench(Vector2 point, Vector2i mapPoint) {
    const WorldPet* nearest = PetAt(point);
    for (const WorldPet* pet : WorldPet::All())
        if (!nearest && pet->Home() == mapPoint) nearest = pet;
    if (!nearest) return false;
    AudioManager::Play(SoundType::SelectionClick);
    if (!IsMine())
        PetScreen::Open(Screen::PetInfoLiteUI, nearest->id);
    else if (nearest->MayBeOpened())
        PetMenu::Open(nearest->id);
    return true;
}
