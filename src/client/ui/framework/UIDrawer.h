// The base of the two drawers that slide up from the lower edge of the world's screen: inventory and chat. It keeps a
// height for each state, follows the finger, and steps aside for screens. Each drawer decides where it comes to rest.
#pragma once
#include "client/ui/framework/UIDrawerLayoutElement.h"
#include "engine/ui/Image.h"
#include "engine/ui/TouchArea.h"

class GameplayUI;

enum class UIDrawerVisibilityState : std::uint8_t {
    Invisible,   // wholly out of view
    Hidden,      // closed: only its button shows
    Quick,       // where the button opens it to
    Free,        // being dragged, or left where a drag ended
    FadePoint,   // from here up it covers the display's buttons
    MaxDrag,     // the highest that a drag may leave it
    FullScreen,  // over the whole screen
    Custom,      // set by a screen that shows the drawer beside itself
    KeyboardShortcutButton,
    END
};

class UIDrawer : public Component {
public:
    static constexpr float drawerGap = 400, glowAnimationSpeed = 2;

    static void SetupDrawers(int width, int height, GameplayUI* parentScript);
    virtual void SetupMenu();

    // --- What each drawer defines
    virtual void FindComponents() = 0;
    virtual Node* ProvideDrawButtonParent() = 0;
    virtual void Setup() = 0;
    virtual void SetVisibilityStates() = 0;
    virtual void CheckElementPositions() = 0;  // after a drag or a move: chooses where to rest, and goes there
    virtual void HideWithAnimationIfVisible(bool instant) = 0;
    virtual float GetDrawerYLerpValue() = 0;  // how far the drawers are open, for the camera

    virtual void FullHide();
    void StepAside();  // until something shows it again
    virtual void MoveByFullScreen(bool show);
    virtual void DrawerButtonClicked();
    virtual void OnDrawerBeginDrag(const PointerEvent& event);
    virtual bool OnDrawerDrag(const PointerEvent& event);  // returns whether it moved down
    virtual void OnDrawerEndDrag(const PointerEvent& event);

    // --- The button's glow: for new messages, and in the tutorial
    virtual void GlowDragButton(bool glowOn);
    void GlowDragButtonFTUE(bool glowOn);
    void UpdateDrawerButtonGlow();
    void UpdateDrawerButtonGlowFTUE();

    void SetButtonArrow(std::optional<bool> up = {});
    bool ShouldWeHandleButtonPress() const;
    UIDrawerVisibilityState GetVisibilityState() const { return drawerVisibilityState; }
    void SetDrawerVisibilityState(UIDrawerVisibilityState state) { drawerVisibilityState = state; }
    void ComeBackTo(float y);                                           // after something has pushed it away
    float GetUIDrawerStateLocalY(UIDrawerVisibilityState state) const;  // 0 for no state
    void SetCustomVisibilityStateValue(float y) { StateY(UIDrawerVisibilityState::Custom) = y; }
    void UpdateCameraOffsetBasedOnPosition();
    UIDrawerLayoutElement* GetDrawerParent() const { return drawerParent.get(); }
    UIDrawerLayoutElement* GetDrawButton() const { return drawButton.get(); }

protected:
    static inline Ref<GameplayUI> parentUi;
    static inline float screenWidth = 0, screenHeight = 0;

    float& StateY(UIDrawerVisibilityState state) { return drawerStateLocalY[std::size_t(state)]; }
    float Y() const { return drawerParent->GetLocalPos().y; }
    UIDrawerVisibilityState StateWhenShown() const {  // the one to which it will return, if a screen hides it now
        return drawerHiddenByUI ? drawerVisibilitySavedState : drawerVisibilityState;
    }
    void GoTo(UIDrawerVisibilityState state, UIDrawerLayoutElement::End end, bool instant = false);
    void GoTo(float y, UIDrawerLayoutElement::End end, bool instant = false);

    std::unique_ptr<UIDrawerLayoutElement> drawerParent, drawButton;
    Ref<Rectangle> drawButtonHitbox;
    Ref<Image> drawButtonHighlight, drawButtonHighlightFTUE, moreInventorySpaceHighlightFTUE;
    Ref<Node> oneArrow, doubleArrow;
    std::array<float, std::size_t(UIDrawerVisibilityState::END)> drawerStateLocalY{};
    float drawerStateSavedLocalY = 0, dragStartYPos = 0;
    float wayToY = 0;  // where it comes to rest
    UIDrawerVisibilityState drawerVisibilityState = UIDrawerVisibilityState::Invisible;
    UIDrawerVisibilityState drawerVisibilitySavedState = UIDrawerVisibilityState::Invisible;
    bool drawerHiddenByUI = false, isDragging = false;
    bool shouldHighlightInventoryFTUE = false;

private:
    void SetupDrawButton(Node* drawButtonParent);
    void SavePlace();
    void StartGlow(Image* highlight, bool on);
    void Pulse(Image* highlight);
    float glowAnimationTime = 0, glowAnimationDirection = 1;
};
