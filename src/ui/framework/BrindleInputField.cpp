/*
 * Keeps one text entry above the scenes and reports its end through one of three answers:
 * completed, cancelled or closed. Open builds the canvas and field on first use, then fills the
 * field and gives it the keyboard. Submitting, losing the keyboard and Close all lead to End, and
 * isOpen lets just the first of them through. The last text outlives the entry, so that a later
 * Open can offer it again.
 */
#include "ui/framework/BrindleInputField.h"

#include "engine/device/Input.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutFile.h"

namespace {
Ref<Canvas> canvas;  // over everything, through all scenes
Ref<InputField> field;
std::string lastKnownText;
int characterLimit = 0;
bool isOpen = false;

// State is reset before the call, and the answer is copied, so that a callback may replace the
// callbacks, set a limit and open again without this code undoing it.
void End(BrindleInputField::Answer& answer, const std::string& text) {
    isOpen = false;
    characterLimit = 0;
    if (canvas) canvas->node->SetActive(false);
    // The answer may open the next entry.
    if (const BrindleInputField::Answer call = answer) call(text);
}

// Escape and a tap elsewhere take the keyboard away, and with it the entry.
void FieldEnded(const std::string& text) {
    if (!isOpen) return;
    lastKnownText = text;
    End(BrindleInputField::onCancel, text);
}
void FieldSubmitted(const std::string& text) {
    if (!isOpen) return;
    // Text that a listener takes counts as delivered and isn't offered again; without a listener
    // it is kept.
    lastKnownText = BrindleInputField::onComplete ? "" : text;
    End(BrindleInputField::onComplete, text);
}

void Make() {
    if (field) return;
    canvas = Canvas::Create("BrindleInputField", 100);
    Scenes::Keep(canvas->node);
    Node* line = Layouts::Load("TextEntry", canvas->node);
    if (!line) line = CreatePiece("TextEntry", canvas->node, {600, 60});
    field = line->GetComponentInChildren<InputField>(true);
    if (!field) field = line->AddComponent<InputField>();
    field->submitted.Add(field, FieldSubmitted);
    field->ended.Add(field, FieldEnded);
}
}  // namespace

void BrindleInputField::ClearCallbacks() { onComplete = onCancel = onClose = nullptr; }
// Has to come before Open, which copies the limit into the field. End sets it back to 0, so it
// holds for one entry.
void BrindleInputField::SetCharacterLimit(int limit) { characterLimit = limit; }

void BrindleInputField::Open(const std::string& text, bool keepLastKnownText) {
    Make();
    canvas->node->SetActive(true);
    isOpen = true;
    field->longest = characterLimit;
    field->SetText(keepLastKnownText ? lastKnownText : text, false);
    field->TakeKeyboard();
}

void BrindleInputField::Close() {
    if (!isOpen) return;
    // Read while isOpen still holds, since GetText turns to the old text afterwards. The flag then
    // falls before the keyboard is released, so that FieldEnded can't report a cancel as well.
    lastKnownText = GetText();
    isOpen = false;
    if (field) field->ReleaseKeyboard();
    End(onClose, lastKnownText);
}

bool BrindleInputField::IsOpen() { return isOpen; }
bool BrindleInputField::IsFocused() { return isOpen && field && field->HasKeyboard(); }
std::string BrindleInputField::GetText() { return isOpen && field ? field->Text() : lastKnownText; }
void BrindleInputField::SetLastKnownText(const std::string& text) { lastKnownText = text; }
void BrindleInputField::ClearData() {
    ClearCallbacks();
    lastKnownText.clear();
    characterLimit = 0;
    isOpen = false;
    if (canvas) canvas->node->SetActive(false);
}
