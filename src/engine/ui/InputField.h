// A text that the player types. One field at a time has the keyboard.
#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/TouchArea.h"

class InputField : public TouchArea {
public:
    Signal<const std::string&> changed;    // after each change
    Signal<const std::string&> submitted;  // the enter key, or the keyboard's own "done"
    Signal<const std::string&> ended;      // the keyboard has gone, for whatever reason

    enum class Content : std::uint8_t { Any, Digits, Name, Email, Password };

    Ref<Label> label, placeholder;
    Content content = Content::Any;
    int longest = 0;  // in UTF-16 units; 0 sets no limit
    bool severalLines = false, interactable = true;
    std::function<bool(char32_t)> accepts;  // besides what the content allows

    const std::string& Text() const { return text; }
    void SetText(const std::string& newText, bool tellListeners = true);

    bool HasKeyboard() const;
    void TakeKeyboard();
    void ReleaseKeyboard();
    static InputField* Current();  // the one with the keyboard

    void Awake() override;
    void Update() override;
    void OnDisable() override;

private:
    void Type(std::string_view typed);
    void Edit(std::size_t from, std::size_t to, std::u32string_view by);
    void ShowText();

    std::string text;
    std::size_t caret = 0, anchor = 0;  // in characters; between them lies what is selected
    float blinkTime = 0;
    Ref<Rectangle> caretMark;
};
