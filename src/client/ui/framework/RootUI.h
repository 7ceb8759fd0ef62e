// The world's screens: made on first use, stacked in the order of opening, dimmed by veils. A screen is opened by its
// name:
//     ControllerHelper::rootUI->Open(Screen::PopupUI);
#pragma once
#include <deque>
#include <map>

#include "base/Entry.h"
#include "client/ui/framework/BaseMenuUI.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

class AIEnemySceneActorBase;
class BotPopupUI;
class NotchBlackBorders;
class TapAndHoldGesture;
class TapAndHoldGestureTutorial;
class WorldLighting;

// What a feature does when a world's screens are made, and when the world ends. Pieces made there are drawn below the
// heads-up display, those with a higher `layer` over lower ones. A new window size rebuilds all of them, so `made` has
// to show again what is still going on, but without its sound.
//     const WorldScreensListener ENTRY{MakePetIcons, nullptr, 15};
struct WorldScreensListener {
    WorldScreensListener(void (*made)(), void (*ended)(), int layer = 0);
    void (*made)();
    void (*ended)();
    int layer;
};

enum class BlackVeilTweenState : std::uint8_t { Unknown, Hidden, Hiding, Showing, Visible };
enum class SlotType : std::uint8_t { Inventory, Storage, Trade };

// Dark pictures under the screens that ask for one. Each layer has its own veil; the one of layer 0 also hides the
// heads-up display.
struct BlackVeils {
    static constexpr int blackVeilLayerCount = 3;
    static constexpr float blackVeilMinAlpha = 0, blackVeilFadeDuration = 0.3f;
    std::array<Ref<Image>, blackVeilLayerCount> blackVeilGraphics;
    std::array<Tween, blackVeilLayerCount> blackVeilUITweens;
    std::array<BlackVeilTweenState, blackVeilLayerCount> blackVeilTweenStates{};
    Ref<Image> tutorialBlackVeil;
    Tween tutorialBlackVeilTween;
};

// The parts of a world's interface that aren't screens.
struct WorldScreenFixtures {
    Ref<TapAndHoldGesture> tapAndHoldGesture;
    Ref<NotchBlackBorders> notchBlackBorders;
    Ref<BotPopupUI> ourBotPopup;
    Ref<WorldLighting> worldLighting;
};

class RootUI : public Component, public BlackVeils, public WorldScreenFixtures {
public:
    static Node* GetParentForMenus() { return parentForMenus; }
    int uiWidth = 0, uiHeight = 0;  // the screen's size in pixels
    bool isGamePlayUIHidden = false;

    void Init();  // once, when the local player has entered the world

    // --- Opening and closing (RootUI.cpp)
    void Open(Screen menu) { Want(menu, true); }    // now, or after its animation; does nothing if it is open
    void Close(Screen menu) { Want(menu, false); }  // the same, the other way
    void OnOrOffMenu(Screen menu);  // opens a hidden one, closes a visible one; a request during its animation is lost
    void SwapToMenu(Screen menuToHide, Screen menuToShow, bool forceKeepBlackVeil = false);
    void OnOrOffMenuWhenPossible(Screen menu);  // as soon as no other screen and no trade is open

    Screen GetTopMostMenuItem() const;  // None when nothing is open
    static bool IsWorldOnTop();         // its heads-up display, with no screen over it
    bool DoesOrderOfMenusContain(Screen menu) const;
    bool IsMenuAnimating(Screen menu) const;
    void SetSiblingIndexOfElement(Screen menu, int index);  // only for one outside the stack
    bool IsAnyStorageOpen() const;
    BaseMenuUI* GetMenufromCache(Screen menu) const;  // null if it hasn't been made yet
    BaseMenuUI* GenerateMenu(Screen menu);            // the cached one, or a new one; null if it can't be made
    bool IsVeilLayerUsed(int layer) const;
    template <class T>
    T* GetUIElementOfType() const {
        for (const auto& [name, menu] : ourCachedMenus)
            if (T* found = dynamic_cast<T*>(menu.Get())) return found;
        return nullptr;
    }

    void ShowGamePlayUI();

    // --- Veils (BlackVeils.cpp); `siblingIndex` is that of the screen above the veil
    void ShowBlackVeil(bool instantShow, int siblingIndex, int blackVeilLayer, float blackVeilAlpha);
    void HideBlackVeil(bool instantHide, int blackVeilLayer);
    void HideBlackVeilAndIgnoreUI(bool instantHide, int blackVeilLayer);
    bool IsAnyBlackVeilTweening() const;
    std::vector<Node*> GetCurrentBlackVeils() const;
    // Dims all but one piece of a screen. An alpha of -1 is the usual one.
    void ShowTutorialBlackVeil(Node* targetFrontTransform, float fadeDuration, float customAlpha = -1);
    void HideTutorialBlackVeil(float fadeDuration);

    // --- Fixtures (WorldScreenFixtures.cpp)
    TapAndHoldGesture* GetTapAndHoldObject() const { return tapAndHoldGesture; }
    TapAndHoldGestureTutorial* GetTapAndHoldObjectTutorial();  // a new one with each call
    void ShowBotPopup(Vector2 localScale, Vector2 localPos, const std::string& textToShow);
    void HideBotPopup();
    void InitNotchBlackBorders();
    void DestroyNotchBlackBorders();
    NotchBlackBorders* GetNotchBlackBorders() const { return notchBlackBorders; }

    // Made from their layouts, for a slot size in pixels.
    static Node* MakeBelt(int slotSizeInPixels, Node* parent);
    static Node* MakeItemSlot(int slotSizeInPixels, Node* parent);
    static void ModifyItemSlot(Node* slot, SlotType wantedType);  // removes the parts that its type doesn't show

    // --- The light in dark worlds
    void SetWorldLighting();
    void RemoveWorldLighting();
    void UpdateWorldLightingByPlayerWearable(LightingType lightingType);
    void SetWorldLightingStartValues(LightingType lightingType);
    void InitLightCrystalTimeStartCooldown();
    void UpdateWorldLightingByCrystal(LightingType lightingType, BlockType crystal);
    void SpawnAIEnemySpawnEffectAnimation(AIEnemySceneActorBase* enemy);

    void Update() override;  // the back key
    void OnDestroy() override;

private:
    void MakeAll();
    void OnUICreation();
    Routine LayOutAnew();
    void Want(Screen menu, bool open);
    void OpenWaiting();
    void Close(BaseMenuUI& menu);
    void PutOnTop(BaseMenuUI& menu);
    void RemoveMenuFromOrder(BaseMenuUI& menu);

    void MakeBlackVeils();
    BlackVeilTweenState VeilState(int layer) const;
    float TopMostVeilAlpha() const;
    void PlaceVeil(int layer, int siblingIndex);
    void ShowVeil(bool instantShow, int siblingIndex, int layer, float alpha);
    void BlackVeilAnimation(float newAlpha, bool forced, std::function<void()> doAfterTween, int layer);
    Routine ForceBlackVeilToValueWhenReady(float newAlpha, int layer);
    void DeactivateBlackVeil(int layer);
    void MakeTapAndHold();
    void MakeFixtures();

    static inline Ref<Node> parentForMenus;
    static constexpr Screen startUi = Screen::GameplayUI;
    std::map<Screen, Ref<BaseMenuUI>> ourCachedMenus;
    std::vector<Screen> orderOfMenus;  // the topmost last
    std::deque<Screen> waitingMenus;
    std::map<Screen, bool> wantedStates;  // open or not: requests made during a screen's animation
    RoutineHandle layingOutAnew;
};
