#include "client/ui/framework/BrindleInputField.h"

#include "base/Log.h"
#include "base/Text.h"
#include "engine/device/Input.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutFile.h"

namespace {
Ref<Canvas> canvas;  // over everything, in all scenes
Ref<InputField> field;
std::map<std::string, std::string> unfinished;  // by addressee
std::string addressee, hint;
int characterLimit = 0;
bool isOpen = false;
bool wasOpened = false;  // since the last ClearData
std::int64_t frameOfCancel = -1;

std::string WithinLimit(const std::string& text) {
    if (characterLimit <= 0 || Utf16Length(text) <= characterLimit) return text;
    std::u32string characters = ToCharacters(text).substr(0, std::size_t(characterLimit));
    while (Utf16Length(FromCharacters(characters)) > characterLimit) characters.pop_back();
    return FromCharacters(characters);
}

// Including what an input method is still composing.
std::string EndTyping() {
    if (field) field->ReleaseKeyboard();
    return BrindleInputField::GetText();
}

// Calls `answer` last, as it may open the next entry.
void Finish(BrindleInputField::Answer answer, bool keepsText) {
    const std::string text = EndTyping();
    unfinished[addressee] = keepsText ? text : "";
    isOpen = false;
    characterLimit = 0;
    if (canvas) canvas->node->SetActive(false);
    if (answer) answer(text);
}

class BackKey : public Component {
    void Update() override {
        if (!Input::WasPressed(Key::Escape)) return;
        frameOfCancel = Clock::frameCount;
        Finish(BrindleInputField::onCancel, true);
    }
};

bool Make() {
    if (field) return true;
    if (!Layouts::Exists("TextEntry")) return LogError("the input field's template is missing"), false;
    canvas = Canvas::Create("BrindleInputField", 100);
    Scenes::Keep(canvas->node);
    field = Layouts::Load("TextEntry", canvas->node)->GetComponentInChildren<InputField>(true);
    field->placeholder = field->node->Find("Placeholder")->GetComponent<Label>();
    if (Input::HasScreenKeyboard()) field->node->rectangle->SetAnchors({0, 0.5f}, {1, 0.5f});
    field->node->AddComponent<BackKey>();
    field->submitted.Add(
        field, [](const std::string&) { Finish(BrindleInputField::onComplete, !BrindleInputField::onComplete); });
    return true;
}
}  // namespace

void BrindleInputField::ClearCallbacks() { onComplete = onCancel = onClose = nullptr; }

void BrindleInputField::SetCharacterLimit(int limit) {
    characterLimit = limit;
    if (!isOpen || !field) return;
    field->longest = limit;
    field->SetText(WithinLimit(field->Text()), false);
}

void BrindleInputField::Open(const std::string& text, bool keepLastKnownText, Keyboard keyboard) {
    if (!Make()) return;
    if (!keepLastKnownText) unfinished[addressee] = text;
    isOpen = wasOpened = true;
    canvas->node->SetActive(true);
    field->content = keyboard.secure       ? InputField::Content::Password
                     : keyboard.onlyDigits ? InputField::Content::Digits
                                           : InputField::Content::Any;
    field->longest = characterLimit;
    field->placeholder->SetText(hint);
    field->SetText(WithinLimit(unfinished[addressee]), false);
    field->TakeKeyboard();
}

void BrindleInputField::Close() { Finish(wasOpened ? onClose : nullptr, true); }

bool BrindleInputField::IsOpen() { return isOpen; }
bool BrindleInputField::IsFocused() { return isOpen && field && field->HasKeyboard(); }
bool BrindleInputField::HasBackKey() { return isOpen || frameOfCancel == Clock::frameCount; }
std::string BrindleInputField::GetText() { return isOpen && field ? field->Text() : unfinished[addressee]; }

void BrindleInputField::SetAddressee(const std::string& id, const std::string& newHint) {
    if (isOpen && field) unfinished[addressee] = field->Text();
    addressee = id;
    hint = newHint;
}
void BrindleInputField::KeepFor(const std::string& id, const std::string& text) { unfinished[id] = text; }
std::map<std::string, std::string> BrindleInputField::GetUnfinished() {
    unfinished[addressee] = EndTyping();
    return unfinished;
}

void BrindleInputField::ClearData() {
    ClearCallbacks();
    Finish(nullptr, false);
    unfinished.clear();
    addressee = hint = "";
    wasOpened = false;
}
