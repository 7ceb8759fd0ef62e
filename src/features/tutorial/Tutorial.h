#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/Vectors.h"
#include "client/services/analytics/TutorialAnalytics.h"
#include "client/session/TutorialSteps.h"
#include "client/ui/popups/PopupEvents.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "engine/tween/Tween.h"

struct InventoryKey;

// Shows a hint when the player does something for the first time.
class InstructionEventListener : public Component {
public:
    static InstructionEventListener* GetInstance();  // null in a scene without one
    static void CreateIfNeeded();                    // after a login, while the player still has hints to see
    static void EnteredWorld();
    void ExitedWorld();
    void InventoryItemButtonClicked(InventoryKey key);
    static void TriggerWonFirstFishingMinigame();

    static void TriggerTutorialVantoraStation();  // points the way to the hub world
    // These answer whether a hint was shown.
    static bool TriggerVisitedMainMenuForFirstTime();
    static bool TriggerVisitedMainMenuEvent(bool firstTimeMainMenuTriggered);
};

// The bot that talks a new player through the tutorial, in a strip along the upper edge.
class TutorialBotInfoUI : public Component {
public:
    static TutorialBotInfoUI* Init();  // a new one above the scene's screens; null without its layout
    // Stretches in {braces} are coloured, green or red; each "|" is a pause. So many marks are lit from now on.
    void Activate(const std::string& text, int progress, bool useNormalHighlightTextColor);
    void Deactivate();
    bool IsTypeWriterOn() const;
    void FullRevealText();

    void Update() override;

private:
    Tween strip;
    float mouth = 0;
};

// Leads a new player through the intro tutorial, one forced step after the other. The heads-up display makes it while
// the tutorial is unfinished; buttons and tiles ask it which step runs, and tell it when that is done.
//
// What a step shows and when it ends stands in a table in Steps.cpp. Only the phase is kept (PlayerData's
// tutorialState): in another scene it begins at its first step.
class TutorialHelperAnimationsLogic : public Component {
public:
    int equipWearableSlotNumber = -1;  // the inventory's slot that the running step points at
    Ref<Node> rightMoveButton, leftMoveButton, jumpButton, actionButton, worldUIButtons;  // for its pointers

    static TutorialHelperAnimationsLogic* GetInstance() { return instance; }  // null outside the tutorial
    void SetForcedStep(ForcedTutorialStep step);
    void InventoryItemButtonClicked(InventoryKey key);
    static void TriggerWonFirstFishingMinigame();
    void DoTutorialBotArrows();  // now the player may choose a pod
    void ShowWayToPortal();

    void Awake() override;
    void OnDestroy() override;
    void Update() override;

private:
    void BeginPhase();
    void SetUpStep();
    void Say(const std::vector<const char*>& texts, int progress);
    void EnterNewWorld();
    void LeadBack();
    void GiveUpClothes();
    void PointIntoScreen();
    void KeepBagOpen();
    void KeepAvatarHidden();

    Ref<Node> display;  // that the hints were made for
    Ref<TutorialBotInfoUI> tutorialBotInfoUI;
    bool hasBegun = false, hasPodsToChoose = false, pointsIntoScreen = false;
    float timeCounter = 0;  // seconds in the running step, or at its place
    float timeWithoutScreen = 0;
    std::optional<Vector2i> lastTile;  // where the hand points
    inline static Ref<TutorialHelperAnimationsLogic> instance;
};

namespace Tutorial {
void InstantiateIntroCinematics();
void PointAt(Node* piece);  // with the hand, for screens that build their pieces anew
}  // namespace Tutorial

// A card that explains something, in worlds and in the main menu. After a moment a tap anywhere closes it.
struct Instruction {
    std::string analyticsKey, topic, body;
    std::string picture;     // by name
    Ref<Node> pointsAt;      // an arrow hops beside it
    bool allowClose = true;  // without, it stays until InstructionPopupUI::ClosePopup
    PopupEvent onClosed;
};
namespace InstructionPopupUI {
void Show(Instruction instruction);  // as soon as the one before it has gone
void ClosePopup();
}  // namespace InstructionPopupUI
