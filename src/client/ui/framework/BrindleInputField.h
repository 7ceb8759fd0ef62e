// The one line in which players type: chat, names of worlds and familiars. Whoever opens it sets its callbacks first,
// and they replace those of the one before:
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

// Whom the text is for, until somebody else is named. The empty line shows it, and an unfinished text comes back only
// for the same one.
void SetAddressee(const std::string& id, const std::string& hint);
void KeepFor(const std::string& id, const std::string& text);  // what couldn't be sent
std::map<std::string, std::string> GetUnfinished();            // by whom the texts are for

struct Keyboard {
    bool onlyDigits = false, secure = false;
};
// An unfinished text is kept for the next opening, unless that brings its own. A tap elsewhere takes the keyboard away
// but leaves the entry open; Escape cancels it.
void Open(const std::string& text = "", bool keepLastKnownText = true, Keyboard keyboard = {});
void Close();
bool IsOpen();
bool IsFocused();
bool HasBackKey();  // in this frame the key is the entry's, not a screen's
std::string GetText();
void ClearData();
}  // namespace BrindleInputField
