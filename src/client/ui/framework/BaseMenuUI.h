// The base of every screen: how it is built once, shown, hidden, and asked to close.
#pragma once
#include "client/ui/framework/Screen.h"
#include "client/ui/framework/ScreenScale.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutFile.h"

enum class MenuTweenState : std::uint8_t {
    Hidden,
    Tweening,  // a show or hide animation runs
    Visible,   // fully shown, takes input
};

class Rows;

class BaseMenuUI : public Component, public ScreenScale {
public:
    // --- Seconds
    static constexpr float listUpdateIntervalFast = 3, listUpdateIntervalMedium = 7, listUpdateIntervalSlow = 14;
    static constexpr float quickScaleSpeed = 0.05f, defaultScaleSpeed = 0.15f, defaultNotificationTweenSpeed = 0.15f,
                           slowScaleSpeed = 0.3f;
    static constexpr float defaultUIRotationSpeed = -10, defaultBlackVeilAlpha = 0.75f;
    // What a screen shrinks to when it hides. Never 0, or it could not be measured.
    static constexpr float globalHiddenScale = 0.0001f;

    Screen screen = Screen::None;
    Tween menuTween;  // of the show or hide animation
    MenuTweenState tweenState = MenuTweenState::Hidden;
    bool isMenuSetupDone = false;

    // Called once, when the screen is made.
    void Init(Node* menuParent, int width, int height);
    MenuTweenState GetTweenState() const { return tweenState; }

    // --- What screens override
    virtual void RegisterListeners() {}
    virtual void RemoveListeners() {}
    virtual void FindOwnComponents() {}
    virtual void SetLocalizedTexts() {}
    virtual void SetupMenu(int /*width*/, int /*height*/) {}  // the interface's size in pixels
    virtual bool IsPartOfMenuStack() const { return true; }
    virtual bool DoesMenuNeedBlackVeil() const { return false; }
    virtual int GetBlackVeilLayer() const { return 0; }
    virtual float GetBlackVeilAlpha() const { return defaultBlackVeilAlpha; }
    virtual void ShowMenu(bool doInstant);
    virtual Routine DoShowAnimation(bool doInstant);  // ends with the state Visible
    virtual void HideMenu(bool doInstant);
    virtual Routine DoHideAnimation(bool doInstant);  // ends with the state Hidden and an inactive node
    virtual void SetPlayerMenuStatusIcon(bool iconOn);
    virtual void DoVisualRefresh() {}
    virtual void CheckForMisclick();
    virtual void HardwareBackButtonPressed() {}
    virtual void OnMisclick();                              // goes back, unless that would lose a long text
    virtual bool DoesEnterConfirm() const { return true; }  // false where that would pay or destroy something

    // Every button handler checks this first.
    bool ShouldWeHandleButtonPress() const;
    static void PlayButtonClick();
    bool WasEnterPressed() const;  // with this screen on top, and no text being typed
    // Whether the screen of a placed item has to close, as the player is dead or too far away.
    bool ShouldCloseMenuByPlayerValues(Vector2i mapPoint) const;
    bool ShouldCloseMenuByPlayerValues(Vector2i mapPoint, int range) const;

    // --- Parts by their exact path, such as "BottomItems/PositiveButton". An unknown path throws, which ends the
    // set-up step; if the part lacks the component, the result is null.
    static Node* FindGameObject(Node* parent, std::string_view path);
    Node* FindGameObject(std::string_view path) const { return FindGameObject(node, path); }
    template <class T>
    static T* FindComponent(Node* parent, std::string_view path) {
        Node* found = FindGameObject(parent, path);
        T* component = found->GetComponent<T>();
        if constexpr (std::is_default_constructible_v<T>)
            if (!component && Layouts::AreSkeletonsUsed()) component = found->AddComponent<T>();
        return component;
    }
    template <class T>
    T* FindComponent(std::string_view path) const {
        return FindComponent<T>(node, path);
    }
    // Binds a button to its handler, a member function of the screen or any callable.
    template <class T>
    Button* OnClick(std::string_view path, void (T::*handler)()) {
        return OnClick(path, [this, handler] { (static_cast<T*>(this)->*handler)(); });
    }
    Button* OnClick(std::string_view path, std::function<void()> handler);
    // --- What a screen is made of. Each finds its part by its path.
    // A button. If `ShouldWeHandleButtonPress`, it plays a click and calls the handler.
    template <class T>
    Button* OnPress(std::string_view path, void (T::*handler)()) {
        return OnPress(path, [this, handler] { (static_cast<T*>(this)->*handler)(); });
    }
    Button* OnPress(std::string_view path, std::function<void()> handler);
    void Press(const std::function<void()>& handler) const;  // the same for a key
    // A switch or a drop-down list that shows and changes the value. Binding it again replaces the earlier binding.
    void OnSwitch(std::string_view path, bool& value, std::function<void()> changed = {});
    void OnChoice(std::string_view path, const std::vector<std::string>& names, int chosen,
                  std::function<void(int)> choose);
    template <class V>
    void OnChoice(std::string_view path, const std::vector<std::string>& names, V& value) {
        OnChoice(path, names, int(value), [&value](int chosen) { value = V(chosen); });
    }
    // Buttons of which one is chosen.
    void OnTab(const std::vector<std::string>& paths, std::function<void(int tab)> show, int first = 0);
    Rows& RowsOf(std::string_view path) const;
    void Close();  // as soon as it can

    // Fills a label with the text of a key.
    Label* SetLabel(std::string_view path, const std::string& text);

    // --- Parts on and off, one or a list; null ones are left out
    template <class T>
    static void EnableOrDisable(T* piece, bool newState) {
        if (piece) piece->node->SetActive(newState);
    }
    template <class T>
    static void EnableOrDisable(const Ref<T>& piece, bool newState) {
        EnableOrDisable(piece.Get(), newState);
    }
    template <class T>
    static void EnableOrDisable(const std::vector<T>& pieces, bool newState) {
        for (const T& piece : pieces) EnableOrDisable(piece, newState);
    }
    static void DisableFollowingChildren(Node* parent, const std::vector<std::string>& names);

    void Update() override;  // handles taps beside the screen, and Enter, which presses the button tagged Confirms
    void OnDestroy() override { RemoveListeners(); }

private:
    double shownAt = 0;
};
