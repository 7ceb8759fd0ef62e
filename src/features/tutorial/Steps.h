// Runs the lessons in the world. A table in Steps.cpp says what a step shows and when it ends. Only the phase is saved
// (PlayerData's tutorialState): in another scene it starts again with its first step.
#pragma once
#include <optional>
#include <vector>

#include "base/Vectors.h"
#include "engine/scene/Component.h"
#include "features/tutorial/BotInfo.h"
#include "model/player/ForcedTutorialStep.h"

class World;
struct InventoryKey;

class TutorialHelperAnimationsLogic : public Component {
public:
    int equipWearableSlotNumber = -1;  // the inventory's slot that the running step points at

    static TutorialHelperAnimationsLogic* GetInstance() { return instance; }  // null outside the tutorial
    void SetForcedStep(ForcedTutorialStep step);
    bool TakesItem(InventoryKey key, int slot, bool isSelected);
    void DoTutorialBotArrows();
    void ShowWayToPortal();

    // --- Steps that work differently, called every frame
    void WaitForFilm();
    void LeadToPortal();
    void WaitForLanding();
    void WaitForReader();
    void EnterNewWorld();

    void Awake() override;
    void OnDestroy() override;
    void Update() override;

private:
    void BeginPhase();
    void FollowLesson(const World& world, Vector2i avatar);
    void SetUpStep();
    void Say(const std::vector<const char*>& texts, int progress);
    void LeadBack();
    void GiveUpClothes();
    void PointIntoScreen();
    void KeepBagOpen();
    void KeepAvatarHidden();

    Ref<Node> display;  // the HUD that the hints were made for
    Ref<TutorialBotInfoUI> tutorialBotInfoUI;
    bool hasBegun = false, hasPodsToChoose = false, pointsIntoScreen = false;
    float timeCounter = 0;  // seconds in the running step, or at its place
    float timeWithoutScreen = 0;
    std::optional<Vector2i> lastTile;  // where the hand points
    inline static Ref<TutorialHelperAnimationsLogic> instance;
};
