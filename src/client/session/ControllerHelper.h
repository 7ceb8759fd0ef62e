// Where components find their collaborators: one reference to each controller, storage and screen root of the current
// scene. They are empty once their scene is gone; test before use.
#pragma once
#include "base/Ref.h"

class AudioManager;
class BackgroundController;
class BeltControl;
class BrindleCamera;
class Camera;
class CharacterRenderOrderController;
class DamageController;
class FreeSpaceController;
class GameplayUI;
class GenericStorage;
class NetworkClient;
class NotificationController;
class ParticleManager;
class PlayerNamesManager;
class PlayerPool;
class RootUI;
class ShowWorldItemTextUI;
class TileAnimations;
class TileView;
class WaitingBlockController;
class WearableAnimationStorage;
class WiringWireController;
class WorldButtonsUI;
class WorldController;

namespace ControllerHelper {
inline Ref<Camera> mainCamera, backgroundCamera;
inline Ref<BrindleCamera> brindleCamera;
inline Ref<BackgroundController> backgroundController;
inline Ref<WiringWireController> wiringWireController;
inline Ref<WorldController> worldController;
inline Ref<FreeSpaceController> freeSpaceController;
inline Ref<DamageController> damageController;
inline Ref<WaitingBlockController> waitingBlockController;
inline Ref<AudioManager> audioManager;
inline Ref<PlayerPool> playerPool;
inline Ref<GenericStorage> genericStorage;
inline Ref<WearableAnimationStorage> wearableAnimationStorage;
inline Ref<ParticleManager> particleManager;
inline Ref<ShowWorldItemTextUI> showWorldItemTextUI;
inline Ref<WorldButtonsUI> worldButtonsUI;
inline Ref<RootUI> rootUI;
inline Ref<NotificationController> notificationController;
inline Ref<NetworkClient> networkClient;
inline Ref<PlayerNamesManager> playerNamesManager;
inline Ref<CharacterRenderOrderController> characterRenderOrderController;
inline Ref<TileView> tileView;
inline Ref<TileAnimations> tileAnimations;

// Set by their owners.
inline Ref<GameplayUI> gameplayUI;
inline Ref<BeltControl> beltControl;

// Finds the controllers in the loaded scenes; the references to others stay as they are. Controllers are added to the
// search next to their classes (ControllerFinder.h).
void Init();
}  // namespace ControllerHelper
