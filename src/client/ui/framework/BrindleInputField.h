// The one line in which players type: chat, names of worlds and familiars. Set the callbacks before opening it; they
// replace the previous ones:
//     BrindleInputField::ClearCallbacks();
//     BrindleInputField::onComplete = [](const std::string& text) { ... };
//     BrindleInputField::SetCharacterLimit(15);
//     BrindleInputField::SetAddressee("clan", Text("TO_CLAN"));
//     BrindleInputField::Open();
#pragma once
#include <functional>
#include <map>
#include <string>

namespace BrindleInputField {
using Answer = std::function<void(const std::string& text)>;
inline Answer onComplete;  // the player confirmed the text
inline Answer onCancel;    // the player gave up
inline Answer onClose;     // code closed it
void ClearCallbacks();

void SetCharacterLimit(int limit);  // in UTF-16 units, for the next entry; 0 sets none

// Who the text is for, until the next call. The empty line shows the hint, and an unfinished text comes back only for
// the same addressee.
void SetAddressee(const std::string& id, const std::string& hint);
void KeepFor(const std::string& id, const std::string& text);  // a text that couldn't be sent
std::map<std::string, std::string> GetUnfinished();            // by addressee

struct Keyboard {
    bool onlyDigits = false, secure = false;
};
// Shows the addressee's unfinished text, or `text` if `keepLastKnownText` is false. A tap elsewhere hides the keyboard
// but leaves the entry open; Escape cancels it.
void Open(const std::string& text = "", bool keepLastKnownText = true, Keyboard keyboard = {});
void Close();
bool IsOpen();
bool IsFocused();
bool HasBackKey();  // whether the back key, in this frame, is for the entry and not for a screen
std::string GetText();
void ClearData();
}  // namespace BrindleInputField
