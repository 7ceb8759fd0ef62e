// A text that the player types. One field at a time has the keyboard.
#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/TouchArea.h"

class Image;
enum class Key;

class InputField : public TouchArea {
public:
    Signal<const std::string&> changed;    // after each change
    Signal<const std::string&> submitted;  // the enter key, or a phone keyboard's own "done"
    Signal<const std::string&> ended;      // it has lost the keyboard, for whatever reason
    Signal<> left;                         // by Tab

    enum class Content : std::uint8_t { Any, Digits, Password };

    Ref<Label> label, placeholder;  // by default the labels "Text" and "Placeholder" below it
    Content content = Content::Any;
    int longest = 0;  // in UTF-16 units; 0 sets no limit
    bool severalLines = false, interactable = true;
    bool wasTyped = false;                  // the player has changed the text since the field was shown
    bool startsAnew = false;                // the tap that opens it selects the whole text: typing replaces it
    std::function<bool(char32_t)> accepts;  // in addition to what `content` allows

    const std::string& Text() const { return text; }
    void SetText(const std::string& newText, bool tellListeners = true);
    void SelectAll();

    bool HasKeyboard() const { return Current() == this; }
    void TakeKeyboard();
    void ReleaseKeyboard();
    static InputField* Current();  // the one with the keyboard
    // Whether this frame's keys and taps belong to the typing, including the one that ends it, which does nothing more.
    static bool IsTyping();

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDisable() override {
        ReleaseKeyboard();
        wasTyped = false;
    }

private:
    static void TakeStrokes();
    void PressKey(Key key);
    void Insert(std::string_view typed);
    void Compose(const std::string& letters);
    void Submit();
    void MoveCaret(std::size_t to);
    std::size_t Beside(float right, float linesUp) const;
    std::string Selected() const;
    void ShowText();
    int ShownCaret() const;
    void ScrollToCaret();
    void ShowCaret();
    Image* Mark(const char* name);

    std::string text, composed;         // `composed` is shown at the caret, but isn't part of the text yet
    std::size_t caret = 0, anchor = 0;  // in characters; the text between them is selected
    double blinkStart = 0;
};
